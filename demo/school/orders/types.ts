import type { Address } from '../addresses'
import type { HeldCoupon } from '../coupons'
import type { Org } from '../orgs'
import type { User } from '../people'
import type { Product } from '../products'
import type { Ticket } from '../tickets'

/** What the app asks for. The price is the platform's own affair. */
export interface Wish {
  org: Org
  buyer: User
  product: Product
  ticket?: Ticket
  coupon?: HeldCoupon
  address?: Address
  /** Whose link led to it. */
  sharerId?: string
  /** The group that it joins; without one, it opens a group where people buy together. */
  groupId?: string
  /** Outright, not by way of the promotion. */
  isOriginal?: boolean
  /** As a member, for nothing. */
  isFree?: boolean
  /** Where it is not what the product says. */
  price?: number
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

/** What can stand in an order: a product of the mall, a good for points, a membership. */
export type Ware = Pick<Product, 'id' | 'name' | 'cover' | 'type'>

/** What somebody has ordered, and whatever it cost them. */
export interface Order {
  id: string
  orderNo: string
  /** "PRODUCT" from the mall, "integral" for points, "VIP" a membership. */
  kind: 'PRODUCT' | 'integral' | 'VIP'
  product: Ware
  /** In yuan. */
  amount: number
  /** In points. */
  score?: number
  state: OrderState
  createTime: string
  isCommented?: boolean
  /** What is sent has an address. */
  address?: Address
  agreement?: string
  /** Of what is paid for: what its payment leads to. */
  wish?: Wish
}
