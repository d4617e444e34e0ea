import dayjs, { type Dayjs } from 'dayjs'
import utc from 'dayjs/plugin/utc'

dayjs.extend(utc)

export type DateValue = Date | Dayjs | number | string | null | undefined

/** The platform writes its times by the schools' clock, eight hours ahead of UTC, wherever the phone is. */
const SCHOOL_ZONE = 8 * 60 * 60 * 1000

/** An instant as the schools' clock shows it. Such a date has no zone, and no hour that is left out in spring. */
const byTheSchool = (instant: number): Dayjs => dayjs.utc(instant + SCHOOL_ZONE)

/** What o'clock it is at the school, and which day: what the platform's times are reckoned from. */
export const schoolNow = (): Dayjs => byTheSchool(Date.now())

const hasZone = (text: string) => /:.*(Z|[+-]\d{2}:?\d{2})$/.test(text)

/**
 * Reads a date value by the schools' clock; nothing when it is absent or no date.
 * Dates written with dots are read like those with dashes: not every browser knows them.
 */
export function parseDate(value: DateValue): Dayjs | undefined {
  if (value === null || value === undefined || value === '') return undefined
  if (dayjs.isDayjs(value) && value.isUTC()) return value
  const isWritten = typeof value === 'string' && !hasZone(value)
  const date = isWritten
    ? dayjs.utc(value.replace(/^(\d{4})\.(\d+)\./, '$1-$2-'))
    : byTheSchool(dayjs(value).valueOf())
  return date.isValid() ? date : undefined
}

/** In ms since 1970, for what counts by the phone's clock. */
export const instantOf = (value: DateValue): number => (parseDate(value)?.valueOf() ?? NaN) - SCHOOL_ZONE

/** The date by a dayjs pattern, the empty text when there is no date to write. */
export function formatBy(value: DateValue, pattern: string): string {
  return parseDate(value)?.format(pattern) ?? ''
}

const dayPattern = (separator?: string) => ['YYYY', 'MM', 'DD'].join(separator || '-')

/** 2024-03-05 09:07:03 */
export const formatTime = (date: DateValue) => formatBy(date, 'YYYY-MM-DD HH:mm:ss')
/** 2024-03 */
export const formatDate = (date: DateValue) => formatBy(date, 'YYYY-MM')
/** 2024-03-05 */
export const formatDay = (date: DateValue, separator?: string) => formatBy(date, dayPattern(separator))
/** 2024-03-05 09:07 */
export const formatDayTime = (date: DateValue, separator?: string) =>
  formatBy(date, `${dayPattern(separator)} HH:mm`)
export const formatFullYearTime = formatDayTime
/** 03-05 09:07 */
export const formatMonth = (date: DateValue) => formatBy(date, 'MM-DD HH:mm')
/** 09:07:03 */
export const formatHHmmss = (date: DateValue) => formatBy(date, 'HH:mm:ss')
/** 09:07 */
export const formatHHmm = (date: DateValue) => formatBy(date, 'HH:mm')
/** 2024年03月05日 */
export const formatChar = (date: DateValue) => formatBy(date, 'YYYY年MM月DD日')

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
