/*
 * Describes submissions as data: how to open a page, fill it in and send, which path receives the
 * request, and what the page reads afterwards and when opened again. A step is either a text, such
 * as the name of a button, or a function that gets the app when a text isn't enough. The entries
 * share helpers for the topic page, for dates and for pages that must have closed.
 */
import { expect } from '@playwright/test'
import { id } from '../../demo/school/ids'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { globel, withId, type App } from '../support/app'
import type { Sent } from '../support/sent'

const stationId = id('jobzhixing', 1)
const withoutTest = id('jobzhixing', 3)
const topic = { id: id('topiczhixing', 1) }
const book = id('ebookzhixing', 1)

const EXPECTATION = '/pagesJob/pages/recommend/expect/expect'
const TRAINING = '/pagesJob/pages/resumeModule/trainingRecord/trainingRecord'

const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name })
const comment = (app: App) => app.top.getByRole('textbox', { name: '评论' })
const row = (app: App) => app.top.locator('.discussion-row').first()
/**
 * Takes the route first and returns the check, so that an entry can name the page that must be
 * gone after sending.
 */
const isClosed = (route: string) => (app: App) => expect(app.at(route)).toBeHidden()
/**
 * A like shows as a disabled button. The first one in the row is the same button that the entry
 * taps.
 */
const isLiked = (app: App) => expect(row(app).getByRole('button', { name: '赞' }).first()).toBeDisabled()

async function chooseToday(app: App, name: RegExp) {
  await button(app, name).click()
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
}

async function openTopic(app: App) {
  await app.open('/pagesJob/pages/discussComment/discussComment', topic)
  // The reply and the like act on the first row, so the page counts as open once that row exists.
  await row(app).waitFor()
}

/** Submissions from these pages. */
export const sent: Record<string, Sent> = {
  'a career question': {
    open: (app) => app.open($mRoutesConfig.DISCUSSADD),
    fill: (app) => app.top.getByRole('textbox').fill('实习科室怎么选？'),
    send: '发布',
    path: globel.putQuestion,
    reads: '发布成功',
  },
  'a comment on a topic': {
    open: openTopic,
    fill: (app) => comment(app).fill('还有谁这周面试？'),
    send: '发表',
    path: globel.jobComment,
    reads: '还有谁这周面试？',
  },
  'a reply to a comment': {
    open: openTopic,
    async fill(app) {
      // The reply is typed into the same field as a comment, so this tap has to come first. The
      // entry expects the request at another path than a comment's.
      await row(app).getByRole('button', { name: '回复' }).first().click()
      await comment(app).fill('带上实习证明')
    },
    send: '发表',
    path: globel.jobDiscuss,
    reads: '带上实习证明',
  },
  'a like for a comment': {
    open: openTopic,
    // The name 赞 can occur more than once, even within a row, so a function picks the button
    // instead of a name.
    send: (app) => row(app).getByRole('button', { name: '赞' }).first().click(),
    path: globel.jobLike,
    isQuiet: true,
    reads: isLiked,
    readsAgain: isLiked,
  },
  "a learner's first job preferences": {
    as: 'learner2',
    open: (app) => app.open(EXPECTATION),
    async fill(app) {
      await button(app, /^期望职位/).click()
      await button(app, '口腔护士').click()
      // This first 保存 confirms the position. The one that submits the preferences is the entry's
      // send step.
      await button(app, '保存').click()
      await button(app, /^工作城市/).click()
      await button(app, '成都市').click()
      // Choosing a city leads back to the form, which has to be there before its own 保存 is tapped.
      await app.at(EXPECTATION).waitFor()
    },
    send: '保存',
    path: globel.saveExpectation,
    reads: isClosed(EXPECTATION),
    readsAgain: (app) => expect(button(app, /^期望职位/)).toHaveText('口腔护士'),
  },
  'a request to be recommended for a job': {
    as: 'learner2',
    async open(app) {
      await app.open($mRoutesConfig.JOBDETAIL, { id: withoutTest })
      // The notice is closed as part of opening, so that it isn't in the way of the button that
      // sends.
      await app.page.getByText('我知道了').click()
    },
    send: '帮我推荐',
    path: withId(globel.isExistTest, withoutTest),
    reads: '已推荐',
    readsAgain: '已推荐',
  },
  'a new training entry in the résumé': {
    open: (app) => app.open(TRAINING),
    async fill(app) {
      await chooseToday(app, /^开始时间/)
      await chooseToday(app, /^结束时间/)
      await app.top.getByPlaceholder('点击输入机构名称').fill('守望急救培训站')
      await app.top.getByPlaceholder('点击输入培训名称').fill('初级急救员')
      await app.top.getByPlaceholder('点击输入培训内容').fill('心肺复苏')
    },
    send: '保存',
    path: globel.resumeTrainInfo,
    reads: isClosed(TRAINING),
  },
  'the removal of a training entry from the résumé': {
    async open(app) {
      await app.open('/pagesJob/pages/resumeModule/showResume/showResume')
      await button(app, /守望急救培训站/).click()
      // The button to delete stands for an editor that has opened for an existing entry.
      await button(app, '删除').waitFor()
    },
    send: '删除',
    path: withId(globel.resumeTrainInfo, 'delete'),
    reads: isClosed(TRAINING),
    async readsAgain(app) {
      // Opening the page again asks for a record that is gone, so the refusal with code 0 is the
      // expected result and mustn't count as a fault.
      app.expectedFaults.push(/resumeTrainInfo.* → 200, code 0/)
      await app.text('记录不存在').waitFor()
      // The absence of a text proves something once the page has come to rest. A deleted record
      // must be reported as missing, not as an answer that never came.
      await app.settled()
      await expect(app.page.getByText('没有收到结果')).toHaveCount(0)
    },
  },
  'a competency test for a job': {
    as: 'learner2',
    open: async (app) => {
      await app.open($mRoutesConfig.QUESTION, { testId: id('competencyTest', 1), stationId, isList: '1' })
      // No fill step follows, so the test page must be ready to be submitted when opening ends.
      await button(app, '提交').waitFor()
    },
    async send(app) {
      await button(app, '提交').click()
      // Submitting asks for confirmation, and the request belongs to this second tap.
      await app.page.getByRole('button', { name: '确定' }).click()
    },
    path: globel.commitStuTest,
    reads: '岗位胜任力',
    readsAgain: '岗位胜任力',
  },
  'a new book on the shelf': {
    open: (app) => app.open($mRoutesConfig.BOOKDETAIL, { id: book }),
    send: '加入书架',
    path: withId(globel.addStuBookrack, book),
    isQuiet: true,
    reads: '移除书架',
    readsAgain: '移除书架',
  },
}
