import type { Lesson, Subject } from '../classes/types'
import type { Paper } from './papers'

/** "0": daily test, "1": weekly, "2": monthly. */
export type TestKind = '0' | '1' | '2'

export interface Exam {
  id: string
  title: string
  knowId: string
  knowName: string
  /** in minutes. No limit by default */
  testTime?: number
  paper: () => Paper
  /** For a lesson's exam. It stays open as long as the class. */
  lesson?: Lesson
  /** For a subject's test, which is open from `from` to `to`. */
  kind?: TestKind
  subject?: Subject
  from?: string
  to?: string
  /** The day on which learners first see the test in their lists. */
  announced?: string
  /** Whether it was over when the demo started. Only then are results made up. */
  isPast?: boolean
}
