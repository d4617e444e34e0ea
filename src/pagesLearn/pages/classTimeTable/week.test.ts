import dayjs from 'dayjs'
import { expect, it } from 'vitest'
import { groupByClass, weekRange } from './week'

it.each([
  ['2024-03-04', 1, '2024-03-04', '2024-03-10'],
  ['2024-03-09', 1, '2024-03-04', '2024-03-10'],
  ['2024-03-10', 1, '2024-03-10', '2024-03-16'],
  ['2024-03-05', 0, '2024-02-26', '2024-03-03'],
  ['2024-12-31', 2, '2025-01-06', '2025-01-12'],
])('on %s, the week %i runs from %s to %s', (now, week, beginDate, endDate) => {
  expect(weekRange(week, dayjs(now))).toEqual({ beginDate, endDate })
})

it('puts the lessons of a class together and writes their times out', () => {
  const lesson = (classesId: string, scheduleName: string, more = {}) => ({
    classesId,
    classesName: classesId,
    scheduleName,
    ...more,
  })
  const groups = groupByClass([
    lesson('A', 'A1', { scheduleType: 2, startTime: '2024-03-05 09:05:00', endTime: '2024-03-05 10:00:00' }),
    lesson('B', 'B1'),
    lesson('A', 'A2'),
  ])
  expect(
    groups.map(({ classesId, list }) => [classesId, ...list.map(({ scheduleName }) => scheduleName)]),
  ).toEqual([
    ['A', 'A1', 'A2'],
    ['B', 'B1'],
  ])
  expect(groups[0].list[0]).toMatchObject({
    date: '03月05日',
    time: '09:05-10:00',
    day: '周二',
    schuduleName: '双师',
  })
  expect(groups[1].list[0]).toMatchObject({ date: '', time: '', day: '' })
})
