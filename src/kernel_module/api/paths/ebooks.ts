import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'

export interface EbookBanner {
  imgUrl?: string
  /** a web address, or an e-book's id */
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
  /** "1": complete; "0": still growing; a number says nothing about it */
  finish?: string | number
  readNum?: number | string
}

export interface EbookCategory {
  id: string
  name: string
}

/** A chapter's part with a sound and the text that is read. */
export interface EbookSection {
  id: string
  chapterId: string
  chapterTitle?: string
  title: string
  /** the sound, in spite of the name */
  videoUrl: string
  /** in seconds */
  duration?: number
  /** address of the manuscript */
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
  /** everybody may hear all of it */
  free?: Flag
  /** the column that it belongs to */
  groupId?: string
  addBookrack?: Flag
  /** where the learner has left it */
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
  /** the place reached and the length, as they are shown */
  pastTime?: string
  videoTime?: string
  /** of today */
  isToday?: Flag
}

/** How far somebody has heard a book, as the platform takes it. */
export interface HeardPlace {
  ebookId: string
  chapterId?: string
  sectionId: string
  /** seconds into the section */
  pastTimeStamp: number
}

export type ShelvedEbook = Pick<EbookEntry, 'id' | 'title' | 'coverImgUrl'>

/** So many months of reading for so much. */
export interface ReadingPlan {
  id: string
  /** months, whatever it is called */
  dredgeDay?: number | string
  money?: number | string
  /** what it costs otherwise */
  virtualMoney?: number | string
  oneDayMoney?: number | string
}

export interface ReadingBenefit {
  icon?: string
  total?: string
  subTotal?: string
}

// Books to listen to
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
export const getEbookIsLike = '/b/material/wxapp/matEbook/getEbookIsLike' as Path<boolean>
/** Answers how many like it now. */
export const setEbookLikeOrUnlike = '/b/material/wxapp/matEbook/setEbookLikeOrUnlike' as Path<number>
export const updateReadNum = '/b/material/wxapp/matEbook/updateReadNum'

// What a learner keeps of them
export const matEbookStuBookrack = '/b/material/wxapp/matEbookStuBookrack/getStuBookrack' as Path<
  Paged<ShelvedEbook>
>
export const addStuBookrack = '/b/material/wxapp/matEbookStuBookrack/addStuBookrack' as Path
/** Takes a book's id at its end, or several records in its body. */
export const removeStuBookrack = '/b/material/wxapp/matEbookStuBookrack/removeStuBookrack' as Path
/** Sent to, it keeps the place. */
export const matEbookStuHistory = '/b/material/wxapp/matEbookStuHistory' as Path<Paged<EbookHistory>>
export const matEbookStuHistoryDelete = '/b/material/wxapp/matEbookStuHistory/delete'

// Membership for reading
export const myMemberByTimeRead = '/b/marketing/wxapp/memberStudent/myMemberByTimeRead' as Path<{
  memberJurisdictionNum?: number | string
  voList?: ReadingPlan[]
  memberJurisdictionVos?: ReadingBenefit[]
  /** of the membership that runs */
  expireTime?: string
  /** address of a text about it */
  brief?: string
}>
