/** Finds the class or lesson that a request names, or refuses the request. */
import type { Call } from '../../lib/gateway'
import { type Course, type Lesson, type PlanClass, planOf, studyOf } from '../../school/classes'

export const planAsked = ({ org, params, query, fail }: Call): PlanClass =>
  planOf(org, params.id ?? query.planclassesId) ?? fail(0, '班级不存在')

export const courseAsked = ({ org, params, body, fail }: Call): Course =>
  studyOf(org).courses.get(params.id ?? body.classesId) ?? fail(0, '课程不存在')

export const lessonNamed = ({ org, fail }: Call, lessonId: string): Lesson =>
  studyOf(org).lessons.get(lessonId) ?? fail(0, '课次不存在')

/** Links to a lesson contain its id or its activity's id. */
export function lessonOfActivity({ org, body, fail }: Call): Lesson {
  const { lessons } = studyOf(org)
  const byActivity = () => [...lessons.values()].find(({ activityId }) => activityId === body.activityId)
  return lessons.get(body.scheduleId) ?? byActivity() ?? fail(0, '课次不存在')
}
