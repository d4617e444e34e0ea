/*
 * Takes a learner through a job interview made of videos, a spoken answer and tests, up to the
 * report. `watchToEnd` shortens the videos and `speak` works the record button with real mouse
 * events, while `app` supplies failures and records requests. The other tests cover the moments in
 * between: pausing under another page, a failed start, and a job whose steps have disappeared.
 */
import { id } from '../../demo/school/ids'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'

const JOB = '/pagesJob/pages/recommend/jobDetail/jobDetail'
const REPORT = '/pagesJob/pages/recommend/savedResource/savedResource'
const stationId = id('jobzhixing', 1)

const button = (app: App, name: string) => app.top.getByRole('button', { name })

/** Jumps to the last moment of the video that has just started. */
async function watchToEnd(app: App) {
  const video = app.top.locator('video:visible')
  // Two calls in a row must not catch the same video twice. With a 20-second video, a position of
  // 3 passes (3 < 15), but the 19.8 left by the previous jump doesn't, so the second call waits
  // for the next video. A video of 5 seconds or less would never pass.
  await expect
    .poll(() => video.evaluate((one: HTMLVideoElement) => !one.paused && one.currentTime < one.duration - 5))
    .toBe(true)
  await video.evaluate((one: HTMLVideoElement) => (one.currentTime = one.duration - 0.2))
}

/** Holds the button for `duration` ms, and releases it `above` px higher. */
async function speak(app: App, duration: number, above = 0) {
  const record = button(app, '按住说话')
  // Waits until the sheet has stopped moving.
  await record.hover()
  const { x, y, width, height } = (await record.boundingBox())!
  const { mouse } = app.page
  await mouse.down()
  // `duration` counts from the moment the sheet reacts, not from the press.
  await expect(app.text('手指上滑 取消发送')).toBeVisible()
  await app.page.waitForTimeout(duration)
  if (above) await mouse.move(x + width / 2, y + height / 2 - above)
  await mouse.up()
}

/** Simulates a browser that plays nothing before a tap on the page. */
function refuseFirstPlay() {
  const { play } = HTMLMediaElement.prototype
  // Puts the original back before refusing, so just the first call fails. The function is sent to
  // the page as source text and can't use variables of this module.
  HTMLMediaElement.prototype.play = () => {
    HTMLMediaElement.prototype.play = play
    return Promise.reject(new DOMException('', 'NotAllowedError'))
  }
}

test("an interview leads through videos, voice answers and tests to its report, and can't be repeated", async ({
  app,
}) => {
  await app.page.context().grantPermissions(['microphone'])
  await app.startAs('learner2')
  await app.open(JOB, { id: stationId })
  await app.page.getByText('我知道了').click()
  await app.page.evaluate(refuseFirstPlay)
  await button(app, '在线面试').click()
  await button(app, '播放').click()
  await watchToEnd(app)
  await watchToEnd(app)

  // Neither press may upload anything: the first is long enough but released 60 px above the
  // button's centre, which cancels it, and the second is released at once.
  await speak(app, 1100, 60)
  await speak(app, 0)
  await app.told('说话时间太短')
  expect(await app.requests(globel.upload)).toEqual([])
  // A lost connection doesn't lose the answer.
  app.expectedFaults.push(/ERR_INTERNET_DISCONNECTED/, /wxUpload → no answer/)
  await app.page.context().setOffline(true)
  await speak(app, 2100)
  await expect(app.text('录音还在')).toBeVisible()
  await app.page.context().setOffline(false)
  await button(app, '重试').click()
  // The 2.1 seconds are shown as whole seconds. The retry sends the kept recording, with no new
  // one made.
  await expect(app.text('已录好2秒')).toBeVisible()
  await button(app, '提交').click()

  await expect(app.text('正常脉搏')).toBeVisible()
  const [{ body }] = await app.requests(globel.studentTestFlow)
  expect(body.studentTestFlowDetailVo).toMatchObject({ replyResourceUrl: expect.stringMatching(/\.mp3$/) })
  await app.top.getByText('60–100 次/分').click()
  const handIn = async () => {
    await button(app, '提交').click()
    await app.page.getByRole('button', { name: '确定' }).click()
  }
  await handIn()
  await expect(app.text('哪条消息最清楚')).toBeVisible()
  await handIn()
  await button(app, '完成').click()
  await expect(app.at(REPORT)).toContainText('专业知识得分：100')
  const steps = (await app.requests(globel.commitStuTest)).map(({ body }) => body.stuTestFlowDetailId)
  // Two tests were handed in, and each must name its own step; the same id twice would leave a set
  // of one.
  expect(new Set(steps).size).toBe(2)

  await app.back()
  await expect(app.at(JOB)).toBeVisible()
  await button(app, '在线面试').click()
  await expect(app.at(REPORT)).toBeVisible()
})

test('an interview pauses while another page is open', async ({ app }) => {
  await app.startAs('learner2')
  await app.open('/pages/pageHome/pageHome', { index: 'job' })
  await app.goto('INTERVIEWFLOW', { stationId })
  // Looks at the videos of the whole document, so one that keeps running in a covered page is
  // noticed too.
  const isPlaying = () =>
    app.page.evaluate(() => [...document.querySelectorAll('video')].some((one) => !one.paused))
  await expect.poll(isPlaying).toBe(true)
  await app.push(REPORT, { stationId })
  expect(await isPlaying()).toBe(false)
  await app.back()
  await expect.poll(isPlaying).toBe(true)

  // The next question starts a second after the end of this one.
  await watchToEnd(app)
  // The gap between two videos lasts about a second. Polling every 50 ms catches it early, so that
  // the other page opens before the next video is due.
  await expect.poll(isPlaying, { intervals: [50] }).toBe(false)
  await app.push(REPORT, { stationId })
  // Waits past the second after which the next question is due. It must not start under the open
  // page, but it must play after the return.
  await app.page.waitForTimeout(1500)
  expect(await isPlaying()).toBe(false)
  await app.back()
  await watchToEnd(app)
  await expect(button(app, '按住说话')).toBeVisible()
})

test('an interview that fails to load offers a retry; only a job without steps is left again', async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /checkIsFinish.* → 502/)
  await app.startAs('learner2')
  await app.open(JOB, { id: stationId })
  await app.page.getByText('我知道了').click()
  await app.answer({ path: globel.checkIsFinish, status: 502, times: 1 })
  await button(app, '在线面试').click()
  await button(app, '重新加载').click()
  await expect(app.top.locator('video').first()).toBeVisible()

  // The job's page shows the interview, but the school removes its steps before the learner opens it.
  await app.back()
  await button(app, '在线面试').waitFor()
  // Lets the job's page finish its own requests before the empty list of steps is put in place.
  await app.settled()
  await app.answer({ path: globel.getFlows, data: [] })
  await button(app, '在线面试').click()
  await app.told('该岗位未设置流程')
  await app.at(JOB).waitFor()
})
