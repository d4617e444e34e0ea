/** How a learner stands with the lessons that have been held, in per cent. */
import { hash } from '../../lib/hash'
import type { Course, Lesson, PlanClass } from '../../school/classes'
import type { Org } from '../../school/orgs'
import type { User } from '../../school/people'
import { progressOf } from '../../school/progress'
import { stateOfSlot } from '../../school/time'
import { placeIn, ranking, scoreAt } from './ranking'

const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 100) : 0)
const average = (values: number[]) =>
  values.length ? Math.round(values.reduce((sum, one) => sum + one, 0) / values.length) : 0

/** Most lessons of the past were attended; whoever signs in to one counts at once. */
const wasThere = (user: User, { id }: Lesson) =>
  progressOf(user).signed.has(id) || hash(`${id}${user.id}`, 7) > 0

export function lessonReport(org: Org, user: User, lesson: Lesson) {
  const homework = lesson.exams.at(-1)!
  const rows = ranking(org, user, lesson.course, homework.id)
  const place = rows.findIndex(({ person }) => person === user)
  return {
    rightRate: rows[place].score,
    checkIn: stateOfSlot(lesson.slot()) > 0 && wasThere(user, lesson),
    avgRightRate: average(rows.map(({ score }) => score)),
    rank: place + 1,
    overRankRate: percent(rows.length - place - 1, rows.length),
  }
}

function courseRates(user: User, { name, lessons }: Course) {
  const held = lessons.filter((lesson) => stateOfSlot(lesson.slot()) === 2)
  const attended = held.filter((lesson) => wasThere(user, lesson))
  const exams = held.flatMap((lesson) => lesson.exams)
  const inTime = attended.filter(({ id }) => hash(`late${id}`, 9) > 0)
  return {
    classesName: name,
    signRate: percent(inTime.length, held.length),
    quesRightRate: average(exams.map(({ id }) => scoreAt(placeIn(id)))),
    attendanceNumRate: percent(attended.length, held.length),
    completeExamNum: 70,
    stuCompleteRate: percent(held.length, lessons.length),
  }
}

/** The classes that have begun, and all of them together. */
export function planReport(user: User, { subjects }: PlanClass) {
  const classesReportList = subjects
    .flatMap(({ courses }) => courses)
    .filter(({ lessons }) => lessons.some((lesson) => stateOfSlot(lesson.slot()) === 2))
    .map((course) => courseRates(user, course))
  const rate = (key: Exclude<keyof (typeof classesReportList)[0], 'classesName'>) =>
    average(classesReportList.map((row) => row[key]))
  return {
    signRate: rate('signRate'),
    quesRightRate: rate('quesRightRate'),
    attendanceNumRate: rate('attendanceNumRate'),
    completeExamNum: rate('completeExamNum'),
    stuCompleteRate: rate('stuCompleteRate'),
    classesReportList,
  }
}
