/*
 * Answers requests about a lesson: its record, materials, sign-in, ratings and teacher. Most
 * handlers first turn an id from the request into a lesson or teacher, then shape the result for
 * the app. Sign-ins and ratings are noted in the user's progress, and checkActivity reads the
 * sign-ins back. New ratings go into the school's shared comment list, from which the teacher's
 * page is filled.
 */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, paged, raw } from '../lib/gateway'
import { secondsHeard } from '../school/attendance'
import { type Lesson, studyOf } from '../school/classes'
import { examsOf, handInOf } from '../school/exams'
import { id } from '../school/ids'
import { givePoints } from '../school/points'
import { completeTask } from '../school/pointTasks'
import { progressOf } from '../school/progress'
import { teachersOf } from '../school/teachers'
import { now, shown, stateOfSlot } from '../school/time'
import { lessonNamed, lessonOfActivity } from './classes/asked'
import { courseCard, lessonRecord } from './classes/records'
import { type Comment, commentsIn, starTitles, tagTexts } from './lesson/comments'

/**
 * The lesson is marked as signed before points are given, so a second sign-in returns null and
 * earns nothing. Both sign-in requests share this, so using one after the other still pays 10
 * points once.
 */
function signIn({ user }: Call, lesson: Lesson) {
  const { signed } = progressOf(user)
  if (signed.has(lesson.id)) return null
  signed.add(lesson.id)
  return givePoints(user, 10, `签到：${lesson.name}`)
}

/**
 * Serves as a handler itself and as the lookup for the two teacher lists below.
 */
const teacherAsked = ({ org, params, fail }: Call) =>
  teachersOf(org).find((teacher) => teacher.id === params.id) ?? fail(0, '老师不存在')

/** Leaves out the files' addresses. The app requests them one by one. */
const resourcesOf = ({ org, user }: Call, lesson: Lesson) =>
  lesson.resources.map(({ files: _files, ...resource }) => {
    // This is false for other kinds of resource and undefined for an exam the school doesn't have.
    // In both cases the resource goes out without a done flag.
    const exam = resource.resType === 'exam' && examsOf(org).get(resource.id)
    return exam ? { ...resource, done: flag(!!handInOf(user, exam)) } : resource
  })

/**
 * Anonymous comments get empty strings for photo and name. The name uses || so that an empty
 * stuName falls back to the nickname too.
 */
const commentRecord = ({ by, lesson, stars, tags, content, createTime }: Comment) => ({
  stuPhoto: by?.photo ?? '',
  stuName: by?.stuName || by?.nickName || '',
  stars: stars.map((starts) => ({ starts })),
  scheduleName: lesson.name,
  tags: tags.map((appraiseTagName) => ({ appraiseTagName })),
  content,
  createTime: shown(createTime),
})

export default gateway({
  'getSchedule/:id': (call) => lessonRecord(lessonNamed(call, call.params.id), call.user),
  'getScheduleResources/:id': (call) => {
    const resources = resourcesOf(call, lessonNamed(call, call.params.id))
    // Attachments come along with whichever type is asked for: "doc" returns documents and
    // attachments. Without a type, nothing is filtered out.
    const { scheduleResType } = call.query
    return scheduleResType
      ? resources.filter(({ resType }) => [scheduleResType, 'attach'].includes(resType))
      : resources
  },
  getAllResourceByKnow: (call) => resourcesOf(call, lessonOfActivity(call)),
  'courseDetail/:id': (call) => {
    const lesson = lessonNamed(call, call.params.id)
    // The recording isn't among the lesson's resources, so an entry is made up for it and put
    // first. It carries the activity's id, not the lesson's.
    const video = {
      id: lesson.activityId,
      resType: 'classes',
      title: lesson.name,
      link: '',
      watchDuration: secondsHeard(call.user, [lesson]).total,
      done: flag(false),
    }
    return [
      video,
      ...resourcesOf(call, lesson).filter(({ resType }) => ['doc', 'attach', 'exam'].includes(resType)),
    ]
  },
  'getScheduleResource/:lesson/:id': (call) => {
    // A resource that the lesson doesn't have gives an empty list of urls instead of a failure.
    const resource = lessonNamed(call, call.params.lesson).resources.find((one) => one.id === call.params.id)
    return { urls: (resource?.files ?? []).map((path) => `/cdn${path}`) }
  },
  '/cdn/data/doc/:name': ({ params, school, fail }) => {
    // The name is the resource id plus ".o". It says nothing about the school, so the lessons of
    // all schools are searched.
    const resourceId = params.name.replace('.o', '')
    const lessons = school.orgs.flatMap((org) => [...studyOf(org).lessons.values()])
    const lesson =
      lessons.find(({ resources }) => resources.some((one) => one.id === resourceId)) ?? fail(0, '文档不存在')
    // The lesson was chosen because it holds this resource, so the lookup finds it and the
    // assertion holds.
    const resource = lesson.resources.find((one) => one.id === resourceId)!
    return raw({
      list: resource.files.map((url, at) => ({ seq: at + 1, url })),
      planclassesId: lesson.course.planId,
    })
  },

  checkActivity: (call) => {
    // Only lessons with pushType 2 get a channelId, made from the last seven characters of the
    // lesson's id.
    const lesson = lessonOfActivity(call)
    return {
      activityStatus: stateOfSlot(lesson.slot()),
      isSignUp: flag(progressOf(call.user).signed.has(lesson.id)),
      scheduleId: lesson.id,
      scheduleName: lesson.name,
      classesName: lesson.course.name,
      channelId: lesson.pushType === 2 ? lesson.id.slice(-7) : undefined,
      shareTitle: lesson.name,
      shareIcon: lesson.course.cover,
    }
  },
  offlineSign: (call) => signIn(call, lessonNamed(call, call.body.scheduleId)),
  // Signs in like offlineSign but returns null instead of what givePoints returned.
  receiveQrcodeSign: (call) => {
    signIn(call, lessonNamed(call, call.body.scheduleId))
    return null
  },

  // Ids count from 1, and addTeachingComment reverses this: it reads the last six characters as a
  // number and subtracts 1. An id ending in 000003 leads to index 2, "案例生动".
  getAppraiseTags: () => tagTexts.map((content, at) => ({ id: id('tag', at + 1), content, state: '1' })),
  commentStar: () => starTitles.map((title, at) => ({ id: id('star', at + 1), title })),
  addTeachingComment: (call) => {
    const lesson = lessonNamed(call, call.body.scheduleId)
    const { tags = [], stars = [] } = call.json<{
      tags?: { appraiseTagId: string }[]
      stars?: { starts: number }[]
    }>()
    progressOf(call.user).appraised.add(lesson.id)
    // Added at the front because the list is kept newest first. Rating a lesson twice adds two
    // comments.
    commentsIn(call.org).unshift({
      by: call.user,
      lesson,
      stars: stars.map(({ starts }) => starts),
      tags: tags.map(({ appraiseTagId }) => tagTexts[Number(appraiseTagId.slice(-6)) - 1]),
      content: call.body.content ?? '',
      createTime: now(),
    })
    completeTask(call.user, call.org, `lesson${lesson.id}`)
    return null
  },

  'getOrgTeacher/:id': teacherAsked,
  'getTeachingComment/:id': (call) => {
    const asked = teacherAsked(call)
    // Compares teacher objects, not ids, so courses must refer to the same objects that teachersOf
    // returns.
    const comments = commentsIn(call.org).filter(({ lesson }) => lesson.course.teacher === asked)
    return paged(comments.map(commentRecord), call.query)
  },
  'getClassesByUser/:id': (call) => {
    const { id: teacherId } = teacherAsked(call)
    const courses = [...studyOf(call.org).courses.values()].filter(({ teacher }) => teacher.id === teacherId)
    return paged(
      courses.map((course) => courseCard(course, call.user)),
      call.query,
    )
  },
})
