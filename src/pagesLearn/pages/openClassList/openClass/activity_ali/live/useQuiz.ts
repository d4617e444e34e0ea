import { useIntervalFn } from '@vueuse/core'
import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import { getAction, postJson } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { ExamQuestion } from '@/kernel_module/exam/records'
import type { LiveExam } from '@/kernel_module/store/types'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { useSending } from '@/kernel_module/tools/calls/sending'
import type { StompTabMessage } from '@/kernel_module/websocket/store'
import { showModal } from '@/phone/screen'
import type { OpenLesson } from '../../../../../components/lesson-player/lesson'
import { handInFields, loadLiveExam, mergeExam } from './liveExam'

/** The quiz that runs in a live lesson: its clock, the learner's answers, and the coins for them. */
export function useQuiz(
  lesson: Ref<OpenLesson>,
  record: Ref<StompTabMessage | undefined>,
  isInSight: Readonly<Ref<boolean>>,
) {
  const exam = shallowRef<LiveExam>()
  const questions = ref<ExamQuestion[]>([])
  const at = ref(0)
  /** hidden: nothing to answer; finished: the coins are shown */
  const sheet = ref<'hidden' | 'answering' | 'finished'>('hidden')
  /** nothing where only the platform has heard of it */
  const reward = shallowRef<{ point?: number; totalPoint?: number } | null>()
  const { isSending, run } = useSending({ hasArrived: isHandedIn })

  let examId = ''
  let endsAt = 0
  let openedAt = 0
  const countDown = ref(0)

  /** The sheet also opens below another page or app. Nobody hands in what they have never had before them. */
  let isSeen = false
  watch([sheet, isInSight], () => (isSeen ||= sheet.value === 'answering' && isInSight.value), {
    flush: 'sync',
  })

  const clock = useIntervalFn(tick, 1000, { immediate: false })

  function tick() {
    countDown.value = Math.max(0, Math.ceil((endsAt - Date.now()) / 1000))
    if (countDown.value) return
    clock.pause()
    if (sheet.value !== 'answering') return
    if (isSeen) void send()
    else sheet.value = 'hidden'
  }

  /** Whoever asks for the quiz on show is told whether they have handed it in. */
  async function isHandedIn(): Promise<boolean> {
    const { scheduleId } = lesson.value
    const current = await getAction(globel.getScheduleSocketTab, { scheduleId })
    const shown = current?.tabBody as StompTabMessage | undefined
    return !!current?.finish && shown?.examId === examId
  }

  const begin = useLatest()

  async function take(next: StompTabMessage | undefined) {
    if (!next?.examId) return
    const isLatest = begin()
    const isOther = next.examId !== examId
    const pushedAt = Date.now() - (next.examPushPassTime ?? Infinity) * 1000
    examId = next.examId
    if (isOther) {
      exam.value = undefined
      sheet.value = 'hidden'
      isSeen = false
    }
    const loaded = await loadLiveExam(next, isLatest)
    // One that comes late is kept for later, and does not take the place of the newer quiz.
    if (!loaded?.list || !isLatest()) return
    if (!exam.value) {
      exam.value = loaded
      questions.value = loaded.list.map((question) => ({ ...question }))
      endsAt = pushedAt + Number(loaded.testTime ?? 0) * 60_000
    }
    if (loaded.isDone && sheet.value === 'answering') sheet.value = 'hidden'
    clock.resume()
    // Hands in, too, what a broken line has kept here when the time ran out.
    tick()
    // A quiz is told of again as the teacher goes on to another question, and when a broken line is back.
    if (loaded.isDone || !countDown.value || sheet.value === 'answering') return
    at.value = 0
    openedAt = Date.now()
    sheet.value = 'answering'
  }
  watch(record, take, { immediate: true })

  async function send() {
    const sent = exam.value
    if (!sent || sheet.value !== 'answering') return
    const { classesId, planclassesId, scheduleId } = lesson.value
    // A phone that sleeps hands in when it wakes.
    const useTime = Math.floor((Math.min(Date.now(), endsAt) - openedAt) / 1000)
    const own = examId
    const answers = handInFields(sent, questions.value)
    const result = { classesId, planclassesId, scheduleId, useTime, ...answers }
    await run(
      () => postJson(globel.commitStuLiveBroadcastExam, result),
      (earned) => {
        mergeExam(own, { isDone: true })
        if (own !== examId) return
        reward.value = earned
        sheet.value = 'finished'
      },
    )
  }

  /** The clock may hand in while the question is still open; then there is nothing left to send. */
  async function submit() {
    const own = examId
    const { confirm } = await showModal({ title: '提示', content: '确定要提交答案？' })
    if (confirm && own === examId) await send()
  }

  return {
    exam,
    questions,
    at,
    sheet,
    reward,
    isSending,
    countDown,
    /** Whoever is still answering by then could not hand in. */
    isLate: computed(() => !countDown.value && !isSending.value),
    presented: computed(() => {
      const place = questions.value.findIndex(
        ({ id }) => String(id) === String(record.value?.currentQuestionId),
      )
      return Math.max(place, 0)
    }),
    submit,
    close: () => (sheet.value = 'hidden'),
  }
}

export type Quiz = ReturnType<typeof useQuiz>
