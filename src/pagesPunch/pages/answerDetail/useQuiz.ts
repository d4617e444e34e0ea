import { computed, reactive, ref } from 'vue'
import type { PunchAnswerRecord } from '@/kernel_module/api/paths'
import { gradeExam, withPartsAsText } from '@/kernel_module/exam/grading'
import { isFilled, kindOf, kindOfPart, partsOf, type ExamQuestion } from '@/kernel_module/exam/records'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { fetchQuiz } from '../../components/quizFile'

/**
 * A question whose ticks have all been removed again (empty text) counts as answered. Kinds that the app doesn't know
 * have no input, so they must not block the rest.
 */
const isDone = (question: ExamQuestion) =>
  question.userAnswer === '' || isFilled(question) || !kindOfPart(question)

/** The questions of a day, with the learner's answers. */
export function useQuiz(obsUrl: string) {
  const index = ref(0)
  const file = usePageContent(async () => reactive(await fetchQuiz(obsUrl)))
  const list = computed(() => file.data.value?.list ?? [])
  const types = computed(() => file.data.value?.quesTypeList ?? [])
  const isComplete = computed(() =>
    list.value
      .flatMap((question) => (kindOf(question) === 'parts' ? partsOf(question) : question))
      .every(isDone),
  )

  const handedIn = () =>
    gradeExam(list.value).map((record, at): PunchAnswerRecord => {
      const { id, type, userAnswer } = withPartsAsText(record)
      const { content, score } = list.value[at]
      return { isRight: record.isRight === 'Y', id, type, content, score, userAnswer }
    })

  return { file, index, list, types, isComplete, handedIn }
}
