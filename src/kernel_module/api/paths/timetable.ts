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
  /** how many seconds of the lesson's video the learner has watched */
  watchDuration?: number
  /** for homework */
  done?: Flag
}

export interface DaySchedule {
  scheduleList?: DayGroup[]
  dailyTestList?: PracticeTaskRecord[]
}

/** A day's lessons in one plan class or class. */
export interface DayGroup {
  planclassesName?: string
  classesName?: string
  scheduleVOList?: DayLesson[]
}

/** A lesson in the timetable. The page that it opens gets the whole record. */
export interface DayLesson {
  scheduleId: string
  scheduleName: string
  /** formatted for display */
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
  done?: Flag
  url?: string
}

export interface PreviewClass {
  classesName: string
  scheduleList?: { scheduleId: string; scheduleName: string; resourceList?: PreviewResource[] }[]
}

export interface PreviewResource extends LessonFile {
  /** only documents and attachments can be opened */
  resType: string
}

/** A lesson to prepare for. Its times have the format "yyyy-MM-dd HH:mm". */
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
