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
  /** Free to watch without buying the class. */
  isFree?: true
  /** Shown on the video vendor's page, not in the app's own player. */
  isAtVendor?: true
  /** The recording isn't ready yet. */
  isWithoutVideo?: true
  /** Further resources, besides the handout, slides and homework of every lesson. */
  material?: (lesson: Lesson) => ResourceSeed[]
}

export interface ClassSeed {
  name: string
  /** By default, a cover is drawn for the teacher and name. */
  cover?: string
  teacher: string
  terms?: keyof typeof terms
  /** The lessons in order. A plain name is enough for an ordinary lesson. */
  lessons?: (string | LessonSeed)[]
  /** Takes place in a classroom. */
  isOffline?: true
  /** How many lessons are over. */
  past?: number
  /** When today's lesson takes place. Without it, there is a lesson every second day, and none today. */
  today?: 'running' | 'morning' | 'evening'
}

export interface SubjectSeed {
  name: string
  /** Days until the subject's exam, negative if it is over. */
  examIn: number
  hasForecast?: true
  classes: ClassSeed[]
}

export interface PlanSeed {
  name: string
  board: string
  /** First and last day, relative to today. */
  days: [from: number, to: number]
  teachers: string[]
  headTeacher: string
  members: string[]
  isFinished?: true
  /** Also has everything optional, such as tests. By default a plan class only has its classes. */
  isFull?: true
  subjects: SubjectSeed[]
}

/** A free class of one evening. The first one is live now. */
export interface PublicClassSeed {
  name: string
  teacher: string
  /** The mall's section, by default the first. */
  module?: string
}
