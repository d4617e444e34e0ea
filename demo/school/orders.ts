import { kept } from '../lib/state'
import { planOfProduct } from './classes'
import { creditSharer } from './earnings'
import { joinGroup } from './groups'
import { id } from './ids'
import type { Org } from './orgs'
import type { User } from './people'
import type { Product } from './products'
import { now } from './time'

export interface Order {
  id: string
  org: Org
  buyer: User
  product: Product
  amount: number
  isPaid: boolean
  createTime: string
  /** Whose link led to it. */
  sharerId?: string
  /** The group that it joins; without one, it opens a group where people buy together. */
  groupId?: string
}

interface OrderOptions {
  sharerId?: string
  groupId?: string
  /** What is to be paid, where that is not the product's price. */
  amount?: number
}

/** What someone has ordered, the newest first. */
export const ordersOf = kept((_user: User): Order[] => [])

const numbers = kept((_org: Org) => ({ last: 0 }))

export function placeOrder(
  org: Org,
  buyer: User,
  product: Product,
  { amount = product.price, ...links }: OrderOptions = {},
): Order {
  const order: Order = {
    id: id(`order${org.ocode}`, ++numbers(org).last),
    org,
    buyer,
    product,
    amount,
    isPaid: false,
    createTime: now(),
    ...links,
  }
  ordersOf(buyer).unshift(order)
  return order
}

/** All that follows from a payment: whatever was sold, its buyer has it from now on, a group all at once. */
export function completeOrder(order: Order) {
  const { org, buyer, product, isPaid } = order
  if (isPaid) return
  order.isPaid = true
  product.sold++
  creditSharer(order)
  const owners = product.soldAs === 'group' ? joinGroup(order) : [buyer]
  for (const owner of owners) planOfProduct(org, product)?.members.add(owner)
}
