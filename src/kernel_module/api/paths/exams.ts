import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'

/** A daily ("0"), weekly ("1") or monthly ("2") test, with the learner's progress. */
export interface SubjectTestExamItem {
  examId: string
  examName?: string
  subjectId: string
  type: number | string
  title: string
  /** the number of questions */
  examNum?: number
  /** how many learners take part */
  joinNum?: number
  /** how many learners have taken it */
  doneNum?: number
  /** in minutes */
  testTime?: number | string
  lock?: Flag
  done?: Flag
  /** its period is over, so it can only be viewed */
  passTime?: Flag
  knowId?: string
  examUrl?: string
  /** the answers that the learner handed in */
  stuAnswerUrl?: string
}

/** A plan class with daily practice or with tests for a period. */
export interface PracticeClass {
  planclassesId: string
  planclassesName: string
  subjectIdList?: string[]
  subjectNum?: number
  joinNum?: number
  startDate?: string
  endDate?: string
}

export interface PracticeReport {
  /** in seconds */
  useTIme?: number
  examNum?: number
  /** in per cent */
  rightRate?: number
  examUrl?: string
  stuAnswerUrl?: string
}

/** The points for handing in an exam. */
export interface ExamPoints {
  point?: number
  totalPoint?: number
}

export interface ScheduleExam {
  /** URLs of the exam's document; only the first is used */
  urls?: string[]
  stuAnswerUrl?: string
}

export interface StuTreeRecord {
  subjectName?: string
  chapterSize?: number
  knowSize?: number
  chapterTreeVoList?: ChapterTreeVo[]
}
export interface ChapterTreeVo {
  chapterName: string
  knowTreeVoList?: KnowTreeVo[]
}
export interface KnowTreeVo {
  knowId?: string
  knowName: string
  scoreMin?: number
  scoreMax?: number
  /** how much of it the learner has mastered, in per cent */
  rate?: number
  pointTreeVoList?: { pointName: string }[]
}

export interface ForecastScoreSummary {
  forecastScore?: number
  rank?: number
  currentProgress?: number
  progress?: number
  /** in per cent */
  rightRate?: number
}

export interface ForecastRankRow {
  rank: number
  stuName: string
  stuPhoto?: string
  forecastScore: number
  /** the learner's own row */
  self?: Flag
}

// Lessons' exams
export const receiveExam = '/classes/receiveExam' as Path<ExamPoints>
export const getScheduleExam = '/b/classes/wxapp/schedule/resource/exam/' as Path<ScheduleExam>

// Daily, weekly and monthly tests
export const subjectTestExam = '/b/classes/wxapp/subjectTestExam' as Path<Paged<SubjectTestExamItem>>
export const currentTestExam = '/b/classes/wxapp/subjectTestExam/current/' as Path<SubjectTestExamItem>
export const commitExam = '/b/classes/wxapp/studentSubjectTestExam/commit/exam' as Path<ExamPoints>
export const everyDayExamDetail = '/b/classes/wxapp/subjectTestExam/everyDayExamDetail' as Path<
  SubjectTestExamItem[]
>
export const everyDayExamFlag = '/b/classes/wxapp/subjectTestExam/everyDayExamFlag' as Path<string[]>
export const getExamListIndex = '/b/classes/wxapp/subjectTestExam/everyDayExamIndex' as Path<PracticeClass[]>
export const everyDayExamScoreReport =
  '/b/classes/wxapp/subjectTestExam/everyDayExamScoreReport' as Path<PracticeReport>

// The learner's progress in a subject
export const newStuTree = '/b/classes/wxapp/stuTree' as Path<StuTreeRecord>
export const getScheduleDOT = '/b/classes/wxapp/stuTree/dot' as Path<{
  classesId?: string
  scheduleId?: string
}>
export const forecastScore = '/b/classes/wxapp/subjectTestExam/forecast/score/' as Path<ForecastScoreSummary>
export const classesRank = '/b/classes/wxapp/studentSubjectTestExam/rank' as Path<Paged<ForecastRankRow>>
