/**
 * Date arithmetic for all calendars in the app. Days are strings "YYYY-MM-DD": they can be compared as text, and no
 * time zone can shift them.
 */
import dayjs from 'dayjs'
import { inParts, today } from '@/kernel_module/utils/util'

export interface Mark {
  date: string
  info?: unknown
}

export interface LunarDate {
  month: string
  day: string
  /** Text for a day's cell: the month on its first day, otherwise the day. */
  text: string
}

export interface DayRecord {
  fullDate: string
  year: number
  month: number
  date: number
  /** Belongs to the previous or next month. */
  isOutside: boolean
  isToday: boolean
  disable: boolean
  mark?: Mark
  lunar?: LunarDate
}

export interface DayRange {
  before: string
  after: string
  /** Every day from the first to the last. */
  data: string[]
}

/** 0: weeks begin on Sunday, 1: on Monday. */
export type FirstDay = 0 | 1

export interface GridOptions {
  firstDay?: FirstDay
  marks?: readonly Mark[]
  startDate?: string
  endDate?: string
  lunar?: boolean
}

const DAY = 'YYYY-MM-DD'

/** The day `offset` days or months away. The 31st becomes the last day of a shorter month. */
export const getDate = (day: string, offset: number, unit: 'day' | 'month' = 'day'): string =>
  dayjs(day).add(offset, unit).format(DAY)

export const monthOf = (day: string): string => day.slice(0, 7)

export function weekdayNames(firstDay: FirstDay): string[] {
  const names = [...'日一二三四五六']
  return [...names.slice(firstDay), ...names.slice(0, firstDay)]
}

export const isOutOfBounds = (day: string, { startDate, endDate }: GridOptions): boolean =>
  (!!startDate && day < startDate) || (!!endDate && day > endDate)

export const getInfo = (day: string, options: GridOptions = {}): DayRecord =>
  daysFrom(day, 1, monthOf(day), options)[0]

export function getWeek(day: string, options: GridOptions = {}): DayRecord[] {
  return daysFrom(startOfWeek(day, options.firstDay), 7, monthOf(day), options)
}

/** The weeks of a month, completed with days of the neighbouring months. */
export function getWeeks(month: string, options: GridOptions = {}): DayRecord[][] {
  const first = startOfWeek(`${monthOf(month)}-01`, options.firstDay)
  const last = getDate(`${monthOf(month)}-${dayjs(month).daysInMonth()}`, 0)
  const count = Math.ceil((dayjs(last).diff(first, 'day') + 1) / 7)
  const days = daysFrom(first, count * 7, monthOf(month), options)
  return inParts(days, 7)
}

function startOfWeek(day: string, firstDay: FirstDay = 0): string {
  return getDate(day, -((dayjs(day).day() - firstDay + 7) % 7))
}

function daysFrom(first: string, count: number, month: string, options: GridOptions): DayRecord[] {
  return Array.from({ length: count }, (_, at) => {
    const fullDate = getDate(first, at)
    const [year, monthNumber, date] = fullDate.split('-').map(Number)
    return {
      fullDate,
      year,
      month: monthNumber,
      date,
      isOutside: monthOf(fullDate) !== month,
      isToday: fullDate === today(),
      disable: isOutOfBounds(fullDate, options),
      mark: options.marks?.find((mark) => mark.date === fullDate),
      lunar: options.lunar ? getLunar(fullDate) : undefined,
    }
  })
}

/** The first pick opens a range, the second closes it in either direction, the third opens a new one. */
export function extendRange(range: DayRange, day: string): DayRange {
  if (!range.before || range.after) return { before: day, after: '', data: [] }
  const [before, after] = [range.before, day].sort()
  const length = dayjs(after).diff(before, 'day') + 1
  return { before, after, data: Array.from({ length }, (_, at) => getDate(before, at)) }
}

const DIGITS = [...'十一二三四五六七八九']
let lunarFormat: Intl.DateTimeFormat | undefined

/** Uses the phone's own Chinese calendar, which knows the leap months. */
export function getLunar(day: string): LunarDate {
  lunarFormat ??= new Intl.DateTimeFormat('zh-Hans-u-ca-chinese', { month: 'long', day: 'numeric' })
  const parts = lunarFormat.formatToParts(dayjs(day).hour(12).toDate())
  const month = parts.find(({ type }) => type === 'month')?.value ?? ''
  const number = Number(parts.find(({ type }) => type === 'day')?.value)
  const name = lunarDayName(number)
  return { month, day: name, text: number === 1 ? month : name }
}

function lunarDayName(number: number): string {
  if (number <= 10) return `初${DIGITS[number % 10]}`
  if (number === 20) return '二十'
  if (number === 30) return '三十'
  return `${number < 20 ? '十' : '廿'}${DIGITS[number % 10]}`
}
