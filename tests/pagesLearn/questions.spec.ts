/** Questions to the teachers, and interview questions. */
import type { Route } from '@playwright/test'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'
import { lessonNamed, playerQuery } from '../support/school'

const PLAYER = '/pagesLearn/pages/openClassList/openClass/activity_ali/activity_ali'
const HOME = '/pagesLearn/pages/answer/answer'

/**
 * `exact` affects names given as strings. A regular expression is matched as written, which allows
 * for labels such as those of the like button that go on after the word.
 */
const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name, exact: true })
const card = (app: App, text: string) => app.top.getByRole('article').filter({ hasText: text })
/** The school's website inside the app. */
const site = (app: App) => app.top.frameLocator('iframe')
/**
 * A time the given number of seconds after now, in the form that the demo school's clock is set
 * with.
 */
const later = (seconds: number) => new Date(Date.now() + seconds * 1000).toISOString()

/**
 * `&` and `#` have a meaning in addresses. If the text were put into one without encoding, it
 * would be cut off there, and the question couldn't be found again in full.
 */
const QUESTION = '肌内注射 & 皮下注射 #1：角度怎么记？'

test('a question is asked and answered, can be liked and collected, and is found again', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME)
  await button(app, '发起提问').click()
  // The website is another document inside the app. The learner's access token must appear neither
  // in the address nor in the history entry, where it would outlast the page.
  expect(await app.page.evaluate(() => location.href + JSON.stringify(history.state))).not.toContain(
    await app.page.evaluate(() => JSON.parse(localStorage.getItem('userInfo')!).access_token),
  )
  await site(app).getByLabel('你的问题').fill(QUESTION)
  await site(app).getByLabel('科目').selectOption('外科护理')
  await site(app).getByRole('button', { name: '提交问题' }).click()
  await expect(site(app).getByText('已提交')).toBeVisible()
  await app.text('关闭').click()

  await button(app, '我的提问').click()
  await expect(card(app, QUESTION)).toBeVisible()
  // Moves the demo school's clock 15 seconds ahead, so the teacher's reply is due without the test
  // waiting for it.
  await app.page.request.put(`${app.address}/demo/clock`, { data: { time: later(15) } })
  await app.top.getByRole('tab', { name: '已回复' }).click()
  await expect(card(app, QUESTION)).toContainText('小蓓助教')

  await card(app, QUESTION).getByText(QUESTION).click()
  await expect(app.text('教师回答')).toBeVisible()
  // The label goes on after the word, so the pattern fixes just its beginning.
  await button(app, /^点赞/).click()
  await button(app, /^收藏/).click()
  // The lists below are updated without a request: any request of this one would fail.
  await app.answer({ path: globel.getpageMe, status: 500 })
  // Should a list send a request all the same, the test fails at the counts below and not over the
  // logged error.
  app.expectedFaults.push(STATUS_LINE, /→ 500/)
  await button(app, '返回').click()
  // Opening the question counted as a view, and the list below has to show that too.
  await expect(card(app, QUESTION).getByLabel('1次浏览')).toBeVisible()
  for (const name of ['点赞', '收藏']) {
    const control = card(app, QUESTION).getByRole('button', { name })
    await expect(control).toHaveText('1')
    await expect(control).toHaveAttribute('aria-pressed', 'true')
  }
  // Ends the failing answers, because the next pages need their lists again.
  await app.answerNormally()
  await button(app, '返回').click()

  await button(app, '品类：全部').click()
  await button(app, '护士资格').click()
  await button(app, '外科护理').click()
  await expect(card(app, QUESTION)).toBeVisible()
  // A question of another subject has to go, or the filter would have done nothing.
  await expect(card(app, '心电图')).toBeHidden()
  await expect(button(app, '科目：外科护理')).toBeVisible()

  await button(app, '搜索问题').click()
  await app.top.getByPlaceholder('搜索问题').fill('皮下注射')
  await app.page.keyboard.press('Enter')
  await expect(card(app, QUESTION)).toBeVisible()
  // Leaves the results and returns to the earlier searches, where the term just used has to be
  // listed.
  await button(app, '取消').click()
  await expect(button(app, '皮下注射')).toBeVisible()
  // One search so far, so one entry was sent to the history.
  expect(await app.requests(globel.studentQuestionSearchHistory)).toHaveLength(1)

  // A search also starts without the search key, but not after it was cancelled.
  const field = app.top.getByPlaceholder('搜索问题')
  await field.fill('角度')
  // A tap elsewhere takes the focus from the field, and that starts the search.
  await app.top.getByRole('heading', { name: '历史搜索' }).click()
  await expect(card(app, QUESTION)).toBeVisible()
  await field.fill('皮试')
  // Tapping the cancel button takes the focus away as well, but here the typed text must be
  // dropped.
  await button(app, '取消').click()
  await expect(button(app, '角度')).toBeVisible()
  // Counts 皮下注射 and 角度. A third request would mean that the cancelled 皮试 had been searched for
  // after all.
  expect(await app.requests(globel.studentQuestionSearchHistory)).toHaveLength(2)
})

test("text typed after a search doesn't change the search for the next page", async ({ app }) => {
  // Ten records of a total of 30 tell the page that there is more to load, so scrolling down asks
  // for page 2.
  const records = Array.from({ length: 10 }, (_, at) => ({ id: `${at}`, comment: `第${at}个问题` }))
  await app.startAs('learner')
  await app.answer({ path: globel.getStudentQuestionList, data: { records, total: 30 } })
  await app.open('/pagesLearn/pages/answer/newest/index', { type: 'NEW' })
  const field = app.top.getByPlaceholder('请输入内容')
  await field.fill('注射')
  await app.page.keyboard.press('Enter')
  await expect(card(app, '第0个问题')).toBeVisible()
  // Typed but not sent: the field now differs from the search whose results are shown.
  await field.fill('注射器')
  // Reaching the end of the list makes it load the next page.
  await app.top.locator('.page-scroll').evaluate((box) => box.scrollTo(0, box.scrollHeight))
  const searched = async () => (await app.requests(globel.getStudentQuestionList)).map(({ query }) => query)
  // Page 2 has to belong to the same search as page 1. With the field's current text it would ask
  // for 注射器 and mix two results in one list. Polled, as the request follows the scrolling with a
  // delay.
  await expect.poll(searched).toContainEqual(expect.objectContaining({ current: '2', comment: '注射' }))
})

/**
 * Returns once the video is really running. At time 0 there might be no picture yet that a
 * question could contain.
 */
async function watchLesson(app: App) {
  await app.startAs('learner')
  await app.open(PLAYER, playerQuery(lessonNamed('护理程序：从评估到评价')))
  const video = app.top.getByLabel('课程视频')
  await expect.poll(() => video.evaluate((one: HTMLVideoElement) => one.currentTime)).toBeGreaterThan(0)
}

test('a question can be asked without a picture if the video gives none', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /503/)
  await watchLesson(app)
  // With the upload failing, no picture can be attached. The app has to say so and still offer to
  // ask the question.
  await app.answer({ path: globel.upload, status: 503 })
  await button(app, '我要提问').click()
  await expect(app.page.getByText('没有截取到视频画面')).toBeVisible()
  await app.page.getByRole('button', { name: '发起提问' }).click()
  await expect(site(app).getByText('护理程序：从评估到评价')).toBeVisible()
})

test('a question about a moment of a lesson contains a picture of it', async ({ app }) => {
  await watchLesson(app)
  await button(app, '我要提问').click()
  await app.page.getByRole('button', { name: '发起提问' }).click()
  await expect(site(app).getByText('护理程序：从评估到评价')).toBeVisible()
  // The subject comes from the lesson; the learner hasn't chosen one.
  await expect(site(app).getByLabel('科目').locator('option:checked')).toHaveText('基础护理')
  await site(app).getByLabel('你的问题').fill('这一页的第二步是什么意思？')
  await site(app).getByRole('button', { name: '提交问题' }).click()
  await expect(site(app).getByText('已提交')).toBeVisible()
  await app.goto('ANSWEMYPAGE')
  // The button alone would also be there for a broken picture, so the test looks for the mark of
  // one that has loaded.
  await expect(
    card(app, '这一页的第二步').getByRole('button', { name: '查看图片1' }).locator('.loaded'),
  ).toBeVisible()
})

test('a failed like is undone, and taps in the meantime are ignored', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME)
  const like = app.top.getByRole('button', { name: '点赞' }).first()
  const collect = app.top.getByRole('button', { name: /^收藏/ }).first()
  // Remembers the count before the tap, which has to be restored exactly when the like fails.
  const before = await like.textContent()
  const paths = [globel.studentQuestionZan, globel.studentQuestionCollect]
  // A code of 0 is a refusal by the school inside an otherwise normal answer. It applies once for
  // each path, so a later attempt succeeds.
  for (const path of paths) await app.answer({ path, code: 0, msg: '稍后再试', times: 1 })
  // Holding both answers gives the test time to look at the buttons, and to tap again, while the
  // requests are under way.
  const held = await Promise.all(paths.map((path) => app.hold(path)))
  app.expectedFaults.push(/code 0/)
  await like.click()
  // The button changes at once, before the school has answered.
  await expect(like).toHaveAttribute('aria-pressed', 'true')
  await collect.click()
  // The second tap comes while the first is unanswered. If it counted, it would send another
  // request or take the first one back.
  await collect.click()
  for (const release of held) release()
  await expect(like).toHaveAttribute('aria-pressed', 'false')
  await expect(like).toHaveText(before!)
  await expect(collect).toHaveAttribute('aria-pressed', 'false')
  // One request for two taps.
  expect(await app.requests(globel.studentQuestionCollect)).toHaveLength(1)
  // Once the failure has been dealt with, the button must respond again.
  await collect.click()
  await expect(collect).toHaveAttribute('aria-pressed', 'true')
})

test('a question that is collected while its list reloads stays collected', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME)
  const collect = app.top.getByRole('button', { name: /^收藏/ }).first()
  await expect(collect).toHaveAttribute('aria-pressed', 'false')
  await button(app, '搜索问题').click()
  // Set after the first load, so that it is the reload caused by going back that waits.
  const release = await app.hold(globel.getStudentQuestionList)
  await app.back()
  // The first request came from opening the page and the second from returning to it. Tapping
  // before the second is out wouldn't test the overlap.
  await expect.poll(async () => (await app.requests(globel.getStudentQuestionList)).length).toBe(2)
  // Awaited before the list is released, so the order is certain: the collecting is confirmed
  // first, and the list arrives afterwards.
  const collected = app.nextAnswer(globel.studentQuestionCollect)
  await collect.click()
  await collected
  release()
  // Gives the late list time to be shown, as it could still replace the button's state.
  await app.settled()
  await expect(collect).toHaveAttribute('aria-pressed', 'true')
})

test('only one voice message plays at a time, even out of sight, and none on a covered page', async ({
  app,
}) => {
  await app.startAs('learner')
  // Moves the row so far down that it is removed when the learner scrolls on.
  const before = async (route: Route) => {
    // Gets the real answer and changes only its records, so the voice message itself stays as the
    // school sent it.
    const response = await route.fetch()
    const body = await response.json()
    // Fifteen rows in front put the voice message in sixteenth place or lower.
    const others = Array.from({ length: 15 }, (_, id) => ({ id: `other ${id}`, comment: '今天也练了一遍。' }))
    body.data.records.unshift(...others)
    await route.fulfill({ response, json: body })
  }
  // Applies to the first page of the first list only. The `&` keeps `current=1` from also matching
  // 10 or 11.
  await app.page.route(/studentQuestion\?.*current=1&/, before, { times: 1 })
  await app.open(HOME)
  const playing = app.top.getByRole('button', { name: '停止播放' })
  // The button's name changes while it plays, so the pattern covers both states and the locator
  // keeps finding it.
  const voice = card(app, '吸痰').getByRole('button', { name: /语音|停止/ })
  await app.readTo(voice)
  await voice.click()
  await expect(playing).toHaveCount(1)
  const place = await app.scrollTop()
  await app.scrollTo(0)
  // The row is gone from the document, not merely out of view, so the playing sound can't depend
  // on it.
  await expect(card(app, '吸痰')).toHaveCount(0)
  await app.scrollTo(place)
  // The row is created anew and has to learn that its message is still playing.
  await expect(playing).toHaveCount(1)

  await app.goto('ANSWERSEARCH')
  await app.top.getByPlaceholder('搜索问题').fill('录')
  await app.page.keyboard.press('Enter')
  // The same message, found on the page that now covers the first. It is offered for playing, so
  // the sound from the page below has stopped.
  await expect(voice).toHaveAccessibleName(/播放语音/)
  await voice.click()
  await expect(playing).toHaveCount(1)
  await card(app, '铺床').getByRole('button', { name: '播放视频' }).click()
  // Starting a video stops the voice message.
  await expect(playing).toHaveCount(0)
  await voice.click()
  await expect(playing).toHaveCount(1)
  const video = app.top.locator('video')
  // The other way round, the voice message pauses the video, which stays on the page.
  await expect.poll(() => video.evaluate((player: HTMLVideoElement) => player.paused)).toBe(true)
})

test('a voice message or a video that fails to load says so, and can be played later', async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pagesLearn/pages/answer/search/index')
  await app.top.getByPlaceholder('搜索问题').fill('录')
  await app.page.keyboard.press('Enter')
  const voice = card(app, '吸痰').getByRole('button', { name: /语音|停止/ })
  // Drops the connection for sound files, so the request fails without any status.
  await app.answer({ path: '/cdn/data/audio/', drop: true })
  app.expectedFaults.push(/ERR_/)
  await voice.click()
  await app.told('音频加载失败')
  // Back to the state in which a tap plays it, rather than stuck as playing.
  await expect(voice).toHaveAccessibleName(/播放语音/)
  await app.answerNormally()
  await voice.click()
  await expect(voice).toHaveAccessibleName('停止播放')

  await app.answer({ path: '/cdn/data/video/', drop: true })
  await card(app, '铺床').getByRole('button', { name: '播放视频' }).click()
  const again = card(app, '铺床').getByRole('button', { name: '视频没有加载出来，点击重试' })
  // Allows the player up to a minute to give up on the video.
  await expect(again).toBeVisible({ timeout: 60_000 })
  await app.answerNormally()
  await again.click()
  const video = app.top.locator('video')
  // Above 2, the browser has data beyond the current moment, so the video can really play after
  // the retry.
  await expect.poll(() => video.evaluate((player: HTMLVideoElement) => player.readyState)).toBeGreaterThan(2)
})

test('a picture tapped while offline opens once online', async ({ app }) => {
  app.expectedFaults.push(/ERR_INTERNET_DISCONNECTED/, /preload/)
  await app.startAs('learner')
  await app.open(HOME)
  const picture = app.top.getByRole('button', { name: /查看图片/ }).first()
  await picture.scrollIntoViewIfNeeded()
  // What the page loads by itself has to be there before the network goes, so that the failure
  // below belongs to the tap.
  await app.settled()
  await app.page.context().setOffline(true)
  // Registered before the tap. The request that fails is for a part of the app needed to show the
  // picture.
  const missed = app.page.waitForEvent('requestfailed', (request) => /assets/.test(request.url()))
  await picture.click()
  await missed
  await app.page.context().setOffline(false)
  // There is no second tap: the first one has to take effect once the network is back.
  await expect(app.page.locator('.van-image-preview')).toBeVisible()
})

test('a tap on a link in an answer opens only the link', async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pagesLearn/pages/answer/search/index')
  await app.top.getByPlaceholder('搜索问题').fill('血糖仪')
  await app.page.keyboard.press('Enter')
  // Answers for the linked website, so the test needs no outside network.
  await app.page.route('https://example.com/**', (route) => route.fulfill({ body: '说明书' }))
  await app.top.getByRole('link', { name: '厂家的网页' }).click()
  await expect(app.at('/pagesBase/pages/web-view/web-view')).toBeVisible()
  // The search page and the page with the link. A third would mean that the tap had also reached
  // the card and opened the question.
  expect(await app.openPages()).toHaveLength(2)
})

test('a shared question opens for everybody who has its link', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME)
  await button(app, '搜索问题').click()
  await app.top.getByPlaceholder('搜索问题').fill('血糖仪')
  await app.page.keyboard.press('Enter')
  await app.text('血糖仪上显示').click()
  await app.at('/pagesLearn/pages/answer/detail/index').waitFor()
  await app.top.locator('.cu-bar').getByRole('button', { name: '分享' }).click()
  await app.page.getByRole('button', { name: '分享到微信' }).click()
  // The question is still shown on the page underneath, so the last match is the one in the shared
  // message.
  await expect(app.page.getByText('血糖仪上显示 “K & Na #2” 是什么意思？说明书里没有。').last()).toBeVisible()
  await app.page.getByRole('button', { name: '在应用中打开链接' }).click()
  await expect(app.at('/pagesLearn/pages/answer/detail/index').getByText('那是第 2 组质控结果')).toBeVisible()
})

test('an answer can be shared as a poster repeatedly, and its QR code leads to the school', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open('/pagesLearn/pages/answer/search/index')
  await app.top.getByPlaceholder('搜索问题').fill('血糖仪')
  await app.page.keyboard.press('Enter')
  await button(app, '分享').click()
  // Waiting starts before the tap that requests the code.
  const made = app.page.waitForResponse(/getWechatMiniQrcodeUrl/)
  await app.page.getByRole('button', { name: '分享到微信' }).click()
  const { data } = await (await made).json()
  const poster = app.page.getByRole('dialog', { name: '海报' })
  // The second round shows that the poster is still usable after it has been sent once.
  for (let times = 0; times < 2; times++) {
    await poster.getByRole('button', { name: '分享给好友' }).click()
    await app.page.getByRole('button', { name: '发送', exact: true }).click()
    await app.told('分享成功')
  }
  // The body of the first request names the learner who recommends the school, for comparison at
  // the end.
  const [{ body }] = await app.requests(globel.getWechatMiniQrcodeUrl)

  // From now on, the page's own share button shares this question, too.
  await poster.getByRole('button', { name: '取消' }).click()
  await app.top.locator('.cu-bar').getByRole('button', { name: '分享' }).click()
  // The poster's own buttons could carry similar names, so the search is limited to the sheet.
  await app.page.locator('.van-action-sheet').getByRole('button', { name: '分享到微信' }).click()
  await expect(app.page.getByText('血糖仪').last()).toBeVisible()
  await app.page.getByRole('button', { name: '在应用中打开链接' }).click()
  await expect(app.at('/pagesLearn/pages/answer/detail/index').getByText('血糖仪').first()).toBeVisible()

  // Opens the share page with the id from the code, as scanning it would.
  await app.open('/pages/share/share', { scene: data.shareId })
  await app.at('/pages/pageHome/pageHome').waitFor()
  // The home page has to receive the id of the learner who shared the poster, or the
  // recommendation would be lost on the way.
  expect(await app.openOptions()).toMatchObject({ shareStuId: body.recommendId })
})

test('an interview question can be answered, and its review read later', async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pagesLearn/pages/interview/interviewIndex')
  await app.top.getByRole('button', { name: '护士资格全程班' }).click()
  const question = card(app, '夜班只有你一人')
  await question.getByRole('button', { name: '立即作答' }).click()
  await site(app).getByLabel('你的回答').fill('先看病情更急的那一位。')
  await site(app).getByRole('button', { name: '提交回答' }).click()
  await expect(site(app).getByText('已提交')).toBeVisible()
  await app.text('关闭').click()
  // Comparing with an array checks the number and order of the buttons too: the answer can be
  // changed while it waits for its review.
  await expect(question.getByRole('button')).toHaveText(['修改信息', '我的回答'])

  // Moves the school's clock ahead so that the review is due.
  await app.page.request.put(`${app.address}/demo/clock`, { data: { time: later(15) } })
  await app.top.getByRole('tab', { name: '已点评' }).click()
  // After the review, the learner can answer again instead of changing the answer that was
  // reviewed.
  await expect(question.getByRole('button')).toHaveText(['再次作答', '我的回答'])
  await question.getByRole('button', { name: '我的回答' }).click()
  await expect(site(app).getByText('先说结论，再说理由，这个顺序很好')).toBeVisible()
})
