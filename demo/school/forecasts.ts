/** Learners by their expected result in a subject's exam, best first. */
import { hash } from '../lib/hash'

export interface Learner {
  telphone: string
  stuName: string
  nickName: string
  photo: string
}

/** Chosen so that the first learner is among the top three in one subject and far down in another. */
const SEED = 'f90'

export const forecastsIn = <Person extends Learner>(people: Iterable<Person>, subjectId: string) =>
  [...people]
    .map((person) => ({ person, score: 58 + hash(`${SEED}${person.telphone}${subjectId}`, 400) / 10 }))
    .sort((a, b) => b.score - a.score)
