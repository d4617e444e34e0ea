/** Statistics of exam results: scores, wrong answers and rankings. */
import { type Course, type Lesson, lessonsOf, planOf, type Subject } from './classes'
import { type Exam, examsOf, type HandIn, handInOf, testsOf } from './exams'
import type { Org } from './orgs'
import type { User } from './people'
import { stateOfSlot } from './time'

export const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 100) : 0)

type Answers = Pick<HandIn, 'records'>

export const rightNumOf = ({ records }: Answers) => records.filter(({ isRight }) => isRight === 'Y').length

/** Answers in own words have no mark. */
export const judgedNumOf = ({ records }: Answers) => records.filter(({ isRight }) => isRight).length

export const rightRateOf = (answers: Answers) => percent(rightNumOf(answers), judgedNumOf(answers))

export const lessonsHeld = ({ lessons }: Course) =>
  lessons.filter((lesson) => stateOfSlot(lesson.slot()) === 2)

/** A lesson's exams: an exercise during it and homework after it. */
export const worksOf = (org: Org, { exams }: Lesson): Exam[] => exams.map(({ id }) => examsOf(org).get(id)!)

/** How long the learner has spent on exams and tests in these subjects. */
export function secondsOfExams(user: User, org: Org, subjects: Subject[]): number {
  const tests = ['0', '1', '2'].flatMap((kind) =>
    testsOf(
      org,
      kind,
      subjects.map(({ id }) => id),
    ),
  )
  return [...lessonsOf(subjects).flatMap((lesson) => worksOf(org, lesson)), ...tests].reduce(
    (sum, exam) => sum + (handInOf(user, exam)?.useTime ?? 0),
    0,
  )
}

export interface Result extends HandIn {
  person: User
}

const learnersIn = (org: Org, user: User, { planId }: Course) =>
  new Set([...(planOf(org, planId)?.members ?? []), user])

/** Results of all who have done the exam, best first. If equal, the faster one comes first. */
export const resultsOf = (org: Org, user: User, exam: Exam): Result[] =>
  [...learnersIn(org, user, exam.lesson!.course)]
    .flatMap((person) => {
      const handedIn = handInOf(person, exam)
      return handedIn ? { ...handedIn, person } : []
    })
    .sort((a, b) => rightNumOf(b) - rightNumOf(a) || a.useTime - b.useTime)

export interface Standing {
  person: User
  /** of questions */
  completeNum: number
  rightNum: number
}

/** A class's learners by their correct answers in all its exams. */
export function standingsIn(org: Org, user: User, course: Course): Standing[] {
  const exams = course.lessons.flatMap((lesson) => worksOf(org, lesson))
  return [...learnersIn(org, user, course)]
    .map((person) => {
      const records = exams.flatMap((exam) => handInOf(person, exam)?.records ?? [])
      return { person, completeNum: judgedNumOf({ records }), rightNum: rightNumOf({ records }) }
    })
    .sort((a, b) => b.rightNum - a.rightNum)
}
