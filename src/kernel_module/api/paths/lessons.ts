import type { PlanClass } from '../../store/types'
import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'

export interface LessonFile {
  id: string
  title?: string
  /** the title of a document that has a `link` */
  name?: string
  /** the URL of the document's page list on the static host; if absent, ask the gateway */
  link?: string
}

/** The learner's progress with the homework of one class. */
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

/** The questions of one lesson that the learner got wrong, to review or answer again. */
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
  /** the URL of the questions' document */
  url: string
  /** the learner's last answers */
  userAnswer: unknown
}

export interface LessonCheck {
  scheduleId?: string
  /** 0: not started, 1: running, 2: over */
  activityStatus?: number | string
  isSignUp?: Flag
  scheduleName?: string
  classesName?: string
  /** the lesson's id at the video vendor */
  channelId?: string
  shareTitle?: string
  shareIcon?: string
}

/** A lesson with everything that its player needs. */
export interface LessonSession {
  activityId?: string
  /** 0: not started, 1: live, 2: recorded */
  activityStatus?: number | string
  /** the first is played first; `type` names its quality or server */
  list?: LessonSource[]
  /** the second at which the learner stopped watching the recording */
  lastWatchTime?: number | string
  /** the video's id at its vendor */
  plVid?: string
  /** the URL of the chat's quick replies, encoded for a query */
  replyUrl?: string
  /** false if the learner can still rate the lesson */
  appraise?: Flag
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

/** How often a lesson was opened, and how many flowers it was given. */
export interface LessonCounters {
  flowerNum?: number
  watchNum?: number
}

/** A position in a recording that has exercises. */
export interface ExamDot {
  id: string
  /** in seconds */
  dotTime: number
  knowName?: string
}

export interface DotExam {
  id: string
  name: string
  /** 1: a task, otherwise homework */
  testType?: number | string
}

/** One item of a lesson's material. `resType` decides which of the optional fields it has. */
export interface ResourceRecord extends LessonFile {
  resType: string
  /** an e-book's URL, or the path of a web page on the gateway */
  url?: string
  /** a linked lesson; if absent, the video isn't ready */
  activityId?: string
  isOnLine?: Flag
  pushType?: number
  /** for remarks: the second of the lesson's video */
  timeTo?: number
  /** for exams, 0: before the lesson; for interviews, 0: the first kind */
  type?: number
  done?: Flag
  /** in minutes; 0: no limit */
  testTime?: number
  /** a code of the dictionary "examType" */
  examType?: string
  publishDate?: string
  commentNum?: number
  zanNum?: number
  resIcon?: string
  /** the class, which the page adds to each record */
  classesId?: string
  classesName?: string
  planclassesId?: string
  /** the learner only has a trial of the class, so its material is locked */
  isNotBuyClass?: Flag
}

/** A class with audio. */
export interface AudioClass {
  id: string
  icon: string
  title: string
}

/** The audio of a class, in playing order. */
export interface AudioLesson {
  /** 1: there is audio */
  state?: number | string
  className?: string
  name?: string
  cover?: string
  /** where the first item starts */
  trialSeconds?: number
  list?: AudioItem[]
}

export interface AudioItem {
  id: string
  /** the URL of the audio file */
  audio: string
  name: string
  /** the title on the phone's lock screen */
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
  /** in seconds */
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

/** A lesson in the list that a class's link opens. */
export interface LessonRow {
  /** the id of the lesson's activity */
  id: string
  scheduleId: string
  classesId: string
  activityName: string
  scheduleName?: string
  startTime?: string
  endTime?: string
  watchNum?: number
  /** 0: not started, 1: running, 2: over */
  activityStatus?: number
  /** whether everybody may watch it */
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

/** Learning material that the learner got with something else. */
export interface ResourcePackage {
  id: string
  cover: string
  name: string
  subTitle?: string
}

/** What a course code unlocks. */
export interface CodeCheck {
  /** 1: one of several packages, listed in the document at `weburl`; otherwise the first class in `list` */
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
