import { kept } from '../lib/state'
import { planOfProduct } from './classes'
import { creditSharer } from './earnings'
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
}

/** What someone has ordered, the newest first. */
export const ordersOf = kept((_user: User): Order[] => [])

const numbers = kept((_org: Org) => ({ last: 0 }))

export function placeOrder(org: Org, buyer: User, product: Product, sharerId?: string): Order {
  const order: Order = {
    id: id(`order${org.ocode}`, ++numbers(org).last),
    org,
    buyer,
    product,
    amount: product.price,
    isPaid: false,
    createTime: now(),
    sharerId,
  }
  ordersOf(buyer).unshift(order)
  return order
}

/** All that follows from a payment: whatever was sold, its buyer has it from now on. */
export function completeOrder(order: Order) {
  const { org, buyer, product, isPaid } = order
  if (isPaid) return
  order.isPaid = true
  product.sold++
  planOfProduct(org, product)?.members.add(buyer)
  creditSharer(order)
}
