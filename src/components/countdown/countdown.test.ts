// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import Countdown from './countdown.vue'

const START = new Date('2024-05-08T07:00:00').getTime()
const MINUTE = 60_000

beforeEach(() => void vi.useFakeTimers({ now: START }))
afterEach(() => void vi.useRealTimers())

/** Renders once at this time: a sleeping phone renders nothing in between. */
async function draw(instant: number) {
  // Moves the clock without firing the timers in between; the 20 ms after it let the pending
  // render run.
  vi.setSystemTime(instant)
  await vi.advanceTimersByTimeAsync(20)
}

it('shows the right time after the phone slept, and emits "finish" once', async () => {
  // 1500 minutes are 25 hours, hence one day and one hour.
  const countdown = mount(Countdown, { props: { end: START + 1500 * MINUTE } })
  expect(countdown.text()).toBe('1天01时00分00秒')
  await draw(START + 1499 * MINUTE)
  // The extra 20 ms leave slightly less than a minute, and the display rounds down to 59 seconds.
  expect(countdown.text()).toBe('00时00分59秒')
  expect(countdown.emitted('finish')).toBeUndefined()
  await draw(START + 1600 * MINUTE)
  // A second render after the end must not emit "finish" again.
  await draw(START + 1601 * MINUTE)
  expect(countdown.text()).toBe('00时00分00秒')
  expect(countdown.emitted('finish')).toHaveLength(1)
})

it('emits nothing for a time in the past, and starts with the next one', async () => {
  const countdown = mount(Countdown, { props: { end: START - MINUTE } })
  await draw(START + MINUTE)
  expect([countdown.text(), countdown.emitted('finish')]).toEqual(['00时00分00秒', undefined])
  // A new `end` restarts the count: at minute 2 of 3, again just under a minute is left.
  await countdown.setProps({ end: START + 3 * MINUTE })
  await draw(START + 2 * MINUTE)
  expect(countdown.text()).toBe('00时00分59秒')
  await draw(START + 3 * MINUTE)
  expect(countdown.emitted('finish')).toHaveLength(1)
})
