// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { instantOf } from '@/kernel_module/utils/util'
import { PAGE, type OpenPage } from '@/phone/pages'
import { createHooks } from '@/phone/pages/hooks'
import { getStored, setStorage } from '@/phone/storage'
import { $ajax } from '../calls/ajax'
import { Failure } from '../failure'
import { usePage } from './page'
import { provideSession, type Session } from '../calls/session'

/**
 * Both spies answer with null, so no request goes out, and their calls show what the page asked
 * for and reported.
 */
const get = vi.spyOn($ajax, 'get').mockResolvedValue(null)
const report = vi.spyOn($ajax, 'postJson').mockResolvedValue(null)
provideSession({ userInfo: {} } as Session)

const SECOND = 1000
const MINUTE = 60 * SECOND

/** Opens a page as the page stack does. */
async function open(
  { route = '/pages/a', options = {} }: Partial<OpenPage> = {},
  rules: Parameters<typeof usePage>[0] = {},
) {
  const hooks = createHooks()
  // A page record holds its route without the leading slash, while reports and the list of visits
  // have it.
  const page = { route: route.slice(1), options, hooks } as Partial<OpenPage>
  const setup = () => usePage(rules)
  mount({ setup, render: () => null }, { global: { provide: { [PAGE as symbol]: page } } })
  hooks.run('show')
  hooks.run('ready')
  await flushPromises()
  return hooks
}

beforeEach(() => {
  localStorage.clear()
  setStorage('agreement', '1')
  setActivePinia(createPinia())
  // Forgets the recorded calls but keeps the answers set above.
  vi.clearAllMocks()
  // Timers that aren't listed stay real, so `open` can await `flushPromises` without the clock
  // being moved.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] })
})
afterEach(() => void vi.useRealTimers())

it('loads all its parts at first, on a reload, and on pull-to-refresh', async () => {
  // The first refresh fails, which must not keep `step` or the later reloads from running.
  const list = {
    refresh: vi.fn().mockRejectedValueOnce(new Failure('unanswered')).mockResolvedValue(undefined),
  }
  const step = vi.fn()
  const hooks = await open({}, { loads: [list, step] })
  await hooks.runAll('reload')
  await hooks.runAll('pullDown')
  // Pull-to-refresh alone asks for a start from the top.
  expect(list.refresh.mock.calls).toEqual([[undefined], [undefined], [{ fromTop: true }]])
  expect(step).toHaveBeenCalledTimes(3)
})

it("doesn't reload with `once`", async () => {
  const step = vi.fn()
  const hooks = await open({}, { loads: step, once: true })
  await hooks.runAll('reload')
  expect(step).toHaveBeenCalledOnce()
})

it('reports how long it was visible, without the time it was covered', async () => {
  const hooks = await open()
  vi.advanceTimersByTime(400 * SECOND)
  hooks.run('hide')
  vi.advanceTimersByTime(1000 * SECOND)
  // The page was already covered, so leaving it adds no fourth report: 400 s make 180 + 180 + 40,
  // and the 1000 s after that don't count.
  hooks.run('unload')
  // The first report loads the reporting chunk.
  await vi.waitFor(() => expect(report).toHaveBeenCalledTimes(3), 10_000)
  const stay = (duration: string) => ({ event: 'mp_duration', urlpath: '/pages/a', duration })
  const reported = report.mock.calls.map(([{ data }]) => data)
  expect(reported).toMatchObject([stay('180'), stay('180'), stay('40')])
})

it('marks the message it was opened from as read', async () => {
  await open({ options: { messageId: '7' } })
  // A `messageId` without `p` isn't enough to mark anything.
  expect(get).not.toHaveBeenCalled()
  await open({ options: { messageId: '7', p: '1' } })
  expect(get).toHaveBeenCalledOnce()
  expect(get.mock.calls[0][0]).toMatchObject({ url: '/b/classes/message/read', data: { messageId: '7' } })
})

it('stores the first visit of pages that are listed for it', async () => {
  const route = $mRoutesConfig.JOBDETAIL
  await open({ route })
  // A repeated visit must not add the route twice, and the next page, `/pages/a`, isn't listed at
  // all.
  await open({ route })
  await open()
  expect(getStored('visitPages', [])).toEqual([route])
})

describe('with a lesson from 19:30 to 21:00', () => {
  const [start, end] = ['2026-03-01 19:30:00', '2026-03-01 21:00:00']

  /** Opens the page at 19:20. `ahead`: how far the phone's clock is ahead of the backend's, in milliseconds. */
  async function openEarly({ ahead = 0, isCancelled = false } = {}) {
    // Replaces the fake timers from `beforeEach`: here `setTimeout` has to be faked too, since the
    // waits before a reload are moved by hand.
    vi.useFakeTimers({ now: instantOf(start) - 10 * MINUTE + ahead })
    const changes = ref<string[]>([])
    const load = vi.fn(async () => {
      // The backend's time, worked out from the phone's clock.
      const now = Date.now() - ahead
      // Returns the next change that the backend hasn't reached: the start at 19:20, the end at
      // 19:31, nothing after 21:00. A cancelled lesson keeps returning its start, as if it never
      // began.
      changes.value = [start, end].filter((time) => isCancelled || now < instantOf(time)).slice(0, 1)
    })
    const hooks = await open({}, { loads: load, changesAt: () => changes.value })
    return { hooks, load, changes }
  }

  it.each([
    ['right', 0],
    ['20 s fast', 20 * SECOND],
    ['4 minutes fast', 4 * MINUTE],
    ['20 s slow', -20 * SECOND],
  ])("reloads when it begins and ends, with a phone's clock that is %s", async (_, ahead) => {
    const { load, changes } = await openEarly({ ahead })
    // A slow phone reaches 19:30 late by its own lag, so 20 s slow gives 80 s. The minute leaves
    // room for the reload, and for repeated ones if a fast phone asked too early.
    const tolerance = Math.max(-ahead, 0) + MINUTE
    await vi.advanceTimersByTimeAsync(10 * MINUTE + tolerance)
    expect(changes.value).toEqual([end])
    // From start to end it is 90 minutes, and the tolerance from the first step still applies.
    await vi.advanceTimersByTimeAsync(90 * MINUTE)
    expect(changes.value).toEqual([])
    const needed = load.mock.calls.length
    // Limits the repeated reloads: with a clock 4 minutes fast, the page asks several times before
    // the backend has the change.
    expect(needed).toBeLessThan(30)
    await vi.advanceTimersByTimeAsync(60 * MINUTE)
    // Once no change is left, another hour brings no further load.
    expect(load).toHaveBeenCalledTimes(needed)
  })

  it('reloads less and less often if it never begins, and not while another page covers this one', async () => {
    const { hooks, load } = await openEarly({ isCancelled: true })
    // It is 19:31 now, so `early` holds the first load and the quick repeats just after the missed
    // start.
    await vi.advanceTimersByTimeAsync(11 * MINUTE)
    const early = load.mock.calls.length
    hooks.run('hide')
    await vi.advanceTimersByTimeAsync(5 * MINUTE)
    expect(load).toHaveBeenCalledTimes(early)
    hooks.run('show')
    // Moves no time, but runs what is already due: showing the page again reloads it at once, and
    // once.
    await vi.advanceTimersByTimeAsync(0)
    expect(load).toHaveBeenCalledTimes(early + 1)
    await vi.advanceTimersByTimeAsync(5 * MINUTE)
    // These five minutes, together with the reload on return, take fewer loads than the first
    // eleven.
    expect(load.mock.calls.length - early).toBeLessThan(early)
    await vi.advanceTimersByTimeAsync(10 * MINUTE)
    // By now it is 19:51, 21 minutes after the start and past the point where a missing change is
    // still awaited, so the next hour must stay quiet.
    load.mockClear()
    await vi.advanceTimersByTimeAsync(60 * MINUTE)
    expect(load).not.toHaveBeenCalled()
  })
})

it("reloads when it shows again on another day, in the school's time zone", async () => {
  // The offset is written out so that the result doesn't depend on the machine's time zone. In
  // UTC, both moments fall on 1 March (15:50 and 16:10), so a day taken from UTC would miss the
  // change.
  vi.setSystemTime('2026-03-01T23:50:00+08:00')
  const step = vi.fn()
  const hooks = await open({}, { loads: step })
  hooks.run('hide')
  hooks.run('show')
  // Coming back on the same day loads nothing new.
  expect(step).toHaveBeenCalledOnce()
  hooks.run('hide')
  vi.setSystemTime('2026-03-02T00:10:00+08:00')
  hooks.run('show')
  expect(step).toHaveBeenCalledTimes(2)
})
