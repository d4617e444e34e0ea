import type { Path } from '../path'
import type { Code } from './classes'
import type { ProductDetail } from './products'

/** What is sold for a time, in a way of its own. */
export interface SaleDetail extends ProductDetail {
  /** "0": not yet, "1": it has begun */
  isStart?: Code
  /** its end as an instant, in milliseconds */
  leftTime?: number | string
  /** 1: its buyers have a group chat */
  wxAddGroup?: Code
  /** both "1": it is sent, and needs an address */
  delivery?: Code
  issue?: Code
  /** stands above the ways of sharing */
  distributionShareShowImg?: string
}

export interface FlashSale extends SaleDetail {
  /** without it there is no limit */
  leftNum?: number | string
  spikePrice?: number | string
}

export interface DistributionSale extends SaleDetail {
  /** "0": its button is grey, and still sells */
  state?: Code
}

export const getFlashSale = '/b/marketing/wxapp/activity/seckill/' as Path<FlashSale>
export const getDistributionSale = '/b/marketing/wxapp/activity/distribution/' as Path<DistributionSale>
