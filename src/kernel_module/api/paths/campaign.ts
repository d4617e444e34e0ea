import type { Path } from '../path'
import type { EbookEntry } from './ebooks'
import type { JobEntry, LiveRoomEntry } from './job'
import type { PointGood } from './marketing'

/** A block of the campaign page, as the organisation has arranged it. */
export interface CampaignBlockRecord {
  id: string
  /** decides which component renders it */
  itemType: string
  title: string
}

export interface CampaignBanner {
  bannerUrl?: string
  /** the type of the linked content */
  estimateId?: number | string
  relationId?: string
  /** the linked page, if there is no type */
  relationUrl?: string
}

export interface CampaignProduct {
  id: string
  name?: string
  coverImgUrl?: string
  coverUrl?: string
  discountPrice?: number | string
  orderNum?: number | string
}

export interface CampaignBanners {
  commonBannerVos?: CampaignBanner[]
}

type BlockPath<Content> = Path<CampaignBanners & Content>

// The campaign page. The content of each block is requested by its id.
export const comCardItemHomeList = '/b/material/wxapp/comCardItemHome/list' as Path<CampaignBlockRecord[]>
export const getCommonBanners = '/b/material/wxapp/comCardItemHome/getCommonBanners' as Path<CampaignBanners>
export const getJobLiveList = '/b/material/wxapp/comCardItemHome/getDirectBroadcastingVos' as BlockPath<{
  directBroadcastingVos?: LiveRoomEntry[]
}>
export const getEbooks = '/b/material/wxapp/comCardItemHome/getEbooks' as BlockPath<{
  matEbookVOs?: EbookEntry[]
}>
export const getIntegralGoods = '/b/material/wxapp/comCardItemHome/getIntegralGoods' as BlockPath<{
  integralGoodVOS?: PointGood[]
}>
export const getPositions = '/b/material/wxapp/comCardItemHome/getPositions' as BlockPath<{
  stationCompanyVOs?: JobEntry[]
}>
export const getProducts = '/b/material/wxapp/comCardItemHome/getProducts' as BlockPath<{
  matMarketingProductVos?: CampaignProduct[]
}>
