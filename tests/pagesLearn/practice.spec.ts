/** Daily practice, its calendar and its posters. */
import { day, moment } from '../../demo/school/time'
import { expect, globel, test, type App } from '../support/app'
import { chooseDay, dayButton } from '../support/calendar'
import { handIn } from './openTest'

const HOME = '/pages/pageHome/pageHome'

/**
 * Exact, so that a short name doesn't also find buttons with longer ones.
 */
const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })

const item = (app: App, title: string) => app.top.getByRole('article').filter({ hasText: title })

/** Answers the first question, hands in, and reads the report. */
async function practise(app: App) {
  // Any answer will do, as the tests look at whether a practice is finished and not at its result.
  await app.top.getByRole('radio').first().click()
  await handIn(app)
  await expect(app.text('答题详情')).toBeVisible()
  await expect(app.text('您的答案')).toBeVisible()
}

test('a finished practice marks its day and shows its points, and the chosen day stays chosen', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'learn' })
  await app.top.getByRole('button', { name: '护士资格全程班' }).first().click()
  await button(app, '每日一练').click()

  // The day has no mark beforehand, so the one found after the practice must come from it.
  await expect(dayButton(app, day(0))).not.toHaveAccessibleName(/有标记/)
  await item(app, '基础护理学').getByRole('button', { name: '前往练习' }).click()
  await practise(app)
  // This round goes back by the header's button and the next one by `app.back()`, so the list has
  // to be up to date either way.
  await button(app, '返回').click()
  await expect(item(app, '基础护理学').getByRole('button', { name: '已完成' })).toBeVisible()
  await expect(dayButton(app, day(0))).toHaveAccessibleName(/有标记/)
  await expect(app.top.locator('.bubble')).toContainText('+10')

  // Yesterday can lie in the week before, for example when today is the first day of the week,
  // hence the name of the button that leads there.
  await chooseDay(app, day(-1), '上一周')
  await item(app, '基础护理学').getByRole('button', { name: '前往练习' }).click()
  await practise(app)
  await app.back()
  await expect(item(app, '基础护理学').getByRole('button', { name: '已完成' })).toBeVisible()
  // Today is the day chosen at first, so a list that started afresh on return would fail here.
  await expect(dayButton(app, day(-1))).toHaveAttribute('aria-pressed', 'true')
})

test('an app that is opened again the next morning shows the new day', async ({ app }) => {
  await app.startAs('learner')
  // Set before the page opens, so that it takes day 0 as today.
  await app.setTime(moment(0, '23:00'))
  await app.open('/pagesLearn/pages/practice/detail/index')
  await expect(dayButton(app, day(0))).toHaveAttribute('aria-pressed', 'true')
  // Covers the page instead of closing it: it keeps its state and has to notice the new day when
  // it comes back into view.
  await app.goto('PRACTICEINDEX')
  // Moves the clock by eight hours, past midnight, without firing timers, so a timer in the page
  // can't be what updates it.
  await app.page.clock.setSystemTime(moment(1, '07:00'))
  await app.back()
  await expect(dayButton(app, day(1))).toHaveAttribute('aria-pressed', 'true')
})

test('a tap loads posters that failed to load with the page', async ({ app }) => {
  app.expectedFaults.push(/500/)
  await app.startAs('learner')
  // Fails just the request made with the page. The one caused by the tap below gets the normal
  // answer.
  await app.answer({ path: globel.getDailyPosters, status: 500, times: 1 })
  await app.open('/pagesLearn/pages/practice/detail/index')
  await app.told('服务器错误')
  const invite = app.top.getByRole('button', { name: '邀请好友' })
  await invite.click()
  // The sharing choices appear after the one tap, so the learner doesn't have to tap again once
  // the posters are there.
  await app.top.getByRole('button', { name: '微信好友/群' }).waitFor()

  // An empty list is no error: the tap then has to say that there are no posters.
  await app.answer({ path: globel.getDailyPosters, data: [] })
  await app.page.reload()
  await invite.click()
  await app.told('暂无海报')
})
