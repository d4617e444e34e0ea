import type { Advert } from '../../store/types'
import type { Paged } from '../../utils/util'
import type { Path } from '../path'

/** An amount in yuan, shown as it is. */
type Amount = number | string

/** What the learner earned from a friend's purchase. */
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
  /** 1: paid, 0: pending, -1: failed, -2: refused */
  state?: Amount
  /** the reason for a refusal */
  errCodeDes?: string
}

/** A product that earns the learner a commission when a friend buys it. */
export interface PromotedProduct {
  id: string
  name: string
  /** how it is sold (`SOLD_AS`), or the type of another content (`REG_TYPE`) */
  type: number | string
  coverImgUrl?: string
  orderNum?: Amount
  money?: Amount
  brokerage?: Amount
}

export interface DistributionAccount {
  /** available for withdrawal */
  accruingAmount?: Amount
  todayAccruingAmount?: Amount
  /** everything earned so far, including pending withdrawals (`inCashWithdrawal`) */
  canWithdrawal?: Amount
  inCashWithdrawal?: Amount
}

// What learners earn by sharing, and their withdrawals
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
