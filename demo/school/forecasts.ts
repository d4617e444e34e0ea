/** What the school expects of its learners in a subject's exam, the best first. */
import { hash } from '../lib/hash'

export interface Learner {
  telphone: string
  stuName: string
  nickName: string
  photo: string
}

/** With this seed the first learner is on the podium in one subject and far down in another. */
const SEED = 'f90'

export const forecastsIn = <Person extends Learner>(people: Iterable<Person>, subjectId: string) =>
  [...people]
    .map((person) => ({ person, score: 58 + hash(`${SEED}${person.telphone}${subjectId}`, 400) / 10 }))
    .sort((a, b) => b.score - a.score)
