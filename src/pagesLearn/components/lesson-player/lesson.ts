import type { LessonSession } from '@/kernel_module/api/paths'
import { clockText, formatBy } from '@/kernel_module/utils/util'
import { parseDate } from '@/kernel_module/utils/util/date'

/** The lesson as the page was opened with it, and what the gateway said of it since. */
export interface OpenLesson extends LessonSession {
  activityId: string
  classesId: string
  planclassesId: string
  scheduleId: string
}

/** 3725.4 → 01:02:05. At its start, and until its length is known, a video stands at 00:00. */
export const playedText = (seconds: number): string => clockText(seconds, seconds >= 1 ? 3 : 2)

/** Within a day the date stands once. */
export function dateRange(start: string, end: string): string {
  const isOneDay = parseDate(start)?.isSame(parseDate(end), 'day')
  if (isOneDay) return `${formatBy(start, 'YYYY-MM-DD HH:mm')} - ${formatBy(end, 'HH:mm')}`
  return `${start}~${end}`.replaceAll('-', '/')
}

/** An address that comes encoded for a query. What can't be read is none. */
export function decodedOnce(address = ''): string {
  try {
    return decodeURIComponent(address)
  } catch {
    return ''
  }
}

/** Past ten thousand the exact number says no more: 12345 → 1万+. Until it is known there is none. */
export const countText = (count?: number) =>
  Number(count) > 10_000 ? `${Math.floor(Number(count) / 10_000)}万+` : (count ?? '-')
