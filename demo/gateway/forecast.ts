/** A learner's progress in a subject: its topics, and the expected exam result. */
import type { KnowTreeVo } from '../../src/kernel_module/api/paths'
import { type Call, gateway } from '../lib/gateway'
import { type Lesson, planOf, studyOf } from '../school/classes'
import { testsOf, handInOf } from '../school/exams'
import { pointsAbout } from '../school/exams/papers'
import { forecastsIn } from '../school/forecasts'
import { id } from '../school/ids'
import { rightRateOf, worksOf } from '../school/results'
import { stateOfSlot } from '../school/time'

/** The share of correct answers in a lesson's exams. `undefined` before the first exam. */
function masteryOf({ org, user }: Call, lesson: Lesson): number | undefined {
  // Answers of all handed-in exams are pooled before the rate is taken. No answers give
  // `undefined`, so a topic not yet tried differs from one with a rate of 0.
  const records = worksOf(org, lesson).flatMap((exam) => handInOf(user, exam)?.records ?? [])
  return records.length ? rightRateOf({ records }) : undefined
}

/**
 * The lesson needs at least one exam, as its first one supplies the topic id. The score range
 * follows from the position: 3 gives 2 to 8, 4 gives 3 to 5. The minimum stays within 2 to 4 and
 * the maximum within 5 to 8, so they never cross.
 */
const knowOf = (call: Call, lesson: Lesson, at: number): KnowTreeVo => ({
  knowId: lesson.exams[0].knowId,
  knowName: lesson.name,
  scoreMin: 2 + (at % 3),
  scoreMax: 5 + (at % 4),
  rate: masteryOf(call, lesson),
  pointTreeVoList: pointsAbout(lesson.name).map((pointName) => ({ pointName })),
})

/** A topic without a lesson, new in the syllabus. */
const added: KnowTreeVo = { knowId: id('know', 1), knowName: '考纲新增：护理信息化', pointTreeVoList: [] }

export default gateway({
  newStuTree: (call) => {
    const { org, query, fail } = call
    const subjects = studyOf(org).plans.flatMap((plan) => plan.subjects)
    const subject = subjects.find((one) => one.id === query.subjectId) ?? fail(0, '科目不存在')
    // Dropping courses without lessons guarantees a first topic in each chapter, which the
    // repetition below takes for granted.
    const courses = subject.courses.filter(({ lessons }) => lessons.length)
    const chapters = courses.map(({ name, lessons }) => ({
      chapterName: name,
      knowTreeVoList: lessons.map((lesson, at) => knowOf(call, lesson, at)),
    }))
    // The second chapter repeats a topic of the first one.
    const [first, second] = chapters
    // Inserts the same object, not a copy, so the set behind `knowSize` counts it once. Chapters
    // of 3 and 4 topics grow to 4 and 5 entries, 9 in all, but `knowSize` is 8.
    if (second) second.knowTreeVoList.unshift(first.knowTreeVoList[0])
    first?.knowTreeVoList.push(added)
    return {
      subjectName: subject.name,
      chapterSize: chapters.length,
      knowSize: new Set(chapters.flatMap(({ knowTreeVoList }) => knowTreeVoList)).size,
      chapterTreeVoList: chapters,
    }
  },
  getScheduleDOT: ({ org, query }) => {
    const lessons = [...studyOf(org).lessons.values()]
    // Finds the lesson through its exams, since lessons carry no topic id themselves. Without a
    // match the reply is undefined.
    const lesson = lessons.find(({ exams }) => exams.some(({ knowId }) => knowId === query.knowId))
    return lesson && { classesId: lesson.course.id, scheduleId: lesson.id }
  },

  'forecastScore/:planId/:subjectId': ({ org, user, params, fail }) => {
    const { planId, subjectId } = params
    const plan = planOf(org, planId) ?? fail(0, '班级不存在')
    // The position in forecastsIn's order is the rank, so that order matters. A user who is not in
    // it gives -1, hence rank 0 and no score.
    const place = forecastsIn(plan.members, subjectId).findIndex(({ person }) => person === user)
    const lessons =
      plan.subjects.find((one) => one.id === subjectId)?.courses.flatMap((course) => course.lessons) ?? []
    // Pools the learner's answers from three kinds of tests in this subject; tests not handed in
    // add nothing.
    const records = ['0', '1', '2']
      .flatMap((kind) => testsOf(org, kind, [subjectId]))
      .flatMap((exam) => handInOf(user, exam)?.records ?? [])
    return {
      forecastScore: forecastsIn(plan.members, subjectId)[place]?.score,
      rank: place + 1,
      currentProgress: lessons.filter((lesson) => stateOfSlot(lesson.slot()) === 2).length,
      // One more for the topic without a lesson.
      progress: lessons.length + 1,
      rightRate: rightRateOf({ records }),
    }
  },
})
