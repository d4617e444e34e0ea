import { useIntervalFn } from '@vueuse/core'
import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import type { ExamPoints } from '@/kernel_module/api/paths'
import { forgetLatePaper, handInLate, latePapers } from '@/kernel_module/exam/latePapers'
import { proofOf, postPaper, type Paper } from '@/kernel_module/exam/papers'
import type { ExamQuestion } from '@/kernel_module/exam/records'
import type { LiveExam } from '@/kernel_module/store/types'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { useSending } from '@/kernel_module/tools/calls/sending'
import type { StompTabMessage } from '@/kernel_module/websocket/store'
import { useBus } from '@/phone/bus'
import { closeModal, isScreenUsed, showModal } from '@/phone/screen'
import type { OpenLesson } from '../../../../../components/lesson-player/lesson'
import { handInFields, loadLiveExam, mergeExam } from './liveExam'

const CONFIRMATION = '确定要提交答案？'
const FAREWELL = '答案还没有提交，确定离开测验？'

/** The current quiz of a live lesson: its countdown, the learner's answers, and the coins earned. */
export function useQuiz(
  lesson: Ref<OpenLesson>,
  record: Ref<StompTabMessage | undefined>,
  isInSight: Readonly<Ref<boolean>>,
) {
  const examId = ref('')
  const exam = shallowRef<LiveExam>()
  const questions = ref<ExamQuestion[]>([])
  const at = ref(0)
  /** hidden: nothing to answer; finished: the coins are shown */
  const sheet = ref<'hidden' | 'answering' | 'finished'>('hidden')
  /** `undefined`: the backend has the answers, but the response with the coins was lost. */
  const reward = shallowRef<ExamPoints | null>()
  /** Each quiz has its own, because the next one may begin while the response is still under way. */
  const sending = shallowRef(useSending())
  const isSending = computed(() => sending.value.isSending.value)
  /** Set from the end of the time until the backend has the answers. */
  const latePaper = computed(() => latePapers.get(examId.value))

  let endsAt = 0
  let openedAt = 0
  /** in seconds; infinite for a quiz without a time limit */
  const countDown = ref(0)

  /** The sheet also opens below another page or app. Only quizzes that the learner has seen are handed in. */
  let isSeen = false
  watch([sheet, isInSight], () => (isSeen ||= sheet.value === 'answering' && isInSight.value), {
    flush: 'sync',
  })

  const clock = useIntervalFn(tick, 1000, { immediate: false })

  function tick() {
    countDown.value = Math.max(0, Math.ceil((endsAt - Date.now()) / 1000))
    if (countDown.value) return
    clock.pause()
    endAnswering()
  }

  /** When the time is over, or when the teacher starts the next quiz before that. */
  function endAnswering() {
    if (sheet.value !== 'answering' || latePaper.value) return
    closeModal(CONFIRMATION)
    closeModal(FAREWELL)
    if (!isSeen) sheet.value = 'hidden'
    else void handInLate(examId.value, paperOf(exam.value!), sending.value.isSending)
  }

  const begin = useLatest()

  async function take(next: StompTabMessage | undefined) {
    if (!next?.examId) return
    const isLatest = begin()
    const pushedAt = Date.now() - (next.examPushPassTime ?? 0) * 1000
    if (next.examId !== examId.value) {
      endAnswering()
      examId.value = next.examId
      exam.value = undefined
      sheet.value = 'hidden'
      isSeen = false
      sending.value = useSending()
    }
    const loaded = await loadLiveExam(next, isLatest)
    // A newer quiz may have been pushed while this one was loading.
    if (!loaded?.list || !isLatest()) return
    if (!exam.value) {
      exam.value = loaded
      questions.value = loaded.list.map((question) => ({ ...question }))
      endsAt = pushedAt + (Number(loaded.testTime ?? 0) * 60_000 || Infinity)
    }
    if (loaded.isDone && sheet.value === 'answering') sheet.value = 'hidden'
    clock.resume()
    tick()
    // The same quiz is pushed again when the teacher goes on to another question, and after a reconnect.
    if (loaded.isDone || latePaper.value || !countDown.value || sheet.value === 'answering') return
    // Load the chunk with toasts and dialogs now: the phone may be offline when the time is over.
    isScreenUsed.value = true
    at.value = 0
    openedAt = Date.now()
    sheet.value = 'answering'
  }
  watch(record, take, { immediate: true })

  function paperOf(answered: LiveExam): Paper {
    const { classesId, planclassesId, scheduleId } = lesson.value
    const { type, knowId } = answered
    const ids = { classesId, planclassesId, scheduleId, examId: examId.value, type, knowId }
    // The clock may be late, because timers stop while the phone sleeps.
    const useTime = Math.floor((Math.min(Date.now(), endsAt) - openedAt) / 1000)
    const answers = handInFields(answered, questions.value)
    const body = { classesId, planclassesId, scheduleId, useTime, ...answers }
    return { kind: 'quiz', ids, body, isFirst: true }
  }

  /** Runs once the backend has the answers. By then, the learner may have the next quiz on the screen. */
  function finish(id: string, points?: ExamPoints | null) {
    mergeExam(id, { isDone: true })
    forgetLatePaper(id)
    if (id !== examId.value || sheet.value !== 'answering') return
    reward.value = points
    sheet.value = 'finished'
  }
  useBus('paperArrived', finish)

  async function isConfirmed(content: string): Promise<boolean> {
    const own = examId.value
    const { confirm } = await showModal({ title: '提示', content })
    // Meanwhile it may have been handed in, here or on another phone.
    return confirm && own === examId.value && sheet.value === 'answering' && !latePaper.value
  }

  async function submit() {
    if (!(await isConfirmed(CONFIRMATION))) return
    const own = examId.value
    const paper = paperOf(exam.value!)
    await sending.value.run(
      () => postPaper(paper),
      (points) => finish(own, points),
      proofOf(paper.kind, () => paper.ids),
    )
  }

  const close = () => (sheet.value = 'hidden')

  /** Returns to the lesson. A quiz without a time limit would cover it for ever if the answers can't be handed in. */
  async function leave() {
    if (sheet.value !== 'answering' || latePaper.value) close()
    else if (countDown.value < Infinity) await submit()
    else if (await isConfirmed(FAREWELL)) {
      // The same quiz may be pushed again.
      mergeExam(examId.value, { isDone: true })
      close()
    }
  }

  return {
    exam,
    questions,
    at,
    sheet,
    reward,
    isSending,
    latePaper,
    countDown,
    presented: computed(() => {
      const place = questions.value.findIndex(({ id }) => id === record.value?.currentQuestionId)
      return Math.max(place, 0)
    }),
    submit,
    close,
    leave,
  }
}

export type Quiz = ReturnType<typeof useQuiz>
