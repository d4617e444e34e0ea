import type { Flag } from '../../utils/util'
import type { Path } from '../path'
import type { ProductDetail } from './products'

/** A product in a time-limited sale. */
export interface SaleDetail extends ProductDetail {
  /** whether the sale has started */
  isStart?: Flag
  /** when the sale ends, as a timestamp in milliseconds */
  leftTime?: number | string
  /** whether there is a group chat for its buyers */
  wxAddGroup?: Flag
  /** if both are set, it is sent by post and needs an address */
  delivery?: Flag
  issue?: Flag
  /** shown above the ways to share */
  distributionShareShowImg?: string
}

export interface FlashSale extends SaleDetail {
  /** absent if there is no limit */
  leftNum?: number | string
  spikePrice?: number | string
}

export interface DistributionSale extends SaleDetail {
  /** no: the button is grey, but still works */
  state?: Flag
}

export const getFlashSale = '/b/marketing/wxapp/activity/seckill/' as Path<FlashSale>
export const getDistributionSale = '/b/marketing/wxapp/activity/distribution/' as Path<DistributionSale>
