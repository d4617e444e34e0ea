/**
 * Payments that the school may not know about yet: the payment service tells the phone at once, and the school seconds or
 * minutes later. If the phone closes the app during a payment, only the school knows whether it was made. The app asks
 * until the school has it, also after a restart, and then reloads the open pages.
 */
import { bus } from '@/phone/bus'
import { reloadAll } from '@/phone/pages'
import { showModal, showToast } from '@/phone/screen'
import { loadMemberships } from '../store/membership'
import { persistent } from '../store/persistent'
import { onSessionEnd } from '../store/sessionEnd'
import { longerDelay, nextChance } from '../tools/calls/retry'
import { ask, nullIfRefused, sendOnce, type Snapshot } from '../tools/calls/sendOnce'
import { currentUser, inSession } from '../tools/calls/session'
import { useLatest } from '../tools/pages/latest'
import { recordsOf, WHERE_TO_LOOK, type Purchase } from './purchases'

export const BEING_PROCESSED = '已收到付款，正在处理'
/** in milliseconds; after that, the app no longer waits for the school */
const LONGEST = 60 * 60 * 1000
const FIRST_DELAY = 1000

export interface Payment extends Purchase {
  at: number
  /** the school's records of such purchases before this one; `null` if it didn't say */
  before: Snapshot | null
  /** Without it, only the school knows. */
  isMade?: boolean
}

/** By learner and school, too: someone may sign out and in again before the school has their payment. */
const payments = persistent('payments', {})
const keyOf = ({ productId, ticketId }: Purchase) =>
  [currentUser().id, currentUser().ocode, productId, ticketId].join(' ')
const paymentFor = (purchase: Purchase): Payment | undefined => payments.value[keyOf(purchase)]
const ownPayments = () => Object.values(payments.value).filter((payment) => payment === paymentFor(payment))

/** Without a payment, the app forgets the earlier one. */
function remember(purchase: Purchase, payment?: Payment): void {
  const { [keyOf(purchase)]: _earlier, ...others } = payments.value
  payments.value = payment ? { ...others, [keyOf(purchase)]: payment } : others
}

const begin = useLatest()
onSessionEnd(begin)

/** Whether the learner has paid for this, and the school doesn't know yet. */
export const isBeingConfirmed = (purchase: Purchase): boolean => !!paymentFor(purchase)?.isMade

/** Whether the school has the payment by now. Rejects if it doesn't say. */
async function hasArrived(payment: Payment): Promise<boolean> {
  const { productId, ticketId } = payment
  const records = await recordsOf(productId)
  const { before, isMade } = paymentFor(payment) ?? payment
  // Without the earlier records, any record proves a payment that was made, and none proves another.
  const known = before ?? (isMade ? [] : records)
  const arrived = records.filter((id) => !known.includes(id))
  const others = ownPayments().filter((other) => other.productId === productId && other.ticketId !== ticketId)
  // Orders don't name their tickets, so wait until all that were paid for are there.
  if (arrived.length <= others.filter((other) => other.isMade).length) return false
  // The same orders don't prove that another ticket was paid for.
  for (const other of others) if (!other.isMade) remember(other, { ...other, before: records })
  loadMemberships()
  return true
}

/** The same, but `false` if the school doesn't say. */
const isFound = (payment: Payment) => ask(() => hasArrived(payment)).catch(() => false)

/** Shows on the open pages that the school has it. */
async function announce(payment: Payment): Promise<void> {
  if (!payment.isMade) {
    showToast({ title: '您已购买成功' })
    bus.emit('purchaseFound', payment.page)
  }
  // Forget it only then: until a page has reloaded, it would offer the same again.
  await reloadAll()
  remember(payment)
}

/** Whether the learner may buy this. If they may have paid for it already, a toast says so, or they decide. */
export async function mayBuy(purchase: Purchase, isFree: boolean): Promise<boolean> {
  // From now on, `makePayment` asks about this payment.
  begin()
  const earlier = paymentFor(purchase)
  if (!earlier) return true
  if (await isFound(earlier)) {
    await announce(earlier)
    // They know about one that was made, and want another.
    return !!earlier.isMade
  }
  if (earlier.isMade) {
    showToast({ title: `${BEING_PROCESSED}，请稍后再查看` })
    return false
  }
  if (isFree) return true
  const content = '上次的付款还没有结果，如已付款请稍候'
  const { confirm } = await showModal({ content, cancelText: '稍候', confirmText: '继续付款' })
  return confirm && !(await isFound(earlier))
}

/** Makes a payment or a free order, and remembers it until the school has it. Resolves with whether it was made. */
export async function makePayment(purchase: Purchase, pay: () => Promise<boolean>): Promise<boolean> {
  const earlier = paymentFor(purchase)
  const before = earlier?.before ?? (await ask(() => recordsOf(purchase.productId)).catch(() => null))
  const payment: Payment = { ...purchase, at: Date.now(), before: before ?? null }
  const send = () => {
    remember(purchase, payment)
    return nullIfRefused(inSession(pay()))
  }
  const proof = { isProcessed: () => hasArrived(payment), whereToLook: WHERE_TO_LOOK }
  const answer = await sendOnce(send, proof)
  // `undefined`: the result was lost, but the school has the payment.
  const isMade = answer === undefined || !!answer
  // If not, an earlier attempt may still turn out to be paid.
  remember(purchase, isMade ? { ...payment, isMade } : earlier)
  if (isMade && (await isFound(payment))) remember(purchase)
  return isMade
}

/** Asks at growing intervals until the school has all payments of this session. */
export async function awaitSchool(): Promise<void> {
  const isLatest = begin()
  for (let delay = FIRST_DELAY; isLatest() && ownPayments().length; delay = longerDelay(delay)) {
    for (const payment of ownPayments()) {
      if (Date.now() - payment.at > LONGEST) remember(payment)
      else if (isLatest() && (await isFound(payment)) && isLatest()) await announce(payment)
    }
    await nextChance(delay)
  }
}
