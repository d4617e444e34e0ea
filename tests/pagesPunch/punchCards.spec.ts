/** Daily check-ins: a small task for every day, visible to others. */
import { daysOf } from '../../demo/gateway/punch/checkIns'
import { themesOf } from '../../demo/gateway/punch/themes'
import { callOf, expect, globel, STATUS_LINE, test, type App } from '../support/app'
import { readCode } from '../support/code'
import { dayButton } from '../support/calendar'
import { learner, org } from '../support/lesson'
import { openedWith } from './openedWith'

const LIST = '/pagesPunch/pages/punchList/punchList'
const THEME = '/pagesPunch/pages/punchDetail/punchDetail'
const QUIZ = '/pagesPunch/pages/answerDetail/answerDetail'
const ACHIEVEMENTS = '/pagesPunch/pages/achievement/achievement'
const CERTIFICATE = '/pagesPunch/pages/achievement/modules/certificate/certificate'
const REPORT = '/pagesPunch/pages/answerResult/answerResult'

const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name })
/**
 * Shifts the time by whole days plus eight hours, so that the UTC date in the ISO string is the
 * date at UTC+8. At 17:00 UTC on 1 May, day(0) is 2 May and day(-1) is 1 May. It reads the clock
 * of the test process, so setting the clock of a page doesn't move it.
 */
const day = (offset: number) =>
  new Date(Date.now() + offset * 86_400_000 + 28_800_000).toISOString().slice(0, 10)

/** Answers the visible question. Works for all question types, from multiple choice to accounting entries. */
async function answer(app: App) {
  // Keeps to the active page of the swiper, so that no other question is filled in by mistake.
  const question = app.top.locator('.swipe-pages > .active')
  const sheet = app.page.getByRole('dialog')
  // all() and count() don't wait, so the question has to be on the screen already. answerAll makes
  // sure of that by checking the heading first.
  for (const input of await question.locator('.question-input').all()) {
    const options = input.locator('.question-option')
    if (await options.count()) await options.first().click()
    // The first field gets 120 and the second 30, which a report further down shows as "120 30".
    // There are values for two fields per input.
    for (const [at, field] of (await input.locator('input[type="text"], textarea').all()).entries())
      await field.fill(['120', '30'][at])
    for (const pair of await input.locator('.match-row button').all()) {
      await pair.click()
      await sheet.getByRole('button', { name: /^A：/ }).click()
    }
    // Each line opens the same dialog for its amount. It has to be gone before the next line is
    // tapped, or it would still cover the page.
    for (const line of await input.locator('.entry-line').all()) {
      await line.click()
      await sheet.getByPlaceholder('请输入金额').fill('120')
      await sheet.getByRole('button', { name: '确定' }).click()
      await expect(sheet).toHaveCount(0)
    }
    // Only questions about an order have this handle. One key press moves A down, which replaces
    // dragging.
    const handle = input.getByRole('button', { name: /^拖动 A/ })
    if (await handle.count()) await handle.press('ArrowDown')
  }
}

/** Answers all questions, except those of one type. */
async function answerAll(app: App, skippedType?: string) {
  await app.at(QUIZ).waitFor()
  // Waits for a heading with a total, such as "1/5", because the next line reads the text once and
  // doesn't retry.
  await expect(app.top.locator('h1')).toHaveText(/^1.\d+$/)
  const [, count] = (await app.top.locator('h1').innerText()).split('/')
  for (let at = 1; at <= Number(count); at++) {
    // The heading changes with the question. Without this check, a slow page change would let the
    // previous question be answered again.
    await expect(app.top.locator('h1')).toHaveText(`${at}/${count}`)
    // A question of the skipped type stays empty, but the loop still moves past it to the next
    // one.
    if ((await app.top.locator('.band .tag').innerText()) !== skippedType) await answer(app)
    if (at < Number(count)) await button(app, '下一题').click()
  }
}

/**
 * Expects every question to be answered. Otherwise the message about unanswered questions appears,
 * and its button has the same name as the one that confirms the submission.
 */
async function handIn(app: App) {
  await button(app, '交卷').click()
  await app.page.getByRole('button', { name: '确定' }).click()
}

test('a daily check-in is done once, shows everywhere and earns points', async ({ app }) => {
  // One punchCard request is made to fail further down, so faults that mention it are expected.
  app.expectedFaults.push(/punchCard/)
  await app.startAs('learner')
  await app.open('/pages/pageHome/pageHome', { index: 'user' })
  await app.goto('PUNCHLIST')
  await button(app, /每天三个生命体征/).click()
  // Read before the check-in, so that the checks below compare with this number and don't depend
  // on the demo data.
  const days = Number(await app.top.locator('.total b').innerText())
  await button(app, '我要打卡').click()

  await app.at(QUIZ).waitFor()
  // Nothing is answered yet, so this has to bring up the message instead of a confirmation.
  await button(app, '交卷').click()
  const message = app.page.getByText('您还有未答完的题目哦！')
  await message.waitFor()
  // "Back" closes the message and keeps the questions open.
  await app.back()
  await expect(message).toBeHidden()
  await answerAll(app)

  // After a failed request, all answers are still there.
  await app.answer({ path: globel.punchCard, code: 0, msg: '网络繁忙', times: 1 })
  // The failure applies to one request. The second handIn gets through without answering anything
  // again, which works only if the answers were kept.
  await handIn(app)
  await app.told('网络繁忙')
  await handIn(app)
  await app.at(REPORT).waitFor()
  await expect(app.top.locator('.bubble')).toContainText('3')
  await expect(app.text('答案解析')).toBeVisible()

  // Use the phone's own "back".
  await app.back()
  // If the page showed 12 days before, it has to show 13 now.
  await expect(app.top.locator('.total b')).toHaveText(String(days + 1))
  await expect(button(app, '您已打卡')).toBeDisabled()
  await button(app, '打卡日历').click()
  await expect(app.text('已打卡')).toBeVisible()
  await app.back()
  await button(app, '生成日签').click()
  await app.page.getByAltText(`我已坚持打卡${days + 1}天`).waitFor()

  // The QR code on the picture leads to the same theme.
  await app.page.getByRole('button', { name: '分享朋友圈' }).click()
  await app.page.getByRole('button', { name: '发表' }).waitFor()
  const { picture } = await app.page.evaluate(() => window.handedOut!.at(-1)!)
  const link = await readCode(app.page, picture, { left: 0.667, fromEnd: 0.407, size: 0.275 })
  const friend = await app.friend()
  await friend.startAs('learner2')
  await friend.page.goto(link)
  await friend.at(THEME).getByText('每天三个生命体征').waitFor()
})

test('a past task can be answered while it is open, with questions of every kind', async ({ app }) => {
  await app.startAs('learner2')
  // The eighth task of this theme has every kind of question, and was yesterday's.
  const theme = themesOf(org).find(({ tasks }) => tasks[7]?.day === day(-1))!
  // Four days back, the task is closed. Either label is fine, as both come with a disabled button.
  await app.open(THEME, { themeId: theme.id, punchDay: day(-4) })
  await expect(button(app, /答题已过期|您已打卡/)).toBeDisabled()

  await app.open(THEME, { themeId: theme.id, punchDay: day(-1) })
  await button(app, '我要打卡').click()
  // Leaves out the one question of this type, so that the first attempt to hand in is refused.
  await answerAll(app, '分录题')
  await button(app, '交卷').click()
  await app.page.getByText('您还有未答完的题目哦！').waitFor()
  await app.page.getByRole('button', { name: '确定' }).click()
  // Confirming the message leads to the question that was left out, so a single further answer
  // completes the task.
  await answer(app)
  await handIn(app)
  await app.at(REPORT).waitFor()
  const [{ body }] = await app.requests(globel.punchCard)
  // One entry for each of the eight questions, including the one answered late.
  expect(body.punchAnswerVos).toHaveLength(8)

  // The keys are question numbers, which are also the names of the report's tabs. The texts follow
  // from what answer() enters: question 4 has two fields with 120 and 30, and question 8 an entry
  // line with 120.
  const answers = { 4: '120 30', 6: '评估 → 实施', 7: '休克 — 头低足高位', 8: '贷：1001库存现金 120' }
  for (const [number, text] of Object.entries(answers)) {
    await app.top.getByRole('tab', { name: number, exact: true }).click()
    await expect(app.top.locator('.question-review dd').first()).toContainText(text)
  }
  await app.top.getByRole('tab', { name: '4', exact: true }).click()
  await expect(app.top.locator('.question-review dd').last()).toHaveText('20')
})

test('two quick taps on "next" lead two questions further', async ({ app }) => {
  await app.startAs('learner')
  await app.open(LIST)
  await button(app, /每天三个生命体征/).click()
  await button(app, '我要打卡').click()
  // The delay holds each press for 40 ms. The second tap comes while the first page change may
  // still be running, and both have to count: from question 1 to question 3.
  await button(app, '下一题').dblclick({ delay: 40 })
  await expect(app.top.locator('h1')).toHaveText('3/5')
  const question = app.top.locator('.swipe-pages > .active')
  // The heading can change before the movement ends. Polling waits until the page of question 3
  // has come to rest at the left edge.
  await expect.poll(async () => (await question.boundingBox())!.x).toBe(0)
})

test("an app left open at today's task shows the new day's task in the morning", async ({ app }) => {
  const [theme] = themesOf(org)
  await app.startAs('learner2')
  // A fixed late hour makes the test independent of the time at which it runs. The theme is opened
  // without a day, so the page has to choose today by itself.
  await app.setTime(`${day(0)} 23:00:00`)
  await app.open(THEME, { themeId: theme.id })
  await expect(dayButton(app, day(0))).toHaveAttribute('aria-pressed', 'true')
  await button(app, '打卡日历').click()
  // Only the clock changes while the calendar lies on top of the theme. Coming back has to be
  // enough for the theme to notice the new day.
  await app.page.clock.setSystemTime(`${day(1)} 07:00:00`)
  await app.back()
  await expect(dayButton(app, day(1))).toHaveAttribute('aria-pressed', 'true')

  // A report leads back to its own day. If the phone reloads that page the next morning, the new day counts.
  await app.goto('PUNCHDETAIL', { themeId: theme.id, punchDay: day(1) })
  await app.settled()
  await app.page.clock.setSystemTime(`${day(2)} 07:00:00`)
  // The reload keeps the address, which still names the day before. The page has to select the new
  // day nevertheless.
  await app.page.reload()
  await expect(dayButton(app, day(2))).toHaveAttribute('aria-pressed', 'true')
})

test("an invitation to today's task opens the current one on a later day", async ({ app }) => {
  const [theme] = themesOf(org)
  await app.startAs('learner')
  await app.open(LIST)
  await button(app, theme.name).first().click()
  await app.at(THEME).waitFor()
  await app.settled()
  const link = await app.share()
  const friend = await app.friend()
  await friend.startAs('learner2')
  // The friend's clock is set before the link is opened, because the page chooses its day while
  // opening.
  await friend.setTime(`${day(1)} 08:00:00`)
  await friend.open(`/${link}`)
  await friend.at(THEME).waitFor()
  await expect(dayButton(friend, day(1))).toHaveAttribute('aria-pressed', 'true')
})

test('check-ins that failed to load can be reloaded', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /→ 500/)
  const [theme] = themesOf(org)
  await app.startAs('learner')
  // Both requests of the page fail, yet it has to offer a single button, and one tap on that has
  // to bring back everything.
  for (const path of [globel.getMyThemeRecord, globel.getThemeRecordByPunchDayPage])
    await app.answer({ path, status: 500 })
  await app.open(THEME, { themeId: theme.id, punchDay: day(-1) })
  await expect(button(app, '重新加载')).toHaveCount(1)
  await app.answerNormally()
  await button(app, '重新加载').click()
  await expect(app.text(/今日已打卡\d+人/)).toBeVisible()
  await expect(button(app, '重新加载')).toBeHidden()
})

test('"back" from a theme leads to the list below it, or to a new one', async ({ app }) => {
  const [theme] = themesOf(org)
  const routes = async () => (await app.openPages()).map(({ route }) => `/${route}`)
  await app.startAs('learner2')
  await app.open(LIST)
  await button(app, theme.name).first().click()
  await app.at(THEME).waitFor()
  await button(app, '返回').click()
  await app.at(LIST).waitFor()
  // Exactly one page is left, so "back" returned to the open list and didn't put a second one on
  // top.
  expect(await routes()).toEqual([LIST])

  // Opened directly, the theme has no list below it. "Back" then has to open one in place of the
  // theme.
  await app.open(THEME, { themeId: theme.id })
  await button(app, '返回').click()
  await app.at(LIST).waitFor()
  expect(await routes()).toEqual([LIST])
})

test('a report leads back to the theme below it, and to its day', async ({ app }) => {
  const [theme] = themesOf(org)
  const [{ task }] = daysOf(org, learner, theme)
  await app.startAs('learner')
  await app.open(THEME, { themeId: theme.id, punchDay: task.day })
  await button(app, '查看成绩报告>').click()
  await button(app, '回到打卡').click()
  await expect(button(app, '查看成绩报告>')).toBeVisible()
  // The theme is the only open page, so the report went back to it instead of opening another
  // copy.
  expect(await app.openPages()).toHaveLength(1)
})

test('a new learner has no achievements yet, and is led to the check-ins that earn them', async ({ app }) => {
  await app.startAsNew('15500000000')
  await app.open(ACHIEVEMENTS)
  await button(app, '去打卡').click()
  await expect(app.at(LIST).getByText('还没有开始打卡哦')).toBeVisible()
})

test('a check-in can be liked once, and commented on', async ({ app }) => {
  await app.startAs('learner2')
  const [theme] = themesOf(org)
  await app.open(THEME, { themeId: theme.id, punchDay: day(-1) })
  // Looks for the name in the header only, since a card also shows the names of learners who liked
  // it.
  const author = app.page.locator('header').getByText('林知夏')
  const card = app.top.locator('article').filter({ has: author })
  const like = card.getByRole('button', { name: '点赞' })
  // The list grows while scrolling. Each attempt scrolls to the last card and then looks only
  // briefly, so that toPass can soon scroll again.
  await expect(async () => {
    await app.top.locator('article').last().scrollIntoViewIfNeeded()
    await expect(like).toBeVisible({ timeout: 500 })
  }).toPass()
  // The demo data may already contain this like. The test remembers the state, so that it works
  // from either one.
  const isLiked = await like.getAttribute('aria-pressed')
  // On a slow connection, a learner may tap again before the like shows.
  await app.settled()
  // The list may be loading more rows, too.
  const release = await app.hold(globel.getThemeRecordByPunchDayPage, 9)
  // Starts waiting before the tap, so that a quick answer isn't missed.
  const liked = app.nextAnswer(globel.punchLike)
  await like.click()
  await liked
  await like.click()
  release()
  // Two taps, but one change: from "false" the button has to end at "true". The second tap must
  // not undo the first.
  await expect(like).toHaveAttribute('aria-pressed', String(isLiked !== 'true'))
  await app.settled()
  // If the card was liked at the start, the taps above took the like away. This sets it again, so
  // that the card names the learner in both cases.
  if (isLiked === 'true') await like.click()
  await expect(card).toContainText('沈泽川')

  // No card links to its comments, so open the page directly.
  const [record] = daysOf(org, learner, theme).filter(({ task }) => task.day === day(-1))
  await app.goto('PUNCHCOMENT', { recordId: record.id, currentCheckedDay: day(-1) })
  await app.top.getByRole('textbox').fill('  连着三周了，真厉害 & 羡慕 ')
  // Two quick taps must publish one comment. The comparison with a list of one request below
  // checks that, and that the spaces and the "&" are sent as typed.
  await button(app, '发布').dblclick()
  await app.told('发布成功')
  await expect(app.at(THEME).getByText('今日已打卡')).toBeVisible()
  expect(await app.requests(globel.punchComment)).toMatchObject([
    { body: { joinId: record.id, content: '  连着三周了，真厉害 & 羡慕 ' } },
  ])
})

test('a like far down a long list of check-ins shows, and a second tap takes it back', async ({ app }) => {
  // Replaces only the rows and the total in the real response, so the rest of it stays as the
  // gateway sends it.
  await app.page.route(callOf(globel.getThemeRecordByPunchDayPage), async (route) => {
    const query = new URL(route.request().url()).searchParams
    const [current, size] = ['current', 'size'].map((name) => Number(query.get(name)))
    const records = Array.from({ length: size }, (_, at) => {
      // Numbers the rows across all pages. With ten rows per page, page 6 starts at (6 - 1) * 10 +
      // 0 + 1 = 51 and ends at 60.
      const place = (current - 1) * size + at + 1
      return { id: `${place}`, stuName: `第${place}位学员`, likeRecordNum: 1 }
    })
    const response = await route.fetch()
    await route.fulfill({ response, json: { ...(await response.json()), data: { total: 80, records } } })
  })
  await app.answer({ path: globel.punchLike, data: null })
  await app.startAs('learner2')
  await app.open(THEME, { themeId: themesOf(org)[0].id, punchDay: day(-1) })
  const card = app.top.locator('article').filter({ hasText: '第60位学员' })
  await app.readTo(card)
  const like = card.getByRole('button', { name: '点赞' })
  await like.click()
  await expect(like).toHaveAttribute('aria-pressed', 'true')
  // Each generated row starts with one like, and the list isn't changed by a tap. The page has to
  // count to 2 and back to 1.
  await expect(like).toHaveText('2')
  await like.click()
  await expect(like).toHaveAttribute('aria-pressed', 'false')
  await expect(like).toHaveText('1')
})

test('the third day earns a certificate, which can be saved', async ({ app }) => {
  await app.startAs('learner')
  const theme = themesOf(org).find(({ name }) => name === '七天看懂配料表')!
  // Does one day's task from start to end. Waiting for the report makes sure that the check-in has
  // been accepted before the next page opens.
  const punch = async (punchDay: string) => {
    await app.open(THEME, { themeId: theme.id, punchDay })
    await button(app, '我要打卡').click()
    await answerAll(app)
    await handIn(app)
    await app.at(REPORT).waitFor()
  }
  await punch(day(-1))
  await punch(day(0))
  // Yesterday's and today's tasks can be done right away. The third one is tomorrow's, so the
  // clock has to move on first.
  await app.setTime(`${day(1)} 08:00:00`)
  await punch(day(1))

  await app.open(ACHIEVEMENTS)
  const earned = button(app, /七天看懂配料表 · 坚持 3 天/)
  await expect(async () => {
    await app.top.locator('.page-list-row').last().scrollIntoViewIfNeeded()
    await expect(earned).toBeVisible({ timeout: 500 })
  }).toPass()
  await earned.click()
  await app.top.getByAltText('打卡证书').waitFor()
  // Keeps the button pressed for 900 ms. A long press anywhere on the certificate offers to save
  // it, so a question follows instead of the page before.
  await button(app, '返回').click({ delay: 900 })
  await app.page.getByRole('button', { name: '确定' }).click()
  await app.page.getByRole('button', { name: '允许', exact: true }).click()
  await app.told('图片已保存')
})

// The delay of 60 seconds keeps the first certificate loading while the test taps. Inside the
// loop, "answer" is the prepared response and hides the function of the same name.
for (const [state, answer] of [
  ['is still loading', { delay: 60_000 }],
  ['failed to load', { code: 1, msg: '系统繁忙' }],
  ["doesn't exist", { data: null }],
] as const)
  test(`a tap closes a certificate that ${state}`, async ({ app }) => {
    await app.answer({ path: globel.getCertificate, ...answer })
    await app.startAs('learner')
    await app.open(ACHIEVEMENTS)
    // Pushed on top of the achievements, so that closing the certificate has a page to return to.
    await app.push(CERTIFICATE, openedWith[CERTIFICATE])
    await app
      .at(CERTIFICATE)
      .getByText(/加载中|系统繁忙|成就不存在/)
      .waitFor()
    // Taps a point on the screen instead of a button, as a tap on the page itself has to close it.
    await app.page.touchscreen.tap(195, 120)
    await app.at(ACHIEVEMENTS).waitFor()
  })
