import type { ExamDocument } from '../exam/records'
import type { Flag } from '../utils/util'
/** Records that several parts of the app read; the fields named here are the ones it reads. */
export type { OrgInfo } from '../common/appInfo'
export type { UserInfo } from '../tools/calls/session'
/** Of the teacher whose business card the home page shows. */
export type { TeacherInfo } from '../api/paths/cards'

/** A tab that the organisation has named itself: `navigationType` is the tab's key. */
export interface NavigationItem {
  navigationType: string
  navigationName: string
}

/** What the home page writes below a tab. */
export interface TabLabel {
  key?: string
  index?: number
  text: string
}

/** A module of the careers corner. */
export interface AstrictModule {
  moduleType: string
  moduleName: string
  /** no: the organisation offers it */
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
  /** it runs */
  state?: Flag
}

/** Where the staff home was left. */
export interface LastRoute {
  route?: string
  currentType?: string
}

export interface Advert {
  id?: string
  /** Picture of the pop-up, and of the icon that floats over the page. */
  posterUrl?: string
  iconUrl?: string
  /** The home tab on which it pops up. */
  frontType?: string
  /** "1" once it was closed in this run of the app. */
  showState?: '0' | '1'
  relationUrl?: string
  relationId?: string
}

/** A package that a course code can be redeemed for, and the groups they come in. */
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

/** An exam of a live lesson: done or not, and its document once a tab has fetched it. */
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

/** A weekly ("1") or monthly ("2") test; the ids of its subjects stand in one text, each followed by a comma. */
export interface PeriodPractice {
  planclassesId?: string
  planclassesName?: string
  subjectIdList?: string
  startDate?: string
  endDate?: string
  type?: string
}
