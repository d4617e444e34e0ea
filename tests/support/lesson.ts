import { planOf, studyOf } from '../../demo/school/classes'
import { School } from '../../demo/school/school'
import { pack } from '../../src/kernel_module/utils/util/record'

/** The demo school at the start of every test. */
export const school = new School()
export const org = school.orgs[0]
export const learner = school.user('13800000001', org)
export const lesson = [...studyOf(org).lessons.values()][0]

export const [subject] = planOf(org, lesson.course.planId)!.subjects

const ids = {
  classesId: lesson.course.id,
  planclassesId: lesson.course.planId,
  scheduleId: lesson.id,
  subjectId: subject.id,
}

/** Some pages take the ids as query parameters, some the whole record. */
export const lessonQuery = { ...ids, data: pack(ids), activityInfo: pack(ids) }
