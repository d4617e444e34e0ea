/** How a learner stands with lessons and homework, and what is left to do. Rates are per cent, from 0 to 100. */
import type { Flag } from '../../utils/util'
import type { Path } from '../path'

/** One lesson. What is missing is 0. */
export interface ScheduleReport {
  scheduleName?: string
  /** how much of the lesson has been watched */
  totalFinishRate?: number
  rightRate?: number
  /** the learner was there */
  checkIn?: Flag
  avgRightRate?: number
  rank?: number
  /** how many of the class the learner is ahead of */
  overRankRate?: number
}

export interface LearnerRates {
  signRate?: number
  quesRightRate?: number
  attendanceNumRate?: number
  /** a rate, whatever its name says */
  completeExamNum?: number
  stuCompleteRate?: number
}

export interface PlanClassReport extends LearnerRates {
  classesReportList?: (LearnerRates & { classesName: string })[]
}

/** A lesson with something left to do. */
export interface OpenTask {
  id: string
  classesId: string
  planclassesId: string
  classesName?: string
  scheduleName?: string
  /** 2: at the video vendor's */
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
  /** in minutes; 0: as long as one likes */
  testTime?: number
  /** of the exam's document */
  url: string
  /** what the learner handed in */
  stuAnswerUrl?: string
}

/** Takes plan class, class and lesson. */
export const getScheduleReport = '/b/classes/wxapp/schedule/report/' as Path<ScheduleReport>
export const getPlanclassesReport = '/b/classes/wxapp/studentPlanclasses/report' as Path<PlanClassReport>
/** By the day that the lessons were held on. */
export const unfinishedTaskList = '/b/classes/wxapp/schedule/classes/unfinishedTaskList' as Path<
  Record<string, OpenTask[]>
>
export const getExamList = '/b/classes/wxapp/schedule/getExamList' as Path<ScheduleWork[]>
export const getWorkExamList = '/classes/getWorkExamList' as Path<HomeworkExam[]>
