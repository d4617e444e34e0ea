import type { Flag } from '../../utils/util'
import type { Path } from '../path'
import type { Code } from './classes'
import type { LinkedPicture } from './material'

/** An exam whose score learners can estimate question by question. */
export interface Estimation {
  id: string
  name: string
  /** pictures for the list, for the page's header, behind the countdown, and for the countdown's lettering */
  bannerImgUrl?: string
  coverImgUrl?: string
  contentImgUrl?: string
  contentFontImgUrl?: string
  /** the live room about the exam; there is none without a picture */
  liveImgUrl?: string
  liveTitle?: string
  liveRelationUrl?: string
  activityId?: string
  classesId?: string
  shareImgUrl?: string
}

export interface EstimationState {
  /** how many learners have estimated their score */
  stuNum?: Code
  /** whether the estimation is open */
  isStart?: Flag
  /** when it opens, in milliseconds */
  startTime?: Code
}

export interface EstimationSubject {
  id: string
  title: string
  /** the URL of its questions */
  questionsUrl?: string
}

/** A type of question. Questions of the same type are shown together. */
export interface EstimationGroup {
  typeName: string
  estimateSubjectTypeId: string
}

export interface EstimationQuestion {
  id: string
  /** 4: fill in the blank, 5: several parts */
  type: Code
  content?: string
  list?: { letter: string; content: string }[]
  /** the correct answer, despite the name */
  userAnswer?: string
  analysis?: string
  score?: Code
  estimateSubjectTypeId?: string
  /** for questions: the name of their group */
  estimateSubjectTypeName?: string
  /** for parts: their name */
  typeName?: string
  questList?: EstimationQuestion[]
}

export interface EstimationPaper {
  quesTypeList?: EstimationGroup[]
  list?: EstimationQuestion[]
}

/** How a question went. `quesState` is 0 for wrong, 1 for right and 2 if it wasn't in the learner's paper. */
export interface Verdict {
  quesState: number
  id: string
  type: Code
  score?: Code
  estimateSubjectTypeId?: string
}

/** A subject's results as they are sent. A subject that was never opened has none. */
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
  /** the page's query as JSON */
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
