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

/** What every page of something sold reads of its record. */
export interface ProductDetail {
  id: string
  name: string
  briefIntro?: string
  orderNum?: number | string
  coverImgUrl?: string
  /** formatted text */
  content?: string
  /** how it is sold: a code of `SOLD_AS` */
  type?: Code
  domain?: Code
  originalPrice?: number | string
  discountPrice?: number | string
  isBought?: Flag
  isComment?: Flag
  bannerList?: BannerSlide[]
  /** who shares it earns by what friends buy */
  isDistribution?: Flag
  /** the picture that invites to share it */
  distributionIcon?: string
}

export interface OfflineActivity extends ProductDetail {
  address?: string
  /** the activity's end as an instant, in milliseconds */
  leftTime?: number | string
  startTime?: string
  endTime?: string
  wxAddGroup?: Flag
  relationType?: Code
  relationId?: string
  offlineTickets?: unknown[]
}

export interface ProductClass extends ClassCardRecord {
  /** it has a lesson that may be watched free */
  haveFreeSchedule?: Flag
}

export interface ProductComment {
  stuPhoto?: string
  commenter?: string
  /** stars */
  rate?: number | string
  createTime?: string
  content?: string
}

// What the mall sells, each with its classes and what its buyers say
export const getMktProduct = '/b/marketing/wxapp/mktProduct/' as Path<ProductDetail>
export const getOfflineActivity = '/b/marketing/wxapp/activity/offline/' as Path<OfflineActivity>
export const getmktCatalog = '/b/marketing/wxapp/mktProduct/getCatalog' as Path<ProductClass[]>
export const getmktComment = '/b/marketing/wxapp/mktProduct/getComment' as Path<Paged<ProductComment>>
export const addMessageOfProduct = '/wxapp/mktProduct/addMessageProductDetail'
