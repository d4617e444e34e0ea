/*
 * Takes learners through the competency test that belongs to a job application, and checks that
 * answers are kept and handed in once. Some tests begin at the job or in its chat, where the basic
 * information comes first; others open the questions directly. Interruptions such as a reload, a
 * closed app, a lost connection or a sleeping phone come between answering and handing in. The
 * recorded requests to commitStuTest then show how often the answers were really sent, which the
 * screen alone can't tell.
 */
import { id } from '../../demo/school/ids'
import { expect, globel, STATUS_LINE, test, withId, type App } from '../support/app'

const stationId = id('jobzhixing', 1)
const testId = id('competencyTest', 1)

const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name })
/**
 * Searches the whole page and not just the top one, as the question to confirm is asked in a
 * dialog.
 */
const confirm = (app: App) => app.page.getByRole('button', { name: '确定' })
const option = (app: App, name: string | RegExp) => app.top.getByText(name)

test('a test before an application leads to a report, and the application continues', async ({ app }) => {
  await app.startAs('learner2')
  await app.open('/pagesJob/pages/recommend/jobDetail/jobDetail', { id: stationId })
  await app.page.getByText('我知道了').click()
  await button(app, '帮我推荐').click()
  await app.text('去测评').click()
  await app.top.getByPlaceholder('请填写你的真实姓名').fill('沈泽川')
  await button(app, '保存进入测评').click()
  await app.page.getByRole('button', { name: '开始测评' }).click()

  await option(app, '60–100 次/分').click()
  await button(app, '下一题').click()
  await option(app, '核对姓名和床号').click()
  await option(app, '洗手、戴口罩').click()
  await option(app, '先揭开伤口看看').click()
  // In a question with several answers a second tap takes the choice back, so this wrong answer
  // doesn't count.
  await option(app, '先揭开伤口看看').click()
  await option(app, '检查敷料包的有效期').click()
  await button(app, '下一题').click()
  await option(app, '大家都在等').click()
  // Here only one answer is possible, so this tap replaces the one before. Three of five questions
  // are answered now, which leaves the two that the dialog names.
  await option(app, /^C\. 请不要/).click()

  // An accidental tap hands in nothing, and the answer sheet shows what is missing.
  await button(app, '提交').click()
  await expect(app.page.getByText('还有2题没有作答')).toBeVisible()
  await app.page.getByRole('button', { name: '取消' }).click()
  expect(await app.requests(globel.commitStuTest)).toEqual([])
  await app.top.locator('.swipe-pages > .active').getByRole('button', { name: '查看答题卡' }).click()
  await expect(app.page.getByRole('button', { name: '第3题，已作答' })).toBeVisible()
  await app.page.getByRole('button', { name: '第4题', exact: true }).click()
  await expect(app.top.locator('.below-header')).toContainText('4/5')

  await button(app, '提交').click()
  // The double tap tries to hand in the test twice. The check after the report expects a single
  // request.
  await confirm(app).dblclick()
  await expect(app.text('已完成测评')).toBeVisible()
  await button(app, '去查看').click()
  const skill = (name: string) => app.top.locator('.collapse-item').filter({ hasText: name }).first()
  await expect(skill('专业知识')).toContainText('得分：100')
  await expect(skill('操作技能')).toContainText('得分：100')
  await expect(skill('沟通表达')).toContainText('得分：30')
  await expect(skill('应急处置')).toContainText('得分：0')
  expect(await app.requests(globel.commitStuTest)).toHaveLength(1)

  // The chat from before the test is still the only one, and the job is below it.
  await app.back()
  await expect(app.text('已完成测评')).toBeVisible()
  await app.back()
  await expect(button(app, '已推荐')).toBeVisible()
  await app.goto('APPLIED')
  await expect(button(app, '内推中')).toBeVisible()
})

test('a test continues after a restart, and is handed in once if its time runs out while the phone sleeps', async ({
  app,
}) => {
  // The long sleep interrupts pending requests.
  app.expectedFaults.push(/no answer/)
  // The app's timers only follow the replaced clock if it is there before the app starts.
  await app.page.clock.install()
  await app.startAs('learner2')
  await app.open('/pagesJob/pages/recommend/question/question', { testId, stationId, isList: '1' })
  await option(app, '60–100 次/分').click()
  await app.page.clock.runFor(270_000)
  // Four and a half minutes, plus the time that the machine itself has taken.
  await expect(app.top.getByRole('timer')).toHaveText(/00:10:[0-3]\d/)
  // The remaining time must continue after the reload: about 10:30 is left after 270 seconds, and
  // the pattern accepts 10:00 to 10:39.
  await app.page.reload()
  await expect(app.top.getByRole('timer')).toHaveText(/00:10:[0-3]\d/)
  await expect(app.top.getByRole('radio', { name: '60–100 次/分' })).toBeChecked()
  // Jumps over the 20 minutes at once, as when a phone wakes up. That is more than the time left,
  // so the test must be handed in without a tap.
  await app.page.clock.fastForward('20:00')
  await expect.poll(async () => (await app.requests(globel.commitStuTest)).length).toBe(1)
  const [{ body }] = await app.requests(globel.commitStuTest)
  expect(body).toMatchObject({ answerTime: '00:00:01' })
})

test('the first test, which follows the basic information, continues after the phone has closed the app', async ({
  app,
}) => {
  const guidance = '/pagesJob/pages/recommend/guidance/guidance'
  await app.startAs('learner2')
  await app.open(guidance, { stationId })
  await app.text('去测评').click()
  await app.top.getByPlaceholder('请填写你的真实姓名').fill('沈泽川')
  await button(app, '保存进入测评').click()
  await app.page.getByRole('button', { name: '开始测评' }).click()
  await option(app, '60–100 次/分').click()
  await expect(app.top.getByRole('radio', { name: '60–100 次/分' })).toBeChecked()

  const later = await app.otherWindow()
  // Nothing of the first page remains in memory, so the new window can only know the answer from
  // what was stored.
  await app.page.goto('about:blank')
  await later.open(guidance, { stationId })
  await later.text('去测评').click()
  // The form for the name doesn't appear this time: the chat leads straight to the start of the
  // test.
  await later.page.getByRole('button', { name: '开始测评' }).click()
  await expect(later.top.getByRole('radio', { name: '60–100 次/分' })).toBeChecked()
})

test('a test finished while offline keeps its answers until another day', async ({ app }) => {
  // Hides the imported test function within this body, where only the page's options are needed.
  const test = { testId, stationId, isList: '1' }
  app.expectedFaults.push(/no answer/, /ERR_INTERNET_DISCONNECTED/)
  await app.page.clock.install()
  await app.startAs('learner2')
  await app.open('/pagesJob/pages/recommend/question/question', test)
  await option(app, '60–100 次/分').click()
  await button(app, '提交').click()
  await confirm(app).waitFor()
  // The connection breaks only once the dialog is open, so the failure hits the handing in and
  // nothing before it.
  await app.page.context().setOffline(true)
  await confirm(app).click()
  await app.told('尚未提交')
  await app.page.goto('about:blank')
  await app.page.context().setOffline(false)
  // A whole day passes while the app is closed. The time for the test is long over, and the answer
  // must be there all the same.
  await app.page.clock.fastForward('24:00:00')
  await app.open('/pagesJob/pages/recommend/question/question', test)
  await expect(app.top.getByRole('radio', { name: '60–100 次/分' })).toBeChecked()
})

test('a learner who leaves while a test is being handed in finds it done', async ({ app }) => {
  await app.startAs('learner2')
  // With the basic information reported as present, the chat leads directly to the test.
  await app.answer({ path: globel.isBaseInfo, data: true })
  await app.open('/pagesJob/pages/recommend/guidance/guidance', { stationId })
  await app.text('去测评').click()
  await app.page.getByRole('button', { name: '开始测评' }).click()
  await option(app, '60–100 次/分').click()
  // Keeps the test on its way while the learner leaves. The request must have gone out before the
  // step back, or leaving could prevent it.
  const release = await app.hold(globel.commitStuTest)
  await button(app, '提交').click()
  await confirm(app).click()
  await expect.poll(async () => (await app.requests(globel.commitStuTest)).length).toBe(1)

  // First, the page still shows the state before the test has arrived.
  const timesAsked = async () => (await app.requests(globel.getStudentTest)).length
  // From here on, only what the chat asks after the return is counted: once on arrival, and again
  // after the test has come in.
  await app.forgetRequests()
  await app.back()
  await expect.poll(timesAsked).toBe(1)
  release()
  await expect.poll(timesAsked).toBe(2)
  await expect(app.text('已完成测评')).toBeVisible()
})

test("a finished test isn't handed in twice, whatever code the school has for it", async ({ app }) => {
  await app.startAs('learner2')
  await app.open('/pagesJob/pages/recommend/question/question', { testId, stationId, isHideTip: 'true' })
  await option(app, '60–100 次/分').click()
  // The answers arrive but the response doesn't. Asked about the test, the school then reports
  // state 2, and the app has to take that as finished and not send again.
  await app.loseAnswer(globel.commitStuTest, () =>
    app.answer({ path: globel.getStudentTest, data: { testId, state: '2' } }),
  )
  await button(app, '提交').click()
  await confirm(app).click()
  await expect(app.text('已完成测评')).toBeVisible()
  expect(await app.requests(globel.commitStuTest)).toHaveLength(1)
})

test("a test without questions can't be handed in; the button reloads the questions instead", async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /getObsTest.* → 500/)
  await app.startAs('learner2')
  // Only the first request for the questions fails, so the next one gets the real ones.
  await app.answer({ path: withId(globel.getObsTest, testId), status: 500, times: 1 })
  await app.open('/pagesJob/pages/recommend/question/question', { testId, stationId, isHideTip: 'true' })
  await expect(app.top.getByRole('button', { name: /重试|重新/ })).toBeVisible()
  // With no questions loaded, this button fetches them. No dialog follows, and nothing is handed
  // in.
  await button(app, '提交').click()
  await expect(option(app, '60–100 次/分')).toBeVisible()
  expect(await app.requests(globel.commitStuTest)).toEqual([])
})
