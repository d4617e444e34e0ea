import { formatDay } from '@/kernel_module/utils/util'
import { schoolNow } from '@/kernel_module/utils/util/date'

export const WEEKS = ['上周', '本周', '下周']
const THIS_WEEK = 1

/** Weeks start on Monday. On a Sunday, however, the current week starts on that day. */
export function weekRange(week: number, now = schoolNow()) {
  const firstDay = now.subtract(Math.max(0, now.day() - 1), 'day').add((week - THIS_WEEK) * 7, 'day')
  return { beginDate: formatDay(firstDay), endDate: formatDay(firstDay.add(6, 'day')) }
}

/** The week that starts on this day, or else the current one. */
export function weekFrom(day?: string, now = schoolNow()): number {
  const week = WEEKS.findIndex((_, at) => weekRange(at, now).beginDate === day)
  return week < 0 ? THIS_WEEK : week
}
