import { computed, reactive, ref } from 'vue'
import type { Answered } from '@/components/question/answer'
import type { PunchAnswerRecord, PunchQuestionFile } from '@/kernel_module/api/paths'
import { fetchDocument } from '@/kernel_module/exam/documents'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'

/** Questions with options. All others can be tried out, but nothing tells whether they are right. */
const COUNTED = ['1', '2', '3']

/** The questions of a day, and what is answered so far. */
export function useQuiz(obsUrl: string) {
  const index = ref(0)
  const answers = reactive<Record<number, PunchAnswerRecord | undefined>>({})
  const file = usePageContent(async () => {
    const document = await fetchDocument<PunchQuestionFile>(obsUrl)
    if (!document.list) throw new Error('a quiz without questions')
    return document
  })

  const list = computed(() => file.data.value?.list ?? [])
  const types = computed(() => file.data.value?.quesTypeList ?? [])
  const isCounted = (at: number) => COUNTED.includes(String(list.value[at].type))
  const isComplete = computed(() => list.value.every((_, at) => !isCounted(at) || !!answers[at]))

  /** The questions as the answer card reads them: with the learner's answers in place of the key. */
  const answered = computed(() =>
    list.value.map(({ id, type }, at) => ({ id, type, userAnswer: answers[at]?.userAnswer ?? '' })),
  )

  function answer({ index: at, userAnswerData }: Answered) {
    if (userAnswerData) answers[at] = userAnswerData
  }

  const handedIn = () => list.value.flatMap((_, at) => answers[at] ?? [])

  return { file, index, list, types, answered, isComplete, answer, handedIn }
}
