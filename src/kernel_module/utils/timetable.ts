import type { TimetableLesson } from '@/kernel_module/api/paths'
import { formatBy, formatHHmm } from './util'
import { getWeek } from './util/date'

/** The columns of the timetable page and its poster. */
export const TIMETABLE_HEADS = ['课程', '课次', '日期', '星期', '课时', '讲师', '上课方式', '班主任']

/** A lesson with its texts for the timetable. */
export interface TimetableRow extends TimetableLesson {
  /** the teaching mode */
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

const TEACHING_MODES: Record<string, string> = { 0: '面授', 1: '直播', 2: '双师', 3: '打卡课次' }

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

/** Groups lessons by class, in the order of their first lessons. */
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
