/**
 * Figures for the staff: which students have opened, finished and correctly answered what, by lesson and by student.
 */
import type { FigureDetail, FigureRow, FigureTotal } from '../../src/kernel_module/api/paths'
import { flag, isYes } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, paged } from '../lib/gateway'
import { minutesHeard, minutesOf, wasThere } from '../school/attendance'
import type { Lesson } from '../school/classes'
import { handInOf } from '../school/exams'
import { nameOf, type User } from '../school/people'
import { rightRateOf, worksOf } from '../school/results'
import { shown, stateOfSlot } from '../school/time'
import { type Group, groupsOf, groupWith } from './workbench/groups'
import { lessonsBegun, noticesIn, readNotice } from './workbench/notices'

/** A student's figures for a lesson, and the share that counts. */
interface Figure {
  /**
   * Partial, because the columns about student and lesson are merged in by rowsOf.
   */
  row: (call: Call, student: User, lesson: Lesson) => Partial<FigureRow>
  /**
   * `undefined` keeps the row out of the average, whereas 0 pulls the average down.
   */
  part: (row: FigureRow) => number | undefined
}

/**
 * An empty list gives 0 rather than the NaN of 0 / 0.
 */
const average = (values: number[]) =>
  values.length ? values.reduce((sum, one) => sum + one, 0) / values.length : 0

/**
 * A lesson is finished once some minutes were heard and all its exams are handed in. With no
 * exams, `every` holds on the empty list, so any listening time is enough.
 */
function finished({ org }: Call, student: User, lesson: Lesson): Partial<FigureRow> {
  const works = worksOf(org, lesson).map((exam): FigureDetail => ({
    title: exam.title,
    states: flag(!!handInOf(student, exam)),
  }))
  const value = minutesHeard(student, lesson)
  return {
    states: flag(value > 0 && works.every(({ states }) => isYes(states))),
    subList: [{ title: '听课时长', value, maxValue: minutesOf(lesson) }, ...works],
  }
}

/**
 * Exams that were not handed in are left out instead of counting as 0. An empty `subList`
 * therefore means "no result yet", which the `part` of this figure and getStudentReportList both
 * test for.
 */
function right({ org }: Call, student: User, lesson: Lesson): Partial<FigureRow> {
  const subList = worksOf(org, lesson).flatMap((exam): FigureDetail[] => {
    const own = handInOf(student, exam)
    return own ? [{ title: exam.title, score: rightRateOf(own) }] : []
  })
  // Rounds to a whole number first and then scales down: rates of 80 and 65 average 72.5, become
  // 73 and end up as 0.73.
  return { score: Math.round(average(subList.map(({ score = 0 }) => score))) / 100, subList }
}

/**
 * `satisfies` checks the entries against Figure but keeps the literal keys, from which Kind is
 * derived. The yes/no figures yield 1 or 0, so their average is the share of students who did it.
 */
const figures = {
  finished: { row: finished, part: ({ states }) => Number(isYes(states)) },
  right: { row: right, part: ({ subList, score }) => (subList?.length ? score : undefined) },
  signed: {
    row: (_call, student, lesson) => ({ states: flag(wasThere(student, lesson)) }),
    part: ({ states }) => Number(isYes(states)),
  },
} satisfies Record<string, Figure>

/**
 * 'opened' has no entry in `figures` because its rows come from notices, not from lessons.
 */
type Kind = keyof typeof figures | 'opened'

/**
 * The lesson is optional because a notice can exist without one; such a row gets the general
 * schedule name and no start time.
 */
const about = (student: User, lesson?: Lesson): FigureRow => ({
  stuId: student.id,
  stuName: nameOf(student),
  scheduleId: lesson?.id,
  scheduleName: lesson?.name ?? '课表',
  startTime: lesson && shown(lesson.slot().startTime),
})

/**
 * Rows come in blocks, one block per lesson or notice, with the students in the given order inside
 * it. byLesson and getStudentListGroupMessage cut off the first block by its length, so this order
 * must stay.
 */
function rowsOf(call: Call, kind: Kind, group: Group, students: User[], lessonId?: string): FigureRow[] {
  // Without a lesson id everything passes, including notices that belong to no lesson.
  const isWanted = (lesson?: Lesson) => !lessonId || lesson?.id === lessonId
  // This test also narrows `kind` to the keys of `figures`, which the lookup below needs to
  // compile.
  if (kind !== 'opened')
    return lessonsBegun(group)
      .filter(isWanted)
      .flatMap((lesson) =>
        students.map((student) => ({
          ...about(student, lesson),
          ...figures[kind].row(call, student, lesson),
        })),
      )
  // Two notices about the same lesson give two blocks, so there can be more rows than students.
  return noticesIn(call.school, group)
    .filter(({ lesson }) => isWanted(lesson))
    .flatMap(({ lesson, sendTime, readBy }) =>
      students.map((student) => {
        const readTime = readBy(student)
        return { ...about(student, lesson), sendTime, isRead: flag(!!readTime), readTime }
      }),
    )
}

/**
 * Must use the same `kind` the rows were made with, since `part` reads the columns that this kind
 * fills in.
 */
function totalOf(kind: Kind, rows: FigureRow[]): FigureTotal {
  const part = kind === 'opened' ? ({ isRead }: FigureRow) => Number(isYes(isRead)) : figures[kind].part
  // Returning [] makes flatMap drop the row. A 0 stays, because ?? reacts to null and undefined
  // alone.
  const parts = rows.flatMap((row) => part(row) ?? [])
  // For 'right', `current` counts the rows that have a score, even a score of 0; for the other
  // kinds it counts the rows with a yes. Four students with scores 0.8, 0, none and none give
  // total 4, current 2 and rate 0.4, while yes, no, yes, yes gives 4, 3 and 0.75.
  const current = kind === 'right' ? parts.length : parts.filter(Boolean).length
  return { total: rows.length, current, rate: average(parts) }
}

/** One row per student. By default for the lesson that ended last. */
function byLesson(call: Call, kind: Kind): FigureRow[] {
  const group = groupWith(call, call.query.groupId)
  const students = [...group.plan.members]
  const hasEnded = (lesson: Lesson) => stateOfSlot(lesson.slot()) === 2
  // `find` takes the first ended lesson, so this relies on lessonsBegun listing the latest lesson
  // first.
  const lessonId = call.query.scheduleId || lessonsBegun(group).find(hasEnded)?.id
  // If no lesson has ended, the result must be empty here: rowsOf would read a missing id as "all
  // lessons". The slice keeps the first notice when a lesson has several.
  return lessonId ? rowsOf(call, kind, group, students, lessonId).slice(0, students.length) : []
}

/**
 * Looks just through the groups that groupsOf gives for this call, so a student outside them ends
 * in the failure.
 */
const studentAsked = (call: Call) =>
  groupsOf(call)
    .flatMap(({ plan }) => [...plan.members])
    .find(({ id }) => id === call.query.stuId) ?? call.fail(0, '学员不存在')

function byStudent(call: Call, kind: Kind): FigureRow[] {
  const group = groupWith(call, call.query.groupId)
  const student = studentAsked(call)
  // The student was found in some group of the caller, but perhaps not in the one asked for; that
  // gives an empty list, not an error.
  return group.plan.members.has(student) ? rowsOf(call, kind, group, [student]) : []
}

const groupsWith = (call: Call, student: User) =>
  groupsOf(call).filter(({ plan }) => plan.members.has(student))

/**
 * Rows of all groups are pooled before averaging, so a group with many lessons weighs more than
 * one with few. `studentsOf` lets the same code serve a single student and a whole group.
 */
function ratesOf(call: Call, groups: Group[], studentsOf: (group: Group) => User[]) {
  const rate = (kind: Kind) =>
    totalOf(
      kind,
      groups.flatMap((group) => rowsOf(call, kind, group, studentsOf(group))),
    ).rate
  return { openRate: rate('opened'), completeRate: rate('finished'), rightRate: rate('right') }
}

function attendanceOf(call: Call): FigureRow[] {
  const student = studentAsked(call)
  return groupsWith(call, student)
    .flatMap(lessonsBegun)
    .filter(({ course }) => course.id === call.query.classesId)
    .map((lesson) => ({ ...about(student, lesson), signIn: flag(wasThere(student, lesson)) }))
}

/**
 * Sums minutes and converts the total: 90 and 45 give 2.25.
 */
const hours = (minutes: number[]) => minutes.reduce((sum, one) => sum + one, 0) / 60

export default gateway({
  messageRead: ({ school, user, query }) => {
    readNotice(school, user, query.messageId)
    return null
  },

  getStudentTotalInfo: (call) => {
    const student = studentAsked(call)
    return ratesOf(call, groupsWith(call, student), () => [student])
  },
  getStudentReportList: (call) => {
    const student = studentAsked(call)
    // Calls `right` directly, since the reply needs the course name, which the rows lack. Lessons
    // without a handed-in exam are skipped, and the score goes back to the scale of 100.
    const scores = groupsWith(call, student).flatMap((group) =>
      lessonsBegun(group).flatMap((lesson) => {
        const { score = 0, subList } = right(call, student, lesson)
        const { name: scheduleName, course } = lesson
        return subList?.length ? { scheduleName, classesName: course.name, score: score * 100 } : []
      }),
    )
    return paged(scores, call.query)
  },
  getStudentPlanClassesList: (call) => {
    const student = studentAsked(call)
    // Several groups can share one plan. The set compares plan objects, so each plan is named
    // once.
    const plans = new Set(groupsWith(call, student).map(({ plan }) => plan))
    return [...plans].map(({ name }) => ({ name }))
  },

  getStudentClassesList: (call) =>
    groupsWith(call, studentAsked(call)).flatMap(({ subject }) =>
      subject.courses.map(({ id, name }) => ({ id, name })),
    ),
  getClassesSignInTotalByStudentId: (call) => {
    const rows = attendanceOf(call)
    const current = rows.filter(({ signIn }) => signIn).length
    return { total: rows.length, current, rate: rows.length ? current / rows.length : 0 }
  },
  getClassesSignInListByStudentId: (call) => paged(attendanceOf(call), call.query),

  getGroupTotalInfo: (call) => {
    const group = groupWith(call, call.query.groupId)
    const students = [...group.plan.members]
    const lessons = group.subject.courses.flatMap((course) => course.lessons)
    // Lessons that are over supply the "complete" numbers, all lessons the totals. Watched time is
    // summed per student before averaging: 2 hours and 1 hour give 1.5.
    const held = lessons.filter((lesson) => stateOfSlot(lesson.slot()) === 2)
    return {
      ...ratesOf(call, [group], () => students),
      stuCount: students.length,
      completeSchedule: held.length,
      scheduleCount: lessons.length,
      completeDuration: hours(held.map(minutesOf)),
      scheduleDuration: hours(lessons.map(minutesOf)),
      scheduleWatchAvg: average(
        students.map((student) => hours(held.map((lesson) => minutesHeard(student, lesson)))),
      ),
    }
  },
  // Who has opened the latest notice.
  getStudentListGroupMessage: (call) => {
    const group = groupWith(call, call.query.groupId)
    const students = [...group.plan.members]
    // No lesson id is passed, so the rows cover the notices of the whole group, and the first
    // block belongs to the first notice in noticesIn's order.
    return rowsOf(call, 'opened', group, students).slice(0, students.length)
  },

  // Totals and lists below start from the same rows, so the numbers in a summary match the list
  // under it.
  getGroupStudentTotalByScheduleId: (call) => totalOf('opened', byLesson(call, 'opened')),
  getGroupStudentByScheduleId: (call) => paged(byLesson(call, 'opened'), call.query),
  getClassesCompleteTotalByStudentId: (call) => totalOf('finished', byLesson(call, 'finished')),
  getGroupScheduleCompleteList: (call) => paged(byLesson(call, 'finished'), call.query),
  getGroupStudentRightTotalByScheduleId: (call) => totalOf('right', byLesson(call, 'right')),
  getGroupStudentRightListByScheduleId: (call) => paged(byLesson(call, 'right'), call.query),
  getGroupScheduleSignList: (call) => paged(byLesson(call, 'signed'), call.query),

  getGroupMessageTotalByStudentId: (call) => totalOf('opened', byStudent(call, 'opened')),
  getGroupMessageListByStudentId: (call) => byStudent(call, 'opened'),
  getGroupStudentCompleteList: (call) => {
    const list = byStudent(call, 'finished')
    return { ...totalOf('finished', list), list }
  },
  getGroupRightTotalByStudentId: (call) => totalOf('right', byStudent(call, 'right')),
  getGroupRightListByStudentId: (call) => byStudent(call, 'right'),
  getGroupStudentSignList: (call) => byStudent(call, 'signed'),
})
