import dayjs from 'dayjs'
import type { TimetableLesson } from '@/kernel_module/api/paths'
import { formatBy, formatDay, formatHHmm, getWeek } from '@/kernel_module/utils/util'

/** The lesson as table and poster write it. */
export interface TimetableRow extends TimetableLesson {
  /** how it is taught */
  schuduleName?: string
  date: string
  time: string
  day: string
}

export interface ClassGroup {
  classesId: string
  classesName: string
  list: TimetableRow[]
}

export const WEEKS = ['上周', '本周', '下周']
export const THIS_WEEK = 1

const TEACHING_MODES: Record<string, string> = { 0: '面授', 1: '直播', 2: '双师', 3: '打卡课次' }

/** Weeks begin on Monday; only a Sunday begins a week of its own. */
export function weekRange(week: number, now = dayjs()) {
  const firstDay = now.subtract(Math.max(0, now.day() - 1), 'day').add((week - THIS_WEEK) * 7, 'day')
  return { beginDate: formatDay(firstDay), endDate: formatDay(firstDay.add(6, 'day')) }
}

function toRow(lesson: TimetableLesson): TimetableRow {
  const { scheduleType, startTime, endTime } = lesson
  return {
    ...lesson,
    schuduleName: TEACHING_MODES[String(scheduleType)],
    date: formatBy(startTime, 'MM月DD日'),
    time: startTime ? `${formatHHmm(startTime)}-${formatHHmm(endTime)}` : '',
    day: startTime ? getWeek(startTime) : '',
  }
}

/** The classes in the order of their first lessons. */
export function groupByClass(lessons: readonly TimetableLesson[]): ClassGroup[] {
  const groups = new Map<string, ClassGroup>()
  for (const lesson of lessons) {
    const { classesId, classesName } = lesson
    const group = groups.get(classesId) ?? { classesId, classesName, list: [] }
    group.list.push(toRow(lesson))
    groups.set(classesId, group)
  }
  return [...groups.values()]
}
