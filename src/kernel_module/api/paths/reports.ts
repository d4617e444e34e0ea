/** The learner's results in lessons and homework, and their open tasks. Rates are percentages from 0 to 100. */
import type { Flag } from '../../utils/util'
import type { Path } from '../path'

/** The report on a lesson. Missing numbers mean 0. */
export interface ScheduleReport {
  scheduleName?: string
  /** how much of the lesson the learner has watched */
  totalFinishRate?: number
  rightRate?: number
  /** whether the learner attended */
  checkIn?: Flag
  avgRightRate?: number
  rank?: number
  /** how much of the class (in per cent) ranks below the learner */
  overRankRate?: number
}

export interface LearnerRates {
  signRate?: number
  quesRightRate?: number
  attendanceNumRate?: number
  /** a rate, despite the name */
  completeExamNum?: number
  stuCompleteRate?: number
}

export interface PlanClassReport extends LearnerRates {
  classesReportList?: (LearnerRates & { classesName: string })[]
}

/** A lesson with open tasks. */
export interface OpenTask {
  id: string
  classesId: string
  planclassesId: string
  classesName?: string
  scheduleName?: string
  /** 2: hosted by the video vendor */
  pushType?: number
}

export interface ScheduleWork {
  id: string
  title: string
  quesNum: number
}

export interface HomeworkExam {
  id: string
  title: string
  knowId?: string
  knowName?: string
  scheduleId: string
  /** in minutes; 0: no limit */
  testTime?: number
  /** the URL of the exam's document */
  url: string
  /** the answers that the learner handed in */
  stuAnswerUrl?: string
}

/** Takes the ids of the plan class, the class and the lesson. */
export const getScheduleReport = '/b/classes/wxapp/schedule/report/' as Path<ScheduleReport>
export const getPlanclassesReport = '/b/classes/wxapp/studentPlanclasses/report' as Path<PlanClassReport>
/** Lessons by the day on which they took place. */
export const unfinishedTaskList = '/b/classes/wxapp/schedule/classes/unfinishedTaskList' as Path<
  Record<string, OpenTask[]>
>
export const getExamList = '/b/classes/wxapp/schedule/getExamList' as Path<ScheduleWork[]>
export const getWorkExamList = '/classes/getWorkExamList' as Path<HomeworkExam[]>
