import type { Path } from '../path'
import type { Flag, Paged } from '../../utils/util'

/** A comment on one of the organisation's posts. */
export interface OrgEvaluationRecord {
  id?: string
  userPhoto?: string
  userName?: string
  /** the comment; in the mall, a verdict of a word or two */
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
  /** date and time, separated by a space */
  releaseTime?: string
  cover?: string
  coverImgUrl?: string
  /** what `dynamicPhoto` contains: 0 photos, 1 videos */
  resourceType?: number | string
  dynamicPhoto?: string[] | null
  /** HTML */
  dynamicText?: string
  likesNumber?: number | null
  /** whether the learner likes it */
  likeStatus?: Flag
  browseLikesLogsList?: { stuPhoto?: string }[] | null
  /** the type and id of the offer that goes with it */
  relationType?: string | number
  relationId?: string
  teacherId?: string
  teacherName?: string
  /** the comments that the mall shows */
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
