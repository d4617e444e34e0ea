import { until } from '@vueuse/core'
import { computed, onScopeDispose, ref, shallowRef } from 'vue'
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
import {
  forgetLatePaper,
  handInLate,
  handInMark,
  latePapers,
  sendLatePapers,
} from '@/kernel_module/exam/latePapers'
import { answersIn, proofOf, postPaper, type ExamName, type PaperKind } from '@/kernel_module/exam/papers'
import { log } from '@/kernel_module/tools/log'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { unpack, type Packed } from '@/kernel_module/utils/util'
import { useBus } from '@/phone/bus'
import { openPages, reloadAll, reloadAllWhenShown, topPage, usePageRecord } from '@/phone/pages'
import { isScreenUsed, showToast } from '@/phone/screen'
import { MINUTE, useExamClock } from './useExamClock'
import { useExamProgress } from './useExamProgress'

interface ExamRules {
  /** Under what the answers stay on the phone until they are handed in. */
  keptAs: string
  kind: PaperKind
  /** What the platform's results name it by; asked once the questions are there. */
  named: () => ExamName
  /** What is sent of the answers, and of the seconds that they took. */
  resultOf: (records: AnswerRecord[], useTime: number) => object
  /** The platform has the paper. */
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
export function useExam({ keptAs, kind, named, resultOf, onDone, goOn, onWarning }: ExamRules) {
  const page = usePageRecord()
  const questions = ref<ExamQuestion[]>([])
  /** What the document says besides its questions. */
  const about = shallowRef<ExamDocument>({})
  const types = computed(() => typesOf(questions.value, about.value.quesTypeList))
  const questionIndex = ref(0)
  /** The paper can be read, with what is right, but not answered. */
  const isDisabled = ref(false)
  /** The paper whose time is over, but which the platform doesn't have yet. */
  const latePaper = computed(() => latePapers.get(keptAs))
  sendLatePapers()
  const proof = proofOf(kind, async () => {
    await until(questions).toMatch(({ length }) => length > 0)
    return named()
  })
  /** Whatever asks about the paper goes with it. */
  const closing = new AbortController()
  onScopeDispose(() => closing.abort())
  const { isSending, run } = useSending(proof, {
    // Who sends a late paper asks by itself.
    mark: latePaper.value ? undefined : handInMark(keptAs),
    onEarlierAttempt: () => finish({}),
  })
  useBus('paperArrived', (examId, points) => {
    if (examId === keptAs) void finish(points ?? {})
  })

  /** Questions that somebody has fetched already. */
  function takeList(examList: Packed<ExamQuestion[]>) {
    questions.value = withOwnScores(unpack(examList) ?? [])
    about.value = { quesNum: questions.value.length }
  }

  async function loadExam(examUrl: string, answerUrl = ''): Promise<Beginning> {
    const { list, ...document } = await getExamContentByOs(examUrl)
    const beginning = answerUrl && answerUrl !== 'null' ? await takeAnswers(list, answerUrl) : 'fresh'
    isAgain = beginning === 'again'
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
  /** The learner's earlier paper may be replaced by this one. */
  let isAgain = false
  const { userTime, startClock, stopClock } = useExamClock({
    limit: () => limit,
    onTick: () => keep(),
    onWarning,
    onOver() {
      stopClock()
      const paper = { kind, named: named(), body: gradedAfter(limit * MINUTE), isFirst: !isAgain }
      void handInLate(keptAs, paper, isSending.value ? until(isSending).toBe(false) : undefined)
      closing.abort()
    },
  })
  const { isKept, resume, catchUp, keep, forget } = useExamProgress(keptAs, {
    questions,
    isDisabled,
    userTime,
    onGone: () => void finish({}),
  })

  /** The learner answers from here on: anew, or from where they left it. */
  function start(timing: Timing) {
    // Load the chunk with toasts and dialogs now: the phone may be offline when the time is over.
    isScreenUsed.value = true
    resume()
    limit = (timing === 'limited' && Number(about.value.testTime)) || 0
    if (latePaper.value) return
    if (timing !== 'none') startClock()
    if (timing === 'limited' && !isAgain) void finishIfDone()
  }

  /** The list that led here may be old: the exam may have been done on another phone. */
  async function finishIfDone() {
    const results = await proof.takeSnapshot?.().catch(() => [])
    if (results?.length && !isSending.value && !isDisabled.value) await finish({})
  }

  /** The platform has the answers. */
  async function finish(points: ExamPoints) {
    isDisabled.value = true
    closing.abort()
    stopClock()
    forget()
    forgetLatePaper(keptAs)
    // Lists, tasks, reports, rankings and points change with it.
    if (topPage.value === page) reloadAllWhenShown()
    else reloadAll()
    onDone(points)
    await until(() => topPage.value === page || !openPages.includes(page)).toBe(true)
    if (topPage.value === page) goOn()
  }

  function gradedAfter(useTime?: number) {
    // A word that the keyboard is still composing counts, too.
    ;(document.activeElement as HTMLElement | null)?.blur()
    catchUp()
    return resultOf(gradeExam(questions.value), useTime ?? userTime.value)
  }

  /** After a failure, which the learner has been told of, it can be tried again. */
  async function saveAnswer() {
    if (isDisabled.value || latePaper.value) return
    const body = gradedAfter()
    await run(
      () => postPaper({ kind, body }),
      (points) => finish(points ?? {}),
      { ...proof, content: () => answersIn(body) },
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
    latePaper,
    closing: closing.signal,
    takeList,
    loadExam,
    start,
    keep,
    saveAnswer,
  }
}

export type Exam = ReturnType<typeof useExam>
