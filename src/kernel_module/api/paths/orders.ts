import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'

/** A coupon that can be used for an order. */
export interface ProductCoupon {
  stuCouponId: string
  name: string
  /** 20021: for orders from `limitPrice` on, 20022: for certain products */
  type: string | number
  discountPrice: number | string
  limitPrice?: number | string
  endTime?: string
  /** whether it can be used for this order */
  isFit: Flag
}

/** One of the learner's own coupons. */
export interface CouponRecord {
  id: string
  name: string
  /** 20021: for orders from `limitPrice` on, others: for one product */
  type: string | number
  discountPrice?: number | string
  limitPrice?: number | string
  endTime?: string
  isUse: Flag
  isTimeOut: Flag
  productId?: string
}

export interface AddressRecord {
  id: string
  addressee: string
  /** the mobile number, despite the name */
  concat: string
  province: string
  city?: string
  area?: string
  provinceId?: string
  cityId?: string
  areaId?: string
  address: string
  /** whether it is the default address */
  isTacit: Flag
}

/** A type of ticket for an activity. */
export interface OfflineTicket {
  id: string
  name: string
  price: number | string
  leftNum?: number | string
  remark?: string
}

export interface OrderRecord {
  id: string
  orderNo: string
  state: number | string
  productId: string
  productName: string
  /** how it was sold; 7001 to 7003: for points */
  productType: string
  coverImgUrl?: string
  payMoney?: number | string
  /** no: not reviewed yet */
  comment?: Flag
  isComment?: Flag
  electronicAgreementUrl?: string
}

export interface OrderDetail extends Omit<OrderRecord, 'id' | 'comment' | 'isComment'> {
  createTime: string
  /** PRODUCT: bought in the mall, integral: bought with points */
  orderType: string
  score?: number | string
  courierNo?: string
  /** whether it is sent by post */
  delivery?: Flag
  addressee?: string
  addresseeConcat?: string
  provinceName?: string
  cityName?: string
  address?: string
}

export const getProductCoupons = '/b/marketing/wxapp/coupon/stuCouponList' as Path<ProductCoupon[]>
export const getCouponItems = '/b/marketing/wxapp/coupon' as Path<
  Paged<CouponRecord> & { pages?: number | string }
>
export const checkEleFlag = '/b/marketing/wxapp/order/checkEleFlag' as Path<{ isEleFlag?: Flag }>
export const saveStuIdMsg = '/b/marketing/wxapp/order/saveStuIdMsg'
export const getOrderById = '/b/marketing/wxapp/order/getOrderById' as Path<OrderDetail>
export const getUncommentOrders = '/b/marketing/wxapp/order/getUncommentOrders' as Path<Paged<OrderRecord>>
export const getOrdersByUserId = '/b/marketing/wxapp/order/orderList' as Path<Paged<OrderRecord>>
export const getTickets = '/b/marketing/wxapp/activity/offline/getTickets/' as Path<OfflineTicket[]>
export const getTacitStuAddress = '/b/marketing/wxapp/stuAddress/getTacitStuAddress' as Path<AddressRecord>
export const getStuAddressByPage = '/b/marketing/wxapp/stuAddress/getStuAddressByPage' as Path<
  Paged<AddressRecord>
>
export const addStuAddress = '/b/marketing/wxapp/stuAddress/addStuAddress'
export const updateStuAddress = '/b/marketing/wxapp/stuAddress/updateStuAddress'
export const delStuAddress = '/b/marketing/wxapp/stuAddress/delStuAddress'
