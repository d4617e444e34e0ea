/** Finds out from the learner's orders which payments the school has. */
import type { OrderRecord } from '../api/paths'
import { isPaid, isUnpaid, type Purchase } from './purchases'

/** What is sold, and where. */
export interface Sale extends Purchase {
  /** the page that sells it */
  page: string
  /** The product's id in the order. A membership is ordered under the id of its length. */
  orderedId: string
  /** for a membership: its expiry date before the payment, empty if there was none */
  expiry?: string
}

export interface Payment extends Sale {
  /** learner and school */
  owner: string
  at: number
  /**
   * - open: only the school knows whether the learner has paid
   * - made: the payment service has said so
   * - arrived: the school has it, and the open pages are reloading
   * - cancelled: its unpaid order may still be in the list
   */
  state: 'open' | 'made' | 'arrived' | 'cancelled'
  /** when the payment app answered */
  cancelledAt?: number
  /** The learner was told to wait for the school, so a toast has to tell them when it has the payment. */
  mustAnnounce?: boolean
  /** Ids of the product's unpaid orders when the app first asked. One of them is this payment's. */
  orders?: string[]
}

/** in milliseconds */
const DOUBTFUL = 3 * 60 * 1000

/**
 * WeChat says "cancelled" after some payments, too: if the user had to sign in there first. The school hears of them within
 * minutes. Their order proves them, or a membership's expiry date.
 */
export const mayBePaid = ({ state, cancelledAt = 0, orders, expiry }: Payment): boolean =>
  state !== 'cancelled' ||
  ((orders?.length === 1 || expiry !== undefined) && Date.now() - cancelledAt < DOUBTFUL)

const isMade = ({ state }: Payment) => state === 'made'
export const isSamePurchase = (a: Purchase, b: Purchase) =>
  a.productId === b.productId && a.ticketId === b.ticketId

/**
 * Returns the payments as the list of orders shows them. Each order proves only one, because orders don't name their
 * tickets, and orders that were paid before prove none.
 */
export function compare(payments: Payment[], list: OrderRecord[]): Payment[] {
  const awaited = payments.filter(mayBePaid)
  const paid = list.filter(isPaid).map(({ id }) => id)
  const used = new Set<string>()
  const arrived = new Set<Payment>()

  function findProof(payment: Payment): string | undefined {
    const { orders = [] } = payment
    const proofs = orders.filter((id) => paid.includes(id) && !used.has(id))
    const rivals = awaited.filter(
      (one) =>
        !arrived.has(one) && !isSamePurchase(one, payment) && one.orders?.some((id) => proofs.includes(id)),
    )
    // If these may belong to other tickets, wait until the school has them all.
    return orders.length === 1 || proofs.length > rivals.length ? proofs[0] : undefined
  }

  // Start with the payments that can have only one order.
  for (const payment of awaited.toSorted((a, b) => (a.orders?.length ?? 0) - (b.orders?.length ?? 0))) {
    const proof = arrived.has(payment) ? undefined : findProof(payment)
    if (!proof) continue
    used.add(proof)
    // The learner may have tried several times to pay the same order.
    for (const one of awaited)
      if (isSamePurchase(one, payment) && one.orders?.includes(proof)) arrived.add(one)
  }

  /** The product's unpaid orders, if possible without those of other tickets. */
  function unpaidFor(payment: Payment): string[] {
    const others = payments.filter((one) => !isSamePurchase(one, payment) && one.orders?.length === 1)
    const unpaid = list
      .filter((order) => order.productId === payment.orderedId && isUnpaid(order))
      .map(({ id }) => id)
    const own = unpaid.filter((id) => !others.some(({ orders }) => orders?.includes(id)))
    return own.length ? own : unpaid
  }

  return payments.map((payment) => {
    if (arrived.has(payment)) return { ...payment, state: 'arrived' }
    const orders = (payment.orders ?? unpaidFor(payment)).filter((id) => !used.has(id))
    // The school had the payment before the app read its orders.
    const latest = list.find(({ productId }) => productId === payment.orderedId)
    const isEarly = isMade(payment) && !orders.length && !!latest && isPaid(latest)
    return { ...payment, orders, state: isEarly ? 'arrived' : payment.state }
  })
}
