import { beforeEach, expect, test, vi } from 'vitest'
import { pay as payAtPhone } from '@/phone/payment'
import { postJson } from '../api/api'
import { $store } from '../store'
import { Failure } from '../tools/failure'
import { usePayment } from './usePayment'

vi.mock('@/phone/payment', () => ({ pay: vi.fn() }))
vi.mock('@/phone/screen', () => ({ showToast: vi.fn() }))
vi.mock('../api/api', () => ({ postJson: vi.fn(), underOverlay: (call: unknown) => call }))
vi.mock('../store', () => ({ $store: { user: { userInfo: {}, modifyWeixinUserInfo: vi.fn() } } }))

const askOpenId = vi.mocked($store.user.modifyWeixinUserInfo)

beforeEach(() => {
  vi.resetAllMocks()
  vi.mocked(postJson).mockResolvedValue({ orderId: '1' })
  vi.mocked(payAtPhone).mockResolvedValue({})
})

test('two taps are one order', async () => {
  const { pay, isPaying } = usePayment()
  const taps = [pay({ productId: '7' }), pay({ productId: '7' })]
  expect(isPaying.value).toBe(true)
  expect(await Promise.all(taps)).toEqual([true, false])
  expect(postJson).toHaveBeenCalledTimes(1)
})

test.each([
  ['there is no open id', () => askOpenId.mockRejectedValueOnce(new Failure('refused', '微信授权失败'))],
  [
    'the order is refused',
    () => vi.mocked(postJson).mockRejectedValueOnce(new Failure('refused', '商品已下架')),
  ],
  ['the order has no parameters', () => vi.mocked(postJson).mockResolvedValueOnce(null)],
  ['the learner turns back', () => vi.mocked(payAtPhone).mockRejectedValueOnce(new Error('cancelled'))],
])('where %s nothing is paid, and the next tap tries again', async (_, fail) => {
  const { pay } = usePayment()
  fail()
  expect(await pay({ productId: '7' })).toBe(false)
  expect(await pay({ productId: '7' })).toBe(true)
})

test('what costs nothing opens no payment sheet', async () => {
  expect(await usePayment().activate({ productId: '7', isFree: '0' })).toBe(true)
  expect(payAtPhone).not.toHaveBeenCalled()
})
