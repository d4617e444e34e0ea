import { watch } from 'vue'
import type { ReviewedQuestion } from '@/components/question/answer'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { PunchAnswerFile, PunchAnswerRecord, PunchQuestionFile } from '@/kernel_module/api/paths'
import { fetchDocument } from '@/kernel_module/exam/documents'
import { kindOf, partsOf, type BlankAnswer, type ExamQuestion } from '@/kernel_module/exam/records'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'

/** A punch card's questions hold the key in the place of the learner's answer. */
function withKey(question: ExamQuestion): ExamQuestion {
  const { userAnswer: key } = question
  const parts = partsOf(question)
  if (parts.length) return { ...question, list: parts.map(withKey) }
  if (kindOf(question) !== 'completion' || !Array.isArray(key)) {
    return { ...question, answerOption: key as ExamQuestion['answerOption'], userAnswer: '' }
  }
  const blanks = key as BlankAnswer[]
  const list = blanks.map(({ letter, userAnswer }) => ({ letter, answerOption: userAnswer }))
  return { ...question, list, userAnswer: '' }
}

function review(question: ExamQuestion, records: PunchAnswerRecord[]): ReviewedQuestion {
  const record = records.findLast(({ id }) => String(id) === String(question.id))
  return {
    ...withKey(question),
    userAnswer: record?.userAnswer ?? '',
    userScore: record && (record.isRight ? (record.score ?? 0) : 0),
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
