/*
 * Pins down the week arithmetic with fixed days, so that the results don't depend on when the
 * tests run.
 */
import { expect, it } from 'vitest'
import { parseDate } from '@/kernel_module/utils/util/date'
import { weekFrom, weekRange } from './week'

// 10 March 2024 is a Sunday, so nothing is subtracted and the week starts that day. The last row
// crosses into a new year.
it.each([
  ['2024-03-04', 1, '2024-03-04', '2024-03-10'],
  ['2024-03-09', 1, '2024-03-04', '2024-03-10'],
  ['2024-03-10', 1, '2024-03-10', '2024-03-16'],
  ['2024-03-05', 0, '2024-02-26', '2024-03-03'],
  ['2024-12-31', 2, '2025-01-06', '2025-01-12'],
])('on %s, week %i runs from %s to %s', (now, week, beginDate, endDate) => {
  expect(weekRange(week, parseDate(now))).toEqual({ beginDate, endDate })
})

it.each([
  ['2024-02-26', 0],
  ['2024-03-11', 2],
  ['2024-02-19', 1],
  [undefined, 1],
])('on 2024-03-05, a link to the week of %s opens week %i', (beginDate, week) => {
  expect(weekFrom(beginDate, parseDate('2024-03-05'))).toBe(week)
})
