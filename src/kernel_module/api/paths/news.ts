import type { Path } from '../path'
import type { Flag, Paged } from '../../utils/util'

/** What somebody says of one of the organisation's posts. */
export interface OrgEvaluationRecord {
  id?: string
  userPhoto?: string
  userName?: string
  /** the comment; for the mall a verdict in a word or two */
  evaluationTest?: string
  createTime?: string
  rate?: number | string
  content?: string
}

/** A post of the organisation. */
export interface OrgDynamicRecord {
  id: string
  title?: string
  shareTitle?: string
  orgName?: string
  orgLogo?: string
  orgId?: string
  /** a date, a blank, a time */
  releaseTime?: string
  cover?: string
  coverImgUrl?: string
  /** of `dynamicPhoto`: 0 photos, 1 videos */
  resourceType?: number | string
  dynamicPhoto?: string[] | null
  /** formatted text */
  dynamicText?: string
  likesNumber?: number | null
  /** the learner likes it */
  likeStatus?: Flag
  browseLikesLogsList?: { stuPhoto?: string }[] | null
  /** the kind of the offer that goes with it, and its id */
  relationType?: string | number
  relationId?: string
  teacherId?: string
  teacherName?: string
  /** as the mall shows them */
  orgEvaluationPage?: Paged<OrgEvaluationRecord>
}

export interface PostComments {
  dynamicId?: string
  commentNumber?: number
  orgEvaluationVOS?: Paged<OrgEvaluationRecord>
}

// The organisation's news
export const getOrgDynamicInfo = '/b/material/wxapp/home/getOrgDynamicInfo' as Path<OrgDynamicRecord>
export const getOrgDynamicList = '/b/material/wxapp/home/getOrgDynamicList' as Path<Paged<OrgDynamicRecord>>
export const addOrgEvaluation = '/org/addOrgEvaluation'
export const getOrgEvaluationByIDs = '/org/getOrgEvaluationByIDs'
export const getOrgEvaluationByPage = '/org/getOrgEvaluationByPage' as Path<PostComments>
