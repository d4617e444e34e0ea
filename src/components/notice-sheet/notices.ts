import IconCourseTime from '~icons/ri/calendar-2-line'
import IconNormalPrepare from '~icons/ri/slideshow-3-line'
import IconCoursePreview from '~icons/ri/book-open-line'
import IconTask from '~icons/ri/task-line'
import IconReport from '~icons/ri/bar-chart-box-line'
import IconJob from '~icons/ri/briefcase-4-line'
import IconNormal from '~icons/ri/double-quotes-l'
import type { ClassChoice, ClassDetail, ScheduleDetail } from '@/kernel_module/api/paths'
import { escaped, markupText } from '@/kernel_module/utils/learn-chat/messageNodes'

/** The kinds of notices that staff send to a class, with the gateway's name for each and the subject that it needs. */
export const noticeKinds = {
  COURSE_TIME: { name: '课表', icon: IconCourseTime, pushType: 'COURSE_TIME', about: 'class' },
  NORMAL_PREPARE: { name: '课次', icon: IconNormalPrepare, pushType: 'COURSE_PREVIEW', about: 'lesson' },
  COURSE_PREVIEW: { name: '课前预习', icon: IconCoursePreview, pushType: 'COURSE_PREVIEW', about: 'lesson' },
  TASK: { name: '任务', icon: IconTask, pushType: 'TASK', about: 'lesson' },
  REPORT: { name: '学习报告', icon: IconReport, pushType: 'REPORT', about: 'lesson' },
  JOB: { name: '就业机会', icon: IconJob, pushType: 'JOB', about: 'job' },
  NORMAL: { name: '话术', icon: IconNormal, pushType: 'INSPIRE', about: 'nothing' },
} as const

export type NoticeKind = keyof typeof noticeKinds

export interface Notice {
  pushType: string
  classesId: string
  scheduleId: string
  stationId: string
  content: string
}

export interface Recipient {
  /** who gets the notice, for the teacher to read */
  to: string
  /** an unsent text stays with this recipient */
  place: string
  /** the chat where the notice appears when it has arrived */
  groupId: string
  loadClasses: () => Promise<ClassChoice[] | null>
  send: (notice: Notice) => Promise<unknown>
  /** runs once the backend has the notice */
  sent?: () => void
}

/** replaces values that the record doesn't have */
const UNKNOWN = 'xxx'

/** "2023-05-07 09:00:00" → date and time */
const parts = (text = '') => text.split(' ')

/**
 * Fills in the placeholders of a phrase. Those of a class or lesson that hasn't loaded stay. `shown` converts the values,
 * for example to HTML.
 */
export function filledPhrase(
  text: string,
  course?: ClassDetail | null,
  lesson?: ScheduleDetail | null,
  shown = (value: string) => value,
): string {
  const [startDate, startTime] = parts(lesson?.startTime)
  const [endDate, endTime] = parts(lesson?.endTime)
  const values = {
    ...(lesson?.id && {
      scheduleName: lesson.scheduleName,
      startDatetime: lesson.startTime,
      endDatetime: lesson.endTime,
      startDate,
      endDate,
      startTime,
      endTime,
    }),
    ...(course?.id && { classesName: course.className, teacherName: course.lecturerName }),
  }
  return Object.entries(values).reduce(
    (filled, [place, value]) => filled.replaceAll(`\${${place}}`, () => shown(value || UNKNOWN)),
    text,
  )
}

/** The content of a notice is HTML. A phrase that the teacher hasn't changed keeps its formatting. */
export const noticeContent = (text: string, phrase: string): string =>
  markupText(phrase) === text ? phrase : escaped(text)

/** Placeholders and unknown values of the phrase, which the teacher must replace in the text before sending. */
export const gapsIn = (text: string, phrase: string): string[] =>
  [...new Set(markupText(phrase).match(/\$\{[^{}]*\}|xxx/g))].filter((gap) => text.includes(gap))
