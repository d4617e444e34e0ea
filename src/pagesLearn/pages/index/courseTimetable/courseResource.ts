/*
 * Decides how each type of lesson resource is shown and opened, and prepares lesson data for
 * display. The handlers get both the resource and its lesson, because some need only one of them.
 * A lesson can be completed with the gateway's record first, which yields a new object and leaves
 * the given one unchanged.
 */
import type { DayLesson, LessonResource } from '@/kernel_module/api/paths'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import { gotoActivity } from '@/kernel_module/api/public'
import { $goto } from '@/kernel_module/common/router'
import { openLessonAttachment, openLessonDocument } from '@/kernel_module/utils/lessonFiles'
import { flag, formatBy, formatHHmm } from '@/kernel_module/utils/util'

interface ResourceKind {
  name: string
  img: string
  open: (resource: LessonResource, lesson: DayLesson) => unknown
}

/** Types of a lesson's resources. Other types are listed, but can't be opened here. */
export const kinds: Record<string, ResourceKind> = {
  classes: {
    name: '课程',
    img: '/static/imgs/learn/kecheng.png',
    // The activity's page gets the activity's id as `id`, along with the lesson's other fields.
    // The resource itself isn't needed.
    open: (_, { activityId: id, ...lesson }) => gotoActivity({ ...lesson, id }),
  },
  doc: {
    name: '文档',
    img: '/static/imgs/learn/wengdang.png',
    // The document's own name gives way to the general one of its kind.
    open: (document, lesson) => openLessonDocument({ ...document, name: kinds.doc.name }, lesson),
  },
  attach: { name: '课件', img: '/static/imgs/learn/kejian.png', open: openLessonAttachment },
  exam: {
    name: '作业',
    img: '/static/imgs/learn/zuoye.png',
    open: ({ id }, { planclassesId, classesId, scheduleId }) =>
      $goto('EXAM', { id, planclassesId, classesId, scheduleId }),
  },
}

/** Adds a lesson's kind and time, which the gateway knows. A lesson that doesn't say where it is, is online. */
export async function withRecord(lesson: DayLesson): Promise<DayLesson> {
  const record = await getAction(withId(globel.getSchedule, lesson.scheduleId))
  // Without a record, or without these fields in it, the lesson keeps its own `pushType` and time.
  // Defaults replace only undefined, not null.
  const { isOnline = flag(true), pushType = lesson.pushType, startTime, endTime } = record ?? {}
  const scheduleTime = startTime
    ? `${formatBy(startTime, 'MM月DD日')}  ${formatHHmm(startTime)}-${formatHHmm(endTime)}`
    : lesson.scheduleTime
  return { ...lesson, isOnLine: isOnline, pushType, scheduleTime }
}

/** 3725 → 1:2:5. Whole days are left out. */
export function watchedTime(duration = 0): string {
  // 90000 seconds are 25 hours, which gives 1:0:0.
  const [hours, minutes] = [Math.floor(duration / 3600) % 24, Math.floor(duration / 60) % 60]
  return [hours, minutes, Math.floor(duration % 60)].join(':')
}
