import type { OrgInfo } from '../../common/appInfo'
import type { AstrictModule, NavigationItem, PlanClass, Poster } from '../../store/types'
import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'

/** A field of study that the school offers. */
export interface Board {
  id: string
  name: string
  sname?: string
}

/** Items by the id of their board. */
export type ItemsByBoard = Record<string, BoardItem[]>

/** One type for four kinds of items. Each kind has its own fields. */
export interface BoardItem extends PlanClass {
  id?: string
  /** the id of its board */
  sid?: string
  title?: string
  dictCode?: string
  dictName?: string
}

export interface PunchSubjects {
  lastSid?: string
  lastSubjectType?: string
  lastSubjectTypeName?: string
  list: Record<string, { subList: BoardItem[] }[]>
}

/** Labels by code. */
export type Labels = Record<string, string>

export interface City {
  name: string
}

export interface LinkedPicture {
  bannerUrl?: string
  relationUrl?: string
}

/** A learner's earnings from sharing. */
export interface Earnings {
  stuName: string
  accountAllNum: number | string
}

/** A module on the organisation's start page or website. */
export interface HomeModuleRecord {
  id: string
  /** decides which component renders it */
  itemType: string
  title: string
  /** for business cards: the teacher */
  userId?: string
}

export interface ArticleEntry {
  id: string
  cover?: string
  title: string
  pushTime?: string
  watchCount?: number | string
}

export interface ArticleRecord extends ArticleEntry {
  sourceName?: string
  /** the URL of its HTML on the static host */
  contentUrl?: string
  abstractInfo?: string
  tags?: { title: string }[]
}

export type RelatedArticle = Pick<ArticleEntry, 'id' | 'title' | 'cover'>

/** A comment on an article, or a reply to one. */
export interface ArticleComment {
  id: string
  authorName?: string
  authorPhoto?: string
  content?: string
  commentTime?: string
  like?: Flag
  likeCount?: number
  /** for comments: the number of replies, and the first ones */
  answerCount?: number
  items?: ArticleComment[]
  /** for replies: the comment they belong to, and whom they answer */
  rootParentId?: string
  parentId?: string
  toAuthorName?: string
  toContent?: string
}

export interface TeacherRecord {
  name?: string
  photo?: string
  /** labels, separated by commas */
  labelList?: string
  /** HTML */
  intro?: string
}

export interface OrgHonor {
  photo?: string
  intro?: string
}

export interface OrgContact {
  hotLine?: string
  address?: string
}

export interface WebsiteTeacher {
  photo?: string
  name?: string
  position?: string
  /** HTML */
  intro?: string
}

export interface OrgIntroduction {
  orgId?: string
  orgName?: string
  orgLogo?: string
  orgLabelList?: { orgLabel: string }[]
  /** HTML */
  orgInfoText?: string
  videoLink?: { url?: string }[]
}

export interface TeacherLabel {
  labelId: string
  label: string
  /** whether the learner likes it */
  likeStatus?: Flag
  likeNumber?: number
}

export interface TeacherIntroduction {
  teacherPhoto?: string
  /** the voice introduction's URL, and its length in seconds */
  resources?: string
  resourcesDate?: number
  /** HTML */
  intro?: string
  labelList?: TeacherLabel[]
  evaluationList?: { userPhoto?: string; userName?: string; evaluationTest?: string }[]
}

// Home modules, articles, help and the organisation's own pages
export const getCitys = '/b/material/baseArea/city' as Path<City[]>
export const getDict = '/b/material/dict/parent' as Path<Labels>
export const getSysUser = '/b/material/web/sysUser'
export const changeModel = '/b/material/web/wxapp/user/changeS'
export const getModelList = '/b/material/web/wxapp/user/s-info' as Path<Board[]>
export const getArtDetails = '/b/material/wxapp/art' as Path<ArticleRecord>
export const commentArticle = '/b/material/wxapp/art/comment' as Path<ArticleComment>
export const getArtComment = '/b/material/wxapp/art/comment' as Path<Paged<ArticleComment>>
export const getArtCommentAnswer = '/b/material/wxapp/art/comment/answer' as Path<Paged<ArticleComment>>
export const getArticleRelation = '/b/material/wxapp/art/related' as Path<RelatedArticle[]>
export const getCallOnChart = '/b/material/wxapp/board/getCallOnChart'
export const getClickChart = '/b/material/wxapp/board/getClickChart'
export const getDurationChart = '/b/material/wxapp/board/getDurationChart'
export const getMoneyChart = '/b/material/wxapp/board/getMoneyChart'
export const getShareChart = '/b/material/wxapp/board/getShareChart'
export const getShareWordChart = '/b/material/wxapp/board/getShareWordChart'
export const getTodayData = '/b/material/wxapp/board/getTodayData'
export const getUpLessonsChart = '/b/material/wxapp/board/getUpLessonsChart'
export const getNewStuChart = '/b/material/wxapp/board/setNewStuChart'
export const getCardModuleClassificationList = '/b/material/wxapp/cardModuleClassification/mkt/list'
export const getCardItems = '/b/material/wxapp/comCardItem/list'
export const getOrgCardItems = '/b/material/wxapp/comCardItem/list' as Path<HomeModuleRecord[]>
export const getAccountAllNumVo = '/b/material/wxapp/comCardItemHome/getAccountAllNumVo' as Path<
  Paged<Earnings>
>
export const getCommonBannerByItemId =
  '/b/material/wxapp/comCardItemHome/getCommonBannerByItemId' as Path<LinkedPicture>
export const getComCardItemHomeRelation = '/b/material/wxapp/comCardItemHome/getRelation'
export const punchGetSubjectTypeList = '/b/material/wxapp/common/getSubjectTypeList'
export const getSubjectTypeListBySids =
  '/b/material/wxapp/common/getSubjectTypeListBySids' as Path<PunchSubjects>
export const getCardList = '/b/material/wxapp/home/getCardListByProduct'
export const getCardListNew = '/b/material/wxapp/home/getCardListNew'
export const getHomeRecommendProducts = '/b/material/wxapp/home/getHomeRecommendProducts'
export const getOrgCourseItemsBySids = '/b/material/wxapp/home/getOrgCardItemList' as Path<ItemsByBoard>
export const getOrgCardItemsBySids = '/b/material/wxapp/home/getOrgCardItemsBySids' as Path<ItemsByBoard>
export const getOrgNameAndLabel = '/b/material/wxapp/home/getOrgIntro' as Path<OrgIntroduction>
export const getReadList = '/b/material/wxapp/home/getReadList'
export const getTeacherIntro = '/b/material/wxapp/home/getTeacherIntroNew' as Path<TeacherIntroduction>
export const getUserTypes = '/b/material/wxapp/home/getUserTypes'
export const getComCardItemMap = '/b/material/wxapp/homeBySid/getComCardItemMapNew' as Path<ItemsByBoard>
export const getModuleClassificationList =
  '/b/material/wxapp/homeBySid/getModuleClassificationListNew' as Path<Board[]>
export const getMatArtList = '/b/material/wxapp/homeBySid/getReadList' as Path<Paged<ArticleEntry>>
export const getMatNavigation = '/b/material/wxapp/matNavigation' as Path<NavigationItem[]>
export const getOrgBanner = '/b/material/wxapp/org/orgInfo/banner' as Path<{ image?: string }[]>
export const getOrgContact = '/b/material/wxapp/org/orgInfo/contact' as Path<OrgContact>
export const getOrgInfo = '/b/material/wxapp/org/orgInfo/info' as Path<{ info?: string }>
export const getOrgItem = '/b/material/wxapp/org/orgInfo/item' as Path<{
  comCardItemList?: HomeModuleRecord[]
}>
export const getOrgHonor = '/b/material/wxapp/org/orgInfo/orgHonor' as Path<OrgHonor[]>
export const getOrgTeacherList = '/b/material/wxapp/org/orgInfo/orgTeacherList' as Path<WebsiteTeacher[]>
export const getAstrictModuleList = '/b/material/wxapp/orgAstrictModule/getAstrictModuleList' as Path<
  AstrictModule[]
>
export const getSysOrgInfo = '/b/material/wxapp/orgInfo/getOrgInfo' as Path<OrgInfo>
export const getTaskList = '/b/material/wxapp/task'
export const getDailyPosters = '/b/material/wxapp/matEbook/getDailyPosters' as Path<Poster[]>
export const getMatQRUrl = '/b/material/wxapp/common/getMatQRUrl' as Path<string>
export const getOrgTeacher = '/b/material/wxapp/orgTeacher/' as Path<TeacherRecord>
export const getModuleContent = '/b/material/wxapp/comCardItemRelaRevision/'
