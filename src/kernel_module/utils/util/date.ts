/** Date calculations. Import them from here: re-exporting them in `index.ts` would add dayjs to the first screen. */
import dayjs, { type Dayjs } from 'dayjs'
import utc from 'dayjs/plugin/utc'
import { formatDay, schoolClock, type DateValue } from './schoolTime'

dayjs.extend(utc)

/** Parses a date in the schools' time zone. The result is in UTC mode, so no daylight saving time can shift it. */
export function parseDate(value: DateValue): Dayjs | undefined {
  const clock = schoolClock(value)
  return clock && dayjs.utc(clock)
}

/** The current time at the school, to compare with times from the backend. */
export const schoolNow = (): Dayjs => dayjs.utc(schoolClock(Date.now()))

/** The day `days` calendar days before the date; after it, if `days` is negative. */
export function getBeforeDate(date: DateValue, days: number): string {
  return formatDay(parseDate(date)?.subtract(days, 'day'))
}

/** All calendar days from start to end, both included. */
export function getAllDate(start: string, end: string): string[] {
  const [first, last] = [parseDate(start), parseDate(end)]
  if (!first || !last) return []
  return Array.from({ length: last.diff(first, 'day') + 1 }, (_, at) => formatDay(first.add(at, 'day')))
}

/** 周二; without a date, today's weekday. */
export function getWeek(date?: string | null): string {
  const day = date ? parseDate(date) : schoolNow()
  return day ? `周${'日一二三四五六'[day.day()]}` : ''
}

/** The number of days in a month (1 to 12). */
export function getLastDay(year: number, month: number): number {
  return new Date(year, month, 0).getDate()
}

/** Whole days between two dates, in either order. */
export function datedifference(a: string, b: string): number {
  const [from, to] = [parseDate(a), parseDate(b)]
  return from && to ? Math.abs(from.diff(to, 'day')) : NaN
}
