import { getAction } from '../api/api'
import type { Order } from '../api/common'
import { globel } from '../api/globel'
import type { OrderRecord } from '../api/paths'

/** A product, one of its tickets, or the "learning" or "reading" membership. */
export type Purchase = Pick<Order, 'productId' | 'ticketId'>

const MEMBERSHIPS = new Map([
  ['learning', globel.getMyMemberByTime],
  ['reading', globel.myMemberByTimeRead],
])
const PAYING = '0'
const CLOSED = '9'
/** The number of orders to search: one for the same product may be days old. */
const LATEST = 50

export const isUnpaid = ({ state }: OrderRecord) => String(state) === PAYING
export const isPaid = (order: OrderRecord) => !isUnpaid(order) && String(order.state) !== CLOSED

/** The learner's orders, newest first. */
export async function latestOrders(): Promise<OrderRecord[]> {
  const page = await getAction(globel.getOrdersByUserId, { current: 1, size: LATEST, state: '' })
  return page?.records ?? []
}

const ordersFor = async (productId: string) =>
  (await latestOrders()).filter((order) => order.productId === productId)

/** Whether the latest order for the product is waiting for payment. */
export async function wantsPayment(productId: string): Promise<boolean> {
  const [latest] = await ordersFor(productId)
  return !!latest && isUnpaid(latest)
}

/** When a membership ends: empty if the learner has none, `undefined` for a product. */
export async function expiryOf(productId: string): Promise<string | undefined> {
  const membership = MEMBERSHIPS.get(productId)
  return membership && ((await getAction(membership))?.expireTime ?? '')
}

/** The ids of completed orders. The list may lack memberships, but each purchase changes their expiry date. */
export async function recordsOf(productId: string): Promise<string[]> {
  const expiry = await expiryOf(productId)
  return expiry === undefined ? (await ordersFor(productId)).filter(isPaid).map(({ id }) => id) : [expiry]
}

export const WHERE_TO_LOOK = '可以在“我的订单”里查看。'
