import { until } from '@vueuse/core'
import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import type { ExamPoints } from '@/kernel_module/api/paths'
import {
  asCollected,
  getExamContentByOs,
  getUserAnswerByOs,
  withAnswers,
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
import { postPaper, proofOf, type ExamIds, type PaperKind } from '@/kernel_module/exam/papers'
import { log } from '@/kernel_module/tools/log'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { unpack, type Packed } from '@/kernel_module/utils/util'
import { openPages, reloadAll, reloadAllWhenShown, topPage, usePageRecord } from '@/phone/pages'
import { isScreenUsed, showToast } from '@/phone/screen'
import { MINUTE, useExamClock } from './useExamClock'
import { useExamProgress } from './useExamProgress'

interface ExamRules {
  /** Identifies the exam on this phone. */
  examId: string
  /** The learner repeats the exam, so these answers replace the earlier ones. */
  isRepeated?: boolean
  kind: PaperKind
  /** Called once the questions are loaded. */
  getIds: () => ExamIds
  /** The request's body. `useTime` is in seconds. */
  bodyOf: (records: AnswerRecord[], useTime: number) => object
  /** Runs as soon as the backend has the answers. */
  onDone: (points: ExamPoints) => void
  /** Opens the page after the exam, when no other page covers the exam any more. */
  goOn: () => void
  /** Runs when ten seconds are left. */
  onWarning?: () => void
}

/** counted: measures the time; limited: also hands in when the exam's time limit is reached */
type Timing = 'none' | 'counted' | 'limited'

/** fresh: no answer document; again: an answer document without answers; review: read only */
export type Beginning = 'fresh' | 'again' | 'review'

/** An exam on a page: loads its questions, measures the time, and hands in the answers. */
export function useExam(rules: ExamRules) {
  const { examId, isRepeated = false, kind, getIds, bodyOf, onDone, goOn, onWarning } = rules
  const page = usePageRecord()
  const questions = ref<ExamQuestion[]>([])
  /** The exam's document without its questions. */
  const about = shallowRef<ExamDocument>({})
  const types = computed(() => typesOf(questions.value, about.value.quesTypeList))
  const questionIndex = ref(0)
  /** Read only, with the right answers. */
  const isDisabled = ref(false)
  /** Set from the end of the time until the backend has the answers. */
  const latePaper = computed(() => latePapers.get(examId))
  sendLatePapers()
  const proof = proofOf(kind, async () => {
    await until(questions).toMatch(({ length }) => length > 0)
    return getIds()
  })
  /** Closes the dialogs that ask whether to hand in. */
  const closing = new AbortController()
  onScopeDispose(() => closing.abort())
  const { isSending, run } = useSending(proof, {
    // A late paper is checked by `latePapers.ts`.
    mark: latePaper.value ? undefined : handInMark(examId),
    onEarlierAttempt: () => finish({}),
  })

  /** Shows questions that are loaded already. */
  function takeList(examList: Packed<ExamQuestion[]>) {
    questions.value = asCollected(unpack(examList) ?? [])
    about.value = { quesNum: questions.value.length }
  }

  async function loadExam(examUrl: string, answerUrl = ''): Promise<Beginning> {
    const { list, ...document } = await getExamContentByOs(examUrl)
    const beginning = answerUrl && answerUrl !== 'null' ? await takeAnswers(list, answerUrl) : 'fresh'
    isAgain = isRepeated || beginning === 'again'
    if (beginning !== 'review') questions.value = list
    about.value = document
    return beginning
  }

  /** If the answers can't be loaded, the exam is read only: new answers could replace them. */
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
  /** The backend may have an earlier paper, and this one may replace it. */
  let isAgain = isRepeated
  const { userTime, startClock, stopClock } = useExamClock({
    limit: () => limit,
    onTick: () => keep(),
    onWarning,
    onOver() {
      stopClock()
      const paper = { kind, ids: getIds(), body: gradedBody(limit * MINUTE), isFirst: !isAgain }
      void handInLate(examId, paper, isSending)
      closing.abort()
    },
  })
  const { isKept, resume, catchUp, keep, end } = useExamProgress(examId, {
    questions,
    isDisabled,
    userTime,
    onEnd: (points) => void finish(points),
  })

  /** Lets the learner answer, from where they left off. */
  function start(timing: Timing) {
    // Load the chunk with toasts and dialogs now: the phone may be offline when the time is over.
    isScreenUsed.value = true
    resume()
    limit = (timing === 'limited' && Number(about.value.testTime)) || 0
    if (latePaper.value || timing === 'none') return
    startClock()
    if (!isAgain) void finishIfDone()
  }

  /** The list that led here may be outdated, for example if the learner did the exam on another phone. */
  async function finishIfDone() {
    const results = await proof.takeSnapshot?.().catch(() => [])
    if (results?.length && !isSending.value && !isDisabled.value) await finish({})
  }

  /** Runs once the backend has the answers. */
  async function finish(points: ExamPoints) {
    isDisabled.value = true
    closing.abort()
    stopClock()
    end(points)
    forgetLatePaper(examId)
    // Other pages show whether the exam is done, and its points.
    if (topPage.value === page) reloadAllWhenShown()
    else reloadAll()
    onDone(points)
    await until(() => topPage.value === page || !openPages.includes(page)).toBe(true)
    if (topPage.value === page) goOn()
  }

  function gradedBody(useTime?: number) {
    // Ends the keyboard's composition, so that the word in it counts.
    ;(document.activeElement as HTMLElement | null)?.blur()
    catchUp()
    keep()
    return bodyOf(gradeExam(questions.value), useTime ?? userTime.value)
  }

  /** After a failure, the learner may tap again. */
  async function saveAnswer() {
    if (isDisabled.value || latePaper.value) return
    const body = gradedBody()
    /** The learner has handed in the exam on another phone meanwhile. This paper would replace that one. */
    let isDone = false
    async function takeSnapshot() {
      const results = (await proof.takeSnapshot?.()) ?? []
      isDone = !isAgain && results.length > 0
      return results
    }
    async function send() {
      if (!isDone) return postPaper({ kind, body })
      showToast({ title: '这份试卷之前已经提交' })
      return null
    }
    await run(
      send,
      (points) => finish(points ?? {}),
      // A second attempt has the same answers, but took longer.
      { ...proof, takeSnapshot, content: () => JSON.stringify({ ...body, useTime: undefined }) },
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
