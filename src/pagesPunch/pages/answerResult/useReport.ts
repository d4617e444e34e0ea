import { watch } from 'vue'
import type { ReviewedQuestion } from '@/components/question/answer'
import { withAccountNames } from '@/components/question/answerText'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { PunchAnswerFile, PunchAnswerRecord } from '@/kernel_module/api/paths'
import { fetchDocument, withAnswers } from '@/kernel_module/exam/documents'
import { gradeExam } from '@/kernel_module/exam/grading'
import type { ExamQuestion } from '@/kernel_module/exam/records'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { isYes } from '@/kernel_module/utils/util'
import { fetchQuiz } from '../../components/quizFile'

function review(question: ExamQuestion, records: PunchAnswerRecord[]): ReviewedQuestion {
  const record = records.findLast(({ id }) => id === question.id)
  if (!record) return question
  const { isRight, score = 0, id, userAnswer } = record
  // Without `isRight`, because this page marks only the correct options, not the ones that the learner chose.
  const [answered] = withAnswers([question], [{ id, userAnswer }])
  const [{ isRight: mark }] = gradeExam([answered])
  return { ...answered, userScore: mark === '' ? undefined : isYes(isRight) ? score : 0 }
}

/** The result of a day's quiz. The figures show even if the files with the questions are gone. */
export function useReport(themeId?: string, punchId?: string) {
  const report = usePageContent(() => getAction(globel.punchGetScoreReport, { themeId, punchId }))

  const questions = usePageContent(async () => {
    const { obsUrl, answerObsUrl } = report.data.value ?? {}
    if (!obsUrl) return []
    const [{ list }, { punchAnswerVos = [] }] = await Promise.all([
      fetchQuiz(obsUrl),
      answerObsUrl ? fetchDocument<PunchAnswerFile>(answerObsUrl) : ({} as PunchAnswerFile),
    ])
    return withAccountNames(list.map((question) => review(question, punchAnswerVos)))
  })

  // Covers retries, too.
  watch(report.data, questions.refresh)

  return { report, questions }
}
