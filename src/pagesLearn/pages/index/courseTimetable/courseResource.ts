import type { DayLesson, LessonResource } from '@/kernel_module/api/paths'
import { gotoActivity } from '@/kernel_module/api/public'
import { $goto } from '@/kernel_module/common/router'
import { openLessonAttachment, openLessonDocument } from '@/kernel_module/utils/lessonFiles'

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
    open: (_, { activityId: id, ...lesson }) => gotoActivity({ ...lesson, id }),
  },
  doc: {
    name: '文档',
    img: '/static/imgs/learn/wengdang.png',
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

/** 3725 → 1:2:5. Whole days are left out. */
export function watchedTime(duration = 0): string {
  const [hours, minutes] = [Math.floor(duration / 3600) % 24, Math.floor(duration / 60) % 60]
  return [hours, minutes, Math.floor(duration % 60)].join(':')
}
