/*
 * Checks when `pay` resolves and when it rejects, with the sheet and the backend request mocked:
 * each test sets the user's answer, and the first also sets the status code. `payment.ts` uses
 * neither mock itself; `pay` reaches them through what `reachWechat` returns.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { CANCELLED } from './errors'
import { request } from './http'
import { pay } from './payment'
import { openSheet } from './sheets/openSheet'

vi.mock('./http', () => ({ request: vi.fn() }))
vi.mock('./sheets/openSheet', () => ({ openSheet: vi.fn() }))

const platformAnswers = (statusCode: number) =>
  vi.mocked(request).mockResolvedValue({ statusCode, data: {}, header: {} })

// Clears the recorded calls, or `not.toHaveBeenCalled` below would count the first test's
// requests.
afterEach(() => vi.clearAllMocks())

test('a payment succeeds only once the backend has been notified', async () => {
  vi.mocked(openSheet).mockResolvedValue(true)
  platformAnswers(200)
  await pay({ notifyUrl: '/paid/7' })
  expect(request).toHaveBeenCalledWith(expect.objectContaining({ url: '/paid/7', method: 'POST' }))
  platformAnswers(500)
  // A failed notification must not look like the user's cancelling.
  await expect(pay({ notifyUrl: '/paid/7' })).rejects.not.toMatchObject({ code: CANCELLED })
})

test.each([false, undefined])('leaving the payment sheet with %s pays nothing', async (answer) => {
  vi.mocked(openSheet).mockResolvedValue(answer)
  await expect(pay({ notifyUrl: '/paid/7' })).rejects.toMatchObject({ code: CANCELLED })
  expect(request).not.toHaveBeenCalled()
})
