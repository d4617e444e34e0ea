/*
 * Answers the app's requests about plans, their courses and lessons, and the time a user has spent
 * on them. Handlers for one plan or course start with planAsked or courseAsked, which find what
 * the request names or refuse it. The result is then shaped by the card functions here or by
 * courseCard and lessonRecord. Nothing is stored here: progress, attendance and results are read
 * at each request, and a lesson's state follows from its time slot.
 */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, paged, raw } from '../lib/gateway'
import { minutesHeard, secondsHeard } from '../school/attendance'
import { boardsOf } from '../school/boards'
import { groupIdOf } from '../school/chats'
import { type Course, lessonsOf, type PlanClass, plansOf, studyOf } from '../school/classes'
import { progressOf } from '../school/progress'
import { secondsOfExams } from '../school/results'
import { daysUntil, shown, stateOfSlot, today } from '../school/time'
import { courseAsked, planAsked } from './classes/asked'
import { courseCard, isBoughtBy, lessonRecord } from './classes/records'
import { mallOf } from './mall/shelves'

/**
 * The start time is that of the first lesson, in the order of lessonsOf, whose state is below 2,
 * so one that isn't over yet. Once all are over, the card has no start time and today is unset.
 */
function planCard({ id: planId, name, startDate, endDate, teachers, subjects }: PlanClass) {
  const lesson = lessonsOf(subjects).find((one) => stateOfSlot(one.slot()) < 2)
  const startTime = lesson?.slot().startTime ?? ''
  return {
    id: planId,
    planclassesId: planId,
    planclassesName: name,
    title: name,
    courseType: '1',
    startDate,
    endDate,
    startTime,
    today: flag(startTime.startsWith(today())),
    teachers: teachers.map(({ id: userId, photo, name: realName }) => ({ userId, photo, realName })),
  }
}

/**
 * Needs a course with at least one lesson. The today flag is worked out from the raw start time,
 * before shown puts it into the form for display.
 */
function publicCard({ id: courseId, name, cover, teacher, lessons }: Course) {
  const { startTime } = lessons[0].slot()
  return {
    id: courseId,
    className: name,
    cover,
    startTime: shown(startTime),
    today: flag(startTime.startsWith(today())),
    lecturerName: teacher.name,
    teachers: [{ photo: teacher.photo, realName: teacher.name }],
  }
}

/**
 * Uses the host from the request, so that the page opens under the name by which the app reached
 * this server.
 */
const web = ({ headers }: Call, page: string) => `http://${headers.host}/h5/${page}`

/** The same server under another host name, to test that the app doesn't give other hosts the learner's token. */
const foreignWeb = (call: Call, page: string) =>
  web(call, page).replace(/localhost|127\.0\.0\.1/, (name) =>
    name === 'localhost' ? '127.0.0.1' : 'localhost',
  )

export default gateway({
  getStuSidList: ({ org, user }) => (plansOf(user, org).length ? boardsOf(org) : []),
  getStuPlanClassesList: ({ org, user, query }) => {
    const plans = plansOf(user, org).filter(({ boardId }) => !query.sid || boardId === query.sid)
    // Only the first public course goes out; without any, publicClass is undefined.
    const [publicCourse] = studyOf(org).publicCourses
    return {
      planClasses: plans.filter(({ isFinished }) => !isFinished).map(planCard),
      finishedPlanClasses: plans.filter(({ isFinished }) => isFinished).map(planCard),
      publicClass: publicCourse && publicCard(publicCourse),
      practice: true,
      know: true,
    }
  },
  getStuPlanClasses: ({ org, user }) =>
    plansOf(user, org)
      .filter(({ isFinished }) => !isFinished)
      .map(planCard),

  'studentClassesSubject/:id': (call) =>
    planAsked(call).subjects.map(({ id: subjectId, name, hasForecast, courses }) => ({
      subjectId,
      subjectName: name,
      showForecastScore: flag(hasForecast),
      children: courses.map((course) => courseCard(course, call.user)),
    })),
  'getExamCountdown/:id': ({ org, params }) => {
    // Searches the subjects of all the org's plans. An id that fits none gives 0 rather than a
    // failure.
    const subjects = studyOf(org).plans.flatMap((plan) => plan.subjects)
    const subject = subjects.find(({ id }) => id === params.id)
    return subject ? daysUntil(subject.examDate) : 0
  },
  'getShowTitleIconFlag/:id': (call) => {
    const { isFull } = planAsked(call)
    const flags = ['treeFlag', 'dayFlag', 'weekFlag', 'monthFlag', 'interviewFlag', 'historyFlag']
    return Object.fromEntries(flags.map((name) => [name, flag(!!isFull)]))
  },
  getPlanclassesStatistics: (call) => {
    const { user, org } = call
    const { endDate, subjects } = planAsked(call)
    const lessons = lessonsOf(subjects)
    // Takes the first subject in the plan's order whose exam is today or later, which isn't
    // necessarily the nearest exam. When all have passed, examCountDown is undefined.
    const next = subjects.find(({ examDate }) => examDate >= today())
    const heard = secondsHeard(user, lessons)
    return {
      disActiveDate: endDate,
      toDayWatchDurationSeconds: heard.today,
      watchScheduleNum: lessons.filter((lesson) => minutesHeard(user, lesson) > 0).length,
      examUseSeconds: secondsOfExams(user, org, subjects),
      watchDurationSeconds: heard.total,
      examCountDown: next && daysUntil(next.examDate),
    }
  },
  getPlanclassesHeadTeacher: (call) => {
    const { photo, id: userId, name } = planAsked(call).headTeacher
    return [{ photo, userId, name }]
  },
  getGroupId: ({ query }) => groupIdOf(query.planclassesId, query.subjectId),
  // The path has no id here, so courseAsked takes classesId from the request's body, not from the
  // query.
  getExamSubjectsUrl: (call) => web(call, `question-bank?classesId=${courseAsked(call).id}`),
  authServerCostAcc: (call) => ({
    next_url: foreignWeb(call, `partner-ward?classesId=${courseAsked(call).id}`),
  }),
  'getClassesHistory/:id': ({ org, user }) =>
    plansOf(user, org)
      .filter(({ isFinished }) => isFinished)
      .flatMap(({ subjects }) =>
        subjects.flatMap(({ courses }) => courses.map((course) => courseCard(course, user))),
      ),
  getMatQRUrl: (call) => web(call, 'official-account'),

  getPublicClassList: ({ org, query }) => {
    // sid can be the id of a board or of a mall module, but courses are compared by module name.
    // So a board's id is first turned into its name, and then into a module with a template for
    // that board.
    const board = boardsOf(org).find(({ id }) => id === query.sid)?.name
    const module = mallOf(org).modules.find(
      ({ id, templates }) => id === query.sid || templates.some((template) => template.board === board),
    )
    const courses = studyOf(org).publicCourses.filter(
      (course) => !query.sid || course.module === module?.name,
    )
    return paged(courses.map(publicCard), query)
  },

  'getClassesById/:id': (call) => {
    const course = courseAsked(call)
    const { trialCount, trialsSpent } = course.terms
    return {
      ...courseCard(course, call.user),
      remark: course.remark,
      bought: flag(isBoughtBy(call.user, call.org, course)),
      trialCount,
      stuTrialCount: trialsSpent,
    }
  },
  'getScheduleList/:id': (call) => courseAsked(call).lessons.map((lesson) => lessonRecord(lesson, call.user)),
  checkTrialClasses: (call) => {
    const course = courseAsked(call)
    // The reverse of bought in getClassesById: set when the user doesn't have the course.
    return { isNotBuyClass: flag(!isBoughtBy(call.user, call.org, course)), planclassesId: course.planId }
  },
  getClassesInfo: (call) => {
    // The zeros keep the difference from becoming NaN for a course whose terms don't mention
    // trials. With 3 trials and 1 spent, 2 remain.
    const { trialCount = 0, trialsSpent = 0 } = courseAsked(call).terms
    return { remainingCount: trialCount - trialsSpent }
  },
  getDirectClassesInfo: (call) => {
    const course = courseAsked(call)
    // The position serves only to make up watchNum, which falls by 83 per lesson: 1260, 1177,
    // 1094.
    return course.lessons.map((lesson, at) => {
      const slot = lesson.slot()
      // Two ids go out, the activity's as id and the lesson's own as scheduleId. lessonOfActivity
      // can find the lesson by either.
      return {
        id: lesson.activityId,
        scheduleId: lesson.id,
        classesId: course.id,
        activityName: lesson.name,
        scheduleName: lesson.name,
        startTime: shown(slot.startTime),
        endTime: shown(slot.endTime),
        watchNum: 1260 - at * 83,
        activityStatus: stateOfSlot(slot),
        isTrial: flag(lesson.isTrial),
        isOnLine: flag(lesson.isOnline),
        lecturerName: course.teacher.name,
        faceAdderss: lesson.isOnline ? '' : '书院路 18 号 3 层实训室',
        pushType: lesson.pushType,
      }
    })
  },
  getAudioByClasses: (call) => {
    const course = courseAsked(call)
    // Lesson names are encoded in the audio path because a character such as a slash or a question
    // mark would otherwise change its meaning.
    return raw({
      state: 1,
      className: course.name,
      name: `${course.name} · 随身听`,
      cover: course.cover,
      trialSeconds: 0,
      list: course.lessons.map((lesson, at) => ({
        id: lesson.activityId,
        audio: `/cdn/data/audio/${encodeURIComponent(lesson.name)}.mp3`,
        name: lesson.name,
        knowName: lesson.name,
        chapterName: `第 ${at + 1} 讲`,
        type: 1,
      })),
    })
  },
  // Prefers the recent lesson from the user's progress, provided it belongs to this course and is
  // online. Otherwise takes the first online lesson that is over and of which the user heard more
  // than zero minutes. With neither, the answer is undefined.
  myRecentWatch: (call) => {
    const { recentLesson } = progressOf(call.user)
    const lessons = courseAsked(call).lessons.filter(({ isOnline }) => isOnline)
    const lesson =
      lessons.find(({ id }) => id === recentLesson) ??
      lessons.find((one) => stateOfSlot(one.slot()) === 2 && minutesHeard(call.user, one))
    return lesson && { scheduleId: lesson.id, scheduleName: lesson.name, pushType: lesson.pushType }
  },
})
