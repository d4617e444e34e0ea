/** Classes and lessons in the form that the app expects. */
import dayjs from 'dayjs'
import { flag } from '../../../src/kernel_module/utils/util/flag'
import { type Course, type Lesson, planOf } from '../../school/classes'
import { extendedBy } from '../../school/courseCodes'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import type { User } from '../../school/people'
import { progressOf } from '../../school/progress'
import { stateOfSlot } from '../../school/time'
import { examUrl } from '../exams'

export function lessonRecord(lesson: Lesson, user: User) {
  const slot = lesson.slot()
  const { signed, appraised } = progressOf(user)
  return {
    id: lesson.id,
    scheduleName: lesson.name,
    ...slot,
    liveDuration: `${dayjs(slot.endTime).diff(slot.startTime, 'minute')}分钟`,
    isOnline: flag(lesson.isOnline),
    state: stateOfSlot(slot),
    sign: flag(signed.has(lesson.id)),
    appraise: flag(appraised.has(lesson.id)),
    isTrial: flag(lesson.isTrial),
    pushType: lesson.pushType,
    exams: lesson.exams.map((exam) => ({ ...exam, url: examUrl(exam) })),
  }
}

/** The number of chapters of a class at an external service. All are open. */
const CHAPTERS = 12

/** A class as the app's cards show it. */
export function courseCard(course: Course, user: User) {
  const { id: courseId, name, cover, teacher: by, planId, lessons } = course
  const { hasSuit, isTrialClass = false, attrType = '' } = course.terms
  const status = (!extendedBy(user).has(planId) && course.terms.status) || 1
  return {
    id: courseId,
    classesId: courseId,
    planclassesId: planId,
    className: name,
    classesName: name,
    cover,
    lecturerId: by.id,
    lecturerName: by.name,
    lecturerPhoto: by.photo,
    photo: by.photo,
    status,
    suitId: hasSuit ? id('suit', 1) : '',
    isTrialClass: flag(isTrialClass),
    attrType,
    classesType: '',
    scheduleNum: lessons.length || CHAPTERS,
    startedOrFinishedScheduleCount: lessons.length
      ? lessons.filter((lesson) => stateOfSlot(lesson.slot()) > 0).length
      : CHAPTERS,
  }
}

/** Whether the user has the class: through its plan class, or because it's free for all. */
export const isBoughtBy = (user: User, org: Org, { terms, planId }: Course) =>
  terms.isBought && (!planId || !!planOf(org, planId)?.members.has(user))
