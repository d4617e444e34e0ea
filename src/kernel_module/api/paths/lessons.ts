import type { PlanClass } from '../../store/types'
import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'

export interface LessonFile {
  id: string
  title?: string
  /** names a document that has a `link` */
  name?: string
  /** the document's list of pages on the static host; without it the gateway knows them */
  link?: string
}

/** How far the learner has come with the homework of each class of the current plan class. */
export interface ClassHomework {
  planclassesId: string
  planclassesName?: string
  classesId: string
  classesName: string
  cover?: string
  completeExamNum: number
  completeQueNum: number
  allExamNum: number
  allQueNum: number
}

/** The questions that the learner got wrong, a set for each lesson, to be looked at or answered again. */
export interface WrongQuestionSet {
  collectId: string
  classesId: string
  classesName: string
  /** the lesson */
  chapterId: string
  chapterName: string
  knowId?: string
  quesNum: number
}

export interface CollectedQuestions {
  /** Address of the question document. */
  url: string
  /** What the learner answered last. */
  userAnswer: unknown
}

export interface LessonCheck {
  scheduleId?: string
  /** 0 not begun, 1 running, 2 over. */
  activityStatus?: number | string
  isSignUp?: Flag
  scheduleName?: string
  classesName?: string
  /** of the lesson at the video vendor */
  channelId?: string
  shareTitle?: string
  shareIcon?: string
}

/** A lesson as its player needs it. */
export interface LessonSession {
  activityId?: string
  /** 0 not begun, 1 live, 2 recorded */
  activityStatus?: number | string
  /** The first is played first; `type` names a definition or a line. */
  list?: LessonSource[]
  /** the second at which the learner left the recording */
  lastWatchTime?: number | string
  /** of the video at its vendor */
  plVid?: string
  /** encoded for a query: the document of ready phrases for the chat */
  replyUrl?: string
  /** false: the learner can still rate the lesson */
  appraise?: boolean
  classesName?: string
  scheduleName?: string
  lecturerName?: string
  startTime?: string
  endTime?: string
  shareTitle?: string
  shareIcon?: string
}

export interface LessonSource {
  url: string
  type: string
}

/** How often a lesson was opened, and the flowers it was given. */
export interface LessonCounters {
  flowerNum?: number
  watchNum?: number
}

/** A moment of a recording that exercises belong to. */
export interface ExamDot {
  id: string
  /** in seconds */
  dotTime: number
  knowName?: string
}

export interface DotExam {
  id: string
  name: string
  /** 1 a task, otherwise homework */
  testType?: number | string
}

/** One piece of a lesson's material. Which of the optional fields it has depends on `resType`. */
export interface ResourceRecord extends LessonFile {
  resType: string
  /** an e-book's file, or the path of a web page below the gateway */
  url?: string
  /** a linked lesson; without it the video is not ready */
  activityId?: string
  isOnLine?: Flag
  pushType?: number
  /** the second of the lesson's video that a remark belongs to */
  timeTo?: number
  /** exam: 0 before the lesson; interview: 0 the first kind */
  type?: number
  done?: boolean
  /** in minutes; 0: as long as one likes */
  testTime?: number
  /** a code of the dictionary "examType" */
  examType?: string
  publishDate?: string
  commentNum?: number
  zanNum?: number
  resIcon?: string
  /** The class, written into each record by the page that shows them. */
  classesId?: string
  classesName?: string
  planclassesId?: string
  /** the class can only be tried, its material stays closed */
  isNotBuyClass?: Flag
}

/** A class that can be listened to. */
export interface AudioClass {
  id: string
  icon: string
  title: string
}

/** What can be heard of a class, in the order in which it plays. */
export interface AudioLesson {
  /** 1: there is something to hear */
  state?: number | string
  className?: string
  name?: string
  cover?: string
  /** where the first item begins */
  trialSeconds?: number
  list?: AudioItem[]
}

export interface AudioItem {
  id: string
  /** address of its file */
  audio: string
  name: string
  /** what the phone's lock screen calls it */
  knowName?: string
  chapterName?: string
  type?: string | number
}

export interface ExamRankRecord {
  quesNum?: number
  joinNum?: number
  stuNum?: number
  stuId?: string
  list?: ExamRankRow[]
}

export interface ExamRankRow {
  rank: number
  stuId: string
  stuName: string
  /** the learner's own row */
  me?: Flag
  /** seconds */
  useTime: number
  rightNum: number
  quesNum: number
  rightPercent: number
}

export interface RecentWatch {
  scheduleId?: string
  scheduleName?: string
  pushType?: number
}

export interface TrialCheck {
  isNotBuyClass?: Flag
  planclassesId?: string
}

/** A lesson as the class's link shows it. */
export interface LessonRow {
  /** of the lesson's activity */
  id: string
  scheduleId: string
  classesId: string
  activityName: string
  scheduleName?: string
  startTime?: string
  endTime?: string
  watchNum?: number
  /** 0 not begun, 1 under way, 2 over */
  activityStatus?: number
  /** open to everybody */
  isTrial?: Flag
  /** no: in a classroom */
  isOnLine?: Flag
  lecturerName?: string
  faceAdderss?: string
  pushType?: number
}

export interface ClassRankRow {
  id: string
  stuName: string
  completeNum: number
  rightNum: number
  graspPercent: number | string
  rank: number
}

export interface LearningReportItem {
  title: string
  examName: string
  rightPercent: number
  completePercent: number
  rank: number
  classesId: string
  planclassesId: string
  examId: string
  knowId?: string
}

/** Learning material that came with something else. */
export interface ResourcePackage {
  id: string
  cover: string
  name: string
  subTitle?: string
}

/** What a course code is good for. */
export interface CodeCheck {
  /** 1: one of several packages, which stand in the document at `weburl`; else the first class of the list */
  type?: string | number
  hash?: { weburl?: string }
  list?: PlanClass[]
}

// Classes and lessons
export const addVideoInfoNum = '/classes/addActivityInfoNum'
export const addLiveWatchInfo = '/classes/addLiveWatchInfo'
export const authServerCostAcc = '/classes/authServerCostAcc' as Path<{ next_url?: string }>
export const delayPlanclassesCode = '/classes/bindPlanclassesCode'
export const BINDSUITGROUP = '/classes/bindSuitGroup' as Path<PlanClass>
export const checkActivity = '/classes/checkActivity' as Path<LessonCheck>
export const CHECKPLANCLASSESCODE = '/classes/checkPlanclassesCode' as Path<CodeCheck>
export const CHECKTEACHERFUNPLANCLASSESCODE = '/classes/checkTeacherFunPlanclassesCode' as Path<{
  list?: PlanClass[]
}>
export const checkTrialClasses = '/classes/checkTrialClasses' as Path<TrialCheck>
export const getAudioByClasses = '/classes/getAudioByClasses' as Path<AudioLesson>
export const getAudioClassesList = '/classes/getAudioClassesList' as Path<{ data?: AudioClass[] }>
export const queryChapterKnowTree = '/classes/getChapterAndKnowBySubjectId'
export const getClassesInfo = '/classes/getClassesInfo' as Path<{ remainingCount?: number }>
export const getClassesRank = '/classes/getClassesRank' as Path<ClassRankRow[]>
export const getCollectFilterOptions = '/classes/getCollectFilterOptions'
export const getCollectList = '/classes/getCollectList' as Path<Paged<WrongQuestionSet>>
export const getCollectQues = '/classes/getCollectQues' as Path<CollectedQuestions[]>
export const getDirectClassesInfo = '/classes/getDirectClassesInfo' as Path<LessonRow[]>
export const getExamRank = '/classes/getExamRank' as Path<ExamRankRecord>
export const getExamSubjectsUrl = '/classes/getExamSubjectsUrl' as Path<string>
export const getInfoNum = '/classes/getInfoNum' as Path<LessonCounters>
export const getLearningReport = '/classes/getLearningReport' as Path<LearningReportItem[]>
export const getLecturerLabel = '/classes/getLecturerLabel'
export const getOpenClassesColumnList = '/classes/getOpenClassesColumnList'
export const getAllResourceByKnow = '/classes/getResourceInfo' as Path<ResourceRecord[]>
export const getTimeTableDay = '/classes/getTimeTableDay'
export const getVodByVideoId = '/classes/getVodByVideoId'
export const JIONPLANCLASSES = '/classes/joinPlanclasses' as Path<PlanClass>
export const myRecentWatch = '/classes/myRecentWatch' as Path<RecentWatch>
export const MYRESOURCELIST = '/classes/myResourceList' as Path<ResourcePackage[]>
export const receiveQrcodeSign = '/classes/receiveQrcodeSign'
export const saveLastWatchTime = '/classes/saveLastWatchTime'
export const workInfoList = '/classes/workInfoList' as Path<ClassHomework[]>

export const addCommon = '/trackRecord/addCommon'
export const getCommentByJoinIdByPage = '/trackRecord/getCommentByJoinIdByPage'
