// @vitest-environment node
import { expect, test } from 'vitest'
import { gradeExam } from '../../src/kernel_module/exam/grading'
import { plansOf } from './classes'
import { examsOf, handIn, handInOf, isLocked, isOver, testsOf } from './exams'
import { personNamed, School } from './school'

const school = new School()
const [org] = school.orgs
const learner = personNamed(org, '林知夏')
const subjectIds = plansOf(learner, org)[0].subjects.map(({ id }) => id)

test('the right answer of every question is among its options', () => {
  for (const { title, paper } of examsOf(org).values()) {
    const { questions } = paper()
    expect(questions.length, title).toBeGreaterThanOrEqual(5)
    for (const { type, list, answerOption, content } of questions) {
      if (type !== '1' && type !== '3') continue
      const letters = list!.map((option) => ('letter' in option ? option.letter : ''))
      expect(letters, content).toContain(answerOption)
    }
  }
})

test('a learner gets points for a test once, however often they repeat it', () => {
  const open = testsOf(org, '1', subjectIds).find((exam) => !isLocked(exam) && !isOver(exam))!
  expect(handInOf(learner, open)).toBeUndefined()
  const records = gradeExam(open.paper().questions)
  expect(handIn(learner, open, records, 61).point).toBe(10)
  expect(handInOf(learner, open)).toMatchObject({ useTime: 61, records })
  expect(handIn(learner, open, records, 5).point).toBe(0)
})
