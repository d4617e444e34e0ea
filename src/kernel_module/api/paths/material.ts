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

/** The board's id to its items. */
export type ItemsByBoard = Record<string, BoardItem[]>

/** One record for the four kinds; which fields it has depends on the kind. */
export interface BoardItem extends PlanClass {
  id?: string
  /** The board it belongs to. */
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

/** Code to label. */
export type Labels = Record<string, string>

export interface City {
  name: string
}

export interface LinkedPicture {
  bannerUrl?: string
  relationUrl?: string
}

/** What a learner has earned by sharing. */
export interface Earnings {
  stuName: string
  accountAllNum: number | string
}

/** A module as the organisation placed it on its start page or its website. */
export interface HomeModuleRecord {
  id: string
  /** a name of the renderer's table */
  itemType: string
  title: string
  /** the teacher whose business card it is */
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
  /** its formatted text, a document of the static host */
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
  like?: boolean
  likeCount?: number
  /** of a comment: how many replies it has, and the first of them */
  answerCount?: number
  items?: ArticleComment[]
  /** of a reply: the comment it stands below, and whom it answers there */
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
  /** formatted text */
  intro?: string
}

/** What the organisation's website and start page say of it and of its teachers. */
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
  /** formatted text */
  intro?: string
}

export interface OrgIntroduction {
  orgId?: string
  orgName?: string
  orgLogo?: string
  orgLabelList?: { orgLabel: string }[]
  /** formatted text */
  orgInfoText?: string
  videoLink?: { url?: string }[]
}

export interface TeacherLabel {
  labelId: string
  label: string
  /** the learner likes it */
  likeStatus?: Flag
  likeNumber?: number
}

export interface TeacherIntroduction {
  teacherPhoto?: string
  /** the voice introduction, and its length in seconds */
  resources?: string
  resourcesDate?: number
  /** formatted text */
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
