import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'
import type { ClassCardRecord, Code } from './classes'

export interface BannerSlide {
  /** 2007: a picture; 2008: a video */
  type: Code
  imgUrl?: string
  videoUrl?: string
  videoId?: string
}

/** The fields that every product page reads. */
export interface ProductDetail {
  id: string
  name: string
  briefIntro?: string
  orderNum?: number | string
  coverImgUrl?: string
  /** HTML */
  content?: string
  /** how it is sold: a code of `SOLD_AS` */
  type?: Code
  domain?: Code
  originalPrice?: number | string
  discountPrice?: number | string
  isBought?: Flag
  isComment?: Flag
  bannerList?: BannerSlide[]
  /** whether the learner earns money when friends buy it */
  isDistribution?: Flag
  /** the picture that invites learners to share it */
  distributionIcon?: string
}

export interface OfflineActivity extends ProductDetail {
  address?: string
  /** when the activity ends, as a timestamp in milliseconds */
  leftTime?: number | string
  startTime?: string
  endTime?: string
  wxAddGroup?: Flag
  relationType?: Code
  relationId?: string
  offlineTickets?: unknown[]
}

export interface ProductClass extends ClassCardRecord {
  /** whether it has free lessons, or how many */
  haveFreeSchedule?: Flag | Code
}

export interface ProductComment {
  stuPhoto?: string
  commenter?: string
  /** the number of stars */
  rate?: number | string
  createTime?: string
  content?: string
}

// The mall's products, with their classes and reviews
export const getMktProduct = '/b/marketing/wxapp/mktProduct/' as Path<ProductDetail>
export const getOfflineActivity = '/b/marketing/wxapp/activity/offline/' as Path<OfflineActivity>
export const getmktCatalog = '/b/marketing/wxapp/mktProduct/getCatalog' as Path<ProductClass[]>
export const getmktComment = '/b/marketing/wxapp/mktProduct/getComment' as Path<Paged<ProductComment>>
export const addMessageOfProduct = '/wxapp/mktProduct/addMessageProductDetail'
