/**
 * How far learners are with exams that were not handed in yet. It is written every second: answers alone, and when each
 * was given, for the same exam may be open twice.
 */
import { useEventListener } from '@vueuse/core'
import { getStored, setStorage } from '@/phone/storage'
import { $store } from '../store'
import { partsOf, typedIn, type ExamQuestion, type UserAnswer } from './records'

const KEY = 'examAnswer'

interface HeldAnswer {
  id: string
  userAnswer?: UserAnswer
  /** when it was given, in ms since 1970 */
  at?: number
  /** of the parts of a comprehensive question */
  list?: HeldAnswer[]
}

interface Progress {
  /** seconds used */
  time: number
  list: HeldAnswer[]
}

/** By learner: the phone may go from hand to hand. */
type ByLearner = Record<string, Progress>

/** An earlier version kept one learner's alone. */
interface OneLearners extends Progress {
  userId?: string
}

export type ExamProgress = ByLearner | OneLearners

const isOneLearners = (kept: ExamProgress): kept is OneLearners => Array.isArray(kept.list)

const byLearner = (kept: ExamProgress = {}): ByLearner =>
  isOneLearners(kept) ? { [String(kept.userId)]: kept } : kept

/** What of an answer the learner gives; the names of accounts come later, from their table. */
const GIVEN = ['letter', 'userAnswer', 'jd', 'type', 'subType', 'option']

/** Blanks and entries have their empty lines as soon as they are drawn: nobody has given these. */
function contentOf(answer: UserAnswer = ''): string {
  if (!Array.isArray(answer)) return answer
  return answer.some(typedIn) ? JSON.stringify(answer, GIVEN) : ''
}

function newest(answer: HeldAnswer, kept?: HeldAnswer): HeldAnswer {
  if (answer.list) return { ...answer, list: answer.list.map((part, at) => newest(part, kept?.list?.[at])) }
  return kept && (kept.at ?? 0) > (answer.at ?? 0) ? kept : answer
}

/** Of one exam. It stays with whoever began it, also when it closes because they sign out. */
export function examProgress(examId: string) {
  const userId = String($store.user.userInfo.id)
  /** The answers that this page has, by question and part. */
  const known = new Map<string, { content: string; at: number }>()

  const readAll = () => getStored(KEY, {})
  const read = (exams = readAll()): Progress | undefined => byLearner(exams[examId])[userId]

  function write(progress?: Progress): boolean {
    const { [examId]: kept, ...exams } = readAll()
    const { [userId]: _before, ...others } = byLearner(kept)
    const learners = progress ? { ...others, [userId]: progress } : others
    return setStorage(KEY, Object.keys(learners).length ? { ...exams, [examId]: learners } : exams)
  }

  function held(question: ExamQuestion, place = question.id): HeldAnswer {
    const { id, userAnswer } = question
    const parts = partsOf(question)
    if (parts.length) return { id, list: parts.map((part, at) => held(part, `${place}/${at}`)) }
    const before = known.get(place)
    const content = contentOf(userAnswer)
    if (content === (before?.content ?? '')) return { id, userAnswer, at: before?.at }
    // Phones put their clocks back, too.
    const at = Math.max(Date.now(), (before?.at ?? 0) + 1)
    known.set(place, { content, at })
    return { id, userAnswer, at }
  }

  /** Whether the phone has it: it may be full. */
  function save(time: number, questions: ExamQuestion[]): boolean {
    const kept = read()
    const keptById = new Map(kept?.list.map((answer) => [answer.id, answer]))
    const list = questions.map((question) => newest(held(question), keptById.get(question.id)))
    return write({ time: Math.max(time, kept?.time ?? 0), list })
  }

  function withNewer(question: ExamQuestion, answer?: HeldAnswer, place = question.id): ExamQuestion {
    const parts = partsOf(question)
    if (parts.length) {
      const list = parts.map((part, at) => withNewer(part, answer?.list?.[at], `${place}/${at}`))
      return { ...question, list }
    }
    const { userAnswer = '', at = 0 } = answer ?? {}
    if (!answer || at <= (known.get(place)?.at ?? -1)) return question
    known.set(place, { content: contentOf(userAnswer), at })
    return { ...question, userAnswer }
  }

  /** The time used, and the questions with what was answered elsewhere or earlier; nothing for an exam not begun. */
  function restore(questions: ExamQuestion[]) {
    const kept = read()
    if (!kept) return undefined
    // What was answered since the last time counts from now.
    for (const question of questions) held(question)
    const keptById = new Map(kept.list.map((answer) => [answer.id, answer]))
    return {
      time: kept.time,
      questions: questions.map((question) => withNewer(question, keptById.get(question.id))),
    }
  }

  /** Runs when another window has handed it in. */
  function onRemovedElsewhere(act: () => void): void {
    useEventListener(window, 'storage', ({ key, oldValue }) => {
      const wasThere = key === KEY && oldValue && read(JSON.parse(oldValue))
      if (wasThere && !read()) act()
    })
  }

  return { save, remove: () => void write(), restore, onRemovedElsewhere }
}
