import { getAction } from '../api/api'
import type { Order } from '../api/common'
import { globel } from '../api/globel'
import type { OrderRecord } from '../api/paths'
import { ask, newRecord } from '../tools/calls/sendOnce'
import { isPaidLately } from './latePayments'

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

/** Whether the learner has just paid for the same, and the school doesn't say that it knows. */
export const isBeingConfirmed = async (order: Order): Promise<boolean> =>
  isPaidLately(order) && (await ask(() => wantsPayment(order.productId))) !== false

/** Proof of a purchase (with money, with points or free): a new order that isn't waiting for payment. */
export const newOrderFor = (productId: () => string) => ({
  ...newRecord(async () =>
    (await ordersFor(productId())).flatMap(({ id, state }) =>
      [PAYING, CLOSED].includes(String(state)) ? [] : [id],
    ),
  ),
  content: productId,
  whereToLook: '可以在“我的订单”里查看。',
})
