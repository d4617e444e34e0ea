/** Where a learner stands in a subject: its points, and what can be expected of the exam. */
import type { KnowTreeVo } from '../../src/kernel_module/api/paths'
import { type Call, gateway } from '../lib/gateway'
import { type Lesson, planOf, studyOf } from '../school/classes'
import { testsOf, handInOf } from '../school/exams'
import { pointsAbout } from '../school/exams/papers'
import { forecastsIn } from '../school/forecasts'
import { id } from '../school/ids'
import { isRight, percent, worksOf } from '../school/results'
import { stateOfSlot } from '../school/time'

/** What the learner got right of a lesson's exams; until the first is handed in, nothing is known. */
function masteryOf({ org, user }: Call, lesson: Lesson): number | undefined {
  const records = worksOf(org, lesson).flatMap((exam) => handInOf(user, exam)?.records ?? [])
  return records.length ? percent(records.filter(isRight).length, records.length) : undefined
}

const knowOf = (call: Call, lesson: Lesson, at: number): KnowTreeVo => ({
  knowId: lesson.exams[0].knowId,
  knowName: lesson.name,
  scoreMin: 2 + (at % 3),
  scoreMax: 5 + (at % 4),
  rate: masteryOf(call, lesson),
  pointTreeVoList: pointsAbout(lesson.name).map((pointName) => ({ pointName })),
})

/** New in the syllabus: no lesson teaches it yet. */
const added: KnowTreeVo = { knowId: id('know', 1), knowName: '考纲新增：护理信息化', pointTreeVoList: [] }

export default gateway({
  newStuTree: (call) => {
    const { org, query, fail } = call
    const subjects = studyOf(org).plans.flatMap((plan) => plan.subjects)
    const subject = subjects.find((one) => one.id === query.subjectId) ?? fail(0, '科目不存在')
    const courses = subject.courses.filter(({ lessons }) => lessons.length)
    const chapters = courses.map(({ name, lessons }) => ({
      chapterName: name,
      knowTreeVoList: lessons.map((lesson, at) => knowOf(call, lesson, at)),
    }))
    // Practice comes back to what was taught first.
    const [first, second] = chapters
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
    const lesson = lessons.find(({ exams }) => exams.some(({ knowId }) => knowId === query.knowId))
    return lesson && { classesId: lesson.course.id, scheduleId: lesson.id }
  },

  'forecastScore/:planId/:subjectId': ({ org, user, params, fail }) => {
    const { planId, subjectId } = params
    const plan = planOf(org, planId) ?? fail(0, '班级不存在')
    const place = forecastsIn(plan.members, subjectId).findIndex(({ person }) => person === user)
    const lessons =
      plan.subjects.find((one) => one.id === subjectId)?.courses.flatMap((course) => course.lessons) ?? []
    const answers = ['0', '1', '2']
      .flatMap((kind) => testsOf(org, kind, [subjectId]))
      .flatMap((exam) => handInOf(user, exam)?.records ?? [])
    return {
      forecastScore: forecastsIn(plan.members, subjectId)[place]?.score,
      rank: place + 1,
      currentProgress: lessons.filter((lesson) => stateOfSlot(lesson.slot()) === 2).length,
      // With the point that no lesson teaches yet.
      progress: lessons.length + 1,
      rightRate: percent(answers.filter(isRight).length, answers.length),
    }
  },
})
