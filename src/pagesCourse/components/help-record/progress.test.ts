/*
 * Checks the missing amount and the percentage, also for text input, an exceeded target and a
 * target of zero.
 */
import { expect, it } from 'vitest'
import { missingTo, shareOf } from './progress'

// 10 with 9.999 leaves 0.001, which is cut to 0 although the share is still below 100.
it.each([
  // target, complete, missing, percentage
  [16.9, 0.5, 16.4, 2.96],
  ['199', '66.35', 132.65, 33.34],
  [10, 9.999, 0, 99.99],
  [3, 5, 0, 100],
  [0, 0, 0, 0],
])('%s with %s reached leaves %s missing', (target, complete, missing, share) => {
  expect(missingTo({ target, complete })).toBe(missing)
  expect(shareOf({ target, complete })).toBeCloseTo(share, 2)
})
