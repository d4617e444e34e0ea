import type { ResourceRecord } from '../../../src/kernel_module/api/paths'
import type { User } from '../people'
import type { Teacher } from '../teachers'
import type { Slot } from '../time'

/** How the learner got the class, and what they may do. */
export interface Terms {
  isBought: boolean
  status?: 2
  hasSuit?: boolean
  isTrialClass?: boolean
  /** "0": question bank, "1": a class at an external service. Both open as web pages. */
  attrType?: '0' | '1'
  trialCount?: number
  trialsSpent?: number
}

export interface LessonExam {
  id: string
  title: string
  /** A code from the dictionary "examType". */
  examType: string
  knowId: string
}

/** A lesson's resource as the app gets it. */
export interface Resource extends ResourceRecord {
  id: string
  title: string
  name: string
  link: string
  url: string
  /** Addresses of a document's pages, or of an attached file. */
  files: string[]
}

export type ResourceSeed = Partial<Resource> & { resType: string; title: string }

export interface Lesson {
  id: string
  activityId: string
  name: string
  isOnline: boolean
  isTrial: boolean
  /** 1: the app's own player, 2: the video vendor's page. */
  pushType: 1 | 2
  hasVideo: boolean
  /** A function, because today's live lesson moves with the time: it is always in progress. */
  slot: () => Slot
  course: Course
  resources: Resource[]
  exams: LessonExam[]
}

/** A class in the app: lessons by one teacher. */
export interface Course {
  id: string
  name: string
  cover: string
  remark: string
  terms: Terms
  isOffline: boolean
  teacher: Teacher
  /** Empty for a free class. */
  planId: string
  /** The mall's section of a free class. */
  module?: string
  lessons: Lesson[]
}

export interface Subject {
  id: string
  name: string
  examDate: string
  hasForecast: boolean
  courses: Course[]
}

export interface PlanClass {
  id: string
  name: string
  boardId: string
  startDate: string
  endDate: string
  isFinished: boolean
  isFull: boolean
  /** The head teacher comes last. */
  teachers: Teacher[]
  headTeacher: Teacher
  /** The learners. Adding a user gives them the classes. */
  members: Set<User>
  subjects: Subject[]
}
