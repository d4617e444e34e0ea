/*
 * Describes submissions as data: how to reach the control, how to trigger it, the path of the
 * resulting request, and what the page shows after a success, a lost answer and a repeat. Steps
 * and expectations are either texts or functions of the app, depending on how much an entry needs.
 * Ids come from the demo school's own records, so the pages open with content that exists there.
 */
import { newsOf } from '../../demo/gateway/news/records'
import { formNamed } from '../../demo/school/forms'
import { expect, globel, type App } from '../support/app'
import { org } from '../support/lesson'
import type { Sent } from '../support/sent'

const [news] = newsOf(org)
const openNews = (app: App) => app.open('/pagesIndex/pages/dynamicDetail/dynamicDetail', { comId: news.id })

const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })
const isLiked = (app: App) => expect(app.top.getByLabel('已点赞')).toBeVisible()

/**
 * Looked up by its title, so renaming the form in the demo data breaks this entry.
 */
const form = formNamed(org, '冲刺班领券：告诉我们你的考试日期')!

/** Submissions from shared components. */
export const sent: Record<string, Sent> = {
  'a like for a news post': {
    open: openNews,
    send: '点赞',
    path: globel.addlikeDetails,
    reads: isLiked,
    readsWhenLost: '没有收到结果，请再试一次',
    readsAgain: isLiked,
  },
  'a questionnaire': {
    open: (app) => app.open('/pagesForm/pages/formDetails/formDetails', { id: form.id }),
    // Answers one choice and one text field, the first on the page; a new text field above it
    // would receive the 20 instead.
    fill: async (app) => {
      await app.top.getByRole('radio', { name: '三个月内' }).click()
      await app.top.getByRole('textbox').first().fill('20')
    },
    send: (app) => app.top.locator('[data-name="saveStuQuestionnaire"]').click(),
    path: globel.saveStuQuestionnaire,
    reads: '立即领取',
    readsWhenLost: '问卷可能已经提交成功',
    readsAgain: '问卷可能已经提交成功',
  },
  'the removal of a book from the shelf': {
    open: async (app) => {
      await app.open('/pagesSystem/pages/myBookrack/bookrack')
      await button(app, '编辑').click()
      await app.top.getByRole('checkbox', { name: '选择 急诊门口的长椅' }).click()
    },
    // The removal is sent only after the dialog is confirmed, so both taps belong to sending.
    send: async (app) => {
      await button(app, '移除书架').click()
      await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
    },
    path: globel.removeStuBookrack,
    // Success shows as an absence: the book's title is gone from the list.
    reads: (app) => expect(app.text('急诊门口的长椅')).toHaveCount(0),
    readsAgain: (app) => expect(app.text('急诊门口的长椅')).toHaveCount(0),
    // Repeats only what comes after opening the page, namely edit mode and the tick.
    reopen: async (app) => {
      await button(app, '编辑').click()
      await app.top.getByRole('checkbox', { name: '选择 急诊门口的长椅' }).click()
    },
  },
  'the choice of another board': {
    open: async (app) => {
      await app.open('/pages/pageHome/pageHome', { index: 'job', type: 'read' })
      await button(app, '全部分类').click()
    },
    reopen: (app) => button(app, '全部分类').click(),
    send: (app) => app.page.locator('.sidebar-item').last().click(),
    path: globel.changeModel,
    // A successful choice closes the sidebar, so its entries disappear.
    reads: (app) => expect(app.page.locator('.sidebar-item')).toHaveCount(0),
    readsWhenLost: '没有收到结果，请再试一次',
    readsAgain: (app) => expect(button(app, '全部分类')).toBeVisible(),
  },
}
