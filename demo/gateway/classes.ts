import { type Call, gateway, paged, raw } from '../lib/gateway'
import { boardsOf } from '../school/boards'
import {
  type Course,
  courseCard,
  lessonRecord,
  type PlanClass,
  planOf,
  plansOf,
  progressOf,
  studyOf,
} from '../school/classes'
import { id } from '../school/ids'
import { mallOf } from '../school/products'
import type { Teacher } from '../school/teachers'
import { shown, stateOfSlot, today } from '../school/time'

function planCard({ id: planId, name, startDate, endDate, teachers, subjects }: PlanClass) {
  const [lesson] = subjects
    .flatMap(({ courses }) => courses.flatMap(({ lessons }) => lessons))
    .filter((one) => stateOfSlot(one.slot()) < 2)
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
    today: startTime.startsWith(today()),
    teachers: teachers.map(({ id: userId, photo, name: realName }) => ({ userId, photo, realName })),
  }
}

function publicCard({ id: courseId, name, cover, teacher, lessons }: Course) {
  const { startTime } = lessons[0].slot()
  return {
    id: courseId,
    className: name,
    cover,
    startTime: shown(startTime),
    today: startTime.startsWith(today()),
    lecturerName: teacher.name,
    teachers: [{ photo: teacher.photo, realName: teacher.name }],
  }
}

/** Most teachers of a school teach its first subject; those who train teachers, the second. */
const subjectOfTeacher = ({ position }: Teacher) => (/教育|素质/.test(position) ? 1 : 0)

const planAsked = ({ org, params, query, fail }: Call) =>
  planOf(org, params.id ?? query.planclassesId) ?? fail(0, '班级不存在')

const courseAsked = ({ org, params, body, fail }: Call): Course =>
  studyOf(org).courses.get(params.id ?? body.classesId) ?? fail(0, '课程不存在')

const web = ({ headers }: Call, page: string) => `http://${headers.host}/h5/${page}`

/** The same machine under another name: a host that must not be given the learner's token. */
const foreignWeb = (call: Call, page: string) =>
  web(call, page).replace(/localhost|127\.0\.0\.1/, (name) =>
    name === 'localhost' ? '127.0.0.1' : 'localhost',
  )

export default gateway({
  '/b/classes/wxapp/home/getStuSidList': ({ org, user }) => (user.isEnrolled ? boardsOf(org) : []),
  getStuPlanClassesList: ({ org, user, query }) => {
    const plans = plansOf(user, org).filter(({ boardId }) => !query.sid || boardId === query.sid)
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
  'getStuPlanClasses/:id': (call) => planCard(planAsked(call)),

  'studentClassesSubject/:id': (call) =>
    planAsked(call).subjects.map(({ id: subjectId, name, hasForecast, courses }) => ({
      subjectId,
      subjectName: name,
      showForecastScore: hasForecast,
      children: courses.map(courseCard),
    })),
  '/b/classes/wxapp/subjectExamDate/countdown/:id': ({ org, params }) =>
    studyOf(org)
      .plans.flatMap(({ subjects }) => subjects)
      .find((subject) => subject.id === params.id)?.examIn ?? 0,
  '/b/classes/wxapp/classes/ShowTitleIconFlag/:id': (call) => {
    const { isFull } = planAsked(call)
    const flags = ['treeFlag', 'dayFlag', 'weekFlag', 'monthFlag', 'interviewFlag', 'historyFlag']
    return Object.fromEntries(flags.map((flag) => [flag, isFull]))
  },
  '/b/classes/wxapp/studentPlanclasses/statistics': (call) => {
    const { endDate, subjects, isFull } = planAsked(call)
    return {
      disActiveDate: endDate,
      toDayWatchDurationSeconds: isFull ? 2580 : 0,
      watchScheduleNum: isFull ? 17 : 0,
      examUseSeconds: isFull ? 14_460 : 0,
      watchDurationSeconds: isFull ? 61_200 : 0,
      examCountDown: subjects[0]?.examIn ?? 0,
    }
  },
  getPlanclassesHeadTeacher: (call) => {
    const { teachers } = planAsked(call)
    const teacher = teachers.find(({ position }) => position === '班主任') ?? teachers[0]
    return [{ photo: teacher.photo, userId: teacher.id, name: teacher.name }]
  },
  getGroupId: ({ query }) => id(`group${query.planclassesId}`, Number(query.subjectId?.slice(-3)) || 1),
  getExamSubjectsUrl: (call) => web(call, `question-bank?classesId=${courseAsked(call).id}`),
  authServerCostAcc: (call) => ({
    next_url: foreignWeb(call, `partner-ward?classesId=${courseAsked(call).id}`),
  }),
  '/b/classes/wxapp/classes/history/:id': ({ org, user }) =>
    plansOf(user, org)
      .filter(({ isFinished }) => isFinished)
      .flatMap(({ subjects }) => subjects.flatMap(({ courses }) => courses.map(courseCard))),
  '/b/material/wxapp/common/getMatQRUrl': (call) => web(call, 'official-account'),

  getPublicClassList: ({ org, query }) => {
    const subject = mallOf(org).modules.findIndex(({ id }) => id === query.sid)
    const courses = studyOf(org).publicCourses.filter(
      ({ teacher }) => subject < 0 || subjectOfTeacher(teacher) === subject,
    )
    return paged(courses.map(publicCard), query)
  },

  BINDSUITGROUP: ({ org, fail }) => {
    const [plan] = studyOf(org).plans
    return plan ? { planclassesId: plan.id, planclassesName: plan.name } : fail(0, '课程码无效')
  },
  '/cdn/data/suit/:code': () =>
    raw({
      data: [
        {
          type: '1',
          typeName: '护理方向',
          list: ['全程系统套餐', '考前冲刺套餐', '真题精练套餐'].map((name, at) => ({
            suitId: id('suit', at + 1),
            name,
          })),
        },
        {
          type: '2',
          typeName: '急救方向',
          list: ['急救员持证套餐', '家庭急救套餐'].map((name, at) => ({ suitId: id('suit', at + 11), name })),
        },
      ],
    }),

  'getClassesById/:id': (call) => {
    const course = courseAsked(call)
    const { isBought, trialCount, trialsSpent } = course.terms
    return {
      ...courseCard(course),
      remark: course.remark,
      bought: isBought,
      trialCount,
      stuTrialCount: trialsSpent,
    }
  },
  '/b/classes/wxapp/schedule/list/:id': (call) =>
    courseAsked(call).lessons.map((lesson) => lessonRecord(lesson, call.user)),
  checkTrialClasses: (call) => {
    const { terms, planId } = courseAsked(call)
    return { isNotBuyClass: terms.isBought ? 0 : 1, planclassesId: planId }
  },
  getClassesInfo: (call) => {
    const { trialCount = 0, trialsSpent = 0 } = courseAsked(call).terms
    return { remainingCount: trialCount - trialsSpent }
  },
  getDirectClassesInfo: (call) => {
    const course = courseAsked(call)
    return course.lessons.map((lesson, at) => {
      const slot = lesson.slot()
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
        isTrial: lesson.isTrial,
        isOnLine: lesson.isOnline,
        lecturerName: course.teacher.name,
        faceAdderss: lesson.isOnline ? '' : '书院路 18 号 3 层实训室',
        pushType: lesson.pushType,
      }
    })
  },
  getAudioByClasses: (call) => {
    const course = courseAsked(call)
    return {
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
    }
  },
  myRecentWatch: (call) => {
    const { recentLesson } = progressOf(call.user)
    const lessons = courseAsked(call).lessons.filter(({ isOnline }) => isOnline)
    const lesson =
      lessons.find(({ id }) => id === recentLesson) ?? lessons.find((one) => stateOfSlot(one.slot()) === 2)
    return lesson && { scheduleId: lesson.id, scheduleName: lesson.name, pushType: lesson.pushType }
  },

  getClassesRank: ({ user }) =>
    ranking(user.stuName || user.nickName).map(({ stuName, score }, at) => ({
      id: id('ranked', at + 1),
      stuName,
      completeNum: 180 - at * 9,
      rightNum: Math.round((180 - at * 9) * (score / 100)),
      graspPercent: score,
      rank: at + 1,
    })),
  getLearningReport: (call) => {
    const course = courseAsked(call)
    return course.lessons
      .filter((lesson) => stateOfSlot(lesson.slot()) === 2)
      .flatMap((lesson) =>
        lesson.exams.map((exam, at) => ({
          title: lesson.name,
          examName: exam.title,
          rightPercent: ratePercent(placeIn(exam.id)),
          completePercent: 100 - at * 20,
          rank: placeIn(exam.id) + 1,
          classesId: course.id,
          planclassesId: course.planId,
          examId: exam.id,
          knowId: exam.knowId,
        })),
      )
  },
  getExamRank: ({ user, body }) => {
    const rows = ranking(user.stuName || user.nickName, placeIn(body.examId))
    return {
      quesNum: 10,
      joinNum: rows.length,
      stuNum: 46,
      stuId: user.stuId,
      list: rows.map(({ stuName, isMe }, at) => ({
        rank: at + 1,
        stuId: isMe ? user.stuId : id('ranked', at + 1),
        stuName,
        me: isMe ? 1 : 0,
        useTime: 312 + at * 47,
        rightNum: ratePercent(at) / 10,
        quesNum: 10,
        rightPercent: ratePercent(at),
      })),
    }
  },

  // Nobody can answer a question yet, so nobody has answered one wrongly.
  getCollectQues: () => [],
})

const classmates = [
  '何青',
  '林小满',
  '祝余',
  '方知有',
  '闻人雪',
  '沈泽川',
  '乔麦',
  '白术',
  '夏至',
  '安禾',
  '杜若',
  '陆迟',
]

const scoreAt = (place: number) => 98 - place * 4
const ratePercent = (place: number) => Math.round(scoreAt(place) / 10) * 10

/** Where the learner stands in an exam: now here, now there, but each time the same. */
const placeIn = (examId = '') => Number(examId.slice(2, 10)) % 8

/** The class by score. */
function ranking(ownName: string, ownPlace = 4) {
  const names = classmates.filter((name) => name !== ownName)
  names.splice(ownPlace, 0, ownName)
  return names.map((stuName, at) => ({ stuName, score: scoreAt(at), isMe: at === ownPlace }))
}
