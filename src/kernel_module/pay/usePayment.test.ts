// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { CANCELLED, pay as payAtPhone } from '@/phone/payment'
import { screen } from '@/phone/screen'
import { NotHere } from '@/phone/shell'
import { getAction, postJson } from '../api/api'
import { $store } from '../store'
import { endSession } from '../store/sessionEnd'
import type { Order } from '../api/common'
import { Failure } from '../tools/failure'
import { awaitSchool, isBeingConfirmed } from './latePayments'
import { usePayment } from './usePayment'

vi.mock('@/phone/payment', async (original) => ({ ...(await original<object>()), pay: vi.fn() }))
vi.mock('@/phone/pages', async (original) => ({
  ...(await original<object>()),
  usePageRecord: () => ({ route: 'order', options: { id: '7' } }),
}))
vi.mock('../tools/pages/inSight', () => ({ usePageInSight: () => ref(true) }))
vi.mock('../api/api', () => ({
  getAction: vi.fn(),
  postJson: vi.fn(),
  underOverlay: (call: unknown) => call,
}))
vi.mock('../tools/calls/session', async (original) => ({
  ...(await original<object>()),
  currentUser: () => ({ id: String(learner.value) }),
}))
vi.mock('../store', () => ({ $store: { user: { userInfo: {}, modifyWeixinUserInfo: vi.fn() } } }))

const askOpenId = vi.mocked($store.user.modifyWeixinUserInfo)
const order = { productId: '7' }
/** A new one for each test, because the phone remembers their payments. */
const learner = ref(0)
/** The learner's orders at the backend. */
let orders: { id: string; productId: string; state: string }[]
const completeOrder = () => void orders.unshift({ id: String(orders.length + 1), productId: '7', state: '6' })
const noAnswer = () => new Failure('unanswered')

beforeEach(() => {
  vi.resetAllMocks()
  endSession()
  learner.value += 1
  screen.toast = undefined
  screen.modals = []
  // The learner has bought the same product before.
  orders = [{ id: '1', productId: '7', state: '1' }]
  vi.mocked(getAction).mockImplementation(async () => ({ records: [...orders] }) as never)
  vi.mocked(postJson).mockResolvedValue({ orderId: '2' })
  vi.mocked(payAtPhone).mockResolvedValue({})
})

/** Orders on a newly opened page. Resolves with whether the learner then has it. */
async function buy(product: Order = order, way: 'pay' | 'activate' = 'pay') {
  const payment = usePayment()
  await payment[way](product)
  return payment.isPaid.value
}

test('two taps create one order', async () => {
  const next = vi.fn()
  const { pay, isPaying } = usePayment({ next })
  const taps = [pay(order), pay(order)]
  expect(isPaying.value).toBe(true)
  await Promise.all(taps)
  expect(postJson).toHaveBeenCalledTimes(1)
  expect(next).toHaveBeenCalledTimes(1)
})

test.each([
  ['WeChat refuses the login', () => askOpenId.mockRejectedValueOnce(new Failure('refused', '微信授权失败'))],
  [
    'the order is refused',
    () => vi.mocked(postJson).mockRejectedValueOnce(new Failure('refused', '商品已下架')),
  ],
  ['the order gets no response', () => vi.mocked(postJson).mockRejectedValueOnce(noAnswer())],
  ["the order's response is empty", () => vi.mocked(postJson).mockResolvedValueOnce(null)],
  ['the learner cancels', () => vi.mocked(payAtPhone).mockRejectedValueOnce({ code: CANCELLED })],
])('if %s, nothing is paid, and the next tap tries again', async (_, fail) => {
  fail()
  expect(await buy()).toBe(false)
  expect(await buy()).toBe(true)
})

test("if the app can't pay, it only orders free products", async () => {
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true, PluginHeaders: [] })
  expect(await buy()).toBe(false)
  expect(screen.toast?.title).toBe('本应用暂不能付款，请联系您的机构')
  expect(postJson).not.toHaveBeenCalled()

  vi.mocked(postJson).mockImplementationOnce(async () => completeOrder())
  expect(await buy(order, 'activate')).toBe(true)
  vi.unstubAllGlobals()
})

test("if the device can't pay, the toast that says so stays", async () => {
  vi.mocked(payAtPhone).mockRejectedValueOnce(new NotHere())
  expect(await buy()).toBe(false)
  expect(screen.toast).toBeUndefined()
})

/** Opens the payment sheet, but the phone doesn't hear what becomes of it. */
async function payWithoutResult() {
  vi.mocked(payAtPhone).mockRejectedValueOnce(new Error('offline'))
  vi.useFakeTimers()
  const paid = buy()
  await vi.advanceTimersByTimeAsync(6000)
  vi.useRealTimers()
  expect(await paid).toBe(false)
  expect(screen.toast?.title).toMatch('还没有看到结果')
}

/** Answers the question whether to pay again. */
async function decide(confirm: boolean) {
  await vi.waitFor(() => expect(screen.modals).toHaveLength(1))
  screen.modals[0].answer({ confirm, cancel: !confirm })
}

test('after a payment without a result, the learner decides whether to pay again', async () => {
  await payWithoutResult()
  vi.mocked(payAtPhone).mockRejectedValue(new Error('offline'))
  for (const isSure of [false, true]) {
    const paid = buy()
    await decide(isSure)
    expect(await paid).toBe(false)
    expect(payAtPhone).toHaveBeenCalledTimes(isSure ? 2 : 1)
  }
})

test("a second tap doesn't pay again if the first payment has arrived by then", async () => {
  await payWithoutResult()
  const { pay, isPaid } = usePayment()
  completeOrder()
  await pay(order)
  expect(isPaid.value).toBe(true)
  expect(payAtPhone).toHaveBeenCalledTimes(1)
  expect(screen.toast?.title).toBe('您已购买成功')
})

test.each([
  ['the phone closes the app during it', () => new Promise<never>(() => {})],
  ['its result is lost', () => Promise.reject(new Error('offline'))],
])('the page shows a payment that the school hears of late, although %s', async (_, end) => {
  vi.useFakeTimers()
  vi.mocked(payAtPhone).mockImplementationOnce(end)
  void buy()
  await vi.advanceTimersByTimeAsync(3000)
  const { isPaid, isPaying } = usePayment()
  void awaitSchool()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(isPaid.value).toBe(false)
  completeOrder()
  await vi.advanceTimersByTimeAsync(60_000)
  vi.useRealTimers()
  expect(isPaid.value).toBe(true)
  expect(isPaying.value, 'the button is free again').toBe(false)
})

test("a product isn't ordered again while the school hasn't confirmed its payment", async () => {
  orders.unshift({ id: '2', productId: '7', state: '0' })
  expect(await buy()).toBe(true)
  expect(await buy()).toBe(false)
  expect(screen.toast?.title).toMatch('已收到付款')
  vi.mocked(getAction).mockRejectedValue(new Failure('refused'))
  expect(await buy(), 'while the orders are down').toBe(false)
  expect(postJson).toHaveBeenCalledTimes(1)

  vi.mocked(getAction).mockImplementation(async () => ({ records: [...orders] }) as never)
  orders[0].state = '6'
  expect(await buy(), 'one more').toBe(true)
})

test('of two tickets, neither is sold again until the school has both', async () => {
  const [adult, child] = ['adult', 'child'].map((ticketId) => ({ ...order, ticketId }))
  expect(await buy(adult)).toBe(true)
  expect(await buy(child)).toBe(true)
  completeOrder()
  expect(await buy(adult)).toBe(false)
  completeOrder()
  void awaitSchool()
  await vi.waitFor(() => expect([adult, child].some(isBeingConfirmed)).toBe(false))
  expect(await buy(adult)).toBe(true)
})

test.each([
  ['is free is activated without a payment', '6', 0],
  ['has a price must be paid, even if a link calls it free', '0', 1],
])('a product that %s', async (_, state, payments) => {
  orders.unshift({ id: '2', productId: '7', state })
  expect(await buy(order, 'activate')).toBe(true)
  expect(payAtPhone).toHaveBeenCalledTimes(payments)
})

test.each([
  ['was refused', new Failure('refused', '商品已下架'), 'pay'],
  ['got no response', noAnswer(), 'activate'],
] as const)("a free order that %s doesn't count as a payment", async (_, failure, next) => {
  vi.mocked(postJson).mockRejectedValueOnce(failure)
  vi.useFakeTimers()
  const ordered = buy(order, 'activate')
  await vi.advanceTimersByTimeAsync(6000)
  vi.useRealTimers()
  expect(await ordered).toBe(false)
  expect(await buy(order, next)).toBe(true)
})

test('after signing out and in again, a payment still counts, but not for another learner', async () => {
  orders.unshift({ id: '2', productId: '7', state: '0' })
  expect(await buy()).toBe(true)
  endSession()
  learner.value += 1
  expect(isBeingConfirmed(order)).toBe(false)
  endSession()
  learner.value -= 1
  expect(await buy()).toBe(false)
  expect(screen.toast?.title).toMatch('已收到付款')
})

test.each([
  ['the orders are down', () => vi.mocked(getAction).mockRejectedValue(new Failure('refused'))],
  [
    'the learner cancels a second one',
    async () => {
      vi.mocked(payAtPhone).mockRejectedValueOnce({ code: CANCELLED })
      const second = buy()
      await decide(true)
      await second
    },
  ],
  ['the learner buys another ticket', async () => void (await buy({ ...order, ticketId: 'child' }))],
])('a payment without a result is asked about again although %s', async (_, happen) => {
  await payWithoutResult()
  await happen()
  const payments = vi.mocked(payAtPhone).mock.calls.length
  const again = buy()
  await decide(false)
  expect(await again).toBe(false)
  expect(payAtPhone).toHaveBeenCalledTimes(payments)
})

test("another ticket's order doesn't prove a payment without a result", async () => {
  const child = { ...order, ticketId: 'child' }
  const { isPaid } = usePayment()
  expect(await buy(child)).toBe(true)
  await payWithoutResult()
  completeOrder()
  vi.useFakeTimers()
  void awaitSchool()
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  expect(isBeingConfirmed(child)).toBe(false)
  expect(isPaid.value).toBe(false)
})
