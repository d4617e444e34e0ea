import { getAction } from '../api/api'
import type { Order } from '../api/common'
import { globel } from '../api/globel'
import type { OrderRecord } from '../api/paths'

/** A product, one of its tickets, or the "learning" or "reading" membership. */
export interface Purchase extends Pick<Order, 'productId' | 'ticketId'> {
  /** the page that sells it */
  page?: string
}

const MEMBERSHIPS = new Map([
  ['learning', globel.getMyMemberByTime],
  ['reading', globel.myMemberByTimeRead],
])
const PAYING = '0'
const CLOSED = '9'
/** The number of orders to search: one for the same product may be days old. */
const LATEST = 50

/** The learner's orders for a product, newest first. */
async function ordersFor(productId: string): Promise<OrderRecord[]> {
  const latest = { current: 1, size: LATEST, state: '' }
  const page = await getAction(globel.getOrdersByUserId, latest)
  return (page?.records ?? []).filter((order) => order.productId === productId)
}

/** Whether the latest order for the product is waiting for payment. */
export const wantsPayment = async (productId: string): Promise<boolean> =>
  String((await ordersFor(productId))[0]?.state) === PAYING

/** The ids of completed orders. The list may lack memberships, but each purchase changes their expiry date. */
export async function recordsOf(productId: string): Promise<string[]> {
  const membership = MEMBERSHIPS.get(productId)
  if (membership) return [(await getAction(membership))?.expireTime ?? []].flat()
  const orders = await ordersFor(productId)
  return orders.filter(({ state }) => ![PAYING, CLOSED].includes(String(state))).map(({ id }) => id)
}

export const WHERE_TO_LOOK = '可以在“我的订单”里查看。'
