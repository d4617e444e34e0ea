import { appealsIn } from '../../demo/school/appeals'
import { studyOf } from '../../demo/school/classes'
import { productsOf } from '../../demo/school/products'
import { org, school } from './lesson'

const lessons = [...studyOf(org).lessons.values()]

/** The id of a learner in the same class as the usual one. */
export const classmate = school.user('13800000002', org).id

export type Lesson = (typeof lessons)[number]

/** A lesson of the demo's first school. Its ids are the same in every run. */
export const lessonNamed = (name: string) => lessons.find((lesson) => lesson.name === name)!

/** The query parameters with which a lesson's player opens. */
export const playerQuery = ({ id, activityId, course }: Lesson) => ({
  scheduleId: id,
  activityId,
  classesId: course.id,
  planclassesId: course.planId,
})

export const productNamed = (name: string) => productsOf(org).find((product) => product.name === name)!

/** The id of a learner's request to friends to help with a product. */
export const appealBy = (name: string, product: string) =>
  appealsIn(org).find((appeal) => appeal.starter.stuName === name && appeal.product.name === product)!.id
