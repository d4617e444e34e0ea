import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'

export interface EbookBanner {
  imgUrl?: string
  /** a URL, or an e-book's id */
  relation?: string
}

export interface EbookColumn {
  id: string
  title: string
  matEbookVOList?: EbookEntry[]
}

export interface EbookEntry {
  id: string
  title: string
  brief?: string
  author?: string
  coverImgUrl?: string
  /** "1": complete, "0": unfinished; numbers have no meaning */
  finish?: string | number
  readNum?: number | string
}

export interface EbookCategory {
  id: string
  name: string
}

/** A section of a chapter, with its audio and text. */
export interface EbookSection {
  id: string
  chapterId: string
  chapterTitle?: string
  title: string
  /** the audio file, despite the name */
  videoUrl: string
  /** in seconds */
  duration?: number
  /** the URL of the text */
  textUrl?: string
}

export interface EbookChapter {
  title: string
  sectionVOS?: EbookSection[]
}

export interface EbookRecord extends EbookEntry {
  tagTitles?: string[]
  likeNum?: number | string
  commentNum?: number | string
  /** whether everybody may listen to all of it */
  free?: Flag
  /** the book's column */
  groupId?: string
  addBookrack?: Flag
  /** the section where the learner stopped */
  sectionId?: string
  /** seconds into that section */
  pastTimeStamp?: number
  chapterVOS?: EbookChapter[]
}

/** A book that the learner has listened to. */
export interface EbookHistory {
  id: string
  ebookId: string
  coverImgUrl?: string
  ebookTitle?: string
  chapterTitle?: string
  /** the position reached and the total length, formatted for display */
  pastTime?: string
  videoTime?: string
  isToday?: Flag
}

/** How far the learner has listened, as it is sent to the backend. */
export interface HeardPlace {
  ebookId: string
  chapterId?: string
  sectionId: string
  /** seconds into the section */
  pastTimeStamp: number
}

export type ShelvedEbook = Pick<EbookEntry, 'id' | 'title' | 'coverImgUrl'>

/** A reading membership of a certain length. */
export interface ReadingPlan {
  id: string
  /** months, despite the name */
  dredgeDay?: number | string
  money?: number | string
  /** the regular price */
  virtualMoney?: number | string
  oneDayMoney?: number | string
}

export interface ReadingBenefit {
  icon?: string
  total?: string
  subTotal?: string
}

// Audiobooks
export const getEbookBanner = '/b/material/wxapp/matEbookComCard/getBannerByModuleId' as Path<EbookBanner[]>
export const getCardModuleClassificationListVo =
  '/b/material/wxapp/matEbookComCard/getCardModuleClassificationListVo' as Path<EbookCategory[]>
export const getComCardItemGroup = '/b/material/wxapp/matEbookComCard/getComCardItemGroupByModuleId' as Path<
  Paged<EbookColumn>
>
export const getWxappComCardItemGroupVo =
  '/b/material/wxapp/matEbookComCard/getWxappComCardItemGroupVo' as Path<{
    title?: string
    commonBannerUrl?: string
  }>
export const getMatEbookVO = '/b/material/wxapp/matEbookComCard/getMatEbookVO' as Path<Paged<EbookEntry>>
export const getMatEbookPageByTitle = '/b/material/wxapp/matEbookComCard/getMatEbookPageByTitle' as Path<
  Paged<EbookEntry>
>
export const getEbook = '/b/material/wxapp/matEbook/{id}' as Path<EbookRecord>
export const getColumnEbooks = '/b/material/wxapp/matEbook/getColumnEbooks' as Path<Paged<EbookEntry>>
export const getEbookIsLike = '/b/material/wxapp/matEbook/getEbookIsLike' as Path<Flag>
/** Responds with the new number of likes. */
export const setEbookLikeOrUnlike = '/b/material/wxapp/matEbook/setEbookLikeOrUnlike' as Path<number>
export const updateReadNum = '/b/material/wxapp/matEbook/updateReadNum'

// The learner's shelf and history
export const matEbookStuBookrack = '/b/material/wxapp/matEbookStuBookrack/getStuBookrack' as Path<
  Paged<ShelvedEbook>
>
export const addStuBookrack = '/b/material/wxapp/matEbookStuBookrack/addStuBookrack' as Path
/** Takes one book's id at the end of the path, or several records in the body. */
export const removeStuBookrack = '/b/material/wxapp/matEbookStuBookrack/removeStuBookrack' as Path
/** POST saves how far the learner has listened. */
export const matEbookStuHistory = '/b/material/wxapp/matEbookStuHistory' as Path<Paged<EbookHistory>>
export const matEbookStuHistoryDelete = '/b/material/wxapp/matEbookStuHistory/delete'

// Reading membership
export const myMemberByTimeRead = '/b/marketing/wxapp/memberStudent/myMemberByTimeRead' as Path<{
  memberJurisdictionNum?: number | string
  voList?: ReadingPlan[]
  memberJurisdictionVos?: ReadingBenefit[]
  /** when the current membership ends */
  expireTime?: string
  /** the URL of a text about it */
  brief?: string
}>
