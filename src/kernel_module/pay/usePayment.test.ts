// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { array, assert, asyncProperty, constantFrom } from 'fast-check'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h, ref, watch } from 'vue'
import { CANCELLED, NotHere } from '@/phone/errors'
import { navigateBack, navigateTo, onReload, PAGE, providePages, reLaunch, topPage } from '@/phone/pages'
import { pay as payAtPhone } from '@/phone/payment'
import { screen } from '@/phone/screen'
import { getStored } from '@/phone/storage'
import { pause } from '@/phone/timing'
import { getAction, postJson } from '../api/api'
import type { Order } from '../api/common'
import { globel } from '../api/globel'
import { $store } from '../store'
import { endSession } from '../store/sessionEnd'
import { isAwaitingLogin } from '../tools/calls/refusedSession'
import { Failure } from '../tools/failure'
import { awaitSchool, isBeingConfirmed } from './latePayments'
import { usePayment } from './usePayment'

// Only `pay` is replaced. The module's other exports stay real, so `canPay` still makes its own
// decision in these tests.
vi.mock('@/phone/payment', async (original) => ({ ...(await original<object>()), pay: vi.fn() }))
vi.mock('../api/api', () => ({
  getAction: vi.fn(),
  postJson: vi.fn(),
  underOverlay: (call: unknown) => call,
}))
// Vitest hoists `vi.mock` above the declaration of `learner`, so the factory must not read it
// while it runs itself. `currentUser` reads it at each call, which lets a test switch learners by
// changing the number.
vi.mock('../tools/calls/session', async (original) => ({
  ...(await original<object>()),
  currentUser: () => ({ id: String(learner.value) }),
}))
// `userInfo` has no `openId` and the mock never adds one, so `placeOrder` calls
// `modifyWeixinUserInfo` before each order. The test in which WeChat refuses the login depends on
// this.
vi.mock('../store', () => ({ $store: { user: { userInfo: {}, modifyWeixinUserInfo: vi.fn() } } }))
vi.mock('../store/membership', () => ({ loadMemberships: vi.fn() }))

/** A new one for each test, because the phone remembers their payments. */
const learner = ref(0)
const order = { productId: '7' }
/** A length of the reading membership. The list of orders lacks memberships. */
const renewal = { productId: 'month' }
const MINUTE = 60_000

interface Row {
  id: string
  productId: string
  ticketId?: string
  /**
   * '0' is unpaid. Paid orders get '6' here, which `isPaid` in purchases.ts accepts because it is
   * neither '0' nor '9'.
   */
  state: string
  /** The payment service has the money. The school may not know yet. */
  hasMoney?: boolean
  /** WeChat has called the payment cancelled. It takes no money for the same order again. */
  isDenied?: boolean
}

/** The school: like the gateway, it continues an unpaid order for the same ticket. */
let orders: Row[]
let expireTime: string
let isListDown: boolean
/** in milliseconds */
let listDelay: number
/**
 * Rows are never removed, so the length plus one is a free id: `begin` leaves one row, and the
 * first new order becomes '2'. `unshift` keeps the newest first, the order in which `wantsPayment`
 * reads the list.
 */
const place = ({ productId, ticketId }: Order): Row => {
  const waiting = orders.find(
    (row) => row.productId === productId && row.ticketId === ticketId && row.state === '0',
  )
  const row = waiting ?? { id: String(orders.length + 1), productId, ticketId, state: '0' }
  if (!waiting) orders.unshift(row)
  return row
}
/** The school hears of the oldest payment. */
function confirm() {
  // The newest row comes first, so the last match is the oldest payment. Rows without money are
  // skipped, and a second call confirms the next payment.
  const row = orders.findLast(({ hasMoney, state }) => hasMoney && state === '0')
  if (row) row.state = '6'
}

const extend = () => void (expireTime = '2028-01-01')

/** The open payment sheets, and what the learner or the payment service does there. */
interface Sheet {
  /**
   * The same object as in `orders`, not a copy. What happens in the sheet is therefore visible to
   * `confirm`, and the school's new state is visible to the checks on the sheet.
   */
  row: Row
  isPaid?: boolean
  /** The phone has heard of it, too. */
  isKnown?: boolean
  resolve: (result: Record<string, unknown>) => void
  reject: (reason: unknown) => void
}
let sheets: Sheet[]
/**
 * Sets two flags because one order can have several sheets: `isPaid` tells in which sheet the
 * learner paid, `hasMoney` tells `confirm` that there is money for the order.
 */
const payIn = (sheet: Sheet) => (sheet.isPaid = sheet.row.hasMoney = true)
const answers = {
  paid(sheet: Sheet) {
    payIn(sheet)
    sheet.isKnown = true
    sheet.resolve({})
  },
  cancelled: (sheet: Sheet) => sheet.reject({ code: CANCELLED }),
  'paid, but WeChat calls it cancelled'(sheet: Sheet) {
    payIn(sheet)
    sheet.row.isDenied = true
    sheet.reject({ code: CANCELLED })
  },
  'paid, but the result is lost'(sheet: Sheet) {
    payIn(sheet)
    // This error lacks the CANCELLED code, so `openPaymentSheet` can't take it for a cancellation,
    // although the money has gone.
    sheet.reject(new Error('offline'))
  },
  'paid, but the payment app never answers'(sheet: Sheet) {
    // The promise of the sheet stays pending. The app only notices that it is visible again, and a
    // test may still answer the same sheet later.
    payIn(sheet)
    comeBack()
  },
  'not paid, and the payment app never answers': () => comeBack(),
}
const comeBack = () => document.dispatchEvent(new Event('visibilitychange'))

let toasts: string[]
// The sync flush records each toast at the moment it is set. With the default flush, two toasts in
// the same tick would leave only the second one. The callback reads `toasts` anew each time, so it
// also fills the array that `begin` has replaced.
watch(
  () => screen.toast,
  (toast) => toast && toasts.push(toast.title),
  { flush: 'sync' },
)
const next = vi.fn()
const reloaded = vi.fn()

beforeEach(() => {
  // Also drops answers queued with the `Once` methods that a former test didn't use up. The reset
  // removes all implementations as well, so `begin` has to come after it.
  vi.resetAllMocks()
  vi.useFakeTimers()
  begin()
})
afterEach(() => void vi.useRealTimers())

/**
 * Sets up a new learner with one completed order. Tests that play several variants call it again
 * for each, since `beforeEach` runs only once per test.
 */
function begin() {
  endSession()
  learner.value += 1
  toasts = []
  screen.modals = []
  next.mockClear()
  sheets = []
  isListDown = false
  listDelay = 0
  // The tests of memberships pass the same date as `expiry`, so until `extend` runs, the school
  // and the page agree.
  expireTime = '2027-01-01'
  // The learner has bought the same product before.
  orders = [{ id: '1', productId: '7', state: '6' }]
  vi.mocked(getAction).mockImplementation(async (path) => {
    if (path !== globel.getOrdersByUserId) return { expireTime } as never
    // Comes before the pause, so a list that is down fails at once, even if it is slow too.
    if (isListDown) throw new Failure('unanswered')
    // Copies the rows before the pause. A slow list therefore answers with the state at the time
    // of the request, and a later `confirm` doesn't change it.
    const records = orders.filter(({ productId }) => productId !== 'month').map((row) => ({ ...row }))
    await pause(listDelay)
    return { records } as never
  })
  vi.mocked(postJson).mockImplementation(async (_path, asked) => ({ id: place(asked as Order).id }))
  vi.mocked(payAtPhone).mockImplementation(
    ({ id }) =>
      new Promise((resolve, reject) => {
        // Nothing settles this promise until a test picks an entry of `answers`, so the number of
        // sheets is the number of times the payment app has opened.
        sheets.push({ row: orders.find((row) => row.id === id)!, resolve, reject })
      }),
  )
  providePages({ entry: '/home', find: (path) => ({ path, load: async () => {} }) as never })
  reLaunch({ route: '/home' })
}

/** Opens a page that sells something, as the page stack does. */
function openPage(rules: Parameters<typeof usePayment>[0] = { next }) {
  navigateTo({ route: '/order', query: { id: '7' } })
  const page = topPage.value!
  let payment!: ReturnType<typeof usePayment>
  const setup = () => {
    payment = usePayment(rules)
    onReload(reloaded)
  }
  // Nothing renders the page stack here, so the component gets its page record by hand. `setup`
  // runs during `mount`, which is why `payment` has a value when this function returns.
  const mounted = mount(
    { setup, render: () => h('main') },
    { global: { provide: { [PAGE as symbol]: page } } },
  )
  page.hooks.mounted = true
  // Pages slide out before they unmount.
  page.hooks.add('unload', () => void setTimeout(() => mounted.unmount(), 300))
  return payment
}

/**
 * Lets promises and short timers finish, but not a list delayed by 1000 ms or more. It is also
 * shorter than the 300 ms for which a closed page stays mounted.
 */
const soon = () => vi.advanceTimersByTimeAsync(100)
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms)

/** Taps "pay", and does this in the payment sheet. */
async function buy(
  { pay }: ReturnType<typeof usePayment>,
  answer: keyof typeof answers,
  product: Order = order,
) {
  // Not awaited, because `pay` can stay pending until the sheet is answered below.
  void pay(product)
  await soon()
  answers[answer](sheets.at(-1)!)
  await soon()
}

test('two taps create one order, and the page leads on once, without waiting for the school', async () => {
  // With the list down, only the phone's answer can make the page lead on.
  isListDown = true
  const { pay, isPaying } = openPage()
  void pay(order)
  void pay(order)
  expect(isPaying.value).toBe(true)
  await soon()
  expect(postJson).toHaveBeenCalledTimes(1)
  answers.paid(sheets[0])
  await soon()
  expect(next).toHaveBeenCalledTimes(1)
  expect(isPaying.value).toBe(false)
})

test.each([
  [
    'WeChat refuses the login',
    () => vi.mocked($store.user.modifyWeixinUserInfo).mockRejectedValueOnce(new Failure('refused')),
  ],
  ['the order is refused', () => vi.mocked(postJson).mockRejectedValueOnce(new Failure('refused'))],
  ['the order gets no response', () => vi.mocked(postJson).mockRejectedValueOnce(new Failure('unanswered'))],
  ["the order's response is empty", () => vi.mocked(postJson).mockResolvedValueOnce(null)],
  ["the device can't pay", () => vi.mocked(payAtPhone).mockRejectedValueOnce(new NotHere())],
  ['the learner cancels', () => vi.mocked(payAtPhone).mockRejectedValueOnce({ code: CANCELLED })],
])('if %s, nothing is paid, and the next tap tries again', async (_, fail) => {
  fail()
  const payment = openPage()
  void payment.pay(order)
  await soon()
  // The sheets stay empty even if the learner cancels: the queued rejection replaces the
  // implementation that would have added one.
  expect([next.mock.calls, sheets, payment.isPaying.value]).toEqual([[], [], false])
  await buy(payment, 'paid')
  expect(next).toHaveBeenCalledTimes(1)
})

test("if the app can't pay, it only orders free products", async () => {
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true, PluginHeaders: [] })
  const { pay, activate, isPaid } = openPage()
  await pay(order)
  expect(toasts.at(-1)).toBe('本应用暂不能付款，请联系您的机构')
  // `buy` asks `canPay` before it orders, so no unpaid order is left behind.
  expect(postJson).not.toHaveBeenCalled()

  // The order is completed at once and the response has no parameters. `wantsPayment` then finds
  // '6' as the latest state, so `activate` succeeds without a sheet although the app can't pay.
  vi.mocked(postJson).mockImplementationOnce(async (_path, asked) => void (place(asked as Order).state = '6'))
  void activate(order)
  await soon()
  expect(isPaid.value).toBe(true)
  vi.unstubAllGlobals()
})

test.each([
  ['below the notice that the session has ended', () => void (isAwaitingLogin.value = true)],
  ['in the next session', () => endSession()],
  ['on another page', () => navigateTo({ route: '/other' })],
])('no payment starts %s', async (_, happen) => {
  // The event strikes 100 ms after the tap, while one step still needs 1000 ms: the response to
  // the order in the first round, the list of orders in the second. The page has to be checked
  // after both.
  for (const isOrdered of [false, true]) {
    begin()
    if (isOrdered) listDelay = 1000
    else {
      vi.mocked(postJson).mockImplementationOnce(async (_path, asked) => {
        await pause(1000)
        return { id: place(asked as Order).id }
      })
    }
    void openPage().pay(order)
    await soon()
    happen()
    await wait(2000)
    // This flag is shared by the whole app and `begin` doesn't touch it, so it would also block
    // the payments that follow.
    isAwaitingLogin.value = false
    expect(payAtPhone).not.toHaveBeenCalled()
  }
})

test('a slow list of orders keeps nobody waiting who has left the page', async () => {
  listDelay = 4000
  const { pay, isPaying } = openPage()
  void pay(order)
  await soon()
  navigateBack()
  await soon()
  expect(isPaying.value).toBe(false)
})

test('a page that was closed never leads on, and a covered one does when the learner returns', async () => {
  for (const isClosed of [true, false]) {
    begin()
    const { pay } = openPage()
    void pay(order)
    await soon()
    if (isClosed) navigateBack()
    else navigateTo({ route: '/other' })
    answers.paid(sheets[0])
    await wait(MINUTE)
    expect(next).not.toHaveBeenCalled()
    if (isClosed) continue
    // Uncovers the page that sold the product. `succeed` has been waiting for `isInSight` since
    // the payment, and only now calls `next`.
    navigateBack()
    await soon()
    expect(next).toHaveBeenCalledTimes(1)
  }
})

test.each(['paid, but the result is lost', 'paid, but the payment app never answers'] as const)(
  'if it was %s, the school completes the purchase, also after a restart',
  async (answer) => {
    for (const isClosed of [false, true]) {
      begin()
      const payment = openPage()
      await buy(payment, answer)
      if (isClosed) {
        reLaunch({ route: '/home' })
        // The new page has the same route and id, so `nameOf` gives it the same name, "/order 7".
        // That is how news of the purchase finds it although the page that sold the product is
        // gone.
        openPage()
      }
      await wait(MINUTE)
      expect(payment.isPaying.value).toBe(false)
      expect(next).not.toHaveBeenCalled()
      confirm()
      await wait(MINUTE)
      expect(toasts.at(-1)).toBe('您已购买成功')
      expect(next).toHaveBeenCalledTimes(1)
    }
  },
)

test('if the payment app says "cancelled" after the school has the payment, the app does not call it failed', async () => {
  void openPage().pay(order)
  await soon()
  payIn(sheets[0])
  confirm()
  // The sheet is still unanswered, so the page can only lead on because the app has asked the
  // school meanwhile.
  await wait(5000)
  expect(next).toHaveBeenCalledTimes(1)
  answers.cancelled(sheets[0])
  await soon()
  expect(toasts).toEqual(['您已购买成功'])
})

test.each([
  ['at once', ['您已购买成功']],
  ['a minute later', ['支付失败', '您已购买成功']],
  ['during the next attempt', ['支付失败', '您已购买成功']],
])(
  'if WeChat calls a payment cancelled and the school hears of it %s, nobody pays twice',
  async (when, told) => {
    for (const [product, membership, arrive] of [
      [order, undefined, confirm],
      [renewal, 'reading', extend],
    ] as const) {
      begin()
      // For the product, `membership` is undefined, and so is the expiry date. For the renewal it
      // is the date before `extend`, against which a new one can be noticed.
      const payment = openPage({ membership, expiry: () => membership && '2027-01-01', next })
      void payment.pay(product)
      // This happens to learners who have to sign in to WeChat first.
      await wait(5 * MINUTE)
      payIn(sheets[0])
      if (when === 'at once') arrive()
      // The cancellation arrives before the list can answer. Calling the payment failed without
      // waiting for the list would add a toast in the first case.
      listDelay = 1000
      answers.cancelled(sheets[0])
      await wait(5000)
      if (when === 'a minute later') {
        await wait(MINUTE)
        arrive()
        await wait(MINUTE)
      }
      if (when === 'during the next attempt') {
        arrive()
        void payment.pay(product)
        await wait(5000)
      }
      expect(toasts).toEqual(told)
      expect(next).toHaveBeenCalledTimes(1)
      expect(sheets).toHaveLength(1)
    }
  },
)

test.each(['cancelled', 'paid'] as const)(
  'a membership that ends after its renewal was %s does not prove the payment',
  async (answer) => {
    await buy(openPage({ membership: 'reading', expiry: () => '2027-01-01' }), answer)
    // The date changes from 2027-01-01 to empty. A check that took any change for a renewal would
    // count this as a purchase.
    expireTime = ''
    await wait(MINUTE)
    expect(toasts).toEqual(answer === 'paid' ? [] : ['支付失败'])
    expect(isBeingConfirmed({ productId: 'reading' })).toBe(answer === 'paid')
  },
)

test('an order that was cancelled and then completed without money is no second purchase', async () => {
  const payment = openPage()
  await buy(payment, 'cancelled')
  // `place` continues the unpaid order '2' of the cancelled attempt and completes it. `settle`
  // calls `forgetCancelled` on this path, and without that the completed order could look like a
  // late payment and be announced again.
  vi.mocked(postJson).mockImplementationOnce(async (_path, asked) => void (place(asked as Order).state = '6'))
  void payment.activate(order)
  await wait(MINUTE)
  expect(next).toHaveBeenCalledTimes(1)
  expect(toasts).toEqual(['支付失败'])
})

/** Answers the question whether to pay again. */
async function decide(confirm: boolean) {
  await soon()
  screen.modals.shift()!.answer({ confirm, cancel: !confirm })
  await soon()
}

test('after a payment without a result, the learner decides whether to pay again', async () => {
  const payment = openPage()
  await buy(payment, 'not paid, and the payment app never answers')
  await wait(5000)
  expect(toasts.at(-1)).toMatch('还没有看到结果')
  for (const isSure of [false, true]) {
    // The first answer is no, so there is still one sheet. The second is yes, which opens another.
    // In both rounds `decide` fails if no question is open.
    void payment.pay(order)
    await decide(isSure)
    expect(sheets).toHaveLength(isSure ? 2 : 1)
  }
  // Cancelling the second attempt says nothing about the first.
  answers.cancelled(sheets[1])
  await soon()
  void payment.pay(order)
  await decide(false)
  expect(sheets).toHaveLength(2)
})

test.each([
  ['cancelled', 'during the question', 2],
  ['paid', 'during the question', 1],
  ['paid', 'during the next order', 1],
] as const)(
  'if the payment app says "%s" %s of a second attempt, it opens %d times in all',
  async (answer, time, times) => {
    const payment = openPage()
    await buy(payment, 'not paid, and the payment app never answers')
    await wait(5000)
    void payment.pay(order)
    await soon()
    if (time === 'during the question') answers[answer](sheets[0])
    // The app asks for the list before the next order and after it.
    listDelay = 3000
    await decide(true)
    await wait(4000)
    if (time === 'during the next order') answers[answer](sheets[0])
    // Affects later requests only. The one under way keeps its 3000 ms, so the late answer reaches
    // the app while that request is still running.
    listDelay = 0
    await wait(4000)
    expect(sheets).toHaveLength(times)
  },
)

test.each(['before the tap', 'during the question'])(
  'if the school has heard of the payment %s, the learner gets the product instead of paying again',
  async (time) => {
    const payment = openPage()
    await buy(payment, 'paid, but the result is lost')
    await wait(10 * MINUTE)
    if (time === 'before the tap') confirm()
    void payment.pay(order)
    await soon()
    // If the school already knows, the tap itself finds the purchase and there is nothing to ask.
    expect(screen.modals).toHaveLength(time === 'before the tap' ? 0 : 1)
    if (time === 'during the question') {
      confirm()
      await decide(true)
    }
    expect(next).toHaveBeenCalledTimes(1)
    expect(sheets).toHaveLength(1)
  },
)

test.each([
  ['a product', undefined, confirm],
  ['a membership', 'reading', extend],
] as const)(
  '%s is not sold again until the school has its payment, whatever was bought before',
  async (_, membership, arrive) => {
    // The first questions to the school fail.
    isListDown = true
    // Read at each sale: the second purchase has to start from the extended date, or the first
    // extension would prove it as well.
    const payment = openPage({ membership, expiry: () => (membership ? expireTime : undefined), next })
    await buy(payment, 'paid')
    await wait(MINUTE)
    isListDown = false
    await wait(MINUTE)
    // A membership is tracked by its name and not by the id of the length that was ordered, as in
    // `settle`.
    const purchase = { productId: membership ?? '7' }
    expect(isBeingConfirmed(purchase)).toBe(true)
    void payment.pay(order)
    await soon()
    expect(toasts.at(-1)).toMatch('已收到付款')
    expect(sheets).toHaveLength(1)

    arrive()
    await wait(MINUTE)
    expect(isBeingConfirmed(purchase)).toBe(false)
    await buy(payment, 'paid')
    expect(sheets).toHaveLength(2)
  },
)

test("a ticket whose payment has no result doesn't keep another one from being confirmed", async () => {
  const payment = openPage()
  const [adult, child] = ['adult', 'child'].map((ticketId) => ({ ...order, ticketId }))
  await buy(payment, 'cancelled', adult)
  await buy(payment, 'not paid, and the payment app never answers', child)
  await wait(5000)
  await buy(payment, 'paid', adult)
  confirm()
  await wait(5000)
  expect(isBeingConfirmed(adult)).toBe(false)
})

test('of two open pages that sell the same, only the upper one leads on', async () => {
  // The lower page has the same name as the upper one. `findLast` picks the upper one, and after
  // `navigateBack` the lower one must not catch up.
  openPage()
  await buy(openPage(), 'paid')
  navigateBack()
  await soon()
  expect(next).toHaveBeenCalledTimes(1)
})

test('two attempts to pay the same order lead on once', async () => {
  const payment = openPage()
  await buy(payment, 'not paid, and the payment app never answers')
  await wait(5000)
  void payment.pay(order)
  await decide(true)
  answers['paid, but the result is lost'](sheets[1])
  confirm()
  await wait(MINUTE)
  expect(next).toHaveBeenCalledTimes(1)
})

test("a list of orders that was requested before an order doesn't prove its payment", async () => {
  const payment = openPage()
  await buy(payment, 'not paid, and the payment app never answers', { productId: '8' })
  await wait(5000)
  listDelay = 3000
  // The waiting payment for product 8 makes the app ask now. This list shows product 7 only with
  // the old completed order '1'. It arrives after the new order was paid and must not end that
  // payment.
  comeBack()
  await soon()
  listDelay = 0
  await buy(payment, 'paid')
  await wait(3000)
  expect(isBeingConfirmed(order)).toBe(true)
})

test('the app asks the school at once after a long time in the payment app', async () => {
  void openPage().pay(order)
  await wait(10 * MINUTE)
  answers.paid(sheets[0])
  confirm()
  // Only 100 ms pass, so a check that waited for its turn after ten minutes of asking would come
  // too late.
  await soon()
  expect(isBeingConfirmed(order)).toBe(false)
})

test('a payment counts as being processed until the open page has reloaded', async () => {
  // The school's confirmation alone isn't enough: until the reload ends, the page may still show
  // the state before the purchase.
  reloaded.mockImplementation(() => pause(2000))
  await buy(openPage({}), 'paid')
  confirm()
  await wait(2000)
  expect(reloaded).toHaveBeenCalled()
  expect(isBeingConfirmed(order)).toBe(true)
  await wait(2000)
  expect(isBeingConfirmed(order)).toBe(false)
})

test('while the page still reloads after a purchase, the learner can buy the same again', async () => {
  reloaded.mockImplementation(() => pause(5000))
  const payment = openPage()
  await buy(payment, 'paid')
  confirm()
  await wait(2000)
  await buy(payment, 'paid')
  expect(sheets).toHaveLength(2)
  await wait(MINUTE)
})

test.each(['the app is open', 'the app has restarted', 'they tap again'])(
  'learners who were told to wait hear of their purchase while %s, and can buy another one then',
  async (when) => {
    const payment = openPage()
    await buy(payment, 'paid')
    void payment.pay(order)
    await soon()
    expect(toasts).toEqual(['已收到付款，正在处理，请稍后再查看'])
    if (when === 'the app has restarted') {
      reLaunch({ route: '/home' })
      void awaitSchool()
    }
    confirm()
    if (when === 'they tap again') void payment.pay(order)
    await soon()
    expect(sheets).toHaveLength(1)
    await wait(MINUTE)
    expect(toasts.slice(1)).toEqual(['您已购买成功'])
    // The page led on when the phone reported the payment. The confirmation adds only the toast,
    // for learners who had been told to wait.
    expect(next).toHaveBeenCalledTimes(1)
    await buy(payment, 'paid')
    expect(sheets).toHaveLength(2)
  },
)

test('if the list of orders shows, before the payment app opens, that an earlier attempt was paid, it stays closed', async () => {
  const payment = openPage()
  await buy(payment, 'paid, but the result is lost')
  await wait(5000)
  void payment.pay(order)
  // The school hears of the payment while it takes the next order.
  vi.mocked(postJson).mockImplementationOnce(async (_path, asked) => {
    // Runs before `place`, so the earlier order is no longer unpaid and can't be continued. The
    // response names a new order, and only the list shows that the first one was paid.
    confirm()
    return { id: place(asked as Order).id }
  })
  await decide(true)
  expect(sheets).toHaveLength(1)
  expect(next).toHaveBeenCalledTimes(1)
})

test('while the list of orders is down, the open page reloads now and then', async () => {
  isListDown = true
  await buy(openPage(), 'paid')
  reloaded.mockClear()
  await wait(5 * MINUTE)
  // Between 4 and 14 reloads in five minutes: the page keeps trying but doesn't flood a backend
  // that is in trouble.
  expect(reloaded.mock.calls.length).toBeGreaterThan(3)
  expect(reloaded.mock.calls.length).toBeLessThan(15)
})

test('after signing out and in again, a payment still counts, but not for another learner', async () => {
  const payment = openPage()
  void payment.pay(order)
  await soon()
  endSession()
  learner.value += 1
  // The answer arrives in another learner's session, but the payment belongs to the one who opened
  // the sheet.
  answers.paid(sheets[0])
  await soon()
  expect(isBeingConfirmed(order)).toBe(false)
  endSession()
  learner.value -= 1
  expect(isBeingConfirmed(order)).toBe(true)
  // Leaves the next `begin` a number that neither learner of this test has used.
  learner.value += 1
})

test.each([
  ['is free is activated without a payment', '6', 0],
  ['has a price must be paid, even if a link calls it free', '0', 1],
])('a product that %s', async (_, state, payments) => {
  vi.mocked(postJson).mockImplementationOnce(async (_path, asked) => {
    const row = place(asked as Order)
    row.state = state
    return { id: row.id }
  })
  void openPage().activate(order)
  await soon()
  expect(sheets).toHaveLength(payments)
  // With state '6' there is no sheet and the page leads on once. With '0' one sheet opens, and the
  // page stays because nobody answers it.
  expect(next).toHaveBeenCalledTimes(1 - payments)
})

test.each([
  ['got no response', () => vi.mocked(postJson).mockRejectedValueOnce(new Failure('unanswered'))],
  ['may have a price after all', () => (isListDown = true)],
])("a free order that %s doesn't count as a purchase", async (_, fail) => {
  fail()
  const payment = openPage()
  void payment.activate(order)
  await wait(10_000)
  expect([next.mock.calls, payment.isPaying.value]).toEqual([[], false])
  // In the second case the list is still down. The sheet's answer is enough here, whereas a free
  // order needs the list to show that it cost nothing.
  await buy(payment, 'paid')
  expect(next).toHaveBeenCalledTimes(1)
})

/** What can happen while somebody buys tickets. */
const happenings = [
  'buys an adult ticket',
  'buys a child ticket',
  'buys an adult ticket again if asked',
  'buys a child ticket again if asked',
  ...(Object.keys(answers) as (keyof typeof answers)[]),
  'the first sheet answers late',
  'the school hears of a payment',
  'the list of orders goes down',
  'the list of orders becomes slow',
  'the list of orders comes back',
  'the phone restarts the app',
  'a minute passes',
] as const

/** Plays them on a new phone, and checks after each one what must never happen. */
async function play(story: readonly (typeof happenings)[number][]) {
  begin()
  let payment = openPage()
  /** The sheets that nobody has answered yet. */
  const waiting: Sheet[] = []
  const paid = () => sheets.filter(({ isPaid }) => isPaid).length

  async function tap(ticketId: string, isSure: boolean) {
    if (payment.isPaying.value) return
    const known = sheets.length
    // Money is under way for this ticket and the school doesn't know yet. Denied orders don't
    // count, since the same order can't be charged again.
    const isPending = orders.some(
      (row) => row.ticketId === ticketId && row.hasMoney && !row.isDenied && row.state === '0',
    )
    void payment.pay({ ...order, ticketId })
    const isDecided = () => !payment.isPaying.value || !!screen.modals.length || sheets.length > known
    // Goes on in steps of 100 ms, because a slow list can delay the question or the sheet by
    // several seconds.
    const untilDecided = async (): Promise<void> => {
      await soon()
      if (!isDecided()) await untilDecided()
    }
    await untilDecided()
    const question = screen.modals.shift()
    question?.answer({ confirm: isSure, cancel: !isSure })
    await untilDecided()
    const opened = sheets.slice(known)
    // Fails only if a sheet opened, money was under way and no question came first. Paying again
    // after a question is the learner's own choice.
    expect(opened.length && isPending && !question, 'pays twice without a question').toBeFalsy()
    waiting.push(...opened)
  }

  for (const happening of story) {
    if (happening.startsWith('buys')) {
      await tap(happening.includes('adult') ? 'adult' : 'child', happening.endsWith('asked'))
    } else if (happening in answers) {
      const sheet = waiting.at(-1)
      // Once the learner has paid there, it can't say that they haven't, at least until the school has the payment.
      const isWrong = sheet?.isPaid && sheet.row.state === '0' && !happening.startsWith('paid')
      if (!sheet || isWrong) continue
      answers[happening as keyof typeof answers](sheet)
      // A sheet that never answered stays in the list, so a later happening can still answer it.
      if (!happening.endsWith('never answers')) waiting.pop()
    } else if (happening === 'the first sheet answers late') {
      const sheet = waiting.shift()
      if (sheet) answers[sheet.isPaid ? 'paid' : 'cancelled'](sheet)
    } else if (happening === 'the school hears of a payment') confirm()
    else if (happening === 'a minute passes') await wait(MINUTE)
    else if (happening === 'the phone restarts the app') {
      reLaunch({ route: '/home' })
      // The restart loses the open sheets, so none of them can answer any more. Their payments can
      // be completed only by way of the school.
      waiting.length = 0
      payment = openPage()
      void awaitSchool()
    } else {
      // Each of these happenings sets both values: a slow list is up again, one that goes down is
      // no longer slow, and "comes back" resets both.
      isListDown = happening.endsWith('down')
      listDelay = happening.endsWith('slow') ? 3000 : 0
    }
    await soon()
    for (const { row, isKnown } of sheets)
      if (isKnown && row.state === '0') expect(isBeingConfirmed(row), 'forgets a payment').toBe(true)
    const told = toasts.filter((toast) => toast === '您已购买成功').length
    // Takes the larger number and not the sum, because the page may lead on and a toast may appear
    // for the same purchase.
    expect(Math.max(next.mock.calls.length, told), 'says "paid" of an unpaid order').toBeLessThanOrEqual(
      paid(),
    )
  }

  isListDown = false
  listDelay = 0
  // With a working list and this much time, each payment has to end, even if the school never
  // hears of it.
  await wait(70 * MINUTE)
  // Those that were cancelled are removed with the next payment.
  const left = getStored('payments', []).filter(
    ({ owner, state }) => owner.startsWith(`${learner.value} `) && state !== 'cancelled',
  )
  expect(left, 'a payment never ends').toEqual([])
  expect(payment.isPaying.value, 'the button spins for ever').toBe(false)
}

// Orders don't name their tickets. If the list fails while both kinds are ordered, nobody can tell which one was paid.
test.each([
  ['with a list of orders that fails', 'child'],
  ['for two kinds of tickets', 'list'],
])('whatever happens %s, nobody pays twice unasked, and each payment ends', async (_, without) => {
  // The first run drops the child tickets, so the list may fail. The second drops everything that
  // happens to the list, so both kinds can be bought.
  const possible = happenings.filter((happening) => !happening.includes(without))
  // Plays 200 random stories of up to 12 happenings. If one fails, fast-check looks for a shorter
  // one that fails too, which works because `play` starts with `begin` and depends on no earlier
  // story.
  await assert(asyncProperty(array(constantFrom(...possible), { maxLength: 12 }), play), {
    numRuns: 200,
  })
})
