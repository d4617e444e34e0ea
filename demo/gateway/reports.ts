/*
 * Answers the app's requests for reports and rankings. Each handler first finds the lesson,
 * course, plan or exam that the call names, then shapes the results of the school's modules into
 * records. Ranks are positions in the lists received, so they are only as good as the order of
 * those lists, and equal results still get different ranks.
 */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { gateway } from '../lib/gateway'
import { planOf } from '../school/classes'
import { examsOf, handInOf } from '../school/exams'
import { quizResultOf } from '../school/liveLesson'
import { nameOf } from '../school/people'
import {
  judgedNumOf,
  lessonsHeld,
  percent,
  resultsOf,
  rightNumOf,
  rightRateOf,
  standingsIn,
  worksOf,
} from '../school/results'
import { courseAsked, lessonNamed, planAsked } from './classes/asked'
import { lessonReport, planReport } from './reports/rates'

export default gateway({
  'getScheduleReport/:plan/:class/:lesson': (call) =>
    lessonReport(call.org, call.user, lessonNamed(call, call.params.lesson)),
  getPlanclassesReport: (call) => planReport(call.org, call.user, planAsked(call)),
  getClassesRank: (call) =>
    standingsIn(call.org, call.user, courseAsked(call)).map(({ person, completeNum, rightNum }, at) => ({
      id: person.id,
      stuName: nameOf(person),
      completeNum,
      rightNum,
      graspPercent: percent(rightNum, completeNum),
      rank: at + 1,
    })),
  // Has one row per exam that the user handed in, over all lessons held so far.
  getLearningReport: (call) => {
    const { org, user } = call
    const course = courseAsked(call)
    return lessonsHeld(course)
      .flatMap((lesson) => worksOf(org, lesson))
      .flatMap((exam) => {
        const own = handInOf(user, exam)
        // An empty array makes `flatMap` drop the exam. That is why `completePercent` below can be
        // a constant 100.
        if (!own) return []
        return {
          title: exam.knowName,
          examName: exam.title,
          rightPercent: rightRateOf(own),
          completePercent: 100,
          rank: resultsOf(org, user, exam).findIndex(({ person }) => person === user) + 1,
          classesId: course.id,
          planclassesId: course.planId,
          examId: exam.id,
          knowId: exam.knowId,
        }
      })
  },
  getExamRank: ({ school, org, user, body }) => {
    const exam = examsOf(org).get(body.examId)
    // An id that belongs to no exam of a lesson is tried as a live quiz; without a result there,
    // the answer is null.
    if (!exam?.lesson) {
      // The other results of a live quiz are in the lesson's own ranking.
      const own = quizResultOf(school, body.examId, user)
      return own
        ? { list: [{ ...own, rank: 1, stuId: user.stuId, stuName: nameOf(user), me: flag(true) }] }
        : null
    }
    const rows = resultsOf(org, user, exam)
    // This counts the whole paper, whereas `quesNum` in a row counts that learner's judged
    // questions.
    const quesNum = exam.paper().questions.length
    return {
      quesNum,
      joinNum: rows.length,
      stuNum: planOf(org, exam.lesson.course.planId)?.members.size ?? rows.length,
      stuId: user.stuId,
      list: rows.map((row, at) => ({
        rank: at + 1,
        stuId: row.person.stuId,
        stuName: nameOf(row.person),
        me: flag(row.person === user),
        useTime: row.useTime,
        rightNum: rightNumOf(row),
        quesNum: judgedNumOf(row),
        rightPercent: rightRateOf(row),
      })),
    }
  },
})
