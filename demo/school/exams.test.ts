// @vitest-environment node
import { afterEach, expect, test } from 'vitest'
import { gradeExam } from '../../src/kernel_module/exam/grading'
import { plansOf } from './classes'
import { examsOf, handIn, handInOf, isLocked, isOver, testsOf } from './exams'
import { personNamed, School } from './school'
import { day, moment, setClock } from './time'

// Undoes the clock change of the last test, even if one of its expectations fails.
afterEach(() => setClock())

const school = new School()
const [org] = school.orgs
const learner = personNamed(org, '林知夏')
const [plan] = plansOf(learner, org)
const subjectIds = plan.subjects.map(({ id }) => id)

test('the right answer of every question is among its options', () => {
  for (const { title, paper } of examsOf(org).values()) {
    const { questions } = paper()
    expect(questions.length, title).toBeGreaterThanOrEqual(5)
    for (const { type, list, answerOption, content } of questions) {
      // These types have one letter as their answer. Others may have several letters joined by
      // commas, or a list.
      if (type !== '1' && type !== '3') continue
      const letters = list!.map((option) => ('letter' in option ? option.letter : ''))
      expect(letters, content).toContain(answerOption)
    }
  }
})

test('a learner gets points for a test once, however often they repeat it', () => {
  // The exam must not be over: for past ones handInOf may make up earlier answers, and the first
  // hand-in would then earn nothing.
  const open = testsOf(org, '1', subjectIds).find((exam) => !isLocked(exam) && !isOver(exam))!
  expect(handInOf(learner, open)).toBeUndefined()
  const records = gradeExam(open.paper().questions)
  expect(handIn(learner, open, records, 61).point).toBe(10)
  expect(handInOf(learner, open)).toMatchObject({ useTime: 61, records })
  expect(handIn(learner, open, records, 5).point).toBe(0)
})

test('nobody has done a test that they left open, although its day is over', () => {
  const whoDid = (from: string) => {
    const exam = testsOf(org, '0', subjectIds).find((one) => one.from === from)!
    return [...plan.members].filter((member) => handInOf(member, exam)).map(({ stuName }) => stuName)
  }
  // This call has to come before the clock moves. It makes examsOf build its exams if they don't
  // exist yet, and isPast is fixed at that moment. Today's test thus keeps isPast false tomorrow,
  // and handInOf invents no answers for it.
  expect(whoDid(day(0))).toEqual([])
  setClock(moment(1, '12:00'))
  expect(whoDid(day(0))).toEqual([])
  expect(whoDid(day(-1)), 'before the demo started').not.toEqual([])
})
