/** How far learners are with exams that were not handed in yet. It is written every second: answers alone. */
import { getStored, setStorage } from '@/phone/storage'
import { $store } from '../store'
import { partsOf, type ExamQuestion, type UserAnswer } from './records'

const KEY = 'examAnswer'

interface HeldAnswer {
  id: string
  userAnswer?: UserAnswer
  /** of the parts of a comprehensive question */
  list?: HeldAnswer[]
}

export interface ExamProgress {
  /** who answers: the phone may go from hand to hand */
  userId?: string
  /** seconds used */
  time: number
  list: HeldAnswer[]
}

const readAll = () => getStored(KEY, {})

const held = ({ id, userAnswer }: ExamQuestion): HeldAnswer => ({ id, userAnswer })

/** Of one exam. It stays with whoever began it, also when it closes because they sign out. */
export function examProgress(examId: string) {
  const userId = $store.user.userInfo.id

  function save(time: number, questions: ExamQuestion[]): void {
    const list = questions.map((question) => {
      const parts = partsOf(question)
      return parts.length ? { ...held(question), list: parts.map(held) } : held(question)
    })
    setStorage(KEY, { ...readAll(), [examId]: { userId, time, list } })
  }

  function remove(): void {
    const { [examId]: _done, ...others } = readAll()
    setStorage(KEY, others)
  }

  /** The time used and the questions as they were answered; nothing for an exam that this learner has not begun. */
  function restore(questions: ExamQuestion[]) {
    const progress = readAll()[examId]
    if (!progress || progress.userId !== userId) return undefined
    const byId = new Map(progress.list.map((answer) => [answer.id, answer]))
    const answered = (question: ExamQuestion, answer?: HeldAnswer): ExamQuestion =>
      answer ? { ...question, userAnswer: answer.userAnswer ?? '' } : question

    return {
      time: progress.time,
      questions: questions.map((question) => {
        const answer = byId.get(question.id)
        const parts = partsOf(question)
        if (!parts.length) return answered(question, answer)
        return { ...question, list: parts.map((part, at) => answered(part, answer?.list?.[at])) }
      }),
    }
  }

  return { save, remove, restore }
}
