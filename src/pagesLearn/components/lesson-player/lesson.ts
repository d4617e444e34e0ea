import type { LessonSession } from '@/kernel_module/api/paths'
import { clockText, formatBy } from '@/kernel_module/utils/util'
import { parseDate } from '@/kernel_module/utils/util/date'

/** The page's options, merged with the lesson's record from the gateway. */
export interface OpenLesson extends LessonSession {
  activityId: string
  classesId: string
  planclassesId: string
  scheduleId: string
}

/** 3725.4 → 01:02:05. Below one second, or with an unknown length: 00:00. */
export const playedText = (seconds: number): string => clockText(seconds, seconds >= 1 ? 3 : 2)

/** If the lesson ends on the same day, the date shows only once. */
export function dateRange(start: string, end: string): string {
  const isOneDay = parseDate(start)?.isSame(parseDate(end), 'day')
  if (isOneDay) return `${formatBy(start, 'YYYY-MM-DD HH:mm')} - ${formatBy(end, 'HH:mm')}`
  return `${start}~${end}`.replaceAll('-', '/')
}

/** Decodes a URL from a query. Returns "" if it is malformed. */
export function decodedOnce(address = ''): string {
  try {
    return decodeURIComponent(address)
  } catch {
    return ''
  }
}

/** Rounds large numbers: 12345 → 1万+. Unknown numbers show as "-". */
export const countText = (count?: number) =>
  Number(count) > 10_000 ? `${Math.floor(Number(count) / 10_000)}万+` : (count ?? '-')
