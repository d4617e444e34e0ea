// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { PAGE } from '@/phone/pages'
import { createHooks } from '@/phone/pages/hooks'
import { useDwell } from './dwell'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('reports the time since the last report, and restarts with each load', () => {
  const hooks = createHooks()
  const report = vi.fn()
  let dwell!: ReturnType<typeof useDwell>
  const setup = () => void (dwell = useDwell(report))
  // The page hooks need a component that is given a page record, so the test can run `hide`,
  // `show` and `unload` by hand.
  mount({ setup, render: () => null }, { global: { provide: { [PAGE as symbol]: { hooks } } } })
  // Empties the list as it reads it: each check sees the reports since the previous one.
  const told = () => report.mock.calls.splice(0).map(([duration]) => duration)

  dwell.begin()
  vi.advanceTimersByTime(100_000)
  dwell.begin()
  vi.advanceTimersByTime(400_000)
  hooks.run('hide')
  // The second `begin` discards the first 100 s; the other 400 s are 180 + 180 + 40.
  expect(told()).toEqual(['180', '180', '40'])

  // The user returns to the page, which doesn't load again.
  hooks.run('show')
  vi.advanceTimersByTime(500_000)
  expect([told(), dwell.isRunning()]).toEqual([[], false])
  hooks.run('unload')
  // Counted from the report at `hide`, as `show` doesn't reset the start.
  expect(told()).toEqual(['500'])
})
