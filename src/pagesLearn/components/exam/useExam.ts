import { until } from '@vueuse/core'
import { computed, ref, shallowRef } from 'vue'
import type { ExamPoints } from '@/kernel_module/api/paths'
import {
  getExamContentByOs,
  getUserAnswerByOs,
  withAnswers,
  withOwnScores,
} from '@/kernel_module/exam/documents'
import { gradeExam } from '@/kernel_module/exam/grading'
import {
  typesOf,
  type AnswerRecord,
  type ExamDocument,
  type ExamQuestion,
} from '@/kernel_module/exam/records'
import { log } from '@/kernel_module/tools/log'
import type { Arrival } from '@/kernel_module/tools/calls/arrival'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { unsentAt } from '@/kernel_module/tools/unsent'
import { unpack, type Packed } from '@/kernel_module/utils/util'
import { openPages, reloadAllWhenShown, topPage, usePageRecord } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { useExamClock } from './useExamClock'
import { useExamProgress } from './useExamProgress'

interface ExamRules {
  /** Under what the answers stay on the phone until they are handed in. */
  keptAs: string
  /** Sends the records to the gateway, with the seconds that they took. */
  post: (records: AnswerRecord[], useTime: number) => Promise<ExamPoints | null>
  /** How to find out about answers that may have arrived. */
  arrival: Arrival
  /** It went through. */
  onDone: (points: ExamPoints) => void
  /** Opens what follows. A login may lie over the exam when the answer comes: then once that has closed. */
  goOn: () => void
  /** Ten seconds are left. */
  onWarning?: () => void
}

/** How an exam is timed: not at all, by how long it takes, or until the time that it allows is over. */
type Timing = 'none' | 'counted' | 'limited'

/** Where an exam stands once its documents are there. */
export type Beginning =
  /** nothing has been handed in */
  | 'fresh'
  /** there is an answer document, but nothing in it */
  | 'again'
  | 'review'

/** One exam: its questions, the one on show, its clock, and handing it in. */
export function useExam({ keptAs, post, arrival, onDone, goOn, onWarning }: ExamRules) {
  const page = usePageRecord()
  const questions = ref<ExamQuestion[]>([])
  /** What the document says besides its questions. */
  const about = shallowRef<ExamDocument>({})
  const types = computed(() => typesOf(questions.value, about.value.quesTypeList))
  const questionIndex = ref(0)
  /** It can be read, with what is right, but not answered. */
  const isDisabled = ref(false)
  const { isSending, run } = useSending(arrival, {
    mark: unsentAt(`exam ${keptAs}`).mark,
    arrivedEarlier: () => finish({}),
  })

  /** Questions that somebody has fetched already. */
  function takeList(examList: Packed<ExamQuestion[]>) {
    questions.value = withOwnScores(unpack(examList) ?? [])
    about.value = { quesNum: questions.value.length }
  }

  async function loadExam(examUrl: string, answerUrl = ''): Promise<Beginning> {
    const { list, ...document } = await getExamContentByOs(examUrl)
    const beginning = answerUrl && answerUrl !== 'null' ? await takeAnswers(list, answerUrl) : 'fresh'
    if (beginning !== 'review') questions.value = list
    about.value = document
    return beginning
  }

  /** An exam that may have been handed in must not be answered as if it were a fresh one. */
  async function takeAnswers(list: ExamQuestion[], answerUrl: string): Promise<Beginning> {
    try {
      const records = await getUserAnswerByOs(answerUrl)
      if (!records) return 'again'
      questions.value = withAnswers(list, records)
    } catch (reason) {
      log.warn('answers could not be loaded', reason)
      showToast({ title: '答题记录加载失败', icon: 'none' })
      questions.value = list
    }
    isDisabled.value = true
    return 'review'
  }

  let limit = 0
  const { userTime, startClock, stopClock } = useExamClock({
    limit: () => limit,
    onTick: () => keep(),
    onWarning,
    onOver() {
      // What the learner is handing in right now counts.
      if (isSending.value) return
      stopClock()
      void saveAnswer()
    },
  })
  const { isKept, resume, catchUp, keep, forget } = useExamProgress(keptAs, {
    questions,
    isDisabled,
    userTime,
  })

  /** The learner answers from here on: anew, or from where they left it. */
  function start(timing: Timing) {
    resume()
    limit = (timing === 'limited' && Number(about.value.testTime)) || 0
    if (timing !== 'none') startClock()
  }

  /** The platform has the answers. */
  async function finish(points: ExamPoints) {
    isDisabled.value = true
    stopClock()
    forget()
    // Tasks, reports, rankings and points: whatever led here tells of it.
    reloadAllWhenShown()
    onDone(points)
    await until(() => topPage.value === page || !openPages.includes(page)).toBe(true)
    if (topPage.value === page) goOn()
  }

  /** After a failure, which the learner has been told of, it can be tried again. */
  async function saveAnswer() {
    if (isDisabled.value) return
    // A word that the keyboard is still composing counts, too.
    ;(document.activeElement as HTMLElement | null)?.blur()
    catchUp()
    await run(
      () => post(gradeExam(questions.value), userTime.value),
      (points) => finish(points ?? {}),
    )
  }

  return {
    questions,
    about,
    types,
    questionIndex,
    isDisabled,
    isSending,
    isKept,
    takeList,
    loadExam,
    start,
    keep,
    saveAnswer,
  }
}

export type Exam = ReturnType<typeof useExam>
