/** The staff's workbench: groups, students, and notices that appear as cards in the chat. */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway } from '../lib/gateway'
import { kept } from '../lib/state'
import { roomOf } from '../live/room'
import { type Chat, groupIdOf, groupNamed, memberIn, switchState } from '../school/chats'
import { type Course, studyOf } from '../school/classes'
import { id } from '../school/ids'
import type { User } from '../school/people'
import type { Org } from '../school/orgs'
import { peopleOf } from '../school/school'
import { shown, stateOfSlot } from '../school/time'
import { picture } from '../static/pictures'
import { jobsOf } from './careers/jobs'
import { type Group, groupsOf, groupWith } from './workbench/groups'
import { newNotice } from './workbench/notices'

/** Groups with an unread mention of the user. */
const mentionsOf = kept((_user: User) => new Set<string>())

/**
 * For handlers that can't go on without a chat. sendBatchMessage calls groupNamed itself, because
 * there a missing chat is passed over.
 */
const chatNamed = (call: Call, groupId = '') => groupNamed(call.school, groupId) ?? call.fail(0, '班群不存在')

/** Toggles a member's state in one of the user's own groups. */
function switchMember(call: Call, state: 'statesQuiet' | 'statesClose') {
  const { groupId = '', userId = '' } = call.body
  // The result isn't used. The call is here for its failure, which stops the request if the user
  // doesn't lead this group, so it has to come before the state is changed.
  groupWith(call, groupId)
  const chat = chatNamed(call, groupId)
  switchState(chat, memberIn(chat, userId) ?? call.fail(0, '学员不在群里'), state)
  return null
}

/**
 * Searches everyone in the org, teachers included, so callers that want only students must filter
 * the result.
 */
const personWith = (org: Org, userId = '') => peopleOf(org).find((person) => person.id === userId)

const choice = ({ id: courseId, name }: Course) => ({ id: courseId, className: name })

const courseOf = (call: Call, classesId = '') =>
  studyOf(call.org).courses.get(classesId) ?? call.fail(0, '课程不存在')

const lessonOf = (call: Call, scheduleId = '') =>
  studyOf(call.org).lessons.get(scheduleId) ?? call.fail(0, '课次不存在')

/**
 * JOB and INSPIRE have no entry because cardOf returns before it reads this table for them. A new
 * type that links to a course needs an entry both here and in types.
 */
const pages: Record<string, string> = {
  COURSE_TIME: 'openClassList/openClass/openClass',
  COURSE_PREVIEW: 'index/courseTimetable/courseDetail',
  TASK: 'openClassList/openClass/chapterResourceList/chapterResourceList',
  REPORT: 'report/learnReport',
}
/**
 * Also decides what may be sent: cardOf fails for a pushType without an entry. The phrase kinds
 * NORMAL and NORMAL_PREPARE have none, so they aren't types of card.
 */
const types: Record<string, string> = {
  COURSE_TIME: 'CourseTime',
  COURSE_PREVIEW: 'ClassTime',
  TASK: 'Task',
  REPORT: 'Report',
  JOB: 'Job',
  INSPIRE: 'Inspire',
}

/** The card that learners see in their chat. Its link contains the notice's id, which marks it as read. */
function cardOf(call: Call, groupId: string) {
  const { pushType = '', classesId, scheduleId, stationId, content: title = '' } = call.body
  const type = types[pushType] ?? call.fail(0, '消息类型不存在')
  // Encouragement and jobs need no course and return early. No notice is recorded for them, so
  // these cards have no messageId.
  if (pushType === 'INSPIRE') return { type, title }
  if (pushType === 'JOB') {
    const job = jobsOf(call.org).find((one) => one.stationId === stationId) ?? call.fail(0, '岗位不存在')
    return {
      type,
      title,
      linkUrl: `/pagesJob/pages/recommend/jobDetail/jobDetail?stationId=${job.stationId}`,
    }
  }
  // The course and the lesson are looked up before the notice is made, so a request with an
  // unknown id fails without leaving a notice behind.
  const course = courseOf(call, classesId)
  const ids = `planclassesId=${course.planId}&classesId=${course.id}${scheduleId ? `&scheduleId=${scheduleId}` : ''}`
  const lesson = scheduleId ? lessonOf(call, scheduleId) : undefined
  // Encoded because the JSON travels as one query value: an & or = in a lesson's name would
  // otherwise split it. Without a lesson it stays undefined and the link has no data field.
  const data =
    lesson &&
    encodeURIComponent(JSON.stringify({ ...dayRecord(course), scheduleId, scheduleName: lesson.name }))
  // Records the notice as a side effect, so each call of cardOf for a course gives a new id.
  // Calling it twice for one message would count as two notices.
  const messageId = newNotice(call.school, groupId, lesson)
  // For a COURSE_TIME card without a lesson, the query is planclassesId, classesId, messageId and
  // p. With a lesson, scheduleId comes after classesId, and data comes last.
  const linkUrl = `/pagesLearn/pages/${pages[pushType]}?${ids}&messageId=${messageId}&p=1${data ? `&data=${data}` : ''}`
  if (pushType === 'TASK')
    return { type, title, list: [{ title: `复习《${lesson?.name}》并完成课后练习`, linkUrl }] }
  // Spreading false adds nothing, so a REPORT card has no imgUrl at all, while the course cards
  // carry the cover.
  return { type, title, linkUrl, ...(pushType !== 'REPORT' && { imgUrl: course.cover }) }
}

const dayRecord = ({ id: classesId, name: classesName, planId: planclassesId }: Course) => ({
  classesId,
  classesName,
  planclassesId,
})

/**
 * The message goes out in the name of the calling user. cardOf runs while the arguments are
 * evaluated, so if it fails, nothing is written to the room.
 */
const write = (call: Call, chat: Chat) =>
  roomOf(call.school).write(chat, call.user.id, 'TIM_CUSTOM_ELEM', JSON.stringify(cardOf(call, chat.id)))

/**
 * The strings are in plain quotes on purpose: ${classesName} and the like are not filled in here
 * but returned as they stand, with tags and bracketed emoji names. Template quotes would try to
 * evaluate them.
 */
const phrases: Record<string, string[]> = {
  COURSE_TIME: [
    '《${classesName}》的课表出来了，${teacherName}老师在教室等你们。',
    '课程安排有更新：${classesName}<br>点开看看这周的时间。',
  ],
  NORMAL_PREPARE: [
    '${startDate} ${startTime} 上《${scheduleName}》，别迟到哦[拇指]',
    '今晚的课：${scheduleName}',
  ],
  COURSE_PREVIEW: [
    '<p>《${scheduleName}》的预习资料已经放好了，课前花<strong>十分钟</strong>看一遍。</p><p>有问题&nbsp;直接在群里问[微笑]</p>',
  ],
  TASK: ['《${scheduleName}》的练习还没做完的同学，今天补上。', '课后任务来了，${endDate} 前完成。'],
  REPORT: ['《${scheduleName}》的学习报告出来了，看看自己在班里的位置。'],
  JOB: ['这个岗位和你们的专业很对口，看看匹配度。'],
  NORMAL: ['坚持到第七天的人，已经超过一半报名的同学。', '错题不可怕，同一道错两次才可怕[努力]'],
}

export default gateway({
  // Groups are gathered under their subject's name and not its id, so subjects of the same name in
  // several classes share one heading. The search looks at the class name only, and an empty key
  // matches every class.
  getGroupList: (call) => {
    const { key = '' } = call.query
    const groups = groupsOf(call)
    const found = groups.filter(({ plan }) => plan.name.includes(key))
    // A Set keeps the order of first appearance, so headings follow the order of the groups.
    const names = [...new Set(found.map(({ subject }) => subject.name))]
    return names.map((subjectName) => {
      const isOwn = ({ subject }: Group) => subject.name === subjectName
      return {
        // The same with every search.
        subjectId: groups.find(isOwn)!.subject.id,
        subjectName,
        children: found.filter(isOwn).map(({ plan, subject }) => ({
          id: groupIdOf(plan.id, subject.id),
          orgName: call.org.shortName,
          planclassesName: plan.name,
          avatar: picture('tile', subject.name),
          isAt: flag(mentionsOf(call.user).has(groupIdOf(plan.id, subject.id))),
          statesQuiet: flag(!!chatNamed(call, groupIdOf(plan.id, subject.id)).isQuiet),
        })),
      }
    })
  },
  // Unknown ids and teachers turn into empty arrays, which flatMap removes. The answer can
  // therefore be shorter than the list of ids, and an empty list gives an empty answer.
  getStudentInfoByIds: ({ org, query }) =>
    (query.ids ?? '').split(',').flatMap((userId) => {
      const student = personWith(org, userId)
      return student && !student.teacher
        ? {
            id: student.id,
            stuName: student.stuName,
            nickName: student.nickName,
            photo: student.photo,
            telphone: student.telphone,
            oname: student.shortOrgName,
          }
        : []
    }),
  getGroupClassesList: (call) => groupWith(call, call.query.groupId ?? '').subject.courses.map(choice),
  // The id stands for a whole heading of getGroupList, so it is turned back into a name and all
  // groups with that name count. An unknown id gives no name and thus an empty list.
  getSubjectClassesList: (call) => {
    const { subjectId } = call.query
    const name = groupsOf(call).find(({ subject }) => subject.id === subjectId)?.subject.name
    return groupsOf(call)
      .filter(({ subject }) => subject.name === name)
      .flatMap(({ subject }) => subject.courses.map(choice))
  },
  getScheduleListByClassesId: (call) =>
    courseOf(call, call.query.classesId).lessons.map(({ id: lessonId, name }) => ({ id: lessonId, name })),
  // Uses the same test as lessonsBegun in the notices, but keeps the course's own order of
  // lessons.
  getCompleteScheduleListByClassesId: (call) =>
    courseOf(call, call.query.classesId)
      .lessons.filter((lesson) => stateOfSlot(lesson.slot()) > 0)
      .map(({ id: lessonId, name }) => ({ id: lessonId, name })),
  'getClassesDetail/:id': (call) => {
    const { id: classesId, name: className, cover, teacher } = courseOf(call, call.params.id)
    return { id: classesId, className, cover, lecturerName: teacher.name }
  },
  'getClassesSchedule/:id': (call) => {
    // slot is taken off the lesson and called on its own, so it must not rely on this.
    const { id: lessonId, name: scheduleName, slot } = lessonOf(call, call.params.id)
    const { startTime, endTime } = slot()
    return { id: lessonId, scheduleName, startTime: shown(startTime), endTime: shown(endTime) }
  },
  getAllMyTalkSkillList: ({ query }) =>
    (phrases[query.type ?? ''] ?? []).map((content, at) => ({
      id: id(`phrase${query.type}`, at + 1),
      content,
    })),

  sendMessageToServe: (call) => {
    write(call, chatNamed(call, call.body.groupId))
    return null
  },
  // Sends one card per group, each with its own notice, so that readers are counted by group. The
  // body is the same for all, so a bad type or id already fails at the first card, before any
  // message is written.
  sendBatchMessage: (call) => {
    const { subjectId } = call.body
    const groups = groupsOf(call)
    const name = groups.find(({ subject }) => subject.id === subjectId)?.subject.name
    for (const { plan, subject } of groups) {
      const chat = groupNamed(call.school, groupIdOf(plan.id, subject.id))
      if (subject.name === name && chat) write(call, chat)
    }
    return null
  },

  // Returns the new state, so the caller needn't ask for the list again. It is the same isQuiet
  // that getGroupList reports.
  muteAllMembers: (call) => {
    groupWith(call, call.body.id ?? '')
    const chat = chatNamed(call, call.body.id)
    chat.isQuiet = !chat.isQuiet
    return flag(chat.isQuiet)
  },
  kickGroupMember: (call) => switchMember(call, 'statesQuiet'),
  closePersonChat: (call) => switchMember(call, 'statesClose'),

  saveGroupAtMessage: ({ org, body }) => {
    const member = personWith(org, body.targetId)
    // Kept with the person mentioned, not the sender. A target outside the org is ignored without
    // an error.
    if (member) mentionsOf(member).add(body.groupId ?? '')
    return null
  },
  // Clears the mention, so that getGroupList no longer reports isAt for this group. Clearing one
  // that isn't set does no harm.
  getLastReadTime: ({ user, body }) => {
    mentionsOf(user).delete(body.groupId ?? '')
    return null
  },
})
