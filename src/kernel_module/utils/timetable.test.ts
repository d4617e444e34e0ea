/*
 * Checks that lessons are grouped by class and that each gets its display texts.
 */
import { expect, it } from 'vitest'
import { groupByClass } from './timetable'

it('groups lessons by class and formats their times', () => {
  const lesson = (classesId: string, scheduleName: string, more = {}) => ({
    classesId,
    classesName: classesId,
    scheduleName,
    ...more,
  })
  // B1 stands between A1 and A2, so grouping must work for lessons that aren't adjacent.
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
  // Without a start time the texts are empty; `getWeek` alone would return today's weekday.
  expect(groups[1].list[0]).toMatchObject({ date: '', time: '', day: '' })
})
