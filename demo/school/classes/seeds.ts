import type { Lesson, ResourceSeed, Terms } from './types'

export const terms = {
  owned: { isBought: true },
  expired: { isBought: true, status: 2 },
  expiredSuit: { isBought: true, status: 2, hasSuit: true },
  trial: { isBought: false, isTrialClass: true, trialCount: 3, trialsSpent: 1 },
  trialSpent: { isBought: false, isTrialClass: true, trialCount: 3, trialsSpent: 3 },
  trialNone: { isBought: false, isTrialClass: true },
  trialBank: { isBought: false, isTrialClass: true, attrType: '0' },
  trialOutside: { isBought: false, isTrialClass: true, attrType: '1' },
  questionBank: { isBought: true, attrType: '0' },
  outside: { isBought: true, attrType: '1' },
} satisfies Record<string, Terms>

export interface LessonSeed {
  name: string
  /** Open to those who have not bought the class. */
  isFree?: true
  /** Played on the video vendor's page, not by the app's own player. */
  isAtVendor?: true
  /** The lesson's recording is still being made. */
  isWithoutVideo?: true
  /** Besides the handout, the courseware and the homework that every lesson has. */
  material?: (lesson: Lesson) => ResourceSeed[]
}

export interface ClassSeed {
  name: string
  /** Drawn for its teacher and name, if there is none. */
  cover?: string
  teacher: string
  terms?: keyof typeof terms
  /** In their order; a bare name is a lesson like any other. */
  lessons?: (string | LessonSeed)[]
  /** Held in a classroom. */
  isOffline?: true
  /** How many lessons lie before today. */
  past?: number
  /** When today's lesson is held; without one the class meets on the days between. */
  today?: 'running' | 'morning' | 'evening'
}

export interface SubjectSeed {
  name: string
  /** Days until its exam. */
  examIn: number
  hasForecast?: true
  classes: ClassSeed[]
}

export interface PlanSeed {
  name: string
  board: string
  /** First and last day, counted from today. */
  days: [from: number, to: number]
  teachers: string[]
  headTeacher: string
  members: string[]
  isFinished?: true
  /** Without these the plan class shows no more than its classes. */
  isFull?: true
  subjects: SubjectSeed[]
}

/** Open to everyone, one evening each; the first is under way. */
export interface PublicClassSeed {
  name: string
  teacher: string
  /** The module of the mall that it belongs to, where it is not the first. */
  module?: string
}
