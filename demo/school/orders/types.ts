import type { Address } from '../addresses'
import type { HeldCoupon } from '../coupons'
import type { Org } from '../orgs'
import type { User } from '../people'
import type { Product } from '../products'
import type { Ticket } from '../tickets'

/** What a buyer orders. The backend determines the price. */
export interface Wish {
  org: Org
  buyer: User
  product: Product
  ticket?: Ticket
  coupon?: HeldCoupon
  address?: Address
  /** The user whose link led to the order. */
  sharerId?: string
  /** The group to join. Without it, buying a group product starts a new group. */
  groupId?: string
  /** At the regular price, without the promotion. */
  isOriginal?: boolean
  /** Free for members. */
  isFree?: boolean
}

export const ORDER_STATE = {
  paying: '0',
  done: '1',
  underWay: '2',
  refunded: '3',
  notRefunded: '4',
  groupFailed: '5',
  toComment: '6',
  closed: '9',
} as const
export type OrderState = (typeof ORDER_STATE)[keyof typeof ORDER_STATE]

/** Something that can be ordered: a product, a reward for points or a membership. */
export type Ware = Pick<Product, 'id' | 'name' | 'cover' | 'type'>

/** An order, paid with money or points. */
export interface Order {
  id: string
  orderNo: string
  /** "PRODUCT": from the mall, "integral": paid with points, "VIP": a membership. */
  kind: 'PRODUCT' | 'integral' | 'VIP'
  product: Ware
  /** In yuan. */
  amount: number
  /** In points. */
  score?: number
  state: OrderState
  createTime: string
  isCommented?: boolean
  /** Only if something is shipped. */
  address?: Address
  agreement?: string
  /** What the buyer gets after paying. */
  wish?: Wish
}
