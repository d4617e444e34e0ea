/**
 * Payments that the school may not know about yet: the payment service tells the phone at once, and the school seconds or
 * minutes later. If the phone closes the app during a payment, only the school knows whether it was made. The app asks
 * until the school has it, also after a restart, and then reloads the open pages.
 */
import { computed } from 'vue'
import { bus } from '@/phone/bus'
import { reloadAll } from '@/phone/pages'
import { showModal, showToast } from '@/phone/screen'
import { loadMemberships } from '../store/membership'
import { persistent } from '../store/persistent'
import { onSessionEnd } from '../store/sessionEnd'
import { longerDelay, nextChance } from '../tools/calls/retry'
import { ask, sendOnce, type Snapshot } from '../tools/calls/sendOnce'
import { currentUser, inSession } from '../tools/calls/session'
import { useLatest } from '../tools/pages/latest'
import { recordsOf, WHERE_TO_LOOK, type Purchase } from './purchases'

export const BEING_PROCESSED = '已收到付款，正在处理'
/** in milliseconds; after that, the app no longer waits for the school */
const LONGEST = 60 * 60 * 1000
const FIRST_DELAY = 1000

export interface Payment extends Purchase {
  /** the school's records of such purchases before this one; `null` if it didn't say */
  before: Snapshot | null
  /** Without it, only the school knows. */
  isMade?: boolean
  at?: number
}

/** By learner and school: someone may sign out and in again before the school has their payment. */
const stored = persistent('payments', {})
const learner = () => `${currentUser().id} ${currentUser().ocode}`
const payments = computed({
  get: () => stored.value[learner()] ?? [],
  set: (own) => (stored.value = { ...stored.value, [learner()]: own }),
})
const begin = useLatest()
onSessionEnd(begin)

const isSame = (one: Purchase, other: Purchase) =>
  one.productId === other.productId && one.ticketId === other.ticketId
const paymentFor = (purchase: Purchase) => payments.value.find((payment) => isSame(payment, purchase))

/** Whether the learner has paid for this, and the school doesn't know yet. */
export const isBeingConfirmed = (purchase: Purchase): boolean => !!paymentFor(purchase)?.isMade

export function forgetPayment(purchase: Purchase): void {
  payments.value = payments.value.filter((payment) => !isSame(payment, purchase))
}

export function notePayment(payment: Payment): void {
  forgetPayment(payment)
  payments.value = [...payments.value, { ...payment, at: Date.now() }]
}

const askForRecords = (productId: string) => ask(() => recordsOf(productId)).catch(() => undefined)

/** Whether the school has the payment by now. */
async function hasArrived(payment: Payment): Promise<boolean> {
  const { productId, before, isMade } = payment
  const records = (await askForRecords(productId)) ?? []
  // Without the earlier records, any record proves a payment that was made, and none proves another.
  const known = before ?? (isMade ? [] : records)
  const arrived = records.filter((id) => !known.includes(id))
  // Orders don't name their tickets, so wait until all that were paid for are there.
  const isOther = (other: Payment) => other.productId === productId && !isSame(other, payment)
  const awaited = payments.value.filter((other) => isOther(other) && other.isMade)
  if (arrived.length <= awaited.length) return false
  // The same orders don't prove that another ticket was paid for.
  payments.value = payments.value.map((other) =>
    isOther(other) && !other.isMade ? { ...other, before: records } : other,
  )
  loadMemberships()
  return true
}

/** Shows on the open pages that the school has it. */
async function announce(payment: Payment): Promise<void> {
  if (!payment.isMade) {
    showToast({ title: '您已购买成功' })
    bus.emit('purchaseFound', payment.productId)
  }
  // Forget it only then: until a page has reloaded, it would offer the same again.
  await reloadAll()
  forgetPayment(payment)
}

/** Whether the learner may pay. If they may have paid for the same already, a toast says so, or they decide. */
export async function mayPay(purchase: Purchase): Promise<boolean> {
  // From now on, `makePayment` asks about this payment.
  begin()
  const earlier = paymentFor(purchase)
  if (!earlier) return true
  if (await hasArrived(earlier)) {
    await announce(earlier)
    // They know about one that was made, and want another.
    return !!earlier.isMade
  }
  if (earlier.isMade) {
    showToast({ title: `${BEING_PROCESSED}，请稍后再查看` })
    return false
  }
  const content = '上次的付款还没有结果，如已付款请稍候'
  const { confirm } = await showModal({ content, cancelText: '稍候', confirmText: '继续付款' })
  return confirm && !(await hasArrived(earlier))
}

/** Makes a payment, and remembers it until the school has it. Resolves with whether it was made. */
export async function makePayment(purchase: Purchase, pay: () => Promise<boolean>): Promise<boolean> {
  const earlier = paymentFor(purchase)
  const payment = earlier ?? { ...purchase, before: (await askForRecords(purchase.productId)) ?? null }
  const send = () => {
    notePayment(payment)
    return inSession(pay())
  }
  const proof = { isProcessed: () => hasArrived(payment), whereToLook: WHERE_TO_LOOK }
  if ((await sendOnce(send, proof)) === false) {
    // An earlier attempt may still turn out to be paid.
    if (!earlier) forgetPayment(payment)
    return false
  }
  const made = { ...payment, isMade: true }
  notePayment(made)
  if (await hasArrived(made)) forgetPayment(made)
  return true
}

/** Asks at growing intervals until the school has all payments of this session. */
export async function awaitSchool(): Promise<void> {
  const isLatest = begin()
  for (let delay = FIRST_DELAY; isLatest(); delay = longerDelay(delay)) {
    payments.value = payments.value.filter(({ at = 0 }) => Date.now() - at < LONGEST)
    if (!payments.value.length) return
    for (const payment of payments.value)
      if (isLatest() && (await hasArrived(payment)) && isLatest()) await announce(payment)
    await nextChance(delay)
  }
}
