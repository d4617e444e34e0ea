/*
 * Checks the calendar's date arithmetic against days worked out by hand: month grids, single
 * weeks, month steps, lunar names and picked ranges. Inputs and results are plain day strings, so
 * the expectations hold in whatever time zone the tests run. The grid tests flatten the weeks into
 * one list of days, and `ends` reduces a list to its first and last day.
 */
import { describe, expect, it } from 'vitest'
import { extendRange, getDate, getLunar, getWeek, getWeeks, type DayRange } from './engine'

const ends = (days: { fullDate: string }[]) => [days[0].fullDate, days.at(-1)!.fullDate]

describe('getWeeks', () => {
  it.each([
    // month, first day of the week, first and last day shown, weeks
    ['2024-05', 0, '2024-04-28', '2024-06-01', 5],
    ['2024-05', 1, '2024-04-29', '2024-06-02', 5],
    ['2015-02', 0, '2015-02-01', '2015-02-28', 4],
    ['2024-09', 1, '2024-08-26', '2024-10-06', 6],
    ['2023-12', 0, '2023-11-26', '2024-01-06', 6],
  ] as const)('%s, weeks from day %i', (month, firstDay, first, last, count) => {
    // May 2024 begins on a Wednesday, so a grid from Sunday goes back 3 days to 28 April. From
    // there to 31 May it's 34 days, which round up to 5 weeks.
    const weeks = getWeeks(month, { firstDay })
    expect(ends(weeks.flat())).toEqual([first, last])
    expect(weeks).toHaveLength(count)
    // Day 0 of a month is the last day of the one before. `Date` counts months from 0, so "05"
    // means June here, and its day 0 is 31 May.
    expect(weeks.flat().filter(({ isOutside }) => !isOutside)).toHaveLength(
      new Date(+month.slice(0, 4), +month.slice(5), 0).getDate(),
    )
  })

  it('disables days out of bounds and keeps the first mark of a day', () => {
    const days = getWeeks('2024-05', {
      startDate: '2024-05-03',
      endDate: '2024-05-20',
      marks: [
        { date: '2024-05-07', info: 'first' },
        { date: '2024-05-07', info: 'second' },
      ],
    }).flat()
    // Both bounds belong to the range: the 3rd and the 20th themselves can still be chosen.
    const open = days.filter(({ disable }) => !disable)
    expect(ends(open)).toEqual(['2024-05-03', '2024-05-20'])
    expect(days.filter(({ mark }) => mark).map(({ fullDate, mark }) => [fullDate, mark!.info])).toEqual([
      ['2024-05-07', 'first'],
    ])
  })
})

it.each([
  ['2024-05-01', '2024-04-29', '2024-05-05'],
  ['2024-12-31', '2024-12-30', '2025-01-05'],
  ['2024-06-02', '2024-05-27', '2024-06-02'],
])('the week of %s, starting on Monday', (day, first, last) => {
  // 2 June 2024 is a Sunday, which ends a week from Monday: (0 - 1 + 7) % 7 = 6 days back to 27
  // May.
  expect(ends(getWeek(day, { firstDay: 1 }))).toEqual([first, last])
})

it('getDate stays within the month when months differ in length', () => {
  expect(getDate('2024-01-31', 1, 'month')).toBe('2024-02-29')
  expect(getDate('2024-03-31', -1, 'month')).toBe('2024-02-29')
})

it.each([
  ['2024-02-10', '正月', '初一', '正月'],
  ['2024-02-09', '腊月', '三十', '三十'],
  ['2025-08-12', '闰六月', '十九', '十九'],
  ['2024-09-17', '八月', '十五', '十五'],
  ['2024-09-22', '八月', '二十', '二十'],
  ['2024-09-23', '八月', '廿一', '廿一'],
])('%s in the lunar calendar', (day, month, name, text) => {
  // `text` differs from `day` only on the first of a lunar month, where it names the month.
  expect(getLunar(day)).toEqual({ month, day: name, text })
})

it('a range opens with one pick, closes in either direction, and starts over', () => {
  const none: DayRange = { before: '', after: '', data: [] }
  const opened = extendRange(none, '2024-05-03')
  const closed = extendRange(opened, '2024-05-01')
  expect(closed).toEqual({
    before: '2024-05-01',
    after: '2024-05-03',
    data: ['2024-05-01', '2024-05-02', '2024-05-03'],
  })
  // A range with both ends set is finished, so the next pick drops it, even its `data`.
  expect(extendRange(closed, '2024-05-09')).toEqual({ before: '2024-05-09', after: '', data: [] })
})
