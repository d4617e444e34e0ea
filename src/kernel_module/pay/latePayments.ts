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
import { underOverlay } from '../api/api'
import { loadMemberships } from '../store/membership'
import { persistent } from '../store/persistent'
import { askSilently } from '../tools/calls/ajax'
import { longerDelay, nextChance } from '../tools/calls/retry'
import { ask } from '../tools/calls/sendOnce'
import { currentUser, inSession } from '../tools/calls/session'
import { dedupe } from '../tools/dedupe'
import { logFault } from '../tools/failure'
import { useLatest } from '../tools/pages/latest'
import { compare, isSamePurchase, type Payment, type Sale } from './proof'
import { expiryOf, latestOrders, WHERE_TO_LOOK, type Purchase } from './purchases'

export const BEING_PROCESSED = '已收到付款，正在处理'
/** in milliseconds; after that, the app no longer waits for the school */
const LONGEST = 60 * 60 * 1000
const FIRST_DELAY = 1000
/** How long (ms) the learner waits for the school's answer, and how long the app does in the background. */
const ASK_TIME = 5000
const LONGEST_ANSWER = 10_000

/** By learner and school, too: someone may sign out and in again before the school has their payment. */
const payments = persistent('payments', [])
const ownerNow = () => `${currentUser().id} ${currentUser().ocode}`
const allOwn = () => payments.value.filter(({ owner }) => owner === ownerNow())
const ownPayments = () => allOwn().filter(({ state }) => state !== 'cancelled')
/** One for each attempt: an earlier one without a result may still turn out to be paid. */
const paymentsFor = (purchase: Purchase) => ownPayments().filter((one) => isSamePurchase(one, purchase))

const isSame = (a: Payment, b: Payment) => a.at === b.at && a.owner === b.owner && isSamePurchase(a, b)
/** Its present state: a copy is outdated after an `await`. */
const stateOf = (payment: Payment) => payments.value.find((one) => isSame(one, payment))?.state

const forget = (payment: Payment) => (payments.value = payments.value.filter((one) => !isSame(one, payment)))

/** Whether the learner has paid for this, and the open pages don't show it yet. */
export const isBeingConfirmed = (purchase: Purchase): boolean =>
  paymentsFor(purchase).some(({ state }) => state !== 'open')

/** The payment service or the school, whichever answers first, completes the purchase. */
function update(payment: Payment, changes: Partial<Payment>): void {
  const isCompleted = stateOf(payment) !== 'open' || isBeingConfirmed(payment)
  payments.value = payments.value.map((one) => (isSame(one, payment) ? { ...one, ...changes } : one))
  if (isCompleted || !['made', 'arrived'].includes(changes.state ?? '')) return
  if (changes.state === 'arrived') showToast({ title: '您已购买成功' })
  bus.emit('purchased', payment.page)
}

/** Shows on the open pages what the school has by now. */
async function showArrived(): Promise<void> {
  const arrived = ownPayments().filter(({ state }) => state === 'arrived')
  if (!arrived.length) return
  loadMemberships()
  await reloadAll()
  // Not earlier: until a page has reloaded, it would offer the same again.
  arrived.forEach(forget)
}

async function readOrders(asked: Payment[]): Promise<void> {
  const orders = await ask(latestOrders, LONGEST_ANSWER)
  // The pages may show what the list doesn't.
  if (!orders) return void (await askSilently(reloadAll))
  // The list may lack the orders of later payments.
  const known = allOwn().filter(
    (payment) => payment.state === 'cancelled' || asked.some((one) => isSame(one, payment)),
  )
  for (const payment of compare(known, orders)) update(payment, payment)
  await showArrived()
}

/** The list of orders may lack memberships, but each payment changes their expiry date. */
async function readExpiry(payment: Payment): Promise<void> {
  if (payment.expiry === undefined) return
  const expiry = await ask(() => expiryOf(payment.productId), LONGEST_ANSWER)
  if (expiry === undefined || expiry === payment.expiry) return
  update(payment, { state: 'arrived' })
  await showArrived()
}

async function settlePayments(): Promise<void> {
  payments.value = payments.value.filter(({ at }) => Date.now() - at < LONGEST)
  const asked = ownPayments()
  if (asked.length) await Promise.all([readOrders(asked), ...asked.map(readExpiry)])
}

/** Asks the school about all payments of this learner. */
const askSchool = dedupe(() =>
  // Offline, or if the session ends, the next question follows later.
  settlePayments().catch((reason: unknown) => logFault('payments could not be checked', reason)),
)

const begin = useLatest()

/** Asks at growing intervals as long as there are payments, and when the learner returns to the app. */
export async function awaitSchool(): Promise<void> {
  const isLatest = begin()
  for (let delay = FIRST_DELAY; isLatest(); delay = longerDelay(delay)) {
    await askSchool()
    if (!ownPayments().length) return
    await nextChance(delay)
  }
}

/** Whether the learner may buy this. If they may have paid for it already, a toast says so, or they decide. */
export async function mayBuy(purchase: Purchase, isFree: boolean): Promise<boolean> {
  const earlier = paymentsFor(purchase)
  if (!earlier.length) return true
  await within(ASK_TIME, askSchool())
  if (earlier.some((payment) => stateOf(payment) === 'made')) {
    showToast({ title: `${BEING_PROCESSED}，请稍后再查看` })
    return false
  }
  // They know about a payment that was made, and want another. If they didn't know, the page shows them now.
  const unclear = earlier.filter(({ state }) => state === 'open')
  const isPaid = () => unclear.some((payment) => !['open', 'cancelled'].includes(stateOf(payment) ?? ''))
  if (isPaid()) return false
  if (isFree || !unclear.some((payment) => stateOf(payment) === 'open')) return true
  const content = '上次的付款还没有结果，如已付款请稍候'
  const { confirm } = await showModal({ content, cancelText: '稍候', confirmText: '继续付款' })
  if (!confirm) return false
  await within(ASK_TIME, askSchool())
  return !isPaid()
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
  // Store the payment with its order, which proves it even if the phone closes the app behind the payment app.
  const list = ask(latestOrders).catch(() => undefined)
  const isOver = until(isAwaited).toBe(false, { timeout: ASK_TIME })
  const orders = await inSession(underOverlay(Promise.race([list, isOver.then(() => undefined)])))
  // An earlier attempt may have succeeded meanwhile.
  if (!isAwaited() || isBeingConfirmed(sale)) return
  const begun: Payment = { ...sale, owner: ownerNow(), at: Date.now(), state: 'open' }
  const payment = orders ? compare([begun, ...allOwn()], orders)[0] : begun
  payments.value = [...payments.value, payment]
  void awaitSchool()
  const isOpen = () => stateOf(payment) === 'open'

  const answered = openSheet().then((answer) => {
    // The school may have been faster.
    if (!isOpen()) return true
    if (answer === 'cancelled') showToast({ title: '支付失败' })
    if (answer === 'paid') update(payment, { state: 'made' })
    else update(payment, { state: 'cancelled' })
    void awaitSchool()
    return true
  })
  const lost = answered.catch(() => {
    void awaitSchool()
    return pause(ASK_TIME)
  })
  const returned = nextChance(LONGEST).then(() => pause(ASK_TIME))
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
