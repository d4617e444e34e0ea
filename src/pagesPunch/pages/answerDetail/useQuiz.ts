import { computed, reactive, ref, watch } from 'vue'
import { gradeExam, withPartsAsText } from '@/kernel_module/exam/grading'
import {
  isFilled,
  itemsOf,
  kindOf,
  kindOfPart,
  partsOf,
  type ExamQuestion,
} from '@/kernel_module/exam/records'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { fetchQuiz } from '../../components/quizFile'

/**
 * A question whose ticks have all been removed again (empty text) counts as answered. Kinds that the app doesn't know
 * have no input, so they must not block the rest.
 */
const isDone = (question: ExamQuestion) =>
  question.userAnswer === '' || isFilled(question) || !kindOfPart(question)

/** The question itself, or the parts of a comprehensive one. */
const inputsOf = (question: ExamQuestion) => (kindOf(question) === 'parts' ? partsOf(question) : [question])

const orderOf = (question: ExamQuestion) => itemsOf(question).map(({ letter }) => letter)

/** Items to sort may be in the right order from the start, so the order that the learner has seen is an answer. */
function acceptOrder(question: ExamQuestion): void {
  const toSort = inputsOf(question).filter((input) => kindOfPart(input) === 'sort')
  for (const input of toSort) input.userAnswer ??= orderOf(input).join()
}

/** The questions of a day, with the learner's answers. */
export function useQuiz(obsUrl: string) {
  const index = ref(0)
  const file = usePageContent(async () => reactive(await fetchQuiz(obsUrl)))
  const list = computed(() => file.data.value?.list ?? [])
  const types = computed(() => file.data.value?.quesTypeList ?? [])
  const isComplete = computed(() => list.value.flatMap(inputsOf).every(isDone))
  watch(
    () => list.value[index.value],
    (shown) => shown && acceptOrder(shown),
  )

  const handedIn = () =>
    gradeExam(list.value).map((record, at) => {
      const { isRight, id, type, userAnswer } = withPartsAsText(record)
      const { content, score } = list.value[at]
      // There is no third mark here. Without points, what the app can't judge counts neither way.
      return { isRight: isRight !== 'N', id, type, content, score: isRight ? score : 0, userAnswer }
    })

  return { file, index, list, types, isComplete, handedIn }
}
