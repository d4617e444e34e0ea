/*
 * Checks the texts made from a lesson's start and end, including empty and unreadable dates and
 * lessons that run past midnight. The functions are pure, so the tests need no setup.
 */
import { expect, it } from 'vitest'
import { dateAndTime, duration, lessonTime } from './lesson'

const times = (startTime: string, endTime: string) => ({ startTime, endTime })

it.each([
  ['2024-05-06 09:00:00', '2024-05-06 10:30:00', '1小时30分钟'],
  ['2024-05-06 09:00:00', '2024-05-06 09:00:45', '45秒'],
  ['2024-05-06 23:00:00', '2024-05-07 01:00:00', '2小时'],
  ['2024-05-06 09:00:00', '2024-05-07 09:05:00', '1天5分钟'],
  ['2024-05-06 09:00:00', '2024-05-06 09:00:00', ''],
  ['', '2024-05-06 09:00:00', ''],
])('a replay from %s to %s lasts "%s"', (startTime, endTime, text) => {
  expect(duration({ startTime, endTime })).toBe(text)
})

// The list shows only the first date, even if the lesson ends a day later.
it('formats the time of a lesson for the list', () => {
  expect(dateAndTime(times('2024-05-06 09:00:00', '2024-05-07 10:30:00'))).toBe('2024.05.06. 09:00-10:30')
  expect(dateAndTime({})).toBe('')
})

// Each row holds the Android text before the iOS one. "soon" can't be parsed, so both platforms
// join the raw texts with "~"; empty times leave just "-".
it.each([
  ['2024-05-06 09:00:00', '2024-05-06 10:30:00', '2024-05-06 09:00-10:30', '05月06日 09:00-10:30'],
  [
    '2024-05-06T09:00:00',
    '2024-05-07 10:00:00',
    '2024-05-06 09:00-05-07 10:00',
    '05月06日 09:00-05月07日 10:00',
  ],
  ['soon', '2024-05-07 10:00:00', 'soon~2024-05-07 10:00:00', 'soon~2024-05-07 10:00:00'],
  ['', '', '-', '-'],
])('formats the time of a lesson from "%s" to "%s" for signing in', (startTime, endTime, android, ios) => {
  expect(lessonTime({ startTime, endTime }, 'android')).toBe(android)
  expect(lessonTime({ startTime, endTime }, 'ios')).toBe(ios)
})
