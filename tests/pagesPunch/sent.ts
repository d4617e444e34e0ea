/*
 * Describes submissions as data: who sends them, how to open and fill in the page, how to send,
 * which path receives the request and what the page shows afterwards. A submission is opened
 * first, then filled in if it has anything to fill in, then sent. The entries use the first theme
 * and the first record of one learner, looked up once at import.
 */
import { daysOf } from '../../demo/gateway/punch/checkIns'
import { themesOf } from '../../demo/gateway/punch/themes'
import { expect, globel, type App } from '../support/app'
import { learner, org } from '../support/lesson'
import type { Sent } from '../support/sent'

const [theme] = themesOf(org)
const [record] = daysOf(org, learner, theme)
const THEME = '/pagesPunch/pages/punchDetail/punchDetail'

const likes = (app: App) => app.top.getByRole('button', { name: '点赞' }).first()

/** Submissions from these pages. */
export const sent: Record<string, Sent> = {
  'a comment on a daily check-in': {
    as: 'learner2',
    open: (app) => app.open('/pagesPunch/pages/punchComment/punchComment', { recordId: record.id }),
    fill: (app) => app.top.getByRole('textbox').fill('连着三周了，真厉害'),
    send: '发布',
    path: globel.punchComment,
    reads: '发布成功',
    readsWhenLost: '评论可能已经发布',
    readsAgain: '评论可能已经发布',
  },
  'a like for a daily check-in': {
    open: async (app) => {
      await app.open(THEME, { themeId: theme.id })
      // The button switches a like on and off, so sending works only from the state without a
      // like.
      await expect(likes(app)).toHaveAttribute('aria-pressed', 'false')
    },
    send: (app) => likes(app).click(),
    path: globel.punchLike,
    isQuiet: true,
    reads: (app) => expect(likes(app)).toHaveAttribute('aria-pressed', 'true'),
    readsAgain: (app) => expect(likes(app)).toHaveAttribute('aria-pressed', 'true'),
  },
  'a daily check-in': {
    open: async (app) => {
      await app.open(THEME, { themeId: theme.id })
      await app.top.getByRole('button', { name: '我要打卡' }).click()
    },
    fill: async (app) => {
      // Relies on a task with five questions that all have options. The heading is checked before
      // each tap, so that no question is answered twice.
      for (let at = 1; at <= 5; at++) {
        await expect(app.top.locator('h1')).toHaveText(`${at}/5`)
        await app.top.locator('.swipe-pages > .active .question-option').first().click()
        if (at < 5) await app.top.getByRole('button', { name: '下一题' }).click()
      }
    },
    // The submission starts only after the second tap, which confirms it.
    send: async (app) => {
      await app.top.getByRole('button', { name: '交卷' }).click()
      await app.page.getByRole('button', { name: '确定' }).click()
    },
    path: globel.punchCard,
    reads: '答案解析',
    readsAgain: '答案解析',
  },
}
