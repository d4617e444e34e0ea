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
   */
  state: 'open' | 'made' | 'arrived'
  /** Ids of the product's unpaid orders when the app first asked. One of them is this payment's. */
  orders?: string[]
}

const isMade = ({ state }: Payment) => state === 'made'
export const isSamePurchase = (a: Purchase, b: Purchase) =>
  a.productId === b.productId && a.ticketId === b.ticketId

/**
 * Returns the payments as the list of orders shows them. Each order proves only one, because orders don't name their
 * tickets, and orders that were paid before prove none.
 */
export function compare(payments: Payment[], list: OrderRecord[]): Payment[] {
  const paid = list.filter(isPaid).map(({ id }) => id)
  const used = new Set<string>()
  const arrived = new Set<Payment>()

  function findProof(payment: Payment): string | undefined {
    const { orders = [] } = payment
    const proofs = orders.filter((id) => paid.includes(id) && !used.has(id))
    const rivals = payments.filter(
      (one) =>
        !arrived.has(one) && !isSamePurchase(one, payment) && one.orders?.some((id) => proofs.includes(id)),
    )
    // If these may belong to other tickets, wait until the school has them all.
    return orders.length === 1 || proofs.length > rivals.length ? proofs[0] : undefined
  }

  // Start with the payments that can have only one order.
  for (const payment of payments.toSorted((a, b) => (a.orders?.length ?? 0) - (b.orders?.length ?? 0))) {
    const proof = arrived.has(payment) ? undefined : findProof(payment)
    if (!proof) continue
    used.add(proof)
    // The learner may have tried several times to pay the same order.
    for (const one of payments)
      if (isSamePurchase(one, payment) && one.orders?.includes(proof)) arrived.add(one)
  }

  return payments.map((payment) => {
    if (arrived.has(payment)) return { ...payment, state: 'arrived' }
    const own = list.filter(({ productId }) => productId === payment.orderedId)
    const orders = payment.orders ?? own.filter(isUnpaid).map(({ id }) => id)
    const left = orders.filter((id) => !used.has(id))
    // The school had the payment before the app read its orders.
    const isEarly = isMade(payment) && !left.length && !!own.length && isPaid(own[0])
    return { ...payment, orders: left, state: isEarly ? 'arrived' : payment.state }
  })
}
