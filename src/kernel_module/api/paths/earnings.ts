import type { Advert } from '../../store/types'
import type { Paged } from '../../utils/util'
import type { Path } from '../path'

/** Amounts are yuan, shown as they come. */
type Amount = number | string

/** What a friend's purchase brought. */
export interface Bonus {
  photo?: string
  stuName?: string
  createTime?: string
  productName?: string
  money?: Amount
}

export interface Withdrawal {
  createTime?: string
  amount?: Amount
  /** 1 paid out, 0 under way, -1 failed, -2 refused */
  state?: Amount
  /** why it was refused */
  errCodeDes?: string
}

/** A product that earns the learner a commission when a friend buys it. */
export interface PromotedProduct {
  id: string
  name: string
  /** a content code: how it is sold */
  type: number | string
  coverImgUrl?: string
  orderNum?: Amount
  money?: Amount
  brokerage?: Amount
}

export interface DistributionAccount {
  /** can be withdrawn */
  accruingAmount?: Amount
  todayAccruingAmount?: Amount
  /** everything earned so far, with what is being paid out (`inCashWithdrawal`) */
  canWithdrawal?: Amount
  inCashWithdrawal?: Amount
}

// What learners earn by sharing, and how they are paid
export const getAccountStatementSum = '/b/marketing/wxapp/accountStatement/accountStatementSum' as Path<{
  canWithdrawMoney?: Amount
  withdrawMoney?: Amount
}>
export const getBonusPage = '/b/marketing/wxapp/accountStatement/accountMoneyInfo' as Path<Paged<Bonus>>
export const getWithdrawalPage = '/b/marketing/wxapp/stuDrawDetail/getStuDrawDetailPage' as Path<
  Paged<Withdrawal>
>
export const payToStudent = '/b/marketing/wxapp/stuDrawDetail/payToStudent'
export const getDistributionAccount =
  '/b/marketing/wxapp/account/getDistributionAcount' as Path<DistributionAccount>
export const getDistributionAdverts = '/b/marketing/wxapp/account/wxappDistributionPoster' as Path<Advert[]>
export const getPromotedProducts = '/b/marketing/wxapp/account/getDiscountPage' as Path<
  Paged<PromotedProduct>
>
export const getSortMoneyByProductId = '/b/marketing/wxapp/order/getSortMoneyByProductId' as Path<
  { name?: string; money?: Amount }[]
>
