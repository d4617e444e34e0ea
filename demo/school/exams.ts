/** All exams of a school and the learners' answers. Homework, practice and reports use them. */
import type { AnswerRecord, ExamQuestion, UserAnswer } from '../../src/kernel_module/exam/records'
import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import { boardsOf } from './boards'
import { type Lesson, studyOf } from './classes'
import { shortPaper } from './exams/papers'
import { testsOfPlan } from './exams/tests'
import type { Exam } from './exams/types'
import type { Org } from './orgs'
import type { User } from './people'
import { hasPastIn } from './progress'
import { givePoints } from './points'
import { now, stateOfSlot, today } from './time'

export type * from './exams/types'

export interface HandIn {
  records: AnswerRecord[]
  /** in seconds */
  useTime: number
  time: string
}

const lessonExams = (lesson: Lesson, board?: string): Exam[] => {
  const listed = lesson.exams.map(({ id, title, knowId }) => ({ id, title, knowId }))
  const others = lesson.resources
    .filter(({ resType, id }) => resType === 'exam' && !listed.some((exam) => exam.id === id))
    .map(({ id, title }) => ({ id, title, knowId: listed[0].knowId }))
  return [...listed, ...others].map((exam) => ({
    ...exam,
    knowName: lesson.name,
    lesson,
    paper: () => shortPaper(exam.id, { board, topic: lesson.name }),
  }))
}

/** A school's exams by id. */
export const examsOf = kept((org: Org): Map<string, Exam> => {
  const { plans, lessons } = studyOf(org)
  const boardNames = new Map(boardsOf(org).map(({ id, name }) => [id, name]))
  const boardOfPlan = new Map(plans.map((plan) => [plan.id, boardNames.get(plan.boardId)]))
  const tests = plans
    .filter(({ isFull }) => isFull)
    .flatMap((plan) => testsOfPlan(plan, boardOfPlan.get(plan.id)))
  const ofLessons = [...lessons.values()].flatMap((lesson) =>
    lessonExams(lesson, boardOfPlan.get(lesson.course.planId)),
  )
  return new Map([...ofLessons, ...tests].map((exam) => [exam.id, { ...exam, isPast: isOver(exam) }]))
})

/** The tests of a kind that learners know of, latest first. */
export const testsOf = (org: Org, kind: string, subjectIds: readonly string[]): Exam[] =>
  [...examsOf(org).values()].filter(
    (exam) => exam.kind === kind && subjectIds.includes(exam.subject!.id) && exam.announced! <= today(),
  )

export const isLocked = ({ from = '' }: Exam) => today() < from
export const isOver = ({ to, lesson }: Exam) =>
  lesson ? stateOfSlot(lesson.slot()) === 2 : !!to && today() > to

const handIns = kept((_user: User) => new Map<string, HandIn>())

/** The learner's latest answers to the exam. Learners have done most of the past ones. */
export function handInOf(user: User, exam: Exam): HandIn | undefined {
  const own = handIns(user)
  const wasDone =
    exam.isPast && hasPastIn(user, exam.lesson?.course.planId) && hash(user.id + exam.id, 10) < 7
  if (!own.has(exam.id) && wasDone) own.set(exam.id, earlier(user, exam))
  return own.get(exam.id)
}

/** Unique in a set of wrong questions, which come from several exams. */
export const idInSet = (examId: string, questionId: string) => `${examId}-${questionId}`

/** Questions that the learner has since answered without a mistake, until they repeat the exam. */
const mended = kept((_user: User) => new Set<string>())

export function handInSet(user: User, records: AnswerRecord[]) {
  for (const { id, isRight } of records) if (isRight !== 'N') mended(user).add(id)
}

/** Questions of the exam that the learner still has to repeat. */
export const wrongOf = (user: User, exam: Exam): AnswerRecord[] =>
  (handInOf(user, exam)?.records ?? []).filter(
    ({ id, isRight }) => isRight === 'N' && !mended(user).has(idInSet(exam.id, id)),
  )

/** Stores the answers. The first time earns ten points. */
export function handIn(user: User, exam: Exam, records: AnswerRecord[], useTime: number) {
  const isFirst = !handInOf(user, exam)
  for (const { id } of records) mended(user).delete(idInSet(exam.id, id))
  handIns(user).set(exam.id, { records, useTime, time: now() })
  return isFirst ? givePoints(user, 10, `完成测验：${exam.title}`) : { point: 0 }
}

function earlier(user: User, exam: Exam): HandIn {
  const records = exam
    .paper()
    .questions.map((question) => recordOf(question, hash(`${user.id}${exam.id}${question.id}`, 10) < 8))
  const time = `${exam.to ?? exam.lesson!.slot().endTime.slice(0, 10)} 21:${10 + hash(exam.id, 49)}:00`
  return { records, useTime: 180 + hash(exam.id + user.id, 400), time }
}

/** What a learner of the past has answered. */
export function recordOf(question: ExamQuestion, isRight: boolean): AnswerRecord {
  const { id, type } = question
  const userAnswer =
    type === '5'
      ? (question.list as ExamQuestion[]).map((part) => recordOf(part, isRight))
      : answerTo(question, isRight)
  return { id, type, userAnswer, isRight: isRight ? 'Y' : 'N', score: isRight ? 1 : 0 }
}

function answerTo({ type, list = [], answerOption }: ExamQuestion, isRight: boolean): UserAnswer {
  if (Array.isArray(answerOption))
    return isRight ? answerOption : answerOption.map((line) => ({ ...line, option: '12' }))
  if (type === '4')
    return list.map((blank) => ({
      letter: 'letter' in blank ? blank.letter : '',
      userAnswer: isRight ? String(blank.answerOption) : '不记得了',
    }))
  const right = String(answerOption)
  if (isRight) return right
  const letters = right.split(',')
  if (letters.length > 1) return type === '2' ? letters.slice(1).join() : letters.toReversed().join()
  return right === 'T' ? 'F' : right === 'F' ? 'T' : right === 'A' ? 'B' : 'A'
}
