/*
 * Checks that `running` gives a slot in progress even next to midnight, where it is cut to fit the
 * day.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { running, stateOfSlot } from './time'

afterEach(() => void vi.useRealTimers())

test.each(['00:00:10', '12:31:00', '23:59:30'])('a lesson is live at %s', (time) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`2026-03-09T${time}`) })
  expect(stateOfSlot(running())).toBe(1)
})
