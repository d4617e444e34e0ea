/*
 * Describes what the gateway answers about a learner's classes, lessons, ratings and statistics,
 * and names the paths for these requests. A path cast to `Path` carries its response type, which
 * `AnswerOf` can extract; the uncast ones are plain strings and give `unknown`. The casts do
 * nothing at run time, so a wrong interface shows up only where a field is read. Many paths end in
 * a slash and others don't, but `withId` drops a final slash before it appends ids, so both forms
 * give the same result.
 */
import type { PlanClass, Subject } from '../../store/types'
import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'
import type { DotExam, ExamDot, LessonSession, ResourceRecord } from './lessons'
import type { Board, BoardItem } from './material'

/** An aspect of a lesson that learners rate separately. */
export interface RatingDimension {
  id: string
  title: string
}

/**
 * One entry of `getAppraiseTags`. Tags in a finished rating have another shape: there the text is
 * in `appraiseTagName`, not `content`.
 */
export interface TeacherTag {
  id: string
  content: string
  /** "0": selected by default */
  state: string
}

/**
 * Skip entries without a `rule` before building the expression: `new RegExp(undefined)` matches
 * every text.
 */
export interface FilterRule {
  /** a regular expression */
  rule?: string
}

/**
 * Finished plan classes come apart from the others. Each part may be absent, so joining the lists
 * needs a fallback for both.
 */
export interface StudyClasses {
  planClasses?: StudyClass[]
  finishedPlanClasses?: StudyClass[]
  publicClass?: PublicClass
}

/** A plan class that the learner belongs to. */
export interface StudyClass extends PlanClass {
  id: string
  startDate?: string
  endDate?: string
  teachers?: StudyTeacher[]
}

export interface StudyTeacher {
  photo?: string
  realName?: string
}

/** A class that everybody may watch. */
export interface PublicClass {
  id: string
  className: string
  cover?: string
  startTime?: string
  /** whether there is a lesson today */
  today?: Flag
  teachers?: StudyTeacher[]
  lecturerName?: string
}

/**
 * Shared by `getClassesByUser`, `getClassesHistory` and the children of a `PlanSubject`. Every
 * field is optional, including both forms of the name, `className` and `classesName`, so don't
 * rely on one form alone.
 */
export interface ClassCardRecord {
  id?: string
  classesId?: string
  planclassesId?: string
  className?: string
  classesName?: string
  cover?: string
  lecturerId?: string
  lecturerName?: string
  lecturerPhoto?: string
  photo?: string
  /** 2: expired */
  status?: Code
  /** set for a class of a course-code package, which another code can extend */
  suitId?: Code
  isTrialClass?: Flag
  /** empty: a class in the app; "0": the question bank, "1": another service, both opened as web pages */
  attrType?: Code
  /** if set, the card can't be opened */
  classesType?: Code
  /**
   * Together with the next field this gives the progress: 5 of 20 lessons are 25 %. Rule out a
   * missing or zero total before dividing.
   */
  scheduleNum?: number
  startedOrFinishedScheduleCount?: number
}

/** A code that the gateway sends as a number or a string. */
export type Code = string | number

/**
 * Contains no id of the class itself, so the caller has to keep the one it put into the path.
 */
export interface ClassRecord {
  className?: string
  cover?: string
  /** HTML */
  remark?: string
  photo?: string
  lecturerPhoto?: string
  lecturerId?: string
  lecturerName?: string
  scheduleNum?: number
  bought?: Flag
  trialCount?: number
  stuTrialCount?: number
}

/**
 * Used for a single lesson and for the entries of a list, so a change here affects both
 * `getSchedule` and `getScheduleList`.
 */
export interface ScheduleRecord {
  id: string
  scheduleName: string
  /** formatted for display */
  liveDuration?: string
  startTime?: string
  endTime?: string
  /** no: in a classroom */
  isOnline?: Flag
  /** 0: not started, 1: running, 2: over */
  state?: number
  sign?: Flag
  appraise?: Flag
  /** whether everybody may watch it */
  isTrial?: Flag
  pushType?: number
  exams?: LessonExam[]
}

export interface LessonExam {
  id: string
  title: string
  /** a code of the dictionary "examType" */
  examType?: string
  url?: string
  knowId?: string
}

/** Which tiles the school shows for the plan class. */
export interface TileFlags {
  /**
   * An absent flag is `undefined`, which differs from an explicit "no". Code that reads these must
   * decide what absence means.
   */
  treeFlag?: Flag
  dayFlag?: Flag
  weekFlag?: Flag
  monthFlag?: Flag
  interviewFlag?: Flag
  historyFlag?: Flag
}

export interface PlanSubject {
  subjectId: string
  subjectName: string
  /** whether it has a test tree and a score forecast */
  showForecastScore?: Flag
  children?: ClassCardRecord[]
}

/**
 * Durations are in seconds, as the names say: 5400 is 1 h 30 min. Convert them before display.
 */
export interface StudyStatistics {
  disActiveDate?: string
  toDayWatchDurationSeconds?: number
  watchScheduleNum?: number
  examUseSeconds?: number
  watchDurationSeconds?: number
  examCountDown?: number
}

/**
 * `stars` can be absent or empty, so the first rating has to be read as `stars?.[0]?.starts`.
 */
export interface TeachingCommentRecord {
  stuPhoto?: string
  stuName?: string
  /** `starts` (sic) is the number of stars; only the first rating is shown */
  stars?: { starts: number }[]
  scheduleName?: string
  tags?: { appraiseTagName: string }[]
  content?: string
  createTime?: string
}

/**
 * Not interchangeable with `ScheduleRecord`: the name is in `title` instead of `scheduleName`, and
 * the flag is spelled `isOnLine` instead of `isOnline`.
 */
export interface LiveLesson {
  id: string
  activityId?: string
  planclassesId?: string
  planclassesName?: string
  classesId?: string
  title: string
  startTime?: string
  endTime?: string
  lecturerName?: string
  lecturerPhoto?: string
  assistantId?: string
  assistantName?: string
  assistantPhoto?: string
  state?: number
  isOnLine?: Flag
  pushType?: number
}

// Message centre, notices and study plans
export const GETSTUCHATLIST = '/b/classes/stu/chat'
export const GETCHATFRIEDN = '/b/classes/stu/chat/getChatFriend'
export const SENDSTUCHAT = '/b/classes/stu/chat/send'
export const MESSAGECENTER = '/b/classes/stu/messageCenter'
export const GETUNWATCHNUM = '/b/classes/stu/messageCenter/unwatchNum'
export const MESSAGEWATCHALL = '/b/classes/stu/messageCenter/watchAll'
export const PLANCLASSESSTUTHUMBNAIL = '/b/classes/stu/planclassesCenter/planclassesStudentThumbnail'
export const STUDENTMOMENT = '/b/classes/stu/planclassesCenter/studentMoment'
export const PLANCLASSESSUBJECTNOTICE = '/b/classes/stu/planclassesSubjectNotice'
export const GETNOTICEDETAILBYID = '/b/classes/stu/planclassesSubjectNotice/getById'
export const GETNEWESTNOTICE = '/b/classes/stu/planclassesSubjectNotice/newest'
export const PLANCLASSESSUBJECTNOTICEWATCHALL = '/b/classes/stu/planclassesSubjectNotice/watchAll'
export const EVALUATETEACHER = '/b/classes/stu/study/evaluateTeacher'
export const VIEWTVALUATEDTEACHER = '/b/classes/stu/study/viewTvaluatedTeacher'
export const GETPLANCLASSESSUBJECTFILE = '/b/classes/stu/studyFile'
export const GETSTUDYPLANDCALENDAR = '/b/classes/stu/studyPlan/calendar'
export const DONESTUDYPLAN = '/b/classes/stu/studyPlan/done'
export const GETSTUDYPLANDETAIL = '/b/classes/stu/studyPlan/getById'
export const GETSTUDYPLANLIST = '/b/classes/stu/studyPlan/getStuPlanPage'
export const LASTSTUDYPLANID = '/b/classes/stu/studyPlan/lastStudyPlanId/new'
export const STUDYPLANDAY = '/b/classes/stu/studyPlan/studyPlanDay'
export const studyPlanReport = '/b/classes/stu/studyPlan/studyPlanReport'
export const studyPlanDayReport = '/b/classes/stu/studyPlan/studyPlanReport/day'

// The learner's classes
export const getClassesById = '/b/classes/wxapp/classes/' as Path<ClassRecord>
export const getCurPlanclassesClasses = '/b/classes/wxapp/classes/classes/'
export const studentClassesSubject = '/b/classes/wxapp/classes/classes/studentClassesSubject/' as Path<
  PlanSubject[]
>
export const getClassesByUser = '/b/classes/wxapp/classes/lecturer/classes/' as Path<Paged<ClassCardRecord>>
export const getPlanclassesDashboard = '/b/classes/wxapp/home/dashboard/'
export const getPublicClassList = '/b/classes/wxapp/home/getOpenClassesPage' as Path<Paged<PublicClass>>
/**
 * One record with several lists, whereas `getStuPlanClasses`, with nearly the same name, gives an
 * array of `BoardItem`.
 */
export const getStuPlanClassesList = '/b/classes/wxapp/home/getStuPlanClassesList' as Path<StudyClasses>
export const getPlanclassesMemo = '/b/classes/wxapp/home/memo/'
export const getTodaySchedule = '/b/classes/wxapp/home/memo/schedule/'
/**
 * Extends the path of `getTodaySchedule` by a fixed segment, in the place where `withId` would
 * append an id there.
 */
export const getLive = '/b/classes/wxapp/home/memo/schedule/getLive' as Path<LiveLesson[]>
export const getStuPlanClasses = '/b/classes/wxapp/home/planclasses' as Path<BoardItem[]>
export const getPlanclassedAssistant = '/b/classes/wxapp/home/planclasses/assistant/'
export const getCheckPlanclassesIdList = '/b/classes/wxapp/message/checkPlanclassesIdList'
export const getCheckScheduleIdList = '/b/classes/wxapp/message/checkScheduleIdList'
export const getClassNameByIds = '/b/classes/wxapp/message/classesName'
export const getStudentPlanIds = '/b/classes/wxapp/message/planclassesIdList'
export const getScheduleExamList = '/b/classes/wxapp/message/scheduleExamList'
export const getTimInfo = '/b/classes/wxapp/message/timAssistantInfo'
export const getStudentNameByIds = '/b/classes/wxapp/message/userName'
export const getCourseStudentList = '/b/classes/wxapp/orgReport/classesReport'
export const getPlanStudentList = '/b/classes/wxapp/orgReport/planclassesReport'
/**
 * Both point fields are optional, here and in `offlineSign`. Check them before showing a number.
 */
export const commitStuLiveBroadcastExam = '/b/classes/wxapp/schedule/commitStuLiveBroadcastExam' as Path<{
  point?: number
  totalPoint?: number
}>
export const checkSchedule = '/b/classes/wxapp/schedule/check/' as Path<LessonSession>
export const getScheduleDots = '/b/classes/wxapp/scheduleDot/list' as Path<ExamDot[]>
export const getDotExams = '/b/classes/wxapp/scheduleDot/exams/' as Path<DotExam[]>
export const offlineSign = '/b/classes/wxapp/schedule/offline/sign' as Path<{
  point?: number
  totalPoint?: number
}>
export const commentStar = '/b/classes/wxapp/scheduleAppraise/conf/stars' as Path<RatingDimension[]>
export const getTeachingComment = '/b/classes/wxapp/scheduleAppraise/teacher/' as Path<
  Paged<TeachingCommentRecord>
>
export const getSubjectByPlanclassesId = '/b/classes/wxapp/studentPlanclasses/subjects/'
export const addTeachingComment = '/b/classes/wxapp/studentScheduleAppraise'

// Messages
export const getSidByClassesId = '/b/classes/classes/getClassesById' as Path<{
  /**
   * The response holds more than the `sid` in the constant's name, and each field may be absent.
   */
  sid?: string
  subjectId?: string
  description?: string
}>
export const messageRead = '/b/classes/message/read'
export const saveMessage = '/b/classes/message/save'
export const revocationMessage = '/b/classes/messageSingle/revocation'

// Lessons, their ratings and class details
export const getAppraiseTags = '/b/classes/wxapp/scheduleAppraise/conf/tags' as Path<TeacherTag[]>
export const getKeywordFilterRules = '/b/classes/keywordFilterRules/list' as Path<FilterRule[]>
/**
 * This path is the beginning of the next one. For the id 7 they become
 * "/b/classes/wxapp/schedule/7" and "/b/classes/wxapp/schedule/list/7".
 */
export const getSchedule = '/b/classes/wxapp/schedule/' as Path<ScheduleRecord>
export const getScheduleList = '/b/classes/wxapp/schedule/list/' as Path<ScheduleRecord[]>
export const getScheduleResources = '/b/classes/wxapp/schedule/resources/' as Path<ResourceRecord[]>
/**
 * One letter apart from `getScheduleResources`, but the response is a single record with URLs, not
 * a list of resources.
 */
export const getScheduleResource = '/b/classes/wxapp/schedule/resource/' as Path<{ urls?: string[] }>
export const getClassesHistory = '/b/classes/wxapp/classes/history/' as Path<ClassCardRecord[]>
/**
 * A bare number. Compare it with `undefined` rather than testing its truth, as 0 is falsy too.
 */
export const getExamCountdown = '/b/classes/wxapp/subjectExamDate/countdown/' as Path<number>
/**
 * Keep the capital S: URL paths are case-sensitive.
 */
export const getShowTitleIconFlag = '/b/classes/wxapp/classes/ShowTitleIconFlag/' as Path<TileFlags>
export const getPlanclassesStatistics =
  '/b/classes/wxapp/studentPlanclasses/statistics' as Path<StudyStatistics>
export const getPlanclassesSubjects = '/b/classes/studentApi/getPlanclassesSubjects' as Path<Subject[]>
/**
 * Despite the name, the entries are `Board` records, not bare ids.
 */
export const getStuSidList = '/b/classes/wxapp/home/getStuSidList' as Path<Board[]>
