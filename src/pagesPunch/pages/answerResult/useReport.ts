import { watch } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { PunchAnswerFile, PunchAnswerRecord, PunchQuestionFile } from '@/kernel_module/api/paths'
import { fetchDocument } from '@/kernel_module/exam/documents'
import { itemsOf, kindOf, type ExamItem, type ExamQuestion } from '@/kernel_module/exam/records'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'

const inWords: Record<string, string> = { T: '正确', F: '错误' }

export interface ReviewedQuestion {
  id: string
  content?: string
  analysis?: string
  options: (ExamItem & { isKey: boolean })[]
  answer: string
  key: string
  /** nothing for a question that was not handed in */
  score: string | number
}

/** The key as a line of text: letters, blanks or lines of an entry. */
function keyText({ userAnswer: key }: ExamQuestion): string {
  if (!Array.isArray(key)) return inWords[key ?? ''] ?? key ?? ''
  return key
    .map((part) => ('option' in part ? `${part.subName ?? ''} ${part.option}` : (part.userAnswer ?? '')))
    .join('，')
}

function review(question: ExamQuestion, records: PunchAnswerRecord[]): ReviewedQuestion {
  const { id, content, analysis, userAnswer: key } = question
  const record = records.findLast((one) => String(one.id) === String(id))
  const hasOptions = ['radio', 'checkbox'].includes(kindOf(question) ?? '')
  const letters = typeof key === 'string' ? key.split(',') : []
  return {
    id,
    content,
    analysis,
    options: hasOptions
      ? itemsOf(question).map((item) => ({ ...item, isKey: letters.includes(item.letter) }))
      : [],
    answer: record ? (inWords[record.userAnswer] ?? record.userAnswer) : '',
    key: keyText(question),
    score: record ? (record.isRight ? (record.score ?? 0) : 0) : '',
  }
}

/** How a day's quiz went. The figures stand, also where its documents have gone. */
export function useReport(themeId?: string, punchId?: string) {
  const report = usePageContent(() => getAction(globel.punchGetScoreReport, { themeId, punchId }))

  const questions = usePageContent(async () => {
    const { obsUrl, answerObsUrl } = report.data.value ?? {}
    if (!obsUrl) return []
    const [{ list = [] }, { punchAnswerVos = [] }] = await Promise.all([
      fetchDocument<PunchQuestionFile>(obsUrl),
      answerObsUrl ? fetchDocument<PunchAnswerFile>(answerObsUrl) : ({} as PunchAnswerFile),
    ])
    return list.map((question) => review(question, punchAnswerVos))
  })

  // Whichever way the report has come: also when it was asked for again after a failure.
  watch(report.data, questions.refresh)

  return { report, questions }
}
