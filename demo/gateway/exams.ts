/*
 * Serves a school's tests: lists them, hands out their papers, takes in answers and gives those
 * answers back as documents. A list record or schedule reply goes through answerUrl, which both
 * builds the address and registers the hand-in in a map obtained per school. The answer route
 * reads that map and nothing else, so an address works only once a reply containing it has been
 * built.
 */
import type { SubjectTestExamItem } from '../../src/kernel_module/api/paths'
import type { AnswerRecord } from '../../src/kernel_module/exam/records'
import { flag } from '../../src/kernel_module/utils/util/flag'
import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import { type Call, gateway, paged, raw } from '../lib/gateway'
import {
  type Exam,
  examsOf,
  type HandIn,
  handIn,
  handInOf,
  handInSet,
  isLocked,
  isOver,
  testsOf,
} from '../school/exams'
import { documentOf } from '../school/exams/papers'
import type { School } from '../school/school'
import { today } from '../school/time'

const examNamed = ({ org, fail }: Call, examId: string): Exam =>
  examsOf(org).get(examId) ?? fail(0, '试卷不存在')

/** The app requests these documents without a token, so each learner needs an address of their own. */
const answerFiles = kept((_school: School) => new Map<string, HandIn>())

/**
 * Building the address has a side effect: the hand-in is stored under that name for the answer
 * route to find. Student and exam id together keep learners apart, and a repeated call replaces
 * the entry with the current hand-in. An empty string means nothing was handed in.
 */
export function answerUrl({ user, school }: Call, exam: Exam): string {
  const handedIn = handInOf(user, exam)
  if (!handedIn) return ''
  const name = `${user.stuId}-${exam.id}.o`
  answerFiles(school).set(name, handedIn)
  return `/cdn/data/answer/${name}`
}

export const examUrl = ({ id }: Pick<Exam, 'id'>) => `/cdn/data/exam/${id}.o`

/** A test as the app's lists show it. */
function testRecord(call: Call, exam: Exam): SubjectTestExamItem {
  const { id: examId, title, subject, kind, testTime, knowId } = exam
  const done = !!handInOf(call.user, exam)
  // The figure is derived from the exam id, plus one for this learner's own hand-in: a hash of 17
  // gives 57 before it and 58 after. Locked exams show 0.
  const doneNum = isLocked(exam) ? 0 : 40 + hash(examId, 200) + Number(done)
  return {
    examId,
    examName: title,
    subjectId: subject!.id,
    type: kind!,
    title,
    examNum: exam.paper().questions.length,
    joinNum: doneNum,
    doneNum,
    testTime,
    lock: flag(isLocked(exam)),
    done: flag(done),
    passTime: flag(isOver(exam)),
    knowId,
    examUrl: examUrl(exam),
    stuAnswerUrl: answerUrl(call, exam),
  }
}

/**
 * `subjectIdList` wins over `subjectId`. "12,,15" becomes ['12', '15'], and an empty string gives
 * an empty list instead of [''].
 */
const subjectsAsked = ({ query }: Call) =>
  `${query.subjectIdList ?? query.subjectId}`.split(',').filter(Boolean)

/** The tests that are open on a day. */
const testsOn = (call: Call, kind: string, day = today()) =>
  testsOf(call.org, kind, subjectsAsked(call)).filter(({ from = '', to = '' }) => from <= day && day <= to)

export default gateway({
  subjectTestExam: (call) => {
    // Paging comes first, so testRecord and its registering of answers run just for the exams on
    // the requested page.
    const { records, ...page } = paged(testsOf(call.org, call.query.type, subjectsAsked(call)), call.query)
    return { ...page, records: records.map((exam) => testRecord(call, exam)) }
  },
  // Without `today` in the query, undefined reaches testsOn and its default day applies.
  everyDayExamDetail: (call) =>
    testsOn(call, call.query.type, call.query.today).map((exam) => testRecord(call, exam)),
  'currentTestExam/:subjectId/:type': (call) => {
    const { subjectId, type } = call.params
    // testsOn takes its subjects from the query, so the path parameter is put there. The first
    // open test is used; without one the reply is undefined.
    const [exam] = testsOn({ ...call, query: { subjectId } }, type)
    return exam && testRecord(call, exam)
  },
  commitExam: (call) => {
    const { answers, examId, useTime } = call.json<{
      answers: AnswerRecord[]
      examId: string
      useTime: number
    }>()
    return handIn(call.user, examNamed(call, examId), answers.map(withParts), useTime)
  },

  'getScheduleExam/:planId/:classesId/:scheduleId/:id': (call) => {
    const exam = examNamed(call, call.params.id)
    return { urls: [examUrl(exam)], stuAnswerUrl: answerUrl(call, exam) }
  },
  receiveExam: (call) => {
    const { examId, list, useTime } = call.body
    const records = JSON.parse(list) as AnswerRecord[]
    // An unknown id is no error here, unlike in commitExam: the records then go to handInSet
    // without an exam.
    const exam = examsOf(call.org).get(examId)
    if (exam) return handIn(call.user, exam, records, Number(useTime))
    handInSet(call.user, records)
    return null
  },

  '/cdn/data/exam/:name': ({ school, params, fail }) => {
    const examId = params.name.replace('.o', '')
    // Searches all orgs of the school instead of the caller's own and takes the first match.
    const exam =
      school.orgs.map((org) => examsOf(org).get(examId)).find((one) => one) ?? fail(0, '试卷不存在')
    const { id, kind = '3', knowId, knowName, testTime } = exam
    return raw(documentOf(exam.paper(), { id, type: kind, knowId, knowName, testTime }))
  },
  '/cdn/data/answer/:name': ({ school, params, fail }) => {
    const handedIn = answerFiles(school).get(params.name) ?? fail(0, '答卷不存在')
    // The records travel as JSON text inside `list`, the same shape that receiveExam parses.
    return raw({ list: JSON.stringify(handedIn.records) })
  },
})

/** A comprehensive question's answers arrive as JSON text. */
const withParts = (record: AnswerRecord): AnswerRecord =>
  String(record.type) === '5' && typeof record.userAnswer === 'string'
    ? { ...record, userAnswer: JSON.parse(record.userAnswer) as AnswerRecord[] }
    : record
