import type { Flag } from '../../utils/util'
import type { Path } from '../path'
import type { ProductDetail } from './products'

/** What is sold for a time, in a way of its own. */
export interface SaleDetail extends ProductDetail {
  /** it has begun */
  isStart?: Flag
  /** its end as an instant, in milliseconds */
  leftTime?: number | string
  /** its buyers have a group chat */
  wxAddGroup?: Flag
  /** both: it is sent, and needs an address */
  delivery?: Flag
  issue?: Flag
  /** stands above the ways of sharing */
  distributionShareShowImg?: string
}

export interface FlashSale extends SaleDetail {
  /** without it there is no limit */
  leftNum?: number | string
  spikePrice?: number | string
}

export interface DistributionSale extends SaleDetail {
  /** no: its button is grey, and still sells */
  state?: Flag
}

export const getFlashSale = '/b/marketing/wxapp/activity/seckill/' as Path<FlashSale>
export const getDistributionSale = '/b/marketing/wxapp/activity/distribution/' as Path<DistributionSale>
