/*
 * Turns a lesson's start and end into texts, and tells whether it ends today. The list text is cut
 * from the raw strings, while the others parse the dates first and need a fallback for those that
 * can't be read.
 */
import type { ScheduleRecord } from '@/kernel_module/api/paths'
import { parseDate, schoolNow } from '@/kernel_module/utils/util/date'

type Times = Pick<ScheduleRecord, 'startTime' | 'endTime'>

/** 2024.05.06. 09:00-10:30, without parsing the dates. */
export function dateAndTime({ startTime = '', endTime = '' }: Times): string {
  if (!startTime) return ''
  // Characters 11 to 15 of "2024-05-06 09:00:00" are "09:00".
  const clock = (time: string) => time.slice(11, 16)
  return `${startTime.slice(0, 10).replaceAll('-', '.')}. ${clock(startTime)}-${clock(endTime)}`
}

const UNITS = [
  [86_400, '天'],
  [3600, '小时'],
  [60, '分钟'],
  [1, '秒'],
] as const

/** 1小时30分钟. Units of 0 are left out. */
export function duration({ startTime, endTime }: Times): string {
  const [start, end] = [parseDate(startTime), parseDate(endTime)]
  // An unreadable date, or an end before the start, gives 0 and so an empty text.
  let rest = start && end ? Math.max(0, Math.round(end.diff(start, 'second', true))) : 0
  // Needs the largest unit first: 5400 seconds give 1 hour, and the remaining 1800 give 30
  // minutes.
  return UNITS.map(([size, unit]) => {
    const count = Math.floor(rest / size)
    rest %= size
    return count ? count + unit : ''
  }).join('')
}

/** A lesson's start and end, in the usual format of Android or iOS. */
export function lessonTime({ startTime = '', endTime = '' }: Times, platform: string): string {
  if (!startTime || !endTime) return `${startTime}-${endTime}`
  const [start, end] = [parseDate(startTime), parseDate(endTime)]
  if (!start || !end) return `${startTime}~${endTime}`
  const [full, short] =
    platform === 'ios' ? ['MM月DD日 HH:mm', 'MM月DD日 HH:mm'] : ['YYYY-MM-DD HH:mm', 'MM-DD HH:mm']
  return `${start.format(full)}-${end.format(start.isSame(end, 'day') ? 'HH:mm' : short)}`
}

export const endsToday = ({ endTime }: Times): boolean => !!parseDate(endTime)?.isSame(schoolNow(), 'day')
