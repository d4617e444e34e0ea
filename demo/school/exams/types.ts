import type { Lesson, Subject } from '../classes/types'
import type { Paper } from './papers'

/** A daily ("0"), weekly ("1") or monthly ("2") test. */
export type TestKind = '0' | '1' | '2'

export interface Exam {
  id: string
  title: string
  knowId: string
  knowName: string
  /** in minutes; without one it takes as long as it takes */
  testTime?: number
  paper: () => Paper
  /** Of a lesson: open as long as the class is. */
  lesson?: Lesson
  /** Of a subject: a test for the days from one to the other. */
  kind?: TestKind
  subject?: Subject
  from?: string
  to?: string
}
