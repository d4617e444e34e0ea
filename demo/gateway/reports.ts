import { gateway } from '../lib/gateway'
import { studyOf } from '../school/classes'
import { stateOfSlot } from '../school/time'
import { courseAsked, lessonNamed, planAsked } from './classes/asked'
import { placeIn, ranking, scoreAt } from './reports/ranking'
import { lessonReport, planReport } from './reports/rates'

/** Exams have ten questions. */
const QUESTIONS = 10
const rightAt = (place: number) => Math.round((scoreAt(place) / 100) * QUESTIONS)

export default gateway({
  'getScheduleReport/:plan/:class/:lesson': (call) =>
    lessonReport(call.org, call.user, lessonNamed(call, call.params.lesson)),
  getPlanclassesReport: (call) => planReport(call.user, planAsked(call)),
  getClassesRank: (call) => {
    const course = courseAsked(call)
    return ranking(call.org, call.user, course, course.id).map(({ person, score }, at) => {
      const completeNum = 180 - at * 4
      return {
        id: person.id,
        stuName: person.stuName || person.nickName,
        completeNum,
        rightNum: Math.round(completeNum * (score / 100)),
        graspPercent: score,
        rank: at + 1,
      }
    })
  },
  getLearningReport: (call) => {
    const course = courseAsked(call)
    return course.lessons
      .filter((lesson) => stateOfSlot(lesson.slot()) === 2)
      .flatMap((lesson) =>
        lesson.exams.map((exam, at) => ({
          title: lesson.name,
          examName: exam.title,
          rightPercent: rightAt(placeIn(exam.id)) * (100 / QUESTIONS),
          completePercent: 100 - at * 20,
          rank: placeIn(exam.id) + 1,
          classesId: course.id,
          planclassesId: course.planId,
          examId: exam.id,
          knowId: exam.knowId,
        })),
      )
  },
  getExamRank: ({ org, user, body }) => {
    const lessons = [...studyOf(org).lessons.values()]
    const lesson = lessons.find(({ exams }) => exams.some(({ id }) => id === body.examId))
    if (!lesson) return null
    const rows = ranking(org, user, lesson.course, body.examId)
    return {
      quesNum: QUESTIONS,
      joinNum: Math.min(rows.length, 12),
      stuNum: rows.length,
      stuId: user.stuId,
      list: rows.slice(0, 12).map(({ person }, at) => ({
        rank: at + 1,
        stuId: person.stuId,
        stuName: person.stuName || person.nickName,
        me: person === user ? 1 : 0,
        useTime: 312 + at * 47,
        rightNum: rightAt(at),
        quesNum: QUESTIONS,
        rightPercent: rightAt(at) * (100 / QUESTIONS),
      })),
    }
  },

  // Nobody can answer a question yet, so nobody has answered one wrongly.
  getCollectQues: () => [],
})
