import type { Flag } from '../../utils/util'
import type { Path } from '../path'

/** The learner's test for a job, and what the consultant says around it. */
export interface StudentTest {
  id: string
  testId: string
  /** no: not finished */
  state?: Flag
  greetingScript?: string
  testExplain?: string
  /** what the learner answers once the test is finished */
  replay?: string
  reportScript?: string
}

/** Where the questions of a test lie. */
export interface TestSource {
  sourceUrl?: string
  stuTestId?: string
  stationId?: string
}

/** A question as it lies in a test's document. What the learner has chosen is marked on its options. */
export interface TestQuestion {
  /** "1": one option, "2": any number, "3": true or false */
  qeustionType: number | string
  /** formatted */
  content?: string
  subList?: { optionContent: string; selected?: boolean }[]
  imgList?: { imgUrl?: string }[]
  videoList?: { videoId?: string }[]
  audioList?: { audioUrl?: string }[]
}

/** How well the learner fits a position: a score, and one for each skill. */
export interface StationMatch {
  score?: number
  stuDataList?: SkillScore[]
}

export interface SkillScore {
  tagName: string
  score: number
  suggestion?: string
  /** out of a hundred each */
  examVoList?: { scoreName: string; score: number }[]
}

/** One step of an interview: something to watch or nothing, then something to say, to answer or to acknowledge. */
export interface InterviewStep {
  isFinish?: Flag
  /** 0: a video; 1: nothing */
  requireType?: number | string
  requireLinkId?: string
  /** 0: speak; 1: a test; 2: nothing, or a tap */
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
/** The test of a list of tests, which names the job as well. */
export const getListedTest = '/b/job/wxapp/jobTest/getObsTest/' as Path<TestSource>
export const commitStuTest = '/b/job/studentTest/commitStuTest'
export const getStationMatchReport = '/b/job/studentTest/getStationMatchReport/' as Path<StationMatch>
export const getFlows = '/b/job/wxapp/station/getFlows/' as Path<InterviewStep[]>
/** "0" or "1": steps are open */
export const checkIsFinish = '/b/job/studentTestFlow/checkIsFinish/' as Path<number | string>
export const studentTestFlow = '/b/job/studentTestFlow'
export const commitQuestion = '/b/job/wxapp/stationMatch/commitStuQuestion'
export const stationMatch = '/b/job/wxapp/stationMatch/{stationId}'
