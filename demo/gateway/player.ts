/** Data for the lessons' players. */
import type { DotExam, ExamDot, LessonCounters } from '../../src/kernel_module/api/paths'
import { flag } from '../../src/kernel_module/utils/util/flag'
import { gateway, raw } from '../lib/gateway'
import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import { boardsOf, questionSubjectsOf } from '../school/boards'
import { type Lesson, studyOf } from '../school/classes'
import { id } from '../school/ids'
import { keepResult, quizDocument } from '../school/liveLesson'
import { givePoints, pointsOf } from '../school/points'
import { completeTask } from '../school/pointTasks'
import { productsOf } from '../school/products'
import { progressOf } from '../school/progress'
import { stateOfSlot, today } from '../school/time'
import { lessonNamed, lessonOfActivity } from './classes/asked'

/**
 * The value of stateOfSlot during a lesson. In sourcesOf, 0 yields no sources and any other value
 * a recording.
 */
const LIVE = 1

/**
 * Starting values derive from the lesson's id and name. addVideoInfoNum raises them in place and
 * getInfoNum returns the same object, so the counts last only as long as it is kept.
 */
const countersOf = kept((lesson: Lesson): Required<LessonCounters> => ({
  flowerNum: 60 + hash(lesson.id, 400),
  watchNum: 900 + hash(lesson.name, 3000),
}))

/** Live lessons offer two servers to choose from, recordings two qualities. */
function sourcesOf(lesson: Lesson) {
  const status = stateOfSlot(lesson.slot())
  if (!status || !lesson.hasVideo) return []
  // The first entry is the file name, the rest are labels. A live lesson gets /0/live.m3u8 for 线路一
  // and /1/live.m3u8 for 线路二.
  const [kind, ...names] = status === LIVE ? ['live', '线路一', '线路二'] : ['replay', '高清', '流畅']
  return names.map((type, at) => ({ type, url: `/cdn/data/video/${lesson.id}/${at}/${kind}.m3u8` }))
}

const moments = [
  { dotTime: 45, knowName: '三查八对的三个时刻' },
  { dotTime: 300, knowName: '滴速计算' },
  { dotTime: 520, knowName: '小结与易错点' },
]
/**
 * Every lesson has the same moments, but the ids contain the lesson's id. getDotExams depends on
 * that to find the lesson again.
 */
const dotsOf = ({ id: lessonId }: Lesson): ExamDot[] =>
  moments.map((moment, at) => ({ id: id(`dot${lessonId}`, at + 1), ...moment }))

/** The second moment has more exercises than the player can list. */
function examsAt({ course, exams }: Lesson, at: number): DotExam[] {
  // Position 1 gathers the exercises of all lessons in the course; the others use only the
  // lesson's own.
  const listed = at === 1 ? course.lessons.flatMap((lesson) => lesson.exams) : exams
  return listed.map(({ id: examId, title }, count) => ({ id: examId, name: title, testType: count % 2 }))
}

const phrases = [
  '听懂了',
  '老师再讲一遍',
  '这里没听清',
  '1',
  '2',
  '老师辛苦了',
  '记下来了',
  '这题我会',
  '有点快',
  '打卡',
]

export default gateway({
  'checkSchedule/:classesId/:scheduleId': (call) => {
    const lesson = lessonNamed(call, call.params.scheduleId)
    // The slot is read once, so the status and the two times in the answer belong together.
    const { startTime, endTime } = lesson.slot()
    const { appraised, places } = progressOf(call.user)
    const host = `http://${call.headers.host}`
    // A lesson never watched starts at 0. The video id uses the last six characters of the
    // lesson's id, so one ending in 000042 gives 42; if they form no number or zero, 1 is used.
    return {
      activityId: lesson.activityId,
      activityStatus: stateOfSlot({ startTime, endTime }),
      list: sourcesOf(lesson),
      lastWatchTime: places.get(lesson.id) ?? 0,
      plVid: lesson.hasVideo ? id('video', Number(lesson.id.slice(-6)) || 1) : '',
      replyUrl: encodeURIComponent(`${host}/cdn/data/app/json/chat/lesson.o`),
      appraise: flag(appraised.has(lesson.id)),
      classesName: lesson.course.name,
      scheduleName: lesson.name,
      lecturerName: lesson.course.teacher.name,
      startTime,
      endTime,
      shareTitle: `${lesson.course.teacher.name}老师：${lesson.name}`,
      shareIcon: lesson.course.cover,
    }
  },
  '/cdn/data/app/json/chat/lesson.o': () => raw({ data: phrases }),

  addVideoInfoNum: (call) => {
    const counters = countersOf(lessonOfActivity(call))
    // Any type other than flowerNum counts as a view.
    counters[call.body.type === 'flowerNum' ? 'flowerNum' : 'watchNum'] += 1
    return null
  },
  getInfoNum: (call) => countersOf(lessonOfActivity(call)),
  addLiveWatchInfo: (call) => {
    const lesson = lessonNamed(call, call.body.scheduleId)
    const progress = progressOf(call.user)
    const seconds = Number(call.body.endTime) - Number(call.body.beginTime)
    progress.recentLesson = lesson.id
    // Zero, negative and unreadable durations fail this comparison and add no listening time,
    // though the lesson still becomes the recent one. From 100 to 160 adds 60 seconds.
    if (seconds > 0) progress.heard.push({ lesson: lesson.id, seconds, day: today() })
    // Courses outside a study plan count as public classes and complete that task.
    if (!lesson.course.planId) completeTask(call.user, call.org, 'publicClass')
    return null
  },
  saveLastWatchTime: (call) => {
    const { scheduleId, lastWatchTime } = call.body
    // Overwrites the earlier place; checkSchedule returns it as lastWatchTime.
    progressOf(call.user).places.set(lessonNamed(call, scheduleId).id, Number(lastWatchTime))
    return null
  },

  getScheduleDots: (call) => dotsOf(lessonNamed(call, call.query.scheduleId)),
  'getDotExams/:id': ({ params, school, fail }) => {
    // The request names only a dot, so the lessons of all schools are searched.
    const lessons = school.orgs.flatMap((org) => [...studyOf(org).lessons.values()])
    for (const lesson of lessons) {
      // The index is needed, not just the dot, because examsAt chooses the exercises by position.
      const at = dotsOf(lesson).findIndex((dot) => dot.id === params.id)
      if (at >= 0) return examsAt(lesson, at)
    }
    return fail(0, '知识点不存在')
  },
  '/cdn/data/quiz/:name': ({ params }) => raw(quizDocument(params.name.replace('.o', ''))),
  commitStuLiveBroadcastExam: (call) => {
    const { examId, ...sent } = call.json<Record<string, string>>()
    const [rightNum, quesNum, useTime] = [sent.rightNum, sent.queNum, sent.useTime].map(Number)
    // Three right answers out of four give 75. With no questions the divisor becomes 1, which
    // avoids dividing by zero.
    const rightPercent = (100 * rightNum) / (quesNum || 1)
    const isFirst = keepResult(call.school, examId, call.user, { rightNum, quesNum, rightPercent, useTime })
    // Only the first result of a user for a quiz earns points; repeats get 0 and the unchanged
    // total.
    if (!isFirst) return { point: 0, totalPoint: pointsOf(call.user) }
    // Taking part is worth 5 points and each right answer 5 more, so three right answers give 20.
    return givePoints(call.user, 5 + 5 * rightNum, '课堂测验')
  },
  getProductById: ({ org, query, fail }) => {
    const product = productsOf(org).find((one) => one.id === query.id) ?? fail(0, '商品不存在')
    return { id: product.id, name: product.name, coverImgUrl: product.cover }
  },
  getSidByClassesId: ({ org, body }) => {
    // Follows a class to its plan, then to the plan's subject and question board. Each step
    // accepts that the one before found nothing, so an unknown class yields undefined fields, not
    // an error.
    const course = studyOf(org).courses.get(body.id)
    const plan = studyOf(org).plans.find(({ id: planId }) => planId === course?.planId)
    const subject = plan?.subjects.find(({ courses }) => courses.includes(course!))
    const board = boardsOf(org).find(({ id: sid }) => sid === plan?.boardId)
    // Question subjects have short names such as "基础护理". The plan class's subject begins with it.
    const asked =
      board && questionSubjectsOf(board).find(({ subjectName }) => subject?.name.startsWith(subjectName))
    return { sid: board?.id, subjectId: asked?.id, description: course?.name }
  },
})
