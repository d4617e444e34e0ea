/*
 * Describes submissions as data: each entry of `sent` tells how to open a page, fill it in, send
 * it, which request path belongs to it and what shows the result. A step is either a plain string
 * or a function that takes the app, so a simple text and a scripted check fit the same record. The
 * lessons are looked up by name once, when the module loads, and small helpers turn them into page
 * parameters and locators. Nothing touches a page until a caller runs an entry's functions with
 * its app.
 */
import { groupIdOf } from '../../demo/school/chats'
import { teacherId } from '../../demo/school/people'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, type App } from '../support/app'
import { appearsOnce, write } from '../support/chats'
import { lesson, subject } from '../support/lesson'
import type { Sent } from '../support/sent'
import { lessonNamed } from '../support/school'
import { openTest, question } from './openTest'

const CLASS = '/pagesLearn/pages/openClassList/openClass/openClass'

const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })

/**
 * Takes a whole lesson but reads only its course: the course's plan goes out as `planclassesId`,
 * its own id as `classesId`. The entries below spread the result into their page parameters.
 */
const idsOf = ({ course }: ReturnType<typeof lessonNamed>) => ({
  planclassesId: course.planId,
  classesId: course.id,
})
const watched = lessonNamed('静脉输液与输血')
const offline = lessonNamed('心肺复苏实操')
/**
 * Takes the first exam among the lesson's resources. The lesson must have one, or `exercise.id`
 * throws when the exercise entry opens.
 */
const [exercise] = watched.resources.filter(({ resType }) => resType === 'exam')

const quiz = (app: App) => app.page.getByRole('dialog', { name: '随堂测验' })

/**
 * Builds an entry for a button that keeps its state in `aria-pressed`. The name may be just a part
 * of the label here, unlike in `button`, and only the first match in the articles is used.
 */
const toggle = (name: string, path: string): Sent => {
  const control = (app: App) => app.top.getByRole('article').getByRole('button', { name }).first()
  const isOn = (app: App) => expect(control(app)).toHaveAttribute('aria-pressed', 'true')
  return {
    open: async (app) => {
      await app.open('/pagesLearn/pages/answer/answer')
      // The button has to start unpressed; otherwise `isOn` would hold before the click and prove
      // nothing about it.
      await expect(control(app)).toHaveAttribute('aria-pressed', 'false')
    },
    send: (app) => control(app).click(),
    path,
    isQuiet: true,
    reads: isOn,
    readsAgain: isOn,
  }
}

const CHAT = '/pagesLearn/pages/chat/chat'
/**
 * Group and one-to-one chats share one page. `chatType` tells them apart, and `groupID` holds a
 * group's id here but a teacher's id in the 'C2C' entry.
 */
const classGroup = { groupID: groupIdOf(lesson.course.planId, subject.id), chatType: 'GROUP' }

/** Submissions from these pages. */
export const sent: Record<string, Sent> = {
  'a message to the class': {
    open: (app) => app.open(CHAT, classGroup),
    fill: write('老师，讲义在哪里下载？'),
    send: '发送',
    path: globel.stuGroupSend,
    reads: appearsOnce('老师，讲义在哪里下载？'),
    readsAgain: appearsOnce('老师，讲义在哪里下载？'),
  },
  'a message to a teacher': {
    open: (app) => app.open(CHAT, { groupID: teacherId('zhixing', 0), chatType: 'C2C' }),
    fill: write('我想请一天假'),
    send: '发送',
    path: globel.stuC2CSend,
    reads: appearsOnce('我想请一天假'),
    readsAgain: appearsOnce('我想请一天假'),
  },
  'a check-in for a classroom lesson': {
    open: async (app) => {
      await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
      await app.text(offline.name).click()
      // Opening ends only when the sign-in button is there, so the page has left the list before
      // anything is sent.
      await button(app, '签到').waitFor()
    },
    send: '签到',
    path: globel.receiveQrcodeSign,
    reads: '心肺复苏实操讲义',
    readsAgain: '心肺复苏实操讲义',
  },
  'a check-in on the class page': {
    open: async (app) => {
      await app.open(CLASS, idsOf(offline))
      await button(app, '打卡签到').click()
    },
    // Presses the button that `open` ends with, without loading the class page again.
    reopen: (app) => button(app, '打卡签到').click(),
    send: '签到',
    path: globel.offlineSign,
    reads: '已完成签到',
    readsAgain: '已打卡',
  },
  'a rating of a lesson': {
    open: async (app) => {
      await app.open(CLASS, idsOf(watched))
      await button(app, '评价').click()
    },
    fill: (app) => app.page.getByRole('dialog').getByRole('textbox').fill('讲得很清楚'),
    reopen: (app) => button(app, '评价').click(),
    send: '确认',
    path: globel.addTeachingComment,
    // Success shows by absence: a lesson that has been rated no longer offers the button.
    reads: (app) => expect(button(app, '评价')).toHaveCount(0),
    readsAgain: (app) => expect(button(app, '评价')).toHaveCount(0),
  },
  'an exercise': {
    open: (app) =>
      app.open('/pagesLearn/pages/openClassList/openClass/chapterResourceList/resDetail/exam', {
        ...idsOf(watched),
        scheduleId: watched.id,
        id: exercise.id,
      }),
    fill: (app) => question(app).getByRole('radio').first().click(),
    // Sending takes two steps. The confirmation is looked up on the whole page, not within
    // `app.top` as `button` does.
    send: async (app) => {
      await button(app, '提交').click()
      await app.page.getByRole('button', { name: '确定', exact: true }).click()
    },
    path: globel.receiveExam,
    reads: '当前测验排名',
    readsAgain: '当前测验排名',
  },
  'an exam paper': {
    open: (app) => openTest(app, '周 基础护理学'),
    fill: (app) => question(app).getByRole('radio').first().click(),
    send: async (app) => {
      // `isVisible` answers at once instead of waiting. On a first try it is false and the paper's
      // own button opens the confirmation; on a repeat that button is skipped.
      const handIn = app.page.getByRole('button', { name: '直接提交' })
      // After a refusal, the confirmation is still open.
      if (!(await handIn.isVisible())) await button(app, '交卷').click()
      await handIn.click()
    },
    path: globel.commitExam,
    reads: '答题详情',
    readsAgain: '答题详情',
  },
  'a quiz in a live lesson': {
    open: async (app) => {
      const { id: scheduleId, activityId } = watched
      // The demo server has to hear of the lesson before the page opens, so that the quiz can
      // appear there.
      await app.page.request.post(`${app.address}/demo/lesson`, { data: { scheduleId, type: 2 } })
      await app.open($mRoutesConfig.ACTIVITY_ALI, { ...idsOf(watched), scheduleId, activityId })
    },
    fill: (app) => quiz(app).getByRole('radio').first().click(),
    send: async (app) => {
      const handIn = quiz(app).getByRole('button', { name: '提交' })
      // Steps through the questions until the last one offers the submit button. Only the first
      // question was answered, the rest are passed over; a quiz with one question skips the loop.
      while (!(await handIn.isVisible())) await quiz(app).getByRole('button', { name: '下一题' }).click()
      await handIn.click()
      await app.page.getByRole('button', { name: '确定' }).click()
    },
    path: globel.commitStuLiveBroadcastExam,
    reads: '答题完毕',
    // A finished quiz doesn't open again.
    readsAgain: async (app) => {
      // A count of zero also holds on a page that is still loading, so the countdown text must
      // show before the missing dialog means anything.
      await app.text('答题倒计时').waitFor()
      await expect(quiz(app)).toHaveCount(0)
    },
  },
  'a like for a question': toggle('点赞', globel.studentQuestionZan),
  'a bookmark for a question': toggle('收藏', globel.studentQuestionCollect),
}
