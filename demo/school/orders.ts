import { kept } from '../lib/state'
import { groupOf, isComplete, isFilling } from './groups'
import { id } from './ids'
import { pastOrders } from './orders/past'
import { type Order, ORDER_STATE, type OrderState } from './orders/types'
import type { Org } from './orgs'
import type { User } from './people'
import { orgOf } from './school'
import { later, now } from './time'

export * from './orders/types'

const numbers = kept((_org: Org) => ({ last: 0 }))

/** Creates an order with the school's next order number. */
export function makeOrder(org: Org, fields: Omit<Order, 'id' | 'orderNo' | 'createTime'>): Order {
  const count = ++numbers(org).last
  const createTime = now()
  return {
    ...fields,
    id: id(`order${org.ocode}`, count),
    orderNo: createTime.replace(/\D/g, '') + String(count).padStart(4, '0'),
    createTime,
  }
}

/** All orders of a user, newest first, also those paid with points. */
export const ordersOf = kept((user: User): Order[] => pastOrders(orgOf(user), user))

/** A group purchase is pending until the group is complete. If the group expires, it is refunded. */
export function stateOf({ state, wish }: Order): OrderState {
  const group = wish && state === ORDER_STATE.toComment && groupOf(wish.org, wish.groupId)
  if (!group || isComplete(group)) return state
  return isFilling(group) ? ORDER_STATE.underWay : ORDER_STATE.groupFailed
}

const owned: OrderState[] = [ORDER_STATE.done, ORDER_STATE.underWay, ORDER_STATE.toComment]

export const isBoughtBy = (user: User, productId: string) =>
  ordersOf(user).some((order) => order.product.id === productId && owned.includes(stateOf(order)))

/** Closes the order once the buyer has written a review. */
export function markCommented(user: User, productId: string): void {
  for (const order of ordersOf(user)) {
    if (order.product.id !== productId || order.state !== ORDER_STATE.toComment) continue
    Object.assign(order, { state: ORDER_STATE.done, isCommented: true })
  }
}

/** How long it takes to send a parcel. */
const PACKING_MINUTES = 2

export function courierNoOf(order: Order): string {
  const { address, createTime, orderNo } = order
  const isSent = owned.includes(stateOf(order)) && later(createTime, PACKING_MINUTES) <= now()
  return address && isSent ? `SF${orderNo.slice(-13)}` : ''
}
