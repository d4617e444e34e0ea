import { studyOf } from '../../demo/school/classes'
import { School } from '../../demo/school/school'

const lessons = [...studyOf(new School().orgs[0]).lessons.values()]

/** A lesson of the demonstration's first school; its ids are the same in every run. */
export const lessonNamed = (name: string) => lessons.find((lesson) => lesson.name === name)!
