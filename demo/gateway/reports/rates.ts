/** A learner's results in past lessons, in percent. */
import { flag } from '../../../src/kernel_module/utils/util/flag'
import { hash } from '../../lib/hash'
import { wasThere } from '../../school/attendance'
import type { Course, Lesson, PlanClass } from '../../school/classes'
import { handInOf } from '../../school/exams'
import type { Org } from '../../school/orgs'
import type { User } from '../../school/people'
import { lessonsHeld, percent, resultsOf, rightRateOf, worksOf } from '../../school/results'
import { stateOfSlot } from '../../school/time'

/**
 * An empty list gives 0, since dividing by its length would give NaN. 80, 85 and 91 give 85.
 */
const average = (values: number[]) =>
  values.length ? Math.round(values.reduce((sum, one) => sum + one, 0) / values.length) : 0

/** The score is the homework's. */
export function lessonReport(org: Org, user: User, lesson: Lesson) {
  // Takes the last of the lesson's works; the `!` presupposes that there is one.
  const rows = resultsOf(org, user, worksOf(org, lesson).at(-1)!)
  // Is -1 for a user without a result: `own` is then undefined, both rates that need it stay
  // undefined, and the rank becomes 0. At place 4 of 20 rows the rank is 5, with 15 of 20 learners
  // behind.
  const place = rows.findIndex(({ person }) => person === user)
  const own = rows[place]
  return {
    scheduleName: lesson.name,
    rightRate: own && rightRateOf(own),
    checkIn: flag(stateOfSlot(lesson.slot()) > 0 && wasThere(user, lesson)),
    avgRightRate: average(rows.map(rightRateOf)),
    rank: place + 1,
    overRankRate: own && percent(rows.length - place - 1, rows.length),
  }
}

/**
 * The rates have different bases. With 12 lessons, 8 held and 6 attended, attendance is 6 of 8,
 * but completion 6 of 12.
 */
function courseRates(org: Org, user: User, course: Course) {
  const held = lessonsHeld(course)
  const attended = held.filter((lesson) => wasThere(user, lesson))
  const works = held.flatMap((lesson) => worksOf(org, lesson))
  const results = works.flatMap((exam) => handInOf(user, exam) ?? [])
  // Lateness hangs on the lesson's id alone, not on the user. Only attended lessons are tested, so
  // `signRate` can't exceed the attendance.
  const inTime = attended.filter(({ id }) => hash(`late${id}`, 9) > 0)
  return {
    classesName: course.name,
    signRate: percent(inTime.length, held.length),
    quesRightRate: average(results.map(rightRateOf)),
    attendanceNumRate: percent(attended.length, held.length),
    completeExamNum: percent(results.length, works.length),
    stuCompleteRate: percent(attended.length, course.lessons.length),
  }
}

/** Reports of all classes that have begun, and their averages. */
export function planReport(org: Org, user: User, { subjects }: PlanClass) {
  const classesReportList = subjects
    .flatMap(({ courses }) => courses)
    .filter((course) => lessonsHeld(course).length)
    .map((course) => courseRates(org, user, course))
  // Each course weighs the same, however many lessons it has: 50 and 100 give 75.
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
