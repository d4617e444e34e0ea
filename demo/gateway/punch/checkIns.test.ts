/*
 * Sets the clock to half past five, before the made-up check-ins of the day begin at six, to prove
 * that their times are held back to now.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { School } from '../../school/school'
import { now, today } from '../../school/time'
import { checkInsIn } from './checkIns'

afterEach(() => void vi.useRealTimers())

test('early in the morning, others have checked in today, but not later than now', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-09T05:30:00') })
  const [newest] = checkInsIn(new School().orgs[0])
  expect(newest.createTime >= today()).toBe(true)
  expect(newest.createTime <= now()).toBe(true)
})
