import type { ResourceRecord } from '../../../src/kernel_module/api/paths'
import type { User } from '../people'
import type { Teacher } from '../teachers'
import type { Slot } from '../time'

/** How a class came to the learner and what it lets them do. */
export interface Terms {
  isBought: boolean
  status?: 2
  hasSuit?: boolean
  isTrialClass?: boolean
  /** "0" a question bank, "1" a class held by an outside service; both open on the web. */
  attrType?: '0' | '1'
  trialCount?: number
  trialsSpent?: number
}

export interface LessonExam {
  id: string
  title: string
  /** A code of the dictionary "examType". */
  examType: string
  url: string
  knowId: string
}

/** A lesson's material, as the app reads it. */
export interface Resource extends ResourceRecord {
  id: string
  title: string
  name: string
  link: string
  url: string
  /** Addresses of a document's pages or of an attachment's file. */
  files: string[]
}

export type ResourceSeed = Partial<Resource> & { resType: string; title: string }

export interface Lesson {
  id: string
  activityId: string
  name: string
  isOnline: boolean
  isTrial: boolean
  /** 1 our own player, 2 the video vendor's page. */
  pushType: 1 | 2
  hasVideo: boolean
  /** Asked for each time: today's live lesson is always under way. */
  slot: () => Slot
  course: Course
  resources: Resource[]
  exams: LessonExam[]
}

/** What the app calls a class: a row of lessons by one teacher. */
export interface Course {
  id: string
  name: string
  cover: string
  remark: string
  terms: Terms
  isOffline: boolean
  teacher: Teacher
  /** Empty for a public class. */
  planId: string
  /** The module of the mall that a public class belongs to. */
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
  /** The head teacher last. */
  teachers: Teacher[]
  headTeacher: Teacher
  /** Who learns in it. Somebody new is added here, and has its classes. */
  members: Set<User>
  subjects: Subject[]
}
