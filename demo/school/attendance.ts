/** Who attended a lesson, and for how long. */
import dayjs from 'dayjs'
import { hash } from '../lib/hash'
import type { Lesson } from './classes'
import type { User } from './people'
import { hasPastIn, progressOf } from './progress'
import { stateOfSlot, today } from './time'

const MINUTE = 60

export const minutesOf = (lesson: Lesson) => {
  const { startTime, endTime } = lesson.slot()
  return dayjs(endTime).diff(startTime, 'minute')
}

/** Seconds of listening that the app's players have reported. */
const secondsTold = (user: User, lesson: Lesson, day?: string) =>
  progressOf(user)
    .heard.filter((span) => span.lesson === lesson.id && (!day || span.day === day))
    .reduce((sum, { seconds }) => sum + seconds, 0)

/** Users attend most lessons, and those in classrooms that they sign in to. */
const wasThereLive = (user: User, lesson: Lesson) =>
  progressOf(user).signed.has(lesson.id) ||
  (hasPastIn(user, lesson.course.planId) && hash(`${lesson.id}${user.id}`, 7) > 0)

/** Whether the user attended the lesson, or has watched some of it in the app. */
export const wasThere = (user: User, lesson: Lesson) =>
  wasThereLive(user, lesson) || secondsTold(user, lesson) > 0

/** Users who attended the lesson live have heard 70 to 100 % of it. */
function secondsWhenHeld(user: User, lesson: Lesson) {
  if (stateOfSlot(lesson.slot()) < 2 || !wasThereLive(user, lesson)) return 0
  const part = Math.min(1, 0.7 + hash(`heard${lesson.id}${user.id}`, 5) / 10)
  return Math.round(minutesOf(lesson) * part) * MINUTE
}

export const minutesHeard = (user: User, lesson: Lesson) =>
  Math.min(
    minutesOf(lesson),
    Math.round((secondsWhenHeld(user, lesson) + secondsTold(user, lesson)) / MINUTE),
  )

/** Total listening time. Repeated playback counts again. */
export function secondsHeard(user: User, lessons: Lesson[]) {
  const sum = (secondsOf: (lesson: Lesson) => number) =>
    lessons.reduce((total, lesson) => total + secondsOf(lesson), 0)
  const isToday = (lesson: Lesson) => lesson.slot().startTime.startsWith(today())
  return {
    total: sum((lesson) => secondsWhenHeld(user, lesson) + secondsTold(user, lesson)),
    today: sum(
      (lesson) => (isToday(lesson) ? secondsWhenHeld(user, lesson) : 0) + secondsTold(user, lesson, today()),
    ),
  }
}
