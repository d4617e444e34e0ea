/*
 * Drives the lesson player in a browser as a learner would: recordings, live lessons with chat and
 * quizzes, full screen, broken connections and browsers that refuse to play. Each test begins
 * signed in as 'learner', opens the player with the ids from queryOf, waits for isPlaying and
 * compares positions read by place. Faults come from routes, app.answer or app.loseAnswer, and
 * show takes the teacher's part. Results are read from the screen and from the requests that the
 * app has sent. Tests that need minutes to pass install the page's clock before they open the
 * player, and then run it forward.
 */
import { basename, join } from 'node:path'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { type App, expect, globel, STATUS_LINE, test, withId } from '../support/app'
import { inPhoneApp } from '../support/phoneApp'
import { lessonNamed, playerQuery } from '../support/school'
import { tapTwice } from '../support/tapTwice'

const PLAYER = '/pagesLearn/pages/openClassList/openClass/activity_ali/activity_ali'

const queryOf = (name: string) => playerQuery(lessonNamed(name))

/**
 * Looks only at the page on top. Beside a document or an exercise, this finds the video of the
 * small window there, so place and isPlaying keep working; a player covered by another page has to
 * be located by its route instead.
 */
const video = (app: App) => app.top.getByLabel('课程视频')
const place = (app: App) => video(app).evaluate((one: HTMLVideoElement) => one.currentTime)
/**
 * A video that has stalled for lack of data isn't paused either, so the state counts as well:
 * above 2, there is data beyond the current moment. The poll gives the player time to get there,
 * and callers must await it.
 */
const isPlaying = (app: App) =>
  expect
    .poll(() => video(app).evaluate((one: HTMLVideoElement) => !one.paused && one.readyState > 2))
    .toBe(true)

/** Stores that the learner left the lesson at this second. */
async function leftAt(app: App, name: string, lastWatchTime: number) {
  const { scheduleId, classesId } = queryOf(name)
  // The token comes from the app's own storage, so a page of the app has to be open with a learner
  // signed in before this is called. The request itself is sent outside the app's code, which is
  // why it must bring the token along.
  const token = await app.page.evaluate(
    () => (JSON.parse(localStorage.getItem('userInfo') ?? '{}') as { token: string }).token,
  )
  await app.page.request.post(app.address + globel.saveLastWatchTime, {
    form: { scheduleId, classesId, lastWatchTime: String(lastWatchTime) },
    headers: { Authorization: `Bearer ${token}` },
  })
}

/** The controls hide after a while, maybe just before the tap. Touching the video shows them again. */
async function control(app: App, name: string | RegExp) {
  const controls = app.top.locator('.video-controls')
  // Each attempt reads the state afresh. If the controls hide between the check and the tap, the
  // tap gives up after three seconds, and the next attempt touches the video again. The touch is
  // forced because layers above the video would otherwise make Playwright wait.
  await expect(async () => {
    const areShown = await controls.evaluate((box) => box.matches('.shown'))
    if (!areShown) await video(app).click({ position: { x: 100, y: 90 }, force: true })
    await app.top.getByRole('button', { name, exact: true }).click({ timeout: 3000 })
  }).toPass()
}

test.beforeEach(async ({ app }) => {
  await app.startAs('learner')
})

const RECORDED = '护理程序：从评估到评价'

test('a recorded lesson resumes where it was left, and keeps its place in full screen and beside documents', async ({
  app,
}) => {
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  // Has to be stored before the lesson opens, because the player is expected to begin there.
  await leftAt(app, RECORDED, 100)
  await app.goto('OPENCLASS', queryOf(RECORDED))
  await app.top.locator('.collapse-item').first().getByRole('button', { name: '学习', exact: true }).click()
  await isPlaying(app)
  expect(await place(app)).toBeGreaterThanOrEqual(100)

  await control(app, '倍速')
  await app.top.getByRole('button', { name: '2.0x' }).click()
  await control(app, '高清')
  await app.top.getByRole('button', { name: '流畅' }).click()
  await control(app, '全屏')
  await isPlaying(app)
  expect(await video(app).evaluate((one: HTMLVideoElement) => one.playbackRate)).toBe(2)
  expect(await place(app)).toBeGreaterThanOrEqual(100)
  // The upper limit shows that the video didn't jump ahead while its quality changed. At double
  // speed, the 50 seconds between 100 and 150 leave about 25 seconds for the steps above.
  expect(await place(app)).toBeLessThan(150)
  await app.back()
  // The first step back ends full screen and stays in the lesson, so the button beside the video
  // is there again.
  await expect(app.top.getByRole('button', { name: '资源' })).toBeVisible()

  await app.top.getByRole('button', { name: '资源' }).click()
  await app.text('05:30 重点').click()
  await expect(app.top.getByRole('heading', { name: '课程资源' })).toHaveCount(0)
  // The entry 05:30 stands for 5 × 60 + 30 = 330 seconds.
  await expect.poll(() => place(app)).toBeGreaterThanOrEqual(330)

  // The document covers the lesson, which continues in a small window.
  await app.top.getByRole('button', { name: '资源' }).click()
  await app.text('护理程序讲义').click()
  await expect(app.top.locator('.video-player')).toBeVisible()
  // Three seconds beyond the jump to 330 prove that the video goes on in the small window, and
  // doesn't just show the place that it was opened at.
  await expect.poll(() => place(app)).toBeGreaterThan(333)
  const reached = await place(app)
  await app.top.getByRole('button', { name: '返回' }).click()
  await expect(app.at(PLAYER)).toBeVisible()
  await expect.poll(() => place(app)).toBeGreaterThanOrEqual(reached)

  // While the video plays, all controls hide together, and one touch shows them all.
  await expect(app.top.locator('.video-foot')).toHaveCSS('opacity', '0')
  await expect(app.top.getByRole('button', { name: '返回' })).toHaveCSS('opacity', '0')
  await control(app, '返回')
  await expect(app.text('对授课老师进行评价')).toBeVisible()
  await app.top.getByRole('button', { name: '讲解清楚' }).click()
  await app.top.getByRole('button', { name: '提交' }).click()
  await expect(app.text('总课次')).toBeVisible()
  const rated = app.top.locator('.collapse-item').first()
  await expect(rated.getByRole('button', { name: '评价', exact: true })).toHaveCount(0)
  const [left] = (await app.requests(globel.saveLastWatchTime)).slice(-1)
  // The position may be saved without its fraction, so a video left at 341.7 has to be reported as
  // 341 or later.
  expect(Number(left.body.lastWatchTime)).toBeGreaterThanOrEqual(Math.floor(reached))
})

test('a lesson can only be rated once its stars have loaded; reopening the dialog loads them again', async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /conf.stars/)
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  // Set while the lesson is already open, so that the failure hits the stars, which load when
  // leaving opens the dialog.
  await app.answer({ path: globel.commentStar, status: 500 })
  await control(app, '返回')
  const submit = app.top.getByRole('button', { name: '提交' })
  await expect(app.text('重新加载')).toBeVisible()
  await expect(submit).toBeDisabled()
  await app.top.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
  await app.answerNormally()
  await control(app, '返回')
  await submit.click()
  await expect.poll(() => app.requests(globel.addTeachingComment)).toHaveLength(1)
  const [{ body }] = await app.requests(globel.addTeachingComment)
  // No star was tapped before submitting, so 5 is what the dialog sends by itself.
  expect(body.stars).toContainEqual(expect.objectContaining({ starts: 5 }))
})

test('a learner who has watched further on another phone continues from there', async ({ app }) => {
  // While the clock runs ahead, the lesson's chat reconnects and loads again.
  app.expectedFaults.push(/getScheduleMessageList → no answer, TimeoutError/)
  await app.page.clock.install()
  await app.open(PLAYER, queryOf(RECORDED))
  await isPlaying(app)
  await app.goto('MYORDER')
  // The app's own save has to be through before the other phone's position is stored. In the
  // opposite order, it would replace the 400 seconds, and the last check would fail for the wrong
  // reason.
  await expect.poll(() => app.requests(globel.saveLastWatchTime)).toHaveLength(1)
  await leftAt(app, RECORDED, 400)
  // The covered lesson keeps reporting how long it has been open, but not its position, which may still change a little.
  await app.page
    .locator(`[data-route="${PLAYER.slice(1)}"]`)
    .getByLabel('课程视频')
    .evaluate((one: HTMLVideoElement) => void (one.currentTime += 1))
  await app.page.clock.runFor(125_000)
  await expect.poll(() => app.requests(globel.addLiveWatchInfo)).toHaveLength(2)
  await app.back()
  await expect.poll(() => place(app)).toBeGreaterThanOrEqual(400)
})

test('a night with the phone asleep on a paused lesson is no listening time', async ({ app }) => {
  await app.page.clock.install()
  await app.open(PLAYER, queryOf(RECORDED))
  await isPlaying(app)
  await control(app, '暂停')
  // Like a sleeping phone, this runs the timer once.
  await app.page.clock.fastForward('08:30:00')
  await app.back()
  await expect(app.at(PLAYER)).toHaveCount(0)
  await app.settled()
  const reports = await app.requests(globel.addLiveWatchInfo)
  const spans = reports.map(({ body }) => Number(body.endTime) - Number(body.beginTime))
  // Without any report, Math.max would return -Infinity and the limit below would hold for
  // nothing.
  expect(spans.length).toBeGreaterThan(0)
  // The 8.5 hours would be 30,600 seconds in a single report. Two minutes are the most that one
  // report may claim, however late its timer fires.
  expect(Math.max(...spans)).toBeLessThanOrEqual(120)
})

test('time in a lesson that was opened over another one counts once', async ({ app }) => {
  await app.page.clock.install()
  // Reads the page's clock, because runFor moves it far ahead of the clock in the test's own
  // process, and the reported times follow the page.
  const now = () => app.page.evaluate(() => Math.floor(Date.now() / 1000))
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  const begunAt = await now()
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  await isPlaying(app)
  // The list covers the first player without closing it. The offline player is then opened on top,
  // so two players of the same lesson exist during the 130 seconds, and both could report them.
  await app.goto('OFFLINEVIDEOLIST')
  await app.page.clock.runFor(30_000)
  await app.goto('ACTIVITY_ALI_OFFLINE', queryOf(RECORDED))
  await isPlaying(app)
  await app.page.clock.runFor(130_000)
  await app.back()
  await app.page.clock.runFor(20_000)
  await app.back()
  await app.back()
  await app.settled()
  const spans = (await app.requests(globel.addLiveWatchInfo)).map(({ body }) =>
    [body.beginTime, body.endTime].map(Number),
  )
  const counted = spans.reduce((sum, [begin, end]) => sum + end - begin, 0)
  // The clock is moved by 30 + 130 + 20 = 180 seconds, and all of them belong to the lesson. If
  // both players reported the middle part, the sum would be at least 310 and exceed the time that
  // has passed on the page's clock.
  expect(counted).toBeGreaterThanOrEqual(180)
  expect(counted).toBeLessThanOrEqual((await now()) - begunAt)
})

test('the position is also saved while the recording continues beside a document', async ({ app }) => {
  const saved = async () =>
    (await app.requests(globel.saveLastWatchTime)).map(({ body }) => Number(body.lastWatchTime))
  await app.page.clock.install()
  await app.open(PLAYER, queryOf(RECORDED))
  await isPlaying(app)
  await app.top.getByRole('button', { name: '资源' }).click()
  await app.text('护理程序讲义').click()
  // Opening the document saves the position once. Waiting for that first entry gives the later
  // comparison a fixed start.
  await expect.poll(saved).toHaveLength(1)
  const [leftAtPlace] = await saved()
  await expect.poll(() => place(app)).toBeGreaterThan(leftAtPlace + 2)
  await app.page.clock.fastForward(120_000)
  // The latest save has to lie beyond the first one. Looking at the number of saves alone would
  // also accept the old position sent again.
  await expect.poll(async () => (await saved()).at(-1)).toBeGreaterThan(leftAtPlace + 1)
})

test('the position is also saved while another quality is still loading', async ({ app }) => {
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  await expect.poll(() => place(app)).toBeGreaterThan(2)
  // A handler that does nothing leaves the request open: it neither fails nor gets an answer, so
  // the other quality keeps loading until the learner leaves.
  await app.page.route('**/1/replay.m3u8', () => {})
  await control(app, '高清')
  await app.top.getByRole('button', { name: '流畅' }).click()
  await app.back()
  await expect.poll(() => app.requests(globel.saveLastWatchTime)).toHaveLength(1)
  const [left] = await app.requests(globel.saveLastWatchTime)
  // A source that hasn't loaded yet stands at 0. Saving that would throw away the place that the
  // learner had reached in the previous quality.
  expect(Number(left.body.lastWatchTime)).toBeGreaterThanOrEqual(2)
})

test("the position is sent again on leaving if the backend hasn't answered yet", async ({ app }) => {
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  await isPlaying(app)
  await control(app, '暂停')
  let lose = () => {}
  // The backend's answer stays open until lose is called. The variable begins as an empty function
  // and gets the promise's resolve once the request comes in, so calling it earlier would have no
  // effect.
  await app.loseAnswer(globel.saveLastWatchTime, () => new Promise<void>((resolve) => (lose = resolve)))
  await app.goto('MYORDER')
  await expect.poll(() => app.requests(globel.saveLastWatchTime)).toHaveLength(1)
  await app.back()
  await expect(app.at(PLAYER)).toBeVisible()
  await app.back()
  await expect.poll(() => app.requests(globel.saveLastWatchTime)).toHaveLength(2)
  // Lets go of the request that was held back, so that it doesn't stay open when the test ends.
  lose()
})

test('a lesson resumes after the connection broke, and its exercises open for the right lesson', async ({
  app,
}) => {
  test.slow()
  app.expectedFaults.push(/ERR_INTERNET_DISCONNECTED|no answer|WebSocket/)
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  // The stream repeats its segments. With a route, the browser doesn't take them from its cache.
  await app.page.route('**/*.m4s', (route) => route.continue())
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  await isPlaying(app)
  await app.top.getByRole('button', { name: '资源' }).click()
  await app.page.context().setOffline(true)
  // The buffer would last for two more minutes, so jump beyond it.
  await app.text('05:30 重点').click()
  // The jump leads to a place that isn't loaded, so the player has to show that it waits instead
  // of standing still without a word.
  await expect(app.top.getByLabel('正在加载')).toBeVisible()
  await app.page.context().setOffline(false)
  await isPlaying(app)
  expect(await place(app)).toBeGreaterThanOrEqual(330)

  await control(app, '滴速计算')
  await app.text('作业 ：护理程序 · 随堂十题').click()
  const { scheduleId, planclassesId, classesId } = queryOf(RECORDED)
  await expect(app.at($mRoutesConfig.EXAM)).toBeVisible()
  // The exercise needs the ids of the lesson from which it was opened. They have to survive the
  // broken connection and the jump.
  expect(await app.openOptions()).toMatchObject({ scheduleId, planclassesId, classesId })
})

const LIVE = '静脉输液与输血'

/** Another learner's phone in the same lesson. */
async function classmate(app: App) {
  const other = await app.friend()
  await other.startAs('learner2')
  await other.open(PLAYER, queryOf(LIVE))
  await isPlaying(other)
  return other
}

const write = async (app: App, text: string) => {
  await app.top.getByPlaceholder('一起参与互动吧').fill(text)
  // The key goes to whatever has the focus. This works because fill has just focused the text
  // field.
  await app.page.keyboard.press('Enter')
}
/**
 * Sends what a teacher would show to the class. In these tests, type 2 opens a quiz, 3 the ranking
 * and 4 the explanation of the answers, and 1 leads back to the video. Entries in given are spread
 * last and so win over the fields before them.
 */
const show = (app: App, type: number, given = {}) =>
  app.page.request.post(`${app.address}/demo/lesson`, {
    data: { scheduleId: queryOf(LIVE).scheduleId, type, ...given },
  })
const flowers = (app: App) => app.top.locator('.lesson-bar span').first().innerText()

test('in landscape, the text field stays visible below the ready-made phrases', async ({ app }) => {
  await app.page.setViewportSize({ width: 667, height: 375 })
  await app.startAs('learner')
  await app.open(PLAYER, queryOf(LIVE))
  await app.top.getByRole('button', { name: '常用语' }).click()
  const phrases = app.top.locator('.chat-phrases button')
  // A ratio of 1 asks for the whole button. By default, a strip of it at the edge of the low
  // screen would already pass.
  await expect(phrases.first()).toBeInViewport({ ratio: 1 })
  await expect(app.top.getByPlaceholder('一起参与互动吧')).toBeInViewport({ ratio: 1 })
  await phrases.last().scrollIntoViewIfNeeded()
  await expect(phrases.last()).toBeInViewport({ ratio: 1 })
})

test('a class watches live, chats and answers a quiz, and recovers after the connection broke', async ({
  app,
}) => {
  test.slow()
  await app.open(PLAYER, queryOf(LIVE))
  await isPlaying(app)
  const other = await classmate(app)
  await write(app, '老师好')
  // The school masks words that would lead its learners to other platforms.
  await write(other, '大家好，加我微信')
  for (const phone of [app, other]) {
    await expect(phone.top.getByRole('log').getByText('老师好')).toHaveCount(1)
    // The four characters 加我微信 turn into four asterisks, and the text before them stays. The exact
    // match makes sure that nothing else of the message is left.
    await expect(phone.top.getByRole('log').getByText('大家好，****', { exact: true })).toHaveCount(1)
  }
  const before = Number(await flowers(other))
  await tapTwice(other.top.getByRole('button', { name: '点赞' }))
  // Two quick taps are two flowers: from 7, the other phone has to reach 9. The count is read
  // before the taps, because the lesson may already have some.
  await expect.poll(() => flowers(other)).toBe(String(before + 2))

  // A half-written message and a half-answered quiz survive rotating the phone, and the video continues.
  await app.top.getByPlaceholder('一起参与互动吧').fill('写到一半')
  await show(app, 2)
  const sheet = app.page.getByRole('dialog', { name: '随堂测验' })
  await sheet.getByRole('radio').nth(1).click()
  const seen = await place(app)
  await app.page.setViewportSize({ width: 844, height: 390 })
  await expect(app.top.getByRole('tab', { name: '资源' })).toBeAttached()
  await expect(sheet.getByRole('radio').nth(1)).toBeChecked()
  await app.page.setViewportSize({ width: 390, height: 844 })
  await isPlaying(app)
  expect(await place(app)).toBeGreaterThanOrEqual(seen)
  // With a quiz open, the step back asks first instead of leaving. Cancelling must lead back to
  // the same sheet, with its first answer still in place.
  await app.back()
  await app.page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await sheet.getByRole('button', { name: '下一题' }).click()
  await sheet.getByRole('checkbox').first().click()
  await sheet.getByRole('button', { name: '下一题' }).click()
  await sheet.getByRole('button', { name: '提交' }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(sheet.getByText('答题完毕')).toBeVisible()
  await sheet.getByRole('button', { name: '知道了' }).click()
  await expect(app.top.getByPlaceholder('一起参与互动吧')).toHaveValue('写到一半')

  // What the teacher shows while the connection is broken appears after reconnecting.
  const reconnect = await app.breakSockets()
  await show(app, 3)
  await reconnect()
  await expect(app.text('答题排行')).toBeVisible({ timeout: 20_000 })
  await show(app, 4)
  await expect(app.text('答题解析')).toBeVisible()
  await write(app, '还在吗')
  await expect(other.top.getByRole('log').getByText('还在吗')).toHaveCount(1)
  await other.page.context().close()
})

test('exercises belong to the recording: none appear during the live lesson', async ({ app }) => {
  // One exercise every 8 seconds, from 0 to 899 × 8 = 7192, so wherever the live video stands
  // within its first two hours, the next one is due within seconds. If the player heeded them, it
  // would have to ask for exams.
  const dots = Array.from({ length: 900 }, (_, at) => ({ id: `${at}`, dotTime: at * 8, knowName: '随时' }))
  await app.answer({ path: globel.getScheduleDots, data: dots })
  await app.open(PLAYER, queryOf(LIVE))
  await isPlaying(app)
  const begun = await place(app)
  // The position has to move on, because an exercise could be triggered by passing its moment.
  await expect.poll(() => place(app)).toBeGreaterThan(begun + 1)
  await app.settled()
  expect(await app.requests(globel.getDotExams)).toEqual([])
})

test('the ranking that a teacher shows ends full screen, and the video has its controls again afterwards', async ({
  app,
}) => {
  await app.open(PLAYER, queryOf(LIVE))
  await isPlaying(app)
  const stage = app.top.locator('.lesson-stage')
  await control(app, '全屏')
  await expect(stage).toHaveClass(/full-screen/)
  await show(app, 3)
  await expect(app.text('答题排行')).toBeVisible()
  // The ranking lies beside the video or over it, and could not be seen while the stage fills the
  // screen.
  await expect(stage).not.toHaveClass(/full-screen/)
  await show(app, 1)
  await control(app, '全屏')
  await expect(stage).toHaveClass(/full-screen/)
})

for (const platform of ['android', 'ios'] as const) {
  test(`full screen hides the phone's bars on ${platform}, but not those of the next page`, async ({
    app,
  }) => {
    const phone = await inPhoneApp(app, { platform, has: ['ScreenOrientation', 'SystemBars'] })
    await app.open(PLAYER, queryOf(RECORDED))
    await isPlaying(app)
    await control(app, '全屏')
    await phone.untilAsked('hide')
    await app.push('/pagesLearn/pages/answer/answer')
    await phone.untilAsked('show')
    await app.back()
    // The numbers count the requests since the start, so this waits for the second hide. A page on
    // top gets its bars back, and returning to the player, which is still in full screen, hides
    // them again.
    await phone.untilAsked('hide', 2)
    await control(app, '退出全屏')
    await phone.untilAsked('show', 2)

    await control(app, '全屏')
    await phone.untilAsked('hide', 3)
    // Replacing removes the player instead of covering it. Its full screen ends without a tap on
    // the button, and the bars still have to come back.
    await app.replace('/pagesLearn/pages/answer/answer')
    await phone.untilAsked('show', 3)
  })
}

test('a quiz is handed in for learners who have seen it, and for nobody else', async ({ app }) => {
  const handedIn = () => app.requests(globel.commitStuLiveBroadcastExam)
  const sheet = app.page.getByRole('dialog', { name: '随堂测验' })
  await app.page.clock.install()
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  await app.goto('ACTIVITY_ALI', queryOf(LIVE))
  await isPlaying(app)
  // Covers the lesson before the quiz is shown, so that the learner doesn't get to see it.
  await app.push('/pagesLearn/pages/answer/answer')
  const paper = app.page.waitForResponse(/quiz-/)
  // A quiz lasts 120 seconds here, and examPushPassTime says how many have gone by. With 100,
  // there are 20 left, so the 30 seconds below pass its end while the lesson is covered.
  await show(app, 2, { examPushPassTime: 100 })
  await paper
  await app.settled()
  await app.page.clock.runFor(30_000)
  await app.back()
  await expect(app.text('答题结束')).toBeVisible()
  await expect(sheet).toBeHidden()
  expect(await handedIn()).toEqual([])

  await show(app, 2, { examPushPassTime: 60, examId: 'quiz-seen' })
  await sheet.getByRole('radio').first().click()
  const box = (await sheet.locator('.swipe-pages').boundingBox())!
  // Drags from the right edge to the left one, which turns to the second question. The quiz is
  // then covered and left to end on a later page than its first.
  await app.drag({ x: box.x + box.width - 20, y: box.y + 20 }, { x: box.x + 10, y: box.y + 20 })
  await expect(sheet.getByText('第2题（共3题）')).toBeVisible()
  await app.push('/pagesLearn/pages/answer/answer')
  // 120 − 60 = 60 seconds were left, and one more makes sure that the end has passed. This learner
  // has seen the quiz, so the answers are sent although the lesson is covered.
  await app.page.clock.runFor(61_000)
  await expect.poll(async () => (await handedIn()).length).toBe(1)
  await app.back()
  await expect(sheet.getByText('答题完毕')).toBeVisible()
})

/** Opens a quiz that ends in ten seconds, and answers its first question. */
async function answerQuiz(app: App, given = {}) {
  // Of the 120 seconds, 110 have gone by, so tests let the time run out with 11 seconds of the
  // clock. A different examPushPassTime in given changes that.
  await show(app, 2, { examPushPassTime: 110, ...given })
  await app.page.getByRole('dialog', { name: '随堂测验' }).getByRole('radio').first().click()
}

/**
 * The two cases differ in what the backend has got. Offline, the paper doesn't leave the phone and
 * must be sent later; with a lost response it has arrived, and must not be sent again. Both have
 * to end with one request.
 */
const disturbances = {
  'the phone is offline': (app: App) => app.page.context().setOffline(true),
  'the response is lost': (app: App) => app.loseAnswer(globel.commitStuLiveBroadcastExam),
}

for (const [when, disturb] of Object.entries(disturbances)) {
  test(`a quiz is handed in once if ${when} when its time ends, even after the teacher has shown the ranking`, async ({
    app,
  }) => {
    app.expectedFaults.push(/ERR_/, /→ no answer/)
    await app.page.clock.install()
    await app.open(PLAYER, queryOf(LIVE))
    await isPlaying(app)
    await answerQuiz(app)
    await disturb(app)
    await app.page.clock.runFor(11_000)
    await show(app, 3)
    await app.page.context().setOffline(false)
    // Short runs of the clock leave room for real responses in between. One long run could fire
    // the app's timeouts before an answer has had a chance to arrive.
    await expect(async () => {
      await app.page.clock.runFor(5000)
      await expect(app.page.getByText('答题完毕')).toBeVisible({ timeout: 500 })
    }).toPass()
    expect(await app.requests(globel.commitStuLiveBroadcastExam)).toHaveLength(1)
  })
}

test('a second quiz is handed in while the first one is still being sent', async ({ app }) => {
  const path = globel.commitStuLiveBroadcastExam
  await app.page.clock.install()
  await app.open(PLAYER, queryOf(LIVE))
  await isPlaying(app)
  // Applies to the first paper alone, so the second one gets its answer without delay. If papers
  // waited for each other or replaced each other, the count of two would not be reached.
  await app.answer({ path, delay: 15_000, times: 1 })
  await answerQuiz(app, { examId: 'quiz-first' })
  await app.page.clock.runFor(11_000)
  await answerQuiz(app, { examId: 'quiz-second' })
  await app.page.clock.runFor(11_000)
  await expect(app.page.getByText('答题完毕')).toBeVisible()
  expect(await app.requests(path)).toHaveLength(2)
})

/**
 * The first case does nothing on purpose: the next quiz then arrives over one that is still
 * running. The others leave the first quiz behind the ranking or behind an open question.
 */
const interruptions = {
  'before the time is over': async () => {},
  'after the ranking': (app: App) => show(app, 3),
  'while the learner is asked whether to hand in': async (app: App) => {
    await app.back()
    await expect(app.page.getByText('确定要提交答案？')).toBeVisible()
  },
}

for (const [when, interrupt] of Object.entries(interruptions)) {
  test(`the answers to a quiz are handed in if the next one begins ${when}`, async ({ app }) => {
    const path = globel.commitStuLiveBroadcastExam
    const sheet = app.page.getByRole('dialog', { name: '随堂测验' })
    await app.open(PLAYER, queryOf(LIVE))
    await isPlaying(app)
    // With 10 of 120 seconds gone, 110 are left. The end of the time can't be what hands in the
    // answers; it has to be the arrival of the second quiz.
    await answerQuiz(app, { examPushPassTime: 10, examId: 'quiz-first' })
    await interrupt(app)
    await show(app, 2, { examPushPassTime: 0, examId: 'quiz-second' })
    await expect.poll(async () => (await app.requests(path)).length).toBe(1)
    const [{ body }] = await app.requests(path)
    // The list is sent as a text of JSON inside the form. The learner chose the first option, so
    // the first entry has to carry A.
    expect(JSON.parse(body.list as string)[0]).toMatchObject({ userAnswer: 'A' })
    await expect(app.page.getByText('确定要提交答案？')).toBeHidden()
    await expect(sheet.getByText('第1题')).toBeVisible()
    // The sheet is the same for both quizzes, so a choice from the first one must not remain in
    // the second.
    await expect(sheet.getByRole('radio', { checked: true })).toHaveCount(0)
  })
}

test('after a quiz was refused for being late, the learner can return to the lesson', async ({ app }) => {
  const path = globel.commitStuLiveBroadcastExam
  app.expectedFaults.push(/commitStuLiveBroadcastExam → 200, code 0/)
  const sheet = app.page.getByRole('dialog', { name: '随堂测验' })
  await app.page.clock.install()
  await app.open(PLAYER, queryOf(LIVE))
  await isPlaying(app)
  await app.answer({ path, code: 0, msg: '测验已经结束' })
  // Leaving by the button and by a step back are tried in turn. Each round has its own examId,
  // quiz-late-0 and quiz-late-1, so the second one counts as a new quiz.
  const ways = [() => sheet.getByRole('button', { name: '关闭' }).click(), () => app.back()]
  for (const [at, leave] of ways.entries()) {
    await show(app, 2, { examPushPassTime: 60, examId: `quiz-late-${at}` })
    await expect(sheet.getByText('答题倒计时')).toBeVisible()
    await app.page.clock.runFor(61_000)
    const refusal = app.page.getByRole('dialog', { name: '试卷没有提交' })
    await expect(refusal).toContainText('测验已经结束')
    await refusal.getByRole('button', { name: '知道了' }).click()
    await expect(sheet.getByText('答题结束')).toBeVisible()
    await leave()
    await expect(sheet).toBeHidden()
    await expect(app.at(PLAYER)).toBeVisible()
  }
})

/** This evening's lesson. */
const COMING = '烫伤与烧伤'

test('a waiting learner sees a lesson start, end and become a recording', async ({ app }) => {
  test.slow()
  app.expectedFaults.push(/ERR_CONNECTION_RESET/)
  const { startTime, endTime } = lessonNamed(COMING).slot()
  const { classesId, scheduleId, ...ids } = queryOf(COMING)
  const path = withId(globel.checkSchedule, classesId, scheduleId)
  // Moves the backend's clock, which decides whether the lesson has begun. The page's own clock is
  // moved separately by waitUntil, so that the page asks again and notices the change.
  const moveClock = (time: string) => app.page.request.put(`${app.address}/demo/clock`, { data: { time } })
  /** Moves the clock in steps, so that the gateway's responses can arrive in between. */
  const waitUntil = (isReached: () => Promise<unknown>) =>
    expect(async () => {
      await app.page.clock.runFor(10_000)
      await isReached()
    }).toPass()
  // Checks once instead of polling like isPlaying, because waitUntil repeats it and moves the
  // clock between the attempts.
  const plays = async () =>
    expect(await video(app).evaluate((one: HTMLVideoElement) => !one.paused && one.readyState > 2)).toBe(true)
  const recordingPlays = async () => {
    // The playback slider tells a recording from the live stream. A video that plays would not be
    // enough, since both do.
    await expect(app.top.getByRole('slider', { name: '播放进度' })).toBeAttached({ timeout: 500 })
    await plays()
  }
  // Half a minute before the start, so the learner meets the waiting page. He leaves it once and
  // returns, which must not keep the lesson from starting later.
  await app.setTime(startTime.replace('19:30:00', '19:29:30'))
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  await app.goto('ACTIVITY_ALI', { classesId, scheduleId, ...ids })
  await expect(app.top.getByText(COMING).last()).toBeVisible()
  await app.top.getByRole('button', { name: '返回' }).click()
  await expect(app.at(PLAYER)).toHaveCount(0)

  await app.goto('ACTIVITY_ALI', { classesId, scheduleId, ...ids })
  await expect(app.top.getByText(COMING).last()).toBeVisible()
  await app.forgetRequests()
  await moveClock(startTime)
  await waitUntil(plays)
  expect(await app.requests(globel.addVideoInfoNum)).toEqual([])

  // The teacher leaves, and the recording takes a while.
  await app.answer({ path, data: { activityStatus: 2, list: [], scheduleName: COMING, appraise: false } })
  await app.page.route(/live\.m3u8/, (route) => route.abort('connectionreset'))
  await waitUntil(() => expect(app.text('回放正在生成中')).toBeVisible({ timeout: 500 }))

  // After leaving, the page sends no more requests.
  await app.back()
  await expect(app.at(PLAYER)).toHaveCount(0)
  await app.settled()
  // Forgets the requests up to here, so that the 70 seconds below are judged alone. A timer that
  // survived the page would show up as another check of the lesson.
  await app.forgetRequests()
  await app.page.clock.runFor(70_000)
  expect(await app.requests(path)).toEqual([])
  await app.goto('ACTIVITY_ALI', { classesId, scheduleId, ...ids })
  await expect(app.text('回放正在生成中')).toBeVisible()
  await expect(app.top.getByRole('button', { name: '我要提问' })).toBeVisible()

  await app.answerNormally()
  // One minute past the end, 21:00:00 becomes 21:01:00. The answers are normal again, so the
  // backend itself now has to offer the recording.
  await moveClock(endTime.replace('21:00:00', '21:01:00'))
  await waitUntil(recordingPlays)
})

test("one finger moves the playback position, and a second one doesn't interfere", async ({ app }) => {
  await app.open(PLAYER, queryOf(RECORDED))
  await isPlaying(app)
  await control(app, '暂停')
  const bar = app.top.getByRole('slider', { name: '播放进度' })
  const { x, y, width, height } = (await bar.boundingBox())!
  // Turns a share of the bar into a point on the screen, halfway up its height. The id tells the
  // fingers apart, so the same one has to be used from a finger's start to its end.
  const at = (part: number, id: number) => ({ x: x + width * part, y: y + height / 2, id })
  const session = await app.page.context().newCDPSession(app.page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: ReturnType<typeof at>[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', at(0.2, 1))
  await touch('touchMove', at(0.6, 1))
  // The second finger goes down and moves to 0.3 while the first stays at 0.6. If the bar followed
  // it, the position would turn to three minutes instead of six.
  await touch('touchStart', at(0.6, 1), at(0.1, 2))
  await touch('touchMove', at(0.6, 1), at(0.3, 2))
  await touch('touchEnd', at(0.6, 1))
  // The recording lasts 600 seconds, and 0.6 of that is 360, or six minutes. The first finger is
  // still down here, so lifting the second must not have ended the drag.
  await expect(bar).toHaveAttribute('aria-valuetext', '00:06:00')
  await touch('touchEnd')
  await isPlaying(app)
  expect(await place(app)).toBeGreaterThanOrEqual(355)
  // Some seconds on either side of 360 allow for where the video lands and for what it has played
  // since the finger was lifted.
  expect(await place(app)).toBeLessThan(370)
})

test('exercises for a moment of the video stay open until they are closed or the next ones appear', async ({
  app,
}) => {
  await app.page.setViewportSize({ width: 320, height: 568 })
  await app.open(PLAYER, queryOf(RECORDED))
  await isPlaying(app)
  const title = app.top.locator('.dot-exams').getByRole('heading')
  await control(app, '滴速计算')
  await expect(title).toHaveText('滴速计算')
  await expect(app.text('任务 ：医院环境与病床单位 · 课后巩固')).toBeInViewport({ ratio: 1 })
  await control(app, '倍速')
  await app.top.getByRole('button', { name: '1.5x' }).click()
  // Moves the video on by the keyboard, so that the exercises are checked away from the moment at
  // which they were opened. Their heading must still be the same.
  for (let step = 0; step < 3; step++)
    await app.top.getByRole('slider', { name: '播放进度' }).press('ArrowRight')
  await expect.poll(() => place(app)).toBeGreaterThan(325)
  await expect(title).toHaveText('滴速计算')
  await control(app, '小结与易错点')
  await expect(title).toHaveText('小结与易错点')
  await app.top.locator('.dot-exams').getByRole('button', { name: '关闭' }).click()
  await expect(title).toHaveCount(0)
})

test("an app store's reviewer sees no lesson, and the app requests none", async ({ app }) => {
  const { classesId, scheduleId } = queryOf(RECORDED)
  await app.answer({ path: globel.GETAPPCHECKSTATUSVERSION, data: { version: 1 } })
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  // Wait until the app knows that it is under review. A lesson opened earlier could still send its
  // requests, and the checks for none would fail by chance.
  await expect.poll(() => app.page.evaluate(() => localStorage.getItem('checkStatus'))).toBe('true')
  for (const key of ['ACTIVITY_ALI', 'ACTIVITY_PLV_APP'] as const) {
    await app.goto(key, queryOf(RECORDED))
    await expect(app.at($mRoutesConfig.ERROR)).toBeVisible()
  }
  await app.settled()
  const paths = [
    withId(globel.checkSchedule, classesId, scheduleId),
    globel.getScheduleDots,
    globel.checkActivity,
  ]
  for (const path of paths) expect(await app.requests(path)).toEqual([])
})

test('a chat whose history loads late shows each message once', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /503/)
  await app.answer({ path: globel.getScheduleMessageList, status: 503 })
  await app.open(PLAYER, queryOf(LIVE))
  const chat = app.top.getByRole('log')
  await write(app, '老师好')
  await expect(chat.getByText('老师好', { exact: true })).toHaveCount(1)
  await app.answerNormally()
  await chat.getByRole('button', { name: '历史消息加载失败，点击重试' }).click()
  // The fourth line shows that the history has arrived. Before that, a count of one would say
  // nothing about whether the history repeats the learner's own message.
  await expect(chat.locator('.chat-line').nth(3)).toBeVisible()
  await expect(chat.locator('.own').getByText('老师好', { exact: true })).toHaveCount(1)
})

test("a lesson's chat opens by itself once messaging is available again", async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /503/)
  await app.answer({ path: globel.timInfo, status: 503 })
  await app.open(PLAYER, queryOf(LIVE))
  await app.top.getByRole('button', { name: '加载中...' }).click()
  await app.told('聊天连接失败，请稍后再试')
  await app.answerNormally()
  // Filling the field waits for it to appear, and nothing is tapped after the service has
  // recovered. The chat therefore has to open by itself for this to go on.
  await write(app, '老师好')
  await expect(app.top.getByRole('log').getByText('老师好', { exact: true })).toHaveCount(1)
})

test('the next message can be typed while the previous one is being sent', async ({ app }) => {
  await app.open(PLAYER, queryOf(LIVE))
  const field = app.top.getByPlaceholder('一起参与互动吧')
  // Holds back the rules for masked words, so the first message stays on its way while the next
  // one is typed.
  const release = await app.hold(globel.getKeywordFilterRules)
  await write(app, '老师好')
  // Types key by key, because fill would replace the content, and hide whether the field was empty
  // after the first message had been sent.
  await field.pressSequentially('请问')
  release()
  await expect(app.top.getByRole('log').getByText('老师好', { exact: true })).toHaveCount(1)
  await expect(field).toHaveValue('请问')
})

test("a message appears once although the messaging service's confirmation was lost", async ({ app }) => {
  const text = '老师，这一步为什么要排气？'
  let asked = 0
  // Has to be set up before the player opens, because Playwright only routes sockets that are
  // created afterwards.
  await app.page.routeWebSocket(/messaging/, (phone) => {
    const service = phone.connectToServer()
    phone.onMessage((frame) => {
      const { id, name } = JSON.parse(String(frame)) as { id: number; name: string }
      // Remembers the id under which the message is sent. If the app sends it again under a new
      // id, that one takes its place, so the confirmation of the repeat is lost, too.
      if (name === 'sendMessage' && String(frame).includes(text)) asked = id
      service.send(frame)
    })
    service.onMessage((frame) => {
      // Lets everything through except the reply with the remembered id. As long as asked is 0,
      // nothing is held back, so signing in and joining work as usual.
      if (!asked || (JSON.parse(String(frame)) as { id: number }).id !== asked) phone.send(frame)
    })
  })
  const other = await classmate(app)
  await app.open(PLAYER, queryOf(LIVE))
  await write(app, text)
  await expect(app.text('发送中')).toBeVisible()
  for (const phone of [other, app])
    await expect(phone.top.getByRole('log').getByText(text)).toHaveCount(1, { timeout: 30_000 })
  await expect(app.top.locator('.chat-outbox li')).toHaveCount(0)
  await expect(app.top.getByPlaceholder('一起参与互动吧')).toHaveValue('')
})

test("a lesson's chat that another device has taken over can be taken back by a tap", async ({ app }) => {
  await app.open(PLAYER, queryOf(LIVE))
  await app.top.getByPlaceholder('一起参与互动吧').waitFor()
  const tablet = await app.friend()
  await tablet.startAs('learner')
  await tablet.open(PLAYER, queryOf(LIVE))
  // The account learner is now open on both devices, and the chat belongs to the one that came
  // last. The tap turns that round, so in the end the tablet has to show the same notice.
  await app.top.getByRole('button', { name: '聊天已在另一台设备上打开，点此切换回来' }).click()
  await write(app, '我回来了')
  await expect(app.top.getByRole('log').getByText('我回来了')).toHaveCount(1)
  await expect(tablet.top.getByRole('button', { name: '聊天已在另一台设备上打开' })).toBeVisible()
})

test('a second tap stops a voice message in the chat', async ({ app }) => {
  await app.open(PLAYER, queryOf(LIVE))
  const chat = app.top.getByRole('log')
  // Matches both names of the button, so that it is still found after the first tap has changed it
  // from playing to stopping.
  const voice = chat.getByRole('button', { name: /语音|停止/ })
  for (const name of [/停止播放/, /播放语音/]) {
    // A new message scrolls the chat to its end, and the list only has the lines in sight.
    await expect(async () => {
      const list = chat.locator('.message-list > div')
      // Scrolls up by half the visible height, and only while the line isn't in the list, so that
      // no line can be skipped between two attempts.
      if (!(await voice.count())) await list.evaluate((box) => box.scrollBy(0, -box.clientHeight / 2))
      await voice.click({ timeout: 1000 })
    }).toPass()
    await expect(voice).toHaveAccessibleName(name)
  }
})

test('a lesson that was covered before it started waits until the learner returns', async ({ app }) => {
  const { classesId, scheduleId } = queryOf(RECORDED)
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  const release = await app.hold(withId(globel.checkSchedule, classesId, scheduleId))
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  await expect(app.top.getByLabel('正在加载')).toBeVisible()
  await app.push('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  release()
  // Searches the whole page, because the player lies under another one and app.top would look in
  // the wrong place.
  const covered = app.page.locator('video')
  // Once data has loaded, the video could play. Being paused below is then a decision of the
  // player, and not just a slow start.
  await expect.poll(() => covered.evaluate((one: HTMLVideoElement) => one.readyState)).toBeGreaterThan(0)
  expect(await covered.evaluate((one: HTMLVideoElement) => one.paused)).toBe(true)
  await app.back()
  await isPlaying(app)
})

test('a paused lesson keeps its position while another video from its materials plays', async ({ app }) => {
  const openMaterial = async (name: string) => {
    await app.top.getByRole('button', { name: '资源' }).click()
    await app.text(name).click()
  }
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  await isPlaying(app)
  await control(app, '暂停')
  const stoppedAt = await place(app)

  await openMaterial('下一讲：课程预告')
  const videos = app.page.locator('video')
  // Two elements show that the lesson's video still exists under the new one. The jump and the
  // position that follow concern the video on top.
  await expect(videos).toHaveCount(2)
  await isPlaying(app)
  await openMaterial('05:30 重点')
  await expect.poll(() => place(app)).toBeGreaterThanOrEqual(330)

  await app.back()
  await expect(videos).toHaveCount(1)
  const isPaused = await video(app).evaluate((one: HTMLVideoElement) => one.paused)
  // Exact equality is right for a paused video, which doesn't move by a fraction. Any playing or
  // reloading in the background would change the number.
  expect([isPaused, await place(app)]).toEqual([true, stoppedAt])
})

test('a paused recording stays paused beside an exercise, until the learner taps it', async ({ app }) => {
  const staysAt = async (expected: number) => {
    // Waits in real time, since an unwanted start may come a moment after the page has opened.
    // With 0 digits, closeTo allows less than half a second, so 1.5 seconds of playing would be
    // noticed.
    await app.page.waitForTimeout(1500)
    const isPaused = await video(app).evaluate((one: HTMLVideoElement) => one.paused)
    expect([isPaused, await place(app)]).toEqual([true, expect.closeTo(expected, 0)])
  }
  const openExercise = async () => {
    await app.top.getByRole('button', { name: '资源' }).click()
    await app.text('护理程序 · 课后巩固').click()
    await expect(app.at($mRoutesConfig.EXAM).getByLabel('课程视频')).toBeVisible()
  }
  const goBack = async () => {
    await app.back()
    await expect(app.at(PLAYER)).toBeVisible()
  }
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  await isPlaying(app)
  await control(app, '暂停')
  const stoppedAt = await place(app)
  await openExercise()
  await staysAt(stoppedAt)
  await goBack()
  await staysAt(stoppedAt)

  await openExercise()
  await app.top.getByRole('button', { name: '播放' }).click()
  await expect.poll(() => place(app)).toBeGreaterThan(stoppedAt + 2)
  await app.top.getByRole('button', { name: '暂停' }).click()
  // The learner has moved on in the small window, so the lesson must take over this place, and not
  // return to where it had been paused before.
  const reached = await place(app)
  await goBack()
  await staysAt(reached)
})

/** The last of the segments that the broken connection holds back. */
const LAST_MISSING = 29

test('a lesson plays its buffer while the connection is broken, and loads the rest afterwards', async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE)
  const missing: string[] = []
  let isMended = false
  // Holds back the segments 25 to 29 and notes each request for them, including those that fail.
  // The list therefore shows how often the player has tried.
  await app.page.route(/piece-2[5-9]\.m4s/, (route) => {
    missing.push(route.request().url())
    return isMended ? route.continue() : route.abort('connectionreset')
  })
  await app.page.clock.install()
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  await isPlaying(app)
  const stream = await video(app).getAttribute('src')
  // Play slowly, so that the buffer lasts on a busy machine, too.
  await video(app).evaluate((one: HTMLVideoElement) => (one.playbackRate = 0.1))
  // Wait longer than any player retries by itself.
  await expect(async () => {
    await app.page.clock.runFor(10_000)
    // Five segments are held back, so more than ten requests mean that the player has asked for
    // some of them again and again.
    expect(missing.length).toBeGreaterThan(10)
  }).toPass()
  await isPlaying(app)
  isMended = true
  await expect(async () => {
    await app.page.clock.runFor(10_000)
    expect(missing.at(-1)).toContain(`piece-${LAST_MISSING}.`)
  }).toPass()
  // The same address shows that the player went on with its stream. Starting over would give the
  // video a new source, and interrupt a learner who still had a buffer.
  expect(await video(app).getAttribute('src')).toBe(stream)
})

test('a lesson that failed to load can be reloaded on the smallest phone', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE)
  await app.page.setViewportSize({ width: 360, height: 640 })
  await app.page.route(/\.m3u8/, (route) => route.abort('connectionreset'))
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  await app.top.getByRole('button', { name: '重新加载' }).click({ timeout: 60_000 })
  await app.page.unroute(/\.m3u8/)
  await isPlaying(app)
})

/**
 * Ties each lesson to the status that the backend gives it and to the name of its playlist: 2 and
 * replay for a recording, 1 and live for a lesson in progress.
 */
const states = { recorded: [RECORDED, 2, 'replay'], live: [LIVE, 1, 'live'] } as const

for (const [state, [name, activityStatus, kind]] of Object.entries(states)) {
  test(`a ${state} lesson plays after its video has moved to another address`, async ({ app }) => {
    const { classesId, scheduleId } = queryOf(name)
    const path = withId(globel.checkSchedule, classesId, scheduleId)
    app.expectedFaults.push(STATUS_LINE)
    await app.page.route(new RegExp(`${scheduleId}/.*m3u8`), (route) => route.fulfill({ status: 403 }))
    await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
    await app.goto('ACTIVITY_ALI', queryOf(name))
    const reload = app.top.getByRole('button', { name: '重新加载' })
    await expect(reload).toBeVisible({ timeout: 60_000 })
    // The new address has no schedule id in it, so the route that answers with 403 doesn't catch
    // it. The player has to ask for the address again on reloading; repeating the old one would
    // fail.
    const list = [{ type: '高清', url: `/cdn/data/video/moved/0/${kind}.m3u8` }]
    await app.answer({ path, data: { activityStatus, list } })
    await reload.click()
    await expect.poll(() => place(app), { timeout: 40_000 }).toBeGreaterThan(1)
  })
}

test('a live lesson without a stream, because its teacher is late, is about to begin', async ({ app }) => {
  const { classesId, scheduleId } = queryOf(LIVE)
  await app.answer({
    path: withId(globel.checkSchedule, classesId, scheduleId),
    data: { activityStatus: 1, list: [] },
  })
  await app.open(PLAYER, queryOf(LIVE))
  await expect(app.text('直播即将开始，请稍候')).toBeVisible()
  await expect(app.text('回放正在生成中')).toHaveCount(0)
})

test('a live lesson whose stream stands still shows that it is over', async ({ app }) => {
  const { classesId, scheduleId } = queryOf(LIVE)
  await app.page.clock.install()
  await app.open(PLAYER, queryOf(LIVE))
  await isPlaying(app)
  let last: string | undefined
  await app.page.route(/live\.m3u8/, async (route) => {
    // Keeps the first playlist and repeats it from then on. All requests succeed, but no new
    // segment is ever listed, so the player can't rely on an error to notice the end.
    last ??= await (await route.fetch()).text()
    await route.fulfill({ body: last })
  })
  await app.answer({
    path: withId(globel.checkSchedule, classesId, scheduleId),
    data: { activityStatus: 2, list: [] },
  })
  await expect(async () => {
    await app.page.clock.runFor(1000)
    await expect(app.text('回放正在生成中')).toBeVisible({ timeout: 500 })
  }).toPass({ timeout: 60_000 })
})

test("a lesson on the video vendor's page opens once its channel is ready", async ({ app }) => {
  await app.page.clock.install()
  // Without a channelId, the lesson isn't ready to be shown. The second answer below adds one, and
  // the page has to find it by itself within 31 seconds of its clock.
  await app.answer({ path: globel.checkActivity, data: { scheduleName: LIVE } })
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  await app.goto('ACTIVITY_PLV_APP', queryOf(LIVE))
  await expect(app.text('直播还没有准备好')).toBeVisible()
  await app.answer({ path: globel.checkActivity, data: { scheduleName: LIVE, channelId: '1' } })
  await app.page.clock.runFor(31_000)
  await expect(app.top.locator('iframe')).toBeVisible()
})

test("a phone that plays streams only by itself doesn't load the streaming library", async ({ app }) => {
  const scripts: string[] = []
  app.page.on('request', (request) => scripts.push(request.url()))
  // Runs before the app's own scripts, so they find a browser without MediaSource from the
  // beginning.
  await app.page.addInitScript(() => Reflect.deleteProperty(window, 'MediaSource'))
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  await isPlaying(app)
  // Looks for a file whose name begins with hls. The list holds the addresses of all requests, not
  // just of scripts.
  expect(scripts.filter((url) => /\/hls[^/]*$/.test(url))).toEqual([])
})

/** Runs in the page. In WebKit, a new source stops a video, even one that was told to play before it had a source. */
function stopAtNewSource() {
  const media = HTMLMediaElement.prototype
  // Takes the setter out and keeps the rest of the description, so that reading src still works as
  // before. The function is sent to the page as text and can't use anything from outside itself.
  const { set, ...source } = Object.getOwnPropertyDescriptor(media, 'src')!
  Object.defineProperty(media, 'src', {
    ...source,
    set(this: HTMLMediaElement, address: string) {
      // Pausing comes first, so a player that called play before it set the source has to call it
      // again afterwards.
      this.pause()
      set!.call(this, address)
    },
  })
}

test('a lesson starts and changes its quality in browsers where a new source stops the video', async ({
  app,
}) => {
  await app.page.addInitScript(stopAtNewSource)
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  await isPlaying(app)
  await control(app, '高清')
  await app.top.getByRole('button', { name: '流畅' }).click()
  await isPlaying(app)
})

test('a lesson whose audio and video are separate streams has sound', async ({ app }) => {
  await app.page.route('**/cdn/data/video/**', (route) =>
    route.fulfill({ path: join(import.meta.dirname, 'stream', basename(route.request().url())) }),
  )
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  await isPlaying(app)
  // A video without sound would play just as well, so the test reads how much audio the browser
  // has decoded. The property isn't part of the standard types, hence the cast.
  const heard = () =>
    video(app).evaluate((one) => (one as unknown as Record<string, number>).webkitAudioDecodedByteCount)
  await expect.poll(heard).toBeGreaterThan(0)
})

/** Runs in the page: most browsers refuse to play sound before the first touch. */
function refuseUntilTouched() {
  const { play } = HTMLMediaElement.prototype
  // Rejects in the way that browsers do, with a NotAllowedError, so that the player can tell the
  // refusal from a broken video.
  HTMLMediaElement.prototype.play = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  const allow = () => (HTMLMediaElement.prototype.play = play)
  // Listening in the capture phase restores play before the touched button reacts. The same touch
  // can therefore start the video, as in a real browser.
  addEventListener('pointerdown', allow, { capture: true, once: true })
}

test('a lesson that the browser refuses to play waits for a touch, and stops loading once it is closed', async ({
  app,
}) => {
  const asked: string[] = []
  app.page.on('request', (request) => asked.push(request.url()))
  await app.page.addInitScript(refuseUntilTouched)
  await app.page.clock.install()
  // A page with lessons would reload when one begins or ends, and this test's clock would interrupt that.
  await app.open('/pagesLearn/pages/answer/answer')
  await app.goto('ACTIVITY_ALI', queryOf(RECORDED))
  await app.top.getByRole('button', { name: '播放', exact: true }).first().click()
  await isPlaying(app)
  // Keeps hold of the element itself. Once the page has closed, a locator would find nothing, but
  // the detached video could still be playing.
  const element = await video(app).elementHandle()
  await app.back()
  await expect(app.at(PLAYER)).toHaveCount(0)
  expect(await element.evaluate((one) => (one as HTMLVideoElement).paused)).toBe(true)
  await app.settled()
  // Starts the list anew after the last requests of the closed page have settled. Whatever the
  // next minute adds for playlists or segments comes from a player that wasn't shut down.
  asked.length = 0
  await app.page.clock.runFor(60_000)
  await app.settled()
  expect(asked.filter((url) => /m3u8|m4s/.test(url))).toEqual([])
})
