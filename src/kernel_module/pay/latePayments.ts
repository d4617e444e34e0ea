/**
 * Payments that the school may not know about yet: the payment service tells the phone at once, and the school seconds or
 * minutes later. Without a result on the phone, only the school knows whether the learner has paid. The app asks it while
 * there are payments, also after a restart, and then reloads the open pages.
 */
import { until } from '@vueuse/core'
import { bus } from '@/phone/bus'
import { reloadAll } from '@/phone/pages'
import { closeModal, showModal, showToast } from '@/phone/screen'
import { pause, within } from '@/phone/timing'
import { untilBack } from '@/phone/untilBack'
import { underOverlay } from '../api/api'
import type { OrderRecord } from '../api/paths'
import { loadMemberships } from '../store/membership'
import { persistent } from '../store/persistent'
import { askSilently } from '../tools/calls/ajax'
import { longerDelay, nextChance } from '../tools/calls/retry'
import { ask } from '../tools/calls/sendOnce'
import { currentUser, inSession } from '../tools/calls/session'
import { dedupe } from '../tools/dedupe'
import { logFault } from '../tools/failure'
import { useLatest } from '../tools/pages/latest'
import { compare, isSamePurchase, mayBePaid, type Payment, type Sale } from './proof'
import { expiryOf, latestOrders, WHERE_TO_LOOK, type Purchase } from './purchases'

export const BEING_PROCESSED = '已收到付款，正在处理'
/** in milliseconds; after that, the app no longer waits for the school */
const LONGEST = 60 * 60 * 1000
const FIRST_DELAY = 1000
/** How long (ms) the learner waits for the school's answer, and how long the app does in the background. */
const ASK_TIME = 5000
const LONGEST_ANSWER = 10_000
/** Shorter than `ASK_TIME`, after which the app says that there is no result. */
const CANCEL_TIME = 3000

/** By learner and school, too: someone may sign out and in again before the school has their payment. */
const payments = persistent('payments', [])
const ownerNow = () => `${currentUser().id} ${currentUser().ocode}`
const allOwn = () =>
  payments.value.filter(({ owner, at }) => owner === ownerNow() && Date.now() - at < LONGEST)
/** One for each attempt: an earlier one may still turn out to be paid. */
const paymentsFor = (purchase: Purchase) =>
  allOwn().filter((one) => mayBePaid(one) && isSamePurchase(one, purchase))

const isPaid = (state: Payment['state']) => state === 'made' || state === 'arrived'
const isSame = (a: Payment, b: Payment) => a.at === b.at && a.owner === b.owner && isSamePurchase(a, b)
/** Its present record: a copy is outdated after an `await`. */
const recordOf = (payment: Payment) => payments.value.find((one) => isSame(one, payment))
const stateOf = (payment: Payment) => recordOf(payment)?.state

const forget = (payment: Payment) => (payments.value = payments.value.filter((one) => !isSame(one, payment)))

/** Call this once a cancelled order continues or is completed in another way: its payment would prove a second purchase. */
export function forgetCancelled(purchase: Purchase): void {
  allOwn()
    .filter((one) => one.state === 'cancelled' && isSamePurchase(one, purchase))
    .forEach(forget)
}

/** Whether the learner has paid for this, and the open pages don't show it yet. */
export const isBeingConfirmed = (purchase: Purchase): boolean =>
  paymentsFor(purchase).some(({ state }) => isPaid(state))

/** The payment service or the school, whichever answers first, completes the purchase. */
function update(payment: Payment, changes: Partial<Payment>): void {
  const { state, mustAnnounce } = recordOf(payment) ?? {}
  const isCompleted = !state || isPaid(state) || isBeingConfirmed(payment)
  payments.value = payments.value.map((one) => (isSame(one, payment) ? { ...one, ...changes } : one))
  const hasArrived = changes.state === 'arrived' && state !== 'arrived'
  if (hasArrived && (!isCompleted || mustAnnounce)) showToast({ title: '您已购买成功' })
  if (!isCompleted && (hasArrived || changes.state === 'made')) bus.emit('purchased', payment.page)
}

/** Shows on the open pages what the school has by now. */
async function showArrived(): Promise<void> {
  const arrived = allOwn().filter(({ state }) => state === 'arrived')
  if (!arrived.length) return
  loadMemberships()
  await reloadAll()
  // Not earlier: until a page has reloaded, it would offer the same again.
  arrived.forEach(forget)
}

/** Updates `asked` from this list of orders, which may lack the orders of later payments. */
function takeProofs(orders: OrderRecord[], asked: Payment[]): void {
  const known = allOwn().filter(
    (payment) => payment.state === 'cancelled' || asked.some((one) => isSame(one, payment)),
  )
  for (const payment of compare(known, orders)) update(payment, payment)
}

async function readOrders(asked: Payment[]): Promise<void> {
  const orders = await ask(latestOrders, LONGEST_ANSWER)
  // The pages may show what the list doesn't.
  if (!orders) return void (await askSilently(reloadAll))
  takeProofs(orders, asked)
  await showArrived()
}

/** The list of orders may lack memberships, but each payment extends them. One that has ended has no expiry date. */
async function readExpiry(payment: Payment): Promise<void> {
  if (payment.expiry === undefined) return
  const expiry = await ask(() => expiryOf(payment.productId), LONGEST_ANSWER)
  if (expiry === undefined || expiry <= payment.expiry) return
  update(payment, { state: 'arrived' })
  await showArrived()
}

async function settlePayments(): Promise<void> {
  payments.value = payments.value.filter(({ at }) => Date.now() - at < LONGEST)
  const asked = allOwn()
  if (asked.length) await Promise.all([readOrders(asked), ...asked.filter(mayBePaid).map(readExpiry)])
}

/** Asks the school about all payments of this learner. Offline, or if the session ends, the next question follows later. */
const askAnew = () =>
  settlePayments().catch((reason: unknown) => logFault('payments could not be checked', reason))
const askSchool = dedupe(askAnew)

const begin = useLatest()

/** Asks at growing intervals as long as there are payments, and when the learner returns to the app. */
export async function awaitSchool(): Promise<void> {
  const isLatest = begin()
  for (let delay = FIRST_DELAY; isLatest(); delay = longerDelay(delay)) {
    await askSchool()
    if (!allOwn().some(mayBePaid)) return
    await nextChance(delay)
  }
}

/** Whether the learner may buy this. If they may have paid for it already, a toast says so, or they decide. */
export async function mayBuy(purchase: Purchase, isFree: boolean): Promise<boolean> {
  // The learner knows about these, and wants another before the page has reloaded.
  paymentsFor(purchase)
    .filter(({ state }) => state === 'arrived')
    .forEach(forget)
  const earlier = paymentsFor(purchase)
  if (!earlier.length) return true
  await within(ASK_TIME, askSchool())
  const made = earlier.filter((payment) => stateOf(payment) === 'made')
  if (made.length) {
    showToast({ title: `${BEING_PROCESSED}，请稍后再查看` })
    for (const payment of made) update(payment, { mustAnnounce: true })
    return false
  }
  // They know about a payment that was made, and want another. If they didn't know or were waiting, a toast tells them now.
  const unclear = earlier.filter(({ state, mustAnnounce }) => state !== 'made' || mustAnnounce)
  /** Those that have arrived are forgotten. */
  const hasArrived = () => unclear.some((payment) => isPaid(stateOf(payment) ?? 'arrived'))
  if (hasArrived()) return false
  if (isFree || !unclear.some((payment) => stateOf(payment) === 'open')) return true
  const content = '上次的付款还没有结果，如已付款请稍候'
  const { confirm } = await showModal({ content, cancelText: '稍候', confirmText: '继续付款' })
  if (!confirm) return false
  await within(ASK_TIME, askSchool())
  return !hasArrived()
}

/** The payment app's answer. `none`: it can't be opened, and a toast has said so. */
export type SheetAnswer = 'paid' | 'cancelled' | 'none'

/**
 * Opens the payment app, unless the learner has left meanwhile, and resolves when they can go on. `openSheet` rejects if the
 * result is lost. It may also never settle: payment apps don't answer if the learner returns by the app switcher.
 */
export async function makePayment(
  sale: Sale,
  isAwaited: () => boolean,
  openSheet: () => Promise<SheetAnswer>,
): Promise<void> {
  const known = allOwn()
  // Store the payment with its order, which proves it even if the phone closes the app behind the payment app.
  const list = ask(latestOrders).catch(() => undefined)
  const isOver = until(isAwaited).toBe(false, { timeout: ASK_TIME })
  const orders = await inSession(underOverlay(Promise.race([list, isOver.then(() => undefined)])))
  if (!isAwaited()) return
  const payment: Payment = { ...sale, owner: ownerNow(), at: Date.now(), state: 'open' }
  payments.value = [...payments.value, payment]
  if (orders) takeProofs(orders, [...known, payment])
  // An earlier attempt may have succeeded meanwhile.
  if (isBeingConfirmed(sale)) {
    forget(payment)
    return void showArrived()
  }
  forgetCancelled(sale)
  void awaitSchool()
  const isOpen = () => stateOf(payment) === 'open'

  const answered = openSheet().then(async (answer) => {
    // It may be paid all the same: see `mayBePaid`. A question that is under way may be older than the payment, so ask anew.
    if (answer === 'cancelled') await within(CANCEL_TIME, askAnew())
    // The school may have been faster.
    if (!isOpen()) return true
    if (answer === 'cancelled') showToast({ title: '支付失败' })
    if (answer === 'paid') update(payment, { state: 'made' })
    else update(payment, { state: 'cancelled', cancelledAt: Date.now() })
    void awaitSchool()
    return true
  })
  const lost = answered.catch(() => {
    void awaitSchool()
    return pause(ASK_TIME)
  })
  const returned = Promise.race([untilBack(ASK_TIME), pause(LONGEST)])
  const isAnswered = await Promise.race([lost, returned, until(isOpen).toBe(false)])
  if (!isOpen() || isAnswered) return
  if (navigator.onLine) return void showToast({ title: `还没有看到结果，${WHERE_TO_LOOK}` })
  // A toast would be gone before they are online again.
  const notice = `没有收到结果，可能已经付款成功。正在自动确认，请不要重复付款。${WHERE_TO_LOOK}`
  void showModal({ content: notice, showCancel: false, confirmText: '知道了' })
  void until(isOpen)
    .toBe(false)
    .then(() => closeModal(notice))
}
