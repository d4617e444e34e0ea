/*
 * Answers requests about exams and forecasts: a ranking by forecast score, the current tests of
 * each class, the days with a hand-in, and the result of one exam. The handlers hold no state of
 * their own. The subject ids and dates that getExamListIndex returns go by the same names as the
 * filters of everyDayExamFlag, which reads the ids as one comma-separated string.
 */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { gateway, paged } from '../lib/gateway'
import { planOf, plansOf } from '../school/classes'
import { examsOf, handInOf, testsOf } from '../school/exams'
import { forecastsIn, type Learner } from '../school/forecasts'
import { rightRateOf } from '../school/results'
import { today } from '../school/time'
import { answerUrl, examUrl } from './exams'
import { nameOf } from '../school/people'

/**
 * Splitting an empty string gives one empty entry, which the filter removes. '3,5,' becomes '3'
 * and '5'.
 */
const idsIn = (list = '') => list.split(',').filter(Boolean)

export default gateway({
  classesRank: ({ org, school, user, query, fail }) => {
    const { planclassesId, subjectId, rankType, size, current, currentPage } = query
    const plan = planOf(org, planclassesId) ?? fail(0, '班级不存在')
    const everybody: Iterable<Learner> = school.accounts.filter(({ staff }) => !staff)
    // The order of these rows becomes the rank. It is numbered before paging, so a second page
    // continues the count.
    const rows = forecastsIn<Learner>(rankType === '1' ? plan.members : everybody, subjectId)
    const records = rows.map(({ person, score }, at) => ({
      rank: at + 1,
      stuName: nameOf(person),
      stuPhoto: person.photo,
      forecastScore: score,
      self: flag(person.telphone === user.telphone),
    }))
    return paged(records, { size, current: current ?? currentPage })
  },
  getExamListIndex: ({ org, user, query }) =>
    plansOf(user, org).flatMap((plan) => {
      const tests = testsOf(
        org,
        query.type ?? '0',
        plan.subjects.map(({ id }) => id),
      )
      // Takes the first test that has begun, in the order of testsOf. Without a start, a test
      // counts as begun, because '' sorts before any date.
      const [latest] = tests.filter(({ from = '' }) => from <= today())
      if (!latest) return []
      // Includes the subjects of tests that have yet to begin.
      const subjectIdList = [...new Set(tests.map(({ subject }) => subject!.id))]
      return {
        planclassesId: plan.id,
        planclassesName: plan.name,
        subjectIdList,
        subjectNum: subjectIdList.length,
        joinNum: plan.members.size,
        startDate: latest.from,
        endDate: latest.to,
      }
    }),
  everyDayExamFlag: ({ org, user, query }) => {
    const { type, subjectIdList, startDate, endDate } = query
    const days = testsOf(org, type, idsIn(subjectIdList))
      .filter(({ from = '' }) => startDate <= from && from <= endDate)
      .filter((exam) => handInOf(user, exam))
      .map(({ from }) => from!)
    // Several exams handed in for the same day count as one day.
    return [...new Set(days)]
  },
  everyDayExamScoreReport: (call) => {
    const exam = examsOf(call.org).get(call.query.examId) ?? call.fail(0, '试卷不存在')
    const handedIn = handInOf(call.user, exam)
    if (!handedIn) return null
    return {
      useTIme: handedIn.useTime,
      examNum: handedIn.records.length,
      rightRate: rightRateOf(handedIn),
      examUrl: examUrl(exam),
      stuAnswerUrl: answerUrl(call, exam),
    }
  },
})
