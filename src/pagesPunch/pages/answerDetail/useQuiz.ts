import { computed, reactive, ref } from 'vue'
import type { Answered } from '@/components/question/answer'
import { postJson, underOverlay } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { PunchAnswerRecord, PunchQuestionFile } from '@/kernel_module/api/paths'
import { fetchDocument } from '@/kernel_module/exam/documents'
import { $store } from '@/kernel_module/store'
import { usePlanClassesScheduleStore } from '@/kernel_module/store/timModules/planClassesSchedule'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'

/** Questions with options. All others can be tried out, but nothing tells whether they are right. */
const COUNTED = ['1', '2', '3']

interface Quiz {
  obsUrl: string
  themeId?: string
  punchId?: string
}

/** The questions of a day, and what is answered so far. */
export function useQuiz({ obsUrl, themeId, punchId }: Quiz) {
  const startTime = Date.now()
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
    list.value.map((question, at) => ({ ...question, userAnswer: answers[at]?.userAnswer ?? '' })),
  )

  function answer({ index: at, userAnswerData }: Answered) {
    if (userAnswerData) answers[at] = userAnswerData
  }

  /** Handing it in is the check-in. Points that it brings are shown by the report. */
  async function submit() {
    const earned = await underOverlay(
      postJson(globel.punchCard, {
        punchId,
        themeId,
        times: (Date.now() - startTime) / 1000,
        shareStuId: $store.user.userInfo.shareStuId,
        punchAnswerVos: list.value.flatMap((_, at) => answers[at] ?? []),
      }),
    )
    const notices = usePlanClassesScheduleStore()
    const { point = 0, totalPoint = 0 } = earned ?? {}
    if (notices.showBubble && point > 0) notices.punchCardPointEvent({ showBubble: true, point, totalPoint })
  }

  return { file, index, list, types, answered, isComplete, answer, submit }
}
