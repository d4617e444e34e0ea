import type { Flag } from '../../utils/util'
import type { Path } from '../path'
import type { LessonFile } from './lessons'

export interface TimetableLesson {
  classesId: string
  classesName: string
  planclassesName?: string
  scheduleName: string
  scheduleType?: number | string
  startTime?: string
  endTime?: string
  liveDuration?: number | string
  lectureName?: string
  headTeacherName?: string
}

export interface LessonResource extends LessonFile {
  resType: string
  /** seconds of the lesson's video */
  watchDuration?: number
  /** of homework */
  done?: boolean
}

export interface DaySchedule {
  scheduleList?: DayGroup[]
  dailyTestList?: PracticeTaskRecord[]
}

/** The day's lessons of one plan class or class. */
export interface DayGroup {
  planclassesName?: string
  classesName?: string
  scheduleVOList?: DayLesson[]
}

/** A lesson in the timetable. The next page gets the whole record. */
export interface DayLesson {
  scheduleId: string
  scheduleName: string
  /** as it is shown */
  scheduleTime?: string
  /** 1: live */
  scheduleType?: string | number
  classesId?: string
  classesName?: string
  planclassesId?: string
  activityId?: string
  /** no: in a classroom */
  isOnLine?: Flag
  pushType?: number
}

export interface PracticeTaskRecord {
  cover?: string
  punchTitle?: string
  taskName?: string
  /** the learner has done it */
  done?: Flag
  url?: string
}

export interface PreviewClass {
  classesName: string
  scheduleList?: { scheduleId: string; scheduleName: string; resourceList?: PreviewResource[] }[]
}

export interface PreviewResource extends LessonFile {
  /** documents and attachments open; other kinds only show */
  resType: string
}

/** A lesson to prepare for; its times read "yyyy-MM-dd HH:mm". */
export interface LessonPreview {
  scheduleId: string
  planclassesId: string
  classesId: string
  classesName: string
  scheduleName: string
  cover?: string
  startTime?: string
  endTime?: string
}

export const getTimeTable = '/b/classes/studentApi/getTimeTableIndex' as Path<number[]>
export const getTimeTableList = '/b/classes/studentApi/getTimeTableList' as Path<DaySchedule>
export const courseDetail = '/b/classes/web/stu/schedule/resource' as Path<LessonResource[]>
export const planclassesScheduleList = '/b/classes/wxapp/message/planclassesScheduleList' as Path<
  TimetableLesson[]
>
export const getResourceTimeTableIndex = '/b/classes/studentApi/getResourceTimeTableIndex' as Path<number[]>
export const getResourceTimeTable = '/b/classes/studentApi/getResourceTimeTable' as Path<PreviewClass[]>
export const getLivePreviewList = '/classes/getLivePreviewList' as Path<LessonPreview[]>
