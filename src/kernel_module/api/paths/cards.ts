import type { Path } from '../path'
import type { Flag, Paged } from '../../utils/util'

export interface TeacherCard {
  orgLogo?: string
  orgName?: string
  /** the school's branch */
  orgSchoolName?: string
  teacherName?: string
  teacherPhoto?: string
  position?: string
  telphone?: string
  address?: string
}

/** The card on the start page, with its likes and visitors. */
export interface TeacherInfo extends TeacherCard {
  teacherId?: string
  wechatNumber?: string
  orgId?: string
  likesNumber?: number | null
  /** whether the learner likes it */
  likeStatus?: Flag
  /** recent visitors */
  browseLogs?: { stuPhoto?: string }[]
  /** the teacher and their group in the hosted customer service */
  imUserId?: string
  imGroupId?: string
}

/** A business card that the learner has received. */
export interface KeptCard {
  id: string
  /** the consultant's id */
  userId: string
  /** the card's school */
  oid?: string
  sid?: string
  licenseCode?: string
  orgName?: string
  photo?: string
  realName?: string
  telphone?: string
}

/** A consultant's own card. It is sent back complete, including fields that the app doesn't know. */
export interface ConsultantProfile {
  photo?: string
  realName?: string
  position?: string
  telphone?: string
  wechatNumber?: string
  virtualLikeCount?: number | string | null
  address?: string
  /** strings, or labels as on the start page */
  labelList?: (string | { label: string })[] | string
  /** HTML */
  intro?: string
  /** the voice introduction's URL, and its length in seconds */
  resources?: string
  resourcesDate?: number
}

/** Somebody who likes a card or a post. */
export interface Liker {
  stuPhoto?: string
  stuName?: string
  createTime?: string
}

// Consultants' business cards, and likes
export const getOrgTeacherInfo = '/b/material/wxapp/home/getOrgTeacherInfoNew' as Path<TeacherInfo>
export const getOrgSysUserInfoById = '/b/material/wxapp/home/getOrgSysUserInfoById' as Path<TeacherCard>
export const getOwnCard = '/b/material/wxapp/orgTeacher/info' as Path<ConsultantProfile>
export const updateOwnCard = '/b/material/wxapp/orgTeacher/update' as Path<ConsultantProfile>
export const getStuCard = '/org/card' as Path<Paged<KeptCard>>
export const deleteCard = '/org/card/delete'
export const getBusCard = '/org/getBusCard' as Path<string>
export const addlikeDetails = '/b/marketing/wxapp/cardLike/addLikeDetails'
export const getCountLikes = '/b/marketing/wxapp/cardLike/countLikes' as Path<Paged<Liker>>
