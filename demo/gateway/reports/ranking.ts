import { hash } from '../../lib/hash'
import type { Course } from '../../school/classes'
import { planOf } from '../../school/classes'
import type { Org } from '../../school/orgs'
import type { User } from '../../school/people'

export interface Ranked {
  person: User
  score: number
}

/** Where the learner stands: now here, now there, but each time the same. */
export const placeIn = (what: string) => hash(what, 8)

/** Per cent of the questions that were answered rightly, by place. */
export const scoreAt = (place: number) => Math.max(40, 98 - place * 3)

/** The learners of a class by their score in something (an exam, the class as a whole). */
export function ranking(org: Org, user: User, course: Course, what: string): Ranked[] {
  const others = [...(planOf(org, course.planId)?.members ?? [])].filter((person) => person !== user)
  const order = others.sort((a, b) => hash(a.id + what, 1000) - hash(b.id + what, 1000))
  order.splice(placeIn(what), 0, user)
  return order.map((person, at) => ({ person, score: scoreAt(at) }))
}
