import type { Flag } from '../../utils/util'
import type { Path } from '../path'

/** The learner's test for a job, with the consultant's texts. */
export interface StudentTest {
  id: string
  testId: string
  /** no: not finished */
  state?: Flag
  greetingScript?: string
  testExplain?: string
  /** the learner's reply after the test */
  replay?: string
  reportScript?: string
}

/** Where the questions of a test are. */
export interface TestSource {
  sourceUrl?: string
  stuTestId?: string
  stationId?: string
}

/** A question in a test's document. */
export interface TestQuestion {
  /** "1": one option, "2": any number, "3": true or false */
  qeustionType: number | string
  /** HTML */
  content?: string
  subList?: { optionContent: string }[]
  imgList?: { imgUrl?: string }[]
  videoList?: { videoId?: string }[]
  audioList?: { audioUrl?: string }[]
}

/** How well the learner fits a position: an overall score, and one for each skill. */
export interface StationMatch {
  score?: number
  stuDataList?: SkillScore[]
}

export interface SkillScore {
  tagName: string
  score: number
  suggestion?: string
  /** out of 100 each */
  examVoList?: { scoreName: string; score: number }[]
}

/** A step of an interview: first possibly a video, then something to say, answer or confirm. */
export interface InterviewStep {
  isFinish?: Flag
  /** 0: a video, 1: nothing */
  requireType?: number | string
  requireLinkId?: string
  /** 0: speak, 1: take a test, 2: nothing, or a tap */
  replyType?: number | string
  replyLinkId?: string
  remark?: string
  stuFlowId?: string
  stuTestFlowDetailId?: string
}

export const isBaseInfo = '/b/job/wxapp/expectation/isBaseInfo' as Path<Flag>
export const baseInfoSave = '/b/job/wxapp/expectation/baseInfo/save'
export const getStudentTest = '/b/job/studentTest/getStudentTest/{id}' as Path<StudentTest>
export const getObsTest = '/b/job/wxapp/stationMatch/getObsTest/' as Path<TestSource>
/** For tests opened from a list: the response also contains the job. */
export const getListedTest = '/b/job/wxapp/jobTest/getObsTest/' as Path<TestSource>
export const commitStuTest = '/b/job/studentTest/commitStuTest'
export const getStationMatchReport = '/b/job/studentTest/getStationMatchReport/' as Path<StationMatch>
export const getFlows = '/b/job/wxapp/station/getFlows/' as Path<InterviewStep[]>
/** "0" or "1" if there are unfinished steps. */
export const checkIsFinish = '/b/job/studentTestFlow/checkIsFinish/' as Path<number | string>
export const studentTestFlow = '/b/job/studentTestFlow'
export const commitQuestion = '/b/job/wxapp/stationMatch/commitStuQuestion'
export const stationMatch = '/b/job/wxapp/stationMatch/{stationId}'
