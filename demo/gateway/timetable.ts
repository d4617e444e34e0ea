/*
 * Builds the calendar views: days with lessons, the lessons of one day, today's live list, and a
 * plan class's schedule and material. The learner's own views start from currentLessons, those of
 * a plan class from planOf, and both use the same helpers for days and start times. Days and times
 * are compared as text, which relies on their fixed-width form sorting in time order.
 */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway } from '../lib/gateway'
import { boardsOf } from '../school/boards'
import { currentLessons, type Lesson, type PlanClass, planOf, plansOf } from '../school/classes'
import { stateOfSlot, today } from '../school/time'
import { picture } from '../static/pictures'
import { dailyTopicIn, hasPractised } from './webPages/practice'

/**
 * An unknown plan class gives an empty list instead of undefined, so callers can filter and sort
 * directly.
 */
const lessonsOfPlan = ({ org, query }: Call) =>
  planOf(org, query.planclassesId)?.subjects.flatMap((subject) =>
    subject.courses.flatMap(({ lessons }) => lessons),
  ) ?? []

const dayOf = (lesson: Lesson) => lesson.slot().startTime.slice(0, 10)
/**
 * Keeps the five characters from index 11, which are the hours and minutes, as in 19:30.
 */
const clock = (time: string) => time.slice(11, 16)

/** The days of a month that have lessons. */
const daysOf = (lessons: Lesson[], localDate = today()) => {
  // The first seven characters are year and month, so the date of one day selects its whole month.
  const inMonth = lessons.map(dayOf).filter((day) => day.startsWith(localDate.slice(0, 7)))
  // The set merges several lessons on one day: 10, 09 and 10 become [9, 10]. The comparator is
  // needed because the default sort compares text and would put 10 before 9.
  return [...new Set(inMonth)].map((day) => Number(day.slice(8))).sort((a, b) => a - b)
}

const byStart = (a: Lesson, b: Lesson) => a.slot().startTime.localeCompare(b.slot().startTime)

function dayLesson(lesson: Lesson) {
  const { startTime, endTime } = lesson.slot()
  return {
    scheduleId: lesson.id,
    scheduleName: lesson.name,
    scheduleTime: `${clock(startTime)}-${clock(endTime)}`,
    scheduleType: lesson.isOnline ? '1' : '0',
    classesId: lesson.course.id,
    classesName: lesson.course.name,
    planclassesId: lesson.course.planId,
    activityId: lesson.activityId,
    isOnLine: flag(lesson.isOnline),
    pushType: lesson.pushType,
  }
}

export default gateway({
  getTimeTable: ({ org, user, query }) => daysOf(currentLessons(user, org), query.localDate),
  getTimeTableList: ({ school, org, user, query, headers }) => {
    const day = query.localDate ?? today()
    // Expects the school to have at least one board; the first one decides the daily topic.
    const [{ name: board }] = boardsOf(org)
    // The requested day is cut to ten characters, so a localDate that also carries a time still
    // matches.
    const lessons = currentLessons(user, org).filter((lesson) => dayOf(lesson) === day.slice(0, 10))
    const lessonsIn = (plan: PlanClass) => lessons.filter(({ course }) => course.planId === plan.id)
    // Plan classes without a lesson that day are left out, and the daily test appears only when
    // the day has lessons. Sorting in place doesn't disturb other lists, as lessonsIn returns a
    // new array on each call.
    return {
      scheduleList: plansOf(user, org)
        .filter((plan) => lessonsIn(plan).length)
        .map((plan) => ({
          planclassesName: plan.name,
          classesName: '',
          scheduleVOList: lessonsIn(plan).sort(byStart).map(dayLesson),
        })),
      dailyTestList: lessons.length
        ? [
            {
              cover: picture('tile', '每日一练'),
              punchTitle: '每日一练',
              taskName: `今日十题：${dailyTopicIn(board)}`,
              done: flag(hasPractised(school, user.stuId, day.slice(0, 10))),
              url: `http://${headers.host}/h5/daily-test?${new URLSearchParams({ learner: user.stuId, day: day.slice(0, 10), board })}`,
            },
          ]
        : [],
    }
  },

  getLive: ({ org, user }) =>
    currentLessons(user, org)
      .filter((lesson) => dayOf(lesson) === today())
      .sort(byStart)
      .map((lesson) => {
        // Assumes that the plan class of a current lesson can be found; otherwise reading
        // headTeacher below throws.
        const plan = planOf(org, lesson.course.planId)!
        const { teacher } = lesson.course
        const { headTeacher } = plan
        return {
          id: lesson.id,
          activityId: lesson.activityId,
          planclassesId: plan.id,
          planclassesName: plan.name,
          classesId: lesson.course.id,
          classesName: lesson.course.name,
          title: lesson.name,
          ...lesson.slot(),
          lecturerName: teacher.name,
          lecturerPhoto: teacher.photo,
          assistantId: headTeacher.id,
          assistantName: headTeacher.name,
          assistantPhoto: headTeacher.photo,
          state: stateOfSlot(lesson.slot()),
          isOnLine: flag(lesson.isOnline),
          pushType: lesson.pushType,
        }
      }),

  planclassesScheduleList: (call) => {
    // The defaults leave the range open: an empty string sorts before a day, and '9' sorts after
    // days whose year begins with a lower digit. Both bounds are inclusive.
    const { beginDate = '', endDate = '9' } = call.query
    const plan = planOf(call.org, call.query.planclassesId)
    return lessonsOfPlan(call)
      .filter((lesson) => dayOf(lesson) >= beginDate && dayOf(lesson) <= endDate)
      .sort(byStart)
      .map((lesson) => ({
        classesId: lesson.course.id,
        classesName: lesson.course.name,
        planclassesName: plan?.name,
        scheduleName: lesson.name,
        scheduleType: lesson.isOnline ? '1' : '0',
        ...lesson.slot(),
        liveDuration: 1.5,
        lectureName: lesson.course.teacher.name,
        headTeacherName: plan?.headTeacher.name,
      }))
  },

  getPlanclassesSubjects: ({ org, query }) =>
    planOf(org, query.planclassesId)?.subjects.map((subject) => ({
      id: subject.id,
      subjectName: subject.name,
    })) ?? [],
  getResourceTimeTableIndex: (call) => daysOf(lessonsOfPlan(call), call.query.localDate),
  getResourceTimeTable: (call) => {
    const { planclassesId, subjectId, localDate = today() } = call.query
    // Narrowing goes from subject to course to lesson. Courses with no lesson that day are dropped
    // at the end, while a lesson without a doc or attach resource stays, with an empty
    // resourceList.
    const subjects = planOf(call.org, planclassesId)?.subjects ?? []
    return subjects
      .filter((subject) => !subjectId || subject.id === subjectId)
      .flatMap(({ courses }) => courses)
      .map((course) => ({
        classesName: course.name,
        scheduleList: course.lessons
          .filter((lesson) => dayOf(lesson) === localDate.slice(0, 10))
          .map((lesson) => ({
            scheduleId: lesson.id,
            scheduleName: lesson.name,
            resourceList: lesson.resources
              .filter(({ resType }) => resType === 'doc' || resType === 'attach')
              .map(({ id: resourceId, resType, title, name, link }) => ({
                id: resourceId,
                resType,
                title,
                name,
                link,
              })),
          })),
      }))
      .filter(({ scheduleList }) => scheduleList.length)
  },
})
