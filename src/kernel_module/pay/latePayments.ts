/**
 * Payments that the school may not know about yet: the payment service tells the phone at once, and the school some
 * seconds or minutes later.
 */
import { ref } from 'vue'
import type { Order } from '../api/common'
import { currentUser } from '../tools/calls/session'
import { atNextInstant } from '../tools/pages/newDay'
import { onReturn } from '../tools/pages/onReturn'
import { unsentAt, unsentPlaces } from '../tools/unsent'

export const BEING_PROCESSED = '已收到付款，正在处理'

interface Payment {
  at: number
  ticketId?: string
  /** the membership's expiry date before the payment */
  until?: string
}

const PLACE = 'paid '
/** in milliseconds; after that, the app no longer waits for the school */
const LONGEST = 60 * 60 * 1000
/** When to look again, in milliseconds after the payment. */
const LOOKS = [1, 5, 10, 20, 40, 80, 160, 320].map((seconds) => seconds * 1000)

/** Storage isn't reactive. */
const changes = ref(0)

function paymentAt(place: string): Payment | undefined {
  void changes.value
  const payment = unsentAt<Payment>(place).content()
  return payment && Date.now() - payment.at < LONGEST ? payment : undefined
}

function keepAt(place: string, payment: Omit<Payment, 'at'>): void {
  unsentAt<Payment>(place).keep({ at: Date.now(), ...payment })
  changes.value += 1
}

export const notePayment = ({ productId, ticketId }: Order): void => keepAt(PLACE + productId, { ticketId })
export const isPaidLately = ({ productId, ticketId }: Order): boolean => {
  const payment = paymentAt(PLACE + productId)
  return !!payment && payment.ticketId === ticketId
}
export const forgetPayment = ({ productId }: Order): void => unsentAt(PLACE + productId).remove()

const dayOf = (time = '') => time.slice(0, 10)

/** The list of orders may lack memberships. But their expiry date changes once the school knows about the payment. */
export function membershipPayment(kind: 'learning' | 'reading') {
  const place = `${PLACE}${kind} ${currentUser().ocode}`
  return {
    note: (until?: string) => keepAt(place, { until: dayOf(until) }),
    /** Whether this, once loaded, is still the membership from before the payment. */
    isAwaited: (loaded?: { expireTime?: string } | null) =>
      !!loaded && paymentAt(place)?.until === dayOf(loaded.expireTime),
  }
}

const lookTimes = () =>
  unsentPlaces(PLACE).flatMap((place) => {
    const payment = paymentAt(place)
    return payment ? LOOKS.map((delay) => payment.at + delay) : []
  })

/** For what a purchase changes: after a payment, loads again a few times and when the learner returns to the page. */
export function useLatePayments(load: () => unknown): void {
  atNextInstant(lookTimes, load)
  onReturn(() => void (lookTimes().length && load()))
}
