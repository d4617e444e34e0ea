// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { PAGE, type OpenPage } from '@/phone/pages'
import { createHooks } from '@/phone/pages/hooks'
import { getStored, setStorage } from '@/phone/storage'
import { $ajax } from '../calls/ajax'
import { Failure } from '../failure'
import { usePage } from './page'
import { provideSession, type Session } from '../calls/session'

const get = vi.spyOn($ajax, 'get').mockResolvedValue(null)
const report = vi.spyOn($ajax, 'postJson').mockResolvedValue(null)
provideSession({ userInfo: {} } as Session)

const SECOND = 1000

/** Opens a page as the page stack does. */
async function open(
  { route = '/pages/a', options = {} }: Partial<OpenPage> = {},
  rules: Parameters<typeof usePage>[0] = {},
) {
  const hooks = createHooks()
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
  vi.clearAllMocks()
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] })
})
afterEach(() => void vi.useRealTimers())

it('loads all its parts at first, on a reload, and on pull-to-refresh', async () => {
  const list = {
    refresh: vi.fn().mockRejectedValueOnce(new Failure('unanswered')).mockResolvedValue(undefined),
  }
  const step = vi.fn()
  const hooks = await open({}, { loads: [list, step] })
  await hooks.runAll('reload')
  await hooks.runAll('pullDown')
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
  hooks.run('unload')
  // The first report loads the reporting chunk.
  await vi.waitFor(() => expect(report).toHaveBeenCalledTimes(3), 10_000)
  const stay = (duration: string) => ({ event: 'mp_duration', urlpath: '/pages/a', duration })
  const reported = report.mock.calls.map(([{ data }]) => data)
  expect(reported).toMatchObject([stay('180'), stay('180'), stay('40')])
})

it('marks the message it was opened from as read', async () => {
  await open({ options: { messageId: '7' } })
  expect(get).not.toHaveBeenCalled()
  await open({ options: { messageId: '7', p: '1' } })
  expect(get).toHaveBeenCalledOnce()
  expect(get.mock.calls[0][0]).toMatchObject({ url: '/b/classes/message/read', data: { messageId: '7' } })
})

it('stores the first visit of pages that are listed for it', async () => {
  const route = $mRoutesConfig.JOBDETAIL
  await open({ route })
  await open({ route })
  await open()
  expect(getStored('visitPages', [])).toEqual([route])
})

it('reloads when a lesson begins while it is visible, and when it shows again', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-01T19:20:00+08:00') })
  const lessons = ref<string[]>([])
  const ask = vi.fn(async () => void (lessons.value = ['2026-03-01 19:30:00', '2026-03-01 21:00:00']))
  const hooks = await open({}, { loads: ask, changesAt: () => lessons.value })
  await vi.advanceTimersByTimeAsync(9 * 60 * SECOND)
  expect(ask).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(2 * 60 * SECOND)
  expect(ask).toHaveBeenCalledTimes(2)
  hooks.run('hide')
  await vi.advanceTimersByTimeAsync(120 * 60 * SECOND)
  expect(ask).toHaveBeenCalledTimes(2)
  hooks.run('show')
  await vi.advanceTimersByTimeAsync(0)
  expect(ask).toHaveBeenCalledTimes(3)
})

it("reloads when it shows again on another day, in the school's time zone", async () => {
  vi.setSystemTime('2026-03-01T23:50:00+08:00')
  const step = vi.fn()
  const hooks = await open({}, { loads: step })
  hooks.run('hide')
  hooks.run('show')
  expect(step).toHaveBeenCalledOnce()
  hooks.run('hide')
  vi.setSystemTime('2026-03-02T00:10:00+08:00')
  hooks.run('show')
  expect(step).toHaveBeenCalledTimes(2)
})
