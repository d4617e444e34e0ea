import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'

/** An option in a list, such as a lesson or a student's class. */
export interface NamedChoice {
  id: string
  name: string
}

/** How much a student or a class group has opened, completed and answered correctly. Rates are between 0 and 1. */
export interface RateTotals {
  openRate?: number
  completeRate?: number
  rightRate?: number
}
/** Durations are in hours. */
export interface GroupTotals extends RateTotals {
  stuCount?: number
  completeSchedule?: number
  scheduleCount?: number
  completeDuration?: number | string
  scheduleDuration?: number | string
  scheduleWatchAvg?: number | string
}

/** `current` out of `total`, and the rate between 0 and 1. */
export interface FigureTotal {
  total?: number
  current?: number
  rate?: number
}

/** What a student did with a lesson or its notice. */
export interface FigureRow {
  stuId?: string
  stuName?: string
  scheduleId?: string
  scheduleName?: string
  sendTime?: string
  startTime?: string
  isRead?: Flag
  readTime?: string
  states?: Flag
  signIn?: Flag
  /** between 0 and 1 */
  score?: number
  subList?: FigureDetail[]
}
export interface FigureDetail {
  title: string
  score?: number
  states?: Flag
  /** minutes listened, out of `maxValue` */
  value?: number
  maxValue?: number
}

export interface LessonScore {
  scheduleName: string
  classesName: string
  score?: number
}

// Figures for staff, and copies of tracking events
export const getCoidDataByMat = '/idc/consultantData/getCoidDataByMat'
export const getCoidDataByOrder = '/idc/consultantData/getCoidDataByOrder'
export const getCoidDataByStuInfo = '/idc/consultantData/getCoidDataByStuInfo'
export const getCoidDetail = '/idc/consultantData/getCoidDetail'
export const getCoidIndex = '/idc/consultantData/getCoidIndex'
export const getCoidPageByOrder = '/idc/consultantData/getCoidPageByOrder'
export const getCoidPageByStuInfo = '/idc/consultantData/getCoidPageByStuInfo'
export const getConsultantDataPage = '/idc/consultantData/getConsultantDataPage'
export const getConsultantDataRank = '/idc/consultantData/getConsultantDataRank'
export const getOrgSchools = '/idc/consultantData/getOrgSchools'
export const rectorBusinessData = '/idc/consultantData/rectorBusinessData'
export const rectorByOrderDetail = '/idc/consultantData/rectorByOrderDetail'
export const rectorByYesStuInfo = '/idc/consultantData/rectorByYesStuInfo'
export const getStuList = '/idc/emCount/getStuList'
export const getPageGroupCo = '/idc/emCount/pageGroupCo'
export const stuList = '/idc/stream/stuList'
export const insertBak = '/idc/streamBak/insertBak'

// Teaching details and totals
export const getCompleteScheduleListByClassesId = '/b/classes/ls/detail/classes/completeScheduleList' as Path<
  NamedChoice[]
>
export const getMessageByClassesId = '/b/classes/ls/detail/classes/messageList'
export const getScheduleListByClassesId = '/b/classes/ls/detail/classes/scheduleList' as Path<NamedChoice[]>
export const getStudentByClassesId = '/b/classes/ls/detail/classes/studentList'
export const getClassesStudentCompleteListByScheduleId = '/b/classes/ls/detail/complete/classes/studentPage'
export const getClassesStudentCompleteTotalByScheduleId = '/b/classes/ls/detail/complete/classes/studentTotal'
export const getClassesStudentByMessageId = '/b/classes/ls/detail/message/classes/studentPage'
export const getClassesStudentTotalByMessageId = '/b/classes/ls/detail/message/classes/studentTotal'
export const getStudentListGroupMessage = '/b/classes/ls/detail/message/group/studentList' as Path<
  FigureRow[]
>
export const getGroupStudentByScheduleId = '/b/classes/ls/detail/message/group/studentPage' as Path<
  Paged<FigureRow>
>
export const getGroupStudentTotalByScheduleId =
  '/b/classes/ls/detail/message/group/studentTotal' as Path<FigureTotal>
export const getClassListByPlanClassesId = '/b/classes/ls/detail/planclasses/classesList'
export const getMessageByPlanClassesId = '/b/classes/ls/detail/planclasses/messageList'
export const getStudentByPlanClassesId = '/b/classes/ls/detail/planclasses/studentList'
export const getClassesStudentRightListByScheduleId = '/b/classes/ls/detail/right/classes/studentPage'
export const getClassesStudentRightTotalByScheduleId = '/b/classes/ls/detail/right/classes/studentTotal'
export const getGroupScheduleCompleteList = '/b/classes/ls/detail/schedule/complete' as Path<Paged<FigureRow>>
export const getGroupStudentRightListByScheduleId = '/b/classes/ls/detail/schedule/rightList' as Path<
  Paged<FigureRow>
>
export const getGroupStudentRightTotalByScheduleId =
  '/b/classes/ls/detail/schedule/rightTotal' as Path<FigureTotal>
export const getGroupScheduleSignList = '/b/classes/ls/detail/schedule/signIn' as Path<Paged<FigureRow>>
export const getClassesStudentSignListByScheduleId = '/b/classes/ls/detail/signIn/classes/studentPage'
export const getClassesStudentSignTotalByScheduleId = '/b/classes/ls/detail/signIn/classes/studentTotal'
export const getClassesCompleteListByStudentId = '/b/classes/ls/detail/student/classes/completePage'
export const getClassesCompleteTotalByStudentId =
  '/b/classes/ls/detail/student/classes/completeTotal' as Path<FigureTotal>
export const getClassesMessageByStudentId = '/b/classes/ls/detail/student/classes/messagePage'
export const getClassesMessageTotalByStudentId = '/b/classes/ls/detail/student/classes/messageTotal'
export const getClassesRightListByStudentId = '/b/classes/ls/detail/student/classes/rightPage'
export const getClassesRightTotalByStudentId = '/b/classes/ls/detail/student/classes/rightTotal'
export const getClassesSignInListByStudentId = '/b/classes/ls/detail/student/classes/signInPage' as Path<
  Paged<FigureRow>
>
export const getClassesSignInTotalByStudentId =
  '/b/classes/ls/detail/student/classes/signInTotal' as Path<FigureTotal>
export const getStudentClassesList = '/b/classes/ls/detail/student/classesList' as Path<NamedChoice[]>
export const getGroupMessageListByStudentId = '/b/classes/ls/detail/student/group/messagePage' as Path<
  FigureRow[]
>
export const getGroupMessageTotalByStudentId =
  '/b/classes/ls/detail/student/group/messageTotal' as Path<FigureTotal>
export const getGroupStudentCompleteList = '/b/classes/ls/detail/student/schedule/complete' as Path<
  FigureTotal & { list?: FigureRow[] }
>
export const getGroupRightListByStudentId = '/b/classes/ls/detail/student/schedule/rightList' as Path<
  FigureRow[]
>
export const getGroupRightTotalByStudentId =
  '/b/classes/ls/detail/student/schedule/rightTotal' as Path<FigureTotal>
export const getGroupStudentSignList = '/b/classes/ls/detail/student/schedule/signIn' as Path<FigureRow[]>
export const getEvaluateGroupEverage = '/b/classes/ls/evaluate/group/average'
export const getEvaluateGroupCount = '/b/classes/ls/evaluate/group/count'
export const getEvaluateGroupScheduleCount = '/b/classes/ls/evaluate/group/scheduleCount'
export const getEvaluateTotalEverage = '/b/classes/ls/evaluate/total/average'
export const getEvaluateTotalCount = '/b/classes/ls/evaluate/total/count'
export const getEvaluateTotalScheduleCount = '/b/classes/ls/evaluate/total/scheduleCount'
export const getImUserID = '/b/classes/ls/im/mapping/imUserId'
export const sendMessageToServe = '/b/classes/ls/im/send'
export const sendBatchMessage = '/b/classes/ls/im/sendBatch'
export const getNearlyClassesPage = '/b/classes/ls/schedule/nearlyClassesPage'
export const getScheduleOrgTeacherList = '/b/classes/ls/schedule/orgTeacherList'
export const getTeacherScheduleList = '/b/classes/ls/schedule/scheduleList'
export const getClassesTotalInfo = '/b/classes/ls/total/classes'
export const getCousreList = '/b/classes/ls/total/classes/list'
export const getPlanclassesTotalInfo = '/b/classes/ls/total/planclasses'
export const getPlanClassList = '/b/classes/ls/total/planclasses/list'
export const getStudentTotalInfo = '/b/classes/ls/total/student' as Path<RateTotals>
export const getStudentPlanClassesList = '/b/classes/ls/total/student/planclassesList' as Path<
  { name: string; score?: number }[]
>
export const getStudentReportList = '/b/classes/ls/total/student/reportPage' as Path<Paged<LessonScore>>
export const getGroupTotalInfo = '/b/classes/ls/total/subject' as Path<GroupTotals>
