/**
 * Stores the answers of exams that haven't been handed in yet. Written every second, so it has only the answers, each
 * with its time, because the same exam may be open twice.
 */
import { useEventListener } from '@vueuse/core'
import { bus, useBus } from '@/phone/bus'
import { getStored, hasStorage, keysOf, removeStorage, setStorage } from '@/phone/storage'
import type { ExamPoints } from '../api/paths'
import { $store } from '../store'
import { KEPT_FOR } from '../tools/unsent'
import { partsOf, recordsFor, typedIn, type ExamQuestion, type UserAnswer } from './records'

interface HeldAnswer {
  id: string
  userAnswer?: UserAnswer
  /** when it was given, in milliseconds since 1970 */
  at?: number
  /** for the parts of a comprehensive question */
  list?: HeldAnswer[]
}

export interface ExamProgress {
  /** when it was last saved, in milliseconds since 1970 */
  savedAt: number
  /** seconds used */
  time: number
  list: HeldAnswer[]
}

const NOTHING: ExamProgress = { savedAt: 0, time: 0, list: [] }

function dropOld(): void {
  for (const key of keysOf('examAnswer'))
    if (Date.now() - getStored(key, NOTHING).savedAt > KEPT_FOR) removeStorage(key)
}

/** The fields of an answer that the learner enters. The account names come from their table. */
const GIVEN = ['letter', 'userAnswer', 'jd', 'type', 'subType', 'option']

/** Blanks and entries get empty lines as soon as they show: these are no answers. */
function contentOf(answer: UserAnswer = ''): string {
  if (!Array.isArray(answer)) return answer
  return answer.some(typedIn) ? JSON.stringify(answer, GIVEN) : ''
}

function newest(answer: HeldAnswer, kept?: HeldAnswer): HeldAnswer {
  if (answer.list) return { ...answer, list: answer.list.map((part, at) => newest(part, kept?.list?.[at])) }
  return kept && (kept.at ?? 0) > (answer.at ?? 0) ? kept : answer
}

/** The progress of one exam. It belongs to the learner who opened it, even if they sign out while it closes. */
export function examProgress(examId: string) {
  const key = `examAnswer ${$store.user.userInfo.id} ${examId}` as const
  dropOld()
  /** The answers on this page, by the position of the question and its part. */
  const known = new Map<string, { content: string; at: number }>()

  const read = () => (hasStorage(key) ? getStored(key, NOTHING) : undefined)

  function held(question: ExamQuestion, place: string): HeldAnswer {
    const { id, userAnswer } = question
    const parts = partsOf(question)
    if (parts.length) return { id, list: parts.map((part, at) => held(part, `${place}/${at}`)) }
    const before = known.get(place)
    const content = contentOf(userAnswer)
    if (content === (before?.content ?? '')) return { id, userAnswer, at: before?.at }
    // The phone's clock may have been set back.
    const at = Math.max(Date.now(), (before?.at ?? 0) + 1)
    known.set(place, { content, at })
    return { id, userAnswer, at }
  }

  /** Returns false if the phone's storage is full. */
  function save(time: number, questions: ExamQuestion[]): boolean {
    const kept = read()
    const answers = recordsFor(questions, kept?.list ?? [])
    const list = questions.map((question, at) => newest(held(question, `${at}`), answers[at]))
    return setStorage(key, { savedAt: Date.now(), time: Math.max(time, kept?.time ?? 0), list })
  }

  function withNewer(question: ExamQuestion, place: string, answer?: HeldAnswer): ExamQuestion {
    const parts = partsOf(question)
    if (parts.length) {
      const list = parts.map((part, at) => withNewer(part, `${place}/${at}`, answer?.list?.[at]))
      return { ...question, list }
    }
    const { userAnswer = '', at = 0 } = answer ?? {}
    if (!answer || at <= (known.get(place)?.at ?? -1)) return question
    known.set(place, { content: contentOf(userAnswer), at })
    return { ...question, userAnswer }
  }

  /**
   * Returns the time used and the questions with newer answers from storage; `undefined` if the exam wasn't started.
   */
  function restore(questions: ExamQuestion[]) {
    const kept = read()
    if (!kept) return undefined
    // Give answers that weren't saved yet the current time.
    questions.forEach((question, at) => held(question, `${at}`))
    const answers = recordsFor(questions, kept.list)
    return {
      time: kept.time,
      questions: questions.map((question, at) => withNewer(question, `${at}`, answers[at])),
    }
  }

  /** Call this once the backend has the answers. */
  function end(points?: ExamPoints | null): void {
    // Before the answers are removed: other open copies of the exam show them.
    bus.emit('paperArrived', examId, points)
    removeStorage(key)
  }

  /** Runs `act` when the exam has been handed in, also from another page or browser window. */
  function onEnd(act: (points?: ExamPoints | null) => void): void {
    useBus('paperArrived', (id, points) => {
      if (id === examId) act(points)
    })
    useEventListener(window, 'storage', (change) => {
      if (change.key === key && change.newValue === null) act()
    })
  }

  return { save, restore, end, onEnd }
}
