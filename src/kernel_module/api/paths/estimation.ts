import type { Flag } from '../../utils/util'
import type { Path } from '../path'
import type { Code } from './classes'
import type { LinkedPicture } from './material'

/** An exam whose score can be estimated, question by question. */
export interface Estimation {
  id: string
  name: string
  /** in the list; at the head of its page; behind its countdown, and the lettering over that */
  bannerImgUrl?: string
  coverImgUrl?: string
  contentImgUrl?: string
  contentFontImgUrl?: string
  /** the live room about the exam; without a picture there is none */
  liveImgUrl?: string
  liveTitle?: string
  liveRelationUrl?: string
  activityId?: string
  classesId?: string
  shareImgUrl?: string
}

export interface EstimationState {
  /** how many have estimated their score */
  stuNum?: Code
  /** open */
  isStart?: Flag
  /** when it opens, in milliseconds */
  startTime?: Code
}

export interface EstimationSubject {
  id: string
  title: string
  /** address of its questions */
  questionsUrl?: string
}

/** A kind of question of the exam; its questions stand together. */
export interface EstimationGroup {
  typeName: string
  estimateSubjectTypeId: string
}

export interface EstimationQuestion {
  id: string
  /** 4: to fill in, 5: of several parts */
  type: Code
  content?: string
  list?: { letter: string; content: string }[]
  /** the right answer */
  userAnswer?: string
  analysis?: string
  score?: Code
  estimateSubjectTypeId?: string
  /** of a question: the name of its group */
  estimateSubjectTypeName?: string
  /** of a part: what it is called */
  typeName?: string
  questList?: EstimationQuestion[]
}

export interface EstimationPaper {
  quesTypeList?: EstimationGroup[]
  list?: EstimationQuestion[]
}

/** How a question went: 0 wrong, 1 right, 2 somebody else's. */
export interface Verdict {
  quesState: number
  id: string
  type: Code
  score?: Code
  estimateSubjectTypeId?: string
}

/** What is sent of a subject; one that was never opened has no verdicts. */
export interface SubjectVerdicts {
  id: string
  name: string
  estimateId: string
  estimateSubjectQuesionVos?: Verdict[]
}

export interface SubjectResult {
  estimateSubjectName: string
  estimateSubjectTypeRecordVOs?: { questionTypeName: string; rightNum: Code }[]
  rightNum?: Code
}

export interface EstimationBanner extends LinkedPicture {
  /** the page's query, as JSON text */
  relationId?: string
}

export interface EstimationCourse {
  id: string
  name: string
  coverImgUrl?: string
  /** no: free */
  delivery?: Flag
}

export const getEstimateList = '/b/material/wxapp/estimateSubject/getEstimateList' as Path<Estimation[]>
export const getEstimate = '/b/material/wxapp/estimateSubject/getEstimate' as Path<Estimation>
export const getEstimateStuNum =
  '/b/material/wxapp/estimateSubject/getEstimateStuNum' as Path<EstimationState>
export const getEstimateSubjects = '/b/material/wxapp/estimateSubject/getSubjectList' as Path<
  EstimationSubject[]
>
export const addEstimateSubjectRecord = '/b/material/wxapp/estimateSubject/addEstimateSubjectRecord' as Path<{
  version: string
}>
export const getEstimateSubjectRecord = '/b/material/wxapp/estimateSubject/getEstimateSubjectRecord' as Path<
  SubjectResult[]
>
export const getEstimateBanners = '/b/material/wxapp/estimateSubject/getBannerList' as Path<
  EstimationBanner[]
>
export const getEstimateProducts = '/b/marketing/wxapp/mktProduct/estimateSubject/getProducts' as Path<
  EstimationCourse[]
>
