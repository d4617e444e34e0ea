/** For whoever reckons with dates. Imported from here: `index.ts` would bring dayjs into the first screen. */
import dayjs, { type Dayjs } from 'dayjs'
import utc from 'dayjs/plugin/utc'
import { formatDay, schoolClock, type DateValue } from './schoolTime'

dayjs.extend(utc)

/** Reads a date value by the schools' clock. Such a date has no zone, and no hour that is left out in spring. */
export function parseDate(value: DateValue): Dayjs | undefined {
  const clock = schoolClock(value)
  return clock && dayjs.utc(clock)
}

/** What o'clock it is at the school, and which day: what the platform's times are reckoned from. */
export const schoolNow = (): Dayjs => dayjs.utc(schoolClock(Date.now()))

/** The day so many calendar days before the given one; a negative count moves forward. */
export function getBeforeDate(date: DateValue, days: number): string {
  return formatDay(parseDate(date)?.subtract(days, 'day'))
}

/** Every calendar day from start to end, both included. */
export function getAllDate(start: string, end: string): string[] {
  const [first, last] = [parseDate(start), parseDate(end)]
  if (!first || !last) return []
  return Array.from({ length: last.diff(first, 'day') + 1 }, (_, at) => formatDay(first.add(at, 'day')))
}

/** 周二; today's weekday without a date. */
export function getWeek(date?: string | null): string {
  const day = date ? parseDate(date) : schoolNow()
  return day ? `周${'日一二三四五六'[day.day()]}` : ''
}

/** How many days the month (1 to 12) has. */
export function getLastDay(year: number, month: number): number {
  return new Date(year, month, 0).getDate()
}

/** Whole days between two dates, whichever comes first. */
export function datedifference(a: string, b: string): number {
  const [from, to] = [parseDate(a), parseDate(b)]
  return from && to ? Math.abs(from.diff(to, 'day')) : NaN
}
