/** Parses and formats dates. Part of the first screen, so date calculations are in `date.ts`. */
import type { Dayjs } from 'dayjs'

export type DateValue = Date | Dayjs | number | string | null | undefined

/** in milliseconds; the backend writes times in the schools' time zone (UTC+8), wherever the phone is */
const SCHOOL_ZONE = 8 * 60 * 60 * 1000

const WRITTEN =
  /^(\d{4})[-/.]?(\d{1,2})?[-/.]?(\d{1,2})?[T\s]*(\d{1,2})?:?(\d{1,2})?:?(\d{1,2})?(?:[.:]\d+)?$/
const ZONED = /:.*(Z|[+-]\d{2}:?\d{2})$/

/** The schools' local time, as milliseconds since 1970 as if it were UTC. */
function clockTime(value: DateValue): number {
  if (value === null || value === undefined || value === '') return NaN
  if (typeof value === 'string' && !ZONED.test(value)) {
    const [, year, month = 1, day = 1, ...time] = WRITTEN.exec(value) ?? []
    const [hour = 0, minute = 0, second = 0] = time
    return year ? Date.UTC(+year, +month - 1, +day, +hour, +minute, +second) : NaN
  }
  // Results of `date.ts` are in the schools' time zone already.
  if (typeof value === 'object' && !(value instanceof Date) && value.isUTC()) return value.valueOf()
  return new Date(value.valueOf()).getTime() + SCHOOL_ZONE
}

/** A date whose UTC fields are the schools' local time; `undefined` if the value is missing or invalid. */
export function schoolClock(value: DateValue): Date | undefined {
  const clock = new Date(clockTime(value))
  return Number.isNaN(clock.getTime()) ? undefined : clock
}

/** Real milliseconds since 1970, to compare with `Date.now()`. */
export const instantOf = (value: DateValue): number => clockTime(value) - SCHOOL_ZONE

/** Formats a date with YYYY, MM, DD, HH, mm and ss (M, D, H: without leading zero). Returns '' for an invalid date. */
export function formatBy(value: DateValue, pattern: string): string {
  const clock = schoolClock(value)
  if (!clock) return ''
  const [YYYY, MM, DD, HH, mm, ss] = clock.toISOString().split(/\D/)
  const [M, D, H] = [MM, DD, HH].map((part) => String(Number(part)))
  const parts: Record<string, string | undefined> = { YYYY, MM, DD, HH, mm, ss, M, D, H }
  return pattern.replace(/YYYY|MM?|DD?|HH?|mm|ss/g, (token) => parts[token]!)
}

const dayPattern = (separator?: string) => ['YYYY', 'MM', 'DD'].join(separator || '-')

/** 2024-03-05 09:07:03 */
export const formatTime = (date: DateValue) => formatBy(date, 'YYYY-MM-DD HH:mm:ss')
/** 2024-03 */
export const formatDate = (date: DateValue) => formatBy(date, 'YYYY-MM')
/** 2024-03-05 */
export const formatDay = (date: DateValue, separator?: string) => formatBy(date, dayPattern(separator))
/** The current day at the school, 2024-03-05. */
export const today = (separator?: string) => formatDay(Date.now(), separator)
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
