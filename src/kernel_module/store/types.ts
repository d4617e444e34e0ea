/** Records that several parts of the app use, with only the fields that it reads. */
import type { ExamDocument } from '../exam/records'
import type { Flag } from '../utils/util'

/** A tab that the organisation has renamed; `navigationType` is the tab's key. */
export interface NavigationItem {
  navigationType: string
  navigationName: string
}

/** The text below a tab on the home page. */
export interface TabLabel {
  key?: string
  index?: number
  text: string
}

/** A module of the careers tab. */
export interface AstrictModule {
  moduleType: string
  moduleName: string
  isDisabled: Flag
}

/** The plan class (or class) that the learner opened last. */
export interface PlanClass {
  planclassesId?: string
  planclassesName?: string
  courseType?: string
  classesId?: string
  scheduleId?: string
  suitId?: string
}

export interface Membership {
  id?: string
  /** whether it is active */
  state?: Flag
}

/** The page on which the user left the staff home. */
export interface LastRoute {
  route?: string
  currentType?: string
}

export interface Advert {
  id?: string
  /** pictures for the pop-up, and for the icon that floats over the page */
  posterUrl?: string
  iconUrl?: string
  /** the home tab where it pops up */
  frontType?: string
  /** "1" once it was closed since the app started */
  showState?: '0' | '1'
  relationUrl?: string
  relationId?: string
}

/** A package for which a course code can be redeemed. */
export interface CodeSuit {
  suitId: string
  name: string
}
export interface CodeSuitGroup {
  type: string
  typeName: string
  list: CodeSuit[]
}

export interface ClassRecord {
  id: string
  className?: string
}
export interface StaffRecord {
  id?: string
  handleUserId?: string
  username?: string
  photoUrl?: string
}
export interface ScheduleRecord {
  id?: string
}

/** An exam in a live lesson. Its questions are missing until a tab has loaded them. */
export interface LiveExam extends ExamDocument {
  isDone?: boolean
}

export interface Subject {
  id: string
  sid?: string
  subjectName: string
}

export interface Poster {
  posterUrl?: string
  brief?: string
  title?: string
  relationUrl?: string
  relationId?: string
}

/** A weekly ("1") or monthly ("2") test. `subjectIdList` has a comma after each id. */
export interface PeriodPractice {
  planclassesId?: string
  planclassesName?: string
  subjectIdList?: string
  startDate?: string
  endDate?: string
  type?: string
}
