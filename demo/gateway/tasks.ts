/*
 * Reports a learner's homework, unfinished lessons and wrongly answered questions. coursesAsked
 * narrows a request to courses and begun narrows those to lessons; whether a work is done is read
 * through handInOf on request, so no progress is stored here. Collected questions take several
 * calls: getCollectList gives out lesson ids as collectId, getCollectQues turns one into question
 * addresses, and the question route serves a single question from such an address.
 */
import type { OpenTask } from '../../src/kernel_module/api/paths'
import { type Call, gateway, paged, raw } from '../lib/gateway'
import { type Course, type Lesson, plansOf, studyOf } from '../school/classes'
import { type Exam, examsOf, handInOf, idInSet, wrongOf } from '../school/exams'
import { worksOf } from '../school/results'
import { stateOfSlot } from '../school/time'
import { courseAsked, lessonNamed } from './classes/asked'
import { answerUrl, examUrl } from './exams'

const begun = ({ lessons }: Course) => lessons.filter((lesson) => stateOfSlot(lesson.slot()) > 0)

/** The classes that have begun, of the requested plan class or of all. */
const coursesAsked = ({ user, org, body, query }: Call) => {
  const planId = body.planclassesId || query.planclassesId
  return plansOf(user, org)
    .filter((plan) => !planId || plan.id === planId)
    .flatMap(({ subjects }) => subjects.flatMap(({ courses }) => courses))
    .filter((course) => begun(course).length)
}

/** A lesson's homework. */
const homeworkOf = ({ org }: Call, lesson: Lesson): Exam => worksOf(org, lesson).at(-1)!

/** A class's homework, latest first, either done or still to do. */
const homeworkIn = (call: Call, course: Course, isDone: boolean) =>
  begun(course)
    .map((lesson) => homeworkOf(call, lesson))
    .filter((exam) => !!handInOf(call.user, exam) === isDone)
    .toReversed()

const questionsIn = (exams: Exam[]) => exams.reduce((sum, exam) => sum + exam.paper().questions.length, 0)

/** The lesson's questions that the learner still has to repeat, with the wrong answers. */
const wrongIn = ({ org, user }: Call, lesson: Lesson) =>
  worksOf(org, lesson).flatMap((exam) =>
    wrongOf(user, exam).map(({ id, userAnswer }) => ({
      url: `/cdn/data/question/${idInSet(exam.id, id)}.o`,
      userAnswer,
    })),
  )

export default gateway({
  workInfoList: (call) =>
    coursesAsked(call).map((course) => {
      // Splits the homework of begun lessons in two. With five such lessons and two handed in,
      // completeExamNum is 2 and allExamNum is 3: the latter counts what is still open, not the
      // sum.
      const [done, open] = [homeworkIn(call, course, true), homeworkIn(call, course, false)]
      return {
        planclassesId: course.planId,
        planclassesName: studyOf(call.org).plans.find((plan) => plan.id === course.planId)?.name,
        classesId: course.id,
        classesName: course.name,
        cover: course.cover,
        completeExamNum: done.length,
        completeQueNum: questionsIn(done),
        allExamNum: open.length,
        allQueNum: questionsIn(open),
      }
    }),
  getWorkExamList: (call) => {
    const { status, page, limit } = call.body
    // A status of '1' asks for finished homework; another value, or none, gives what is still to
    // do. Paging comes after this filter, so pages count matching homework.
    const exams = homeworkIn(call, courseAsked(call), status === '1')
    return paged(exams, { current: page, size: limit }).records.map((exam) => ({
      id: exam.id,
      title: exam.title,
      knowId: exam.knowId,
      knowName: exam.knowName,
      scheduleId: exam.lesson!.id,
      testTime: exam.testTime ?? 0,
      url: examUrl(exam),
      stuAnswerUrl: answerUrl(call, exam),
    }))
  },

  unfinishedTaskList: (call) => {
    // One work not handed in is enough to list a lesson, whichever of its works that is, whereas
    // workInfoList looks at the homework alone.
    const lessons = coursesAsked(call)
      .flatMap(begun)
      .filter((lesson) => worksOf(call.org, lesson).some((exam) => !handInOf(call.user, exam)))
    // Keys are the first ten characters of a lesson's start time. A day without open lessons has
    // no key.
    const days: Record<string, OpenTask[]> = {}
    // slot is taken off the lesson and called on its own below, so it must not depend on this.
    for (const { id, name, course, pushType, slot } of lessons) {
      const task = {
        id,
        classesId: course.id,
        planclassesId: course.planId,
        classesName: course.name,
        scheduleName: name,
        pushType,
      }
      ;(days[slot().startTime.slice(0, 10)] ??= []).push(task)
    }
    return days
  },
  getExamList: (call) => {
    const { scheduleId, examType } = call.query
    // Relies on worksOf putting the practice first and the homework second. An examType other than
    // '1' selects the homework.
    const [practice, homework] = worksOf(call.org, lessonNamed(call, scheduleId))
    const { id, title, paper } = examType === '1' ? practice : homework
    return [{ id, title, quesNum: paper().questions.length }]
  },

  getCollectList: (call) => {
    const { classesId, page, limit } = call.body
    const sets = coursesAsked(call)
      .filter((course) => !classesId || course.id === classesId)
      .flatMap((course) =>
        begun(course).map((lesson) => ({
          collectId: lesson.id,
          classesId: course.id,
          classesName: course.name,
          chapterId: lesson.id,
          chapterName: lesson.name,
          knowId: lesson.exams[0]?.knowId,
          quesNum: wrongIn(call, lesson).length,
        })),
      )
      .filter(({ quesNum }) => quesNum)
    return paged(sets, { current: page, size: limit })
  },
  getCollectQues: (call) => wrongIn(call, lessonNamed(call, call.body.collectId)),
  '/cdn/data/question/:name': ({ school, params, fail }) => {
    // A name of 12-7.o gives exam 12 and question 7. Parts after a second hyphen are dropped, so
    // neither id may contain one.
    const [examId, questionId] = params.name.replace('.o', '').split('-')
    // The address doesn't name a school, so the exams of all schools are searched and the first
    // match is taken.
    const exam = school.orgs.map((org) => examsOf(org).get(examId)).find((one) => one)
    const question = exam?.paper().questions.find(({ id }) => id === questionId)
    return raw(question ? { ...question, id: idInSet(examId, questionId) } : fail(0, '题目不存在'))
  },
})
