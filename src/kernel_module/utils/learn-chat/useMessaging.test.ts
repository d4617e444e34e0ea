// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { bus } from '@/phone/bus'
import { onHide, onShow } from '@/phone/pages'
import { $store } from '../../store'
import { useMessaging } from './useMessaging'

vi.mock('@/phone/pages')

const begin = vi.fn()
const signIn = vi.fn()
let scope: EffectScope
let enter: ReturnType<typeof useMessaging>

const SECOND = 1000
const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * SECOND)
const tries = () => signIn.mock.calls.length
/** Triggers `onHide` or `onShow`. */
const turn = (way: typeof onHide) => vi.mocked(way).mock.lastCall![0]()

beforeEach(() => {
  vi.useFakeTimers()
  // Also forgets the handlers of earlier tests, so `turn` finds those that `useMessaging`
  // registers below. `signIn` must get its rejection after this reset.
  vi.resetAllMocks()
  setActivePinia(createPinia())
  signIn.mockRejectedValue(new Error('no line'))
  scope = effectScope()
  enter = scope.run(() => useMessaging(begin, signIn))!
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

test('retries at growing intervals while the page is visible', async () => {
  await enter()
  await wait(60)
  // Tries fall at 0, 3, 9, 21 and 51 seconds, so this is 5. The next pause is 60 seconds, which
  // leaves a single try, at 111, for the following minute.
  const first = tries()
  expect(first).toBeGreaterThan(3)
  await wait(60)
  expect(tries() - first).toBeLessThan(first - 1)

  turn(onHide)
  const before = tries()
  await wait(600)
  expect(tries()).toBe(before)
  turn(onShow)
  expect(tries()).toBe(before + 1)

  // Lets the failed try settle and start its timer, so that stopping the scope has a pending retry
  // to cancel.
  await wait(0)
  scope.stop()
  await wait(600)
  expect(tries()).toBe(before + 1)
})

test('after a login on another phone, only a tap signs in again', async () => {
  // `enter` leaves the call of `begin` to this event after a new login.
  signIn.mockImplementation(async () => {
    $store.user.SET_IM_LOGIN(true)
    bus.emit('SDK_READY')
  })
  await enter()
  // The login left `failures` at 0 and no timer, so neither time nor `online` leads to a try.
  $store.user.SET_IM_LOGIN(false)
  await wait(600)
  window.dispatchEvent(new Event('online'))
  expect([tries(), begin.mock.calls.length]).toEqual([1, 1])
  await enter()
  expect([tries(), begin.mock.calls.length]).toEqual([2, 2])
})
