import { getAction } from '../api/api'
import { globel } from '../api/globel'
import type { OrderRecord } from '../api/paths'
import { oneMoreOf } from '../tools/calls/arrival'

const PAYING = '0'
const CLOSED = '9'
/** Looked for among so many: an order for the same may have been begun days ago. */
const LATEST = 50

/** The learner's orders for something, the newest first. */
async function ordersFor(productId: string): Promise<OrderRecord[]> {
  const latest = { current: 1, size: LATEST, state: '' }
  const page = await getAction(globel.getOrdersByUserId, latest)
  return (page?.records ?? []).filter((order) => String(order.productId) === productId)
}

/** The gateway has taken the order, and waits for the money. */
export const wantsPayment = async (productId: string): Promise<boolean> =>
  String((await ordersFor(productId))[0]?.state) === PAYING

/** Bought, for money, for points or for nothing: there is one more order for it than before that wants no payment. */
export const oneMoreBought = (productId: () => string) => ({
  ...oneMoreOf(async () =>
    (await ordersFor(productId())).flatMap(({ id, state }) =>
      [PAYING, CLOSED].includes(String(state)) ? [] : [id],
    ),
  ),
  what: productId,
  whereToLook: '可以在“我的订单”里查看。',
})
