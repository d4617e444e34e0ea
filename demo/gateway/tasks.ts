import { type Call, gateway, paged } from '../lib/gateway'
import { type Course, plansOf, studyOf } from '../school/classes'
import { id } from '../school/ids'
import { stateOfSlot } from '../school/time'

const QUESTIONS = 10

const begun = ({ lessons }: Course) => lessons.filter((lesson) => stateOfSlot(lesson.slot()) > 0)

/** The classes of the asked plan class, else of all, that have begun. */
const coursesAsked = ({ user, org, body }: Call) =>
  plansOf(user, org)
    .filter(({ id: planId }) => !body.planclassesId || planId === body.planclassesId)
    .flatMap(({ subjects }) => subjects.flatMap(({ courses }) => courses))
    .filter((course) => begun(course).length)

export default gateway({
  workInfoList: (call) =>
    coursesAsked(call).map((course) => {
      const given = begun(course).flatMap(({ exams }) => exams).length
      const done = Math.floor(given * 0.7)
      return {
        planclassesId: course.planId,
        planclassesName: studyOf(call.org).plans.find((plan) => plan.id === course.planId)?.name,
        classesId: course.id,
        classesName: course.name,
        cover: course.cover,
        completeExamNum: done,
        completeQueNum: done * QUESTIONS,
        allExamNum: given - done,
        allQueNum: (given - done) * QUESTIONS,
      }
    }),
  getCollectList: (call) => {
    const { classesId, page, limit } = call.body
    const sets = coursesAsked(call)
      .filter((course) => !classesId || course.id === classesId)
      .flatMap((course) =>
        begun(course).map((lesson, at) => ({
          collectId: id(`wrong${lesson.id}`, 1),
          classesId: course.id,
          classesName: course.name,
          chapterId: lesson.id,
          chapterName: lesson.name,
          knowId: lesson.exams[0]?.knowId,
          quesNum: 1 + ((at * 3) % 5),
        })),
      )
    return paged(sets, { current: page, size: limit })
  },
})
