/** Messages reach the learner on every page and every connection. */
import { groupIdOf } from '../../demo/school/chats'
import { id } from '../../demo/school/ids'
import { teacherId } from '../../demo/school/people'
import { globel } from '../../src/kernel_module/api/globel'
import { type App, expect, STATUS_LINE, test } from '../support/app'
import { said, startAsTeacher } from '../support/chats'

const HOME = '/pages/pageHome/pageHome'
const teacher = teacherId('zhixing', 0)

const badge = (app: App) => app.top.getByRole('button', { name: '专属学服' }).locator('.van-badge')
/**
 * Asks the demo server, not the page, who is connected to messaging. The answer is a list of user
 * ids, so tests can compare it with the accounts they expect.
 */
const connections = async (app: App): Promise<string[]> =>
  (await (await app.page.request.get(`${app.address}/demo/connections`)).json()).messaging

test('the learner sees how many messages the head teacher has sent, even after the connection broke', async ({
  app,
}) => {
  app.expectedFaults.push(/WebSocket connection/)
  await app.startAs('learner')
  await app.open(HOME, { index: 'learn' })
  const learner = await app.page.evaluate(() => JSON.parse(localStorage.getItem('userInfo')!).id as string)
  const write = (content: string) =>
    app.page.request.post(`${app.address}/demo/messages`, { data: { from: teacher, to: learner, content } })
  await app.top.getByRole('button', { name: '护士资格全程班' }).first().click()
  // The count to start from. One message makes it 3, and the one missed during the break makes it
  // 4; a lost message would leave it at 3, and one counted twice would make it 5.
  await expect(badge(app)).toHaveText('2')
  await write('今天的练习做了吗？')
  await expect(badge(app)).toHaveText('3')

  // Breaks the connection and returns the function that restores it. What is written in between
  // can reach the badge only by catching up.
  const reconnect = await app.breakSockets()
  await write('断线的时候也在')
  await reconnect()
  await expect(badge(app)).toHaveText('4')
  expect(await connections(app)).toEqual([learner])
})

test('messages sent while two phones are disconnected appear once on each', async ({ app }) => {
  app.expectedFaults.push(/WebSocket connection/)
  const other = await app.friend()
  const plan = id('planzhixing', 1)
  const phones = [
    [app, 'learner', '我这边断了一下'],
    [other, 'learner2', '我这边也是'],
  ] as const
  // `as const` above keeps each entry a tuple, so `phone` and `account` have their own types here
  // instead of a union of both.
  for (const [phone, account] of phones) {
    await phone.startAs(account)
    await phone.open('/pagesLearn/pages/chat/chat', { groupID: groupIdOf(plan), chatType: 'GROUP' })
  }
  // Both phones must be connected before the break, or one of them would have no connection to
  // lose.
  await expect.poll(async () => (await connections(app)).length).toBe(2)

  const reconnect = await app.breakSockets()
  for (const [phone, , text] of phones) {
    await phone.top.getByRole('textbox', { name: '消息' }).fill(text)
    await phone.top.getByRole('button', { name: '发送' }).click()
    await expect(phone.text('已发送')).toBeVisible()
  }
  // One request for each phone's text. A third would mean that a text was sent twice.
  expect(await app.requests(globel.stuGroupSend)).toHaveLength(2)
  await reconnect()
  for (const [phone] of phones) {
    // This mark disappears when messaging delivers the phone's own message. Before, there can't be a second copy.
    await expect(phone.text('已发送')).toBeHidden()
    // Both phones are checked for both texts, four checks in all. A count of 1 fails for a missing
    // text as well as for a doubled one.
    for (const [, , text] of phones) await expect(phone.top.getByText(text, { exact: true })).toHaveCount(1)
  }
})

test('a chat that another phone has taken over can be taken back without missing a message', async ({
  app,
}) => {
  const group = { groupID: groupIdOf(id('planzhixing', 1)), chatType: 'GROUP' }
  const tablet = await app.friend()
  // The order matters: the tablet opens the chat second, with the same account, and so takes it
  // over from `app`. Waiting for the text box ensures that the first chat is open by then.
  for (const phone of [app, tablet]) {
    await phone.startAs('learner')
    await phone.open('/pagesLearn/pages/chat/chat', group)
    await phone.top.getByRole('textbox', { name: '消息' }).waitFor()
  }
  const closed = app.top.getByRole('button', { name: '聊天已在另一台设备上打开' })
  await closed.waitFor()
  const message = { from: teacher, to: group.groupID, content: '今晚改到八点' }
  await app.page.request.post(`${app.address}/demo/messages`, { data: message })
  // Once the tablet shows the message, it has been delivered while `app` was shut out. Taking the
  // chat back must therefore fetch it.
  await expect(tablet.text('今晚改到八点')).toBeVisible()
  await closed.click()
  await expect(app.top.getByText('今晚改到八点')).toHaveCount(1)
})

/** Until all messages have their size, the list returns to its end. */
const scrollUp = (app: App) =>
  expect(async () => {
    // `toPass` repeats both steps after a failure, so a list that jumps back is scrolled up by
    // another 600 pixels. Callers must have sent '我先看看前面的' first, since its leaving the view is
    // the sign of success.
    await app.top.locator('.message-list > div').evaluate((list) => list.scrollBy(0, -600))
    await expect(said(app, '我先看看前面的')).not.toBeInViewport({ timeout: 1000 })
  }).toPass()

test('a learner who reads older messages stays there when the chat loads again', async ({ app }) => {
  const group = { groupID: groupIdOf(id('planzhixing', 1)), chatType: 'GROUP' }
  await app.startAs('learner')
  await app.open('/pagesLearn/pages/chat/chat', group)
  await app.top.getByRole('textbox', { name: '消息' }).fill('我先看看前面的')
  await app.top.getByRole('button', { name: '发送' }).click()
  await expect(said(app, '我先看看前面的')).toBeInViewport()

  const tablet = await app.friend()
  await tablet.startAs('learner')
  await tablet.open('/pagesLearn/pages/chat/chat', group)
  const closed = app.top.getByRole('button', { name: '聊天已在另一台设备上打开' })
  await closed.waitFor()
  await scrollUp(app)
  // Starts listening before the tap and is awaited after it. Listening later could miss a quick
  // answer, and awaiting here would wait for a request nobody has made yet.
  const loaded = app.nextAnswer(globel.groupMessageList)
  await closed.click()
  await loaded
  // The check below passes at once while the text is out of view, so the page must first have had
  // time to jump to the end.
  await app.settled()
  await expect(said(app, '我先看看前面的')).not.toBeInViewport()
})

test('a learner who reads older messages stays there when messaging delivers one that has already loaded', async ({
  app,
}) => {
  app.expectedFaults.push(/WebSocket connection/)
  await app.startAs('learner')
  const group = { groupID: groupIdOf(id('planzhixing', 1)), chatType: 'GROUP' }
  await app.open('/pagesLearn/pages/chat/chat', group)
  await app.settled()
  // After a connection loss, messaging delivers only missed messages of chats in which it had delivered one before.
  const message = { from: teacher, to: group.groupID, content: '今晚改到八点' }
  await app.page.request.post(`${app.address}/demo/messages`, { data: message })
  await said(app, '今晚改到八点').waitFor()
  // With the connection down, the learner's text is sent but not delivered by messaging. That
  // delivery is left for the reconnect, when the text is already in the list.
  const reconnect = await app.breakSockets()
  await app.top.getByRole('textbox', { name: '消息' }).fill('我先看看前面的')
  await app.top.getByRole('button', { name: '发送' }).click()
  await expect(app.text('已发送')).toBeVisible()
  // Loads the messages anew.
  await app.text('只看老师').click()
  // Proves that the filter took effect, so the text seen after the second tap comes from a new
  // load and not from the list as it was.
  await expect(said(app, '我先看看前面的')).toHaveCount(0)
  await app.text('只看老师').click()
  await expect(said(app, '我先看看前面的')).toBeInViewport()
  await scrollUp(app)
  // The loads caused by the filter are over, as the text was back in view, so this catches the one
  // that follows the reconnect.
  const loaded = app.nextAnswer(globel.groupMessageList)
  await reconnect()
  await loaded
  await app.settled()
  await expect(said(app, '我先看看前面的')).not.toBeInViewport()
})

test('a first text reaches the teacher although messaging is down', async ({ app }) => {
  app.expectedFaults.push(/WebSocket connection/)
  await app.startAs('learner')
  await app.open('/pagesLearn/pages/chat/chat', { groupID: teacher, chatType: 'C2C' })
  await app.top.getByRole('textbox', { name: '消息' }).fill('老师，我想请假')
  const reconnect = await app.breakSockets()
  // Waiting starts before the tap so that the request can't slip by. It shows that the text leaves
  // by an ordinary request, without the broken connection.
  const sent = app.page.waitForRequest(`**${globel.stuC2CSend}`, { timeout: 10_000 })
  await app.top.getByRole('button', { name: '发送' }).click()
  await sent
  await expect(app.text('已发送')).toBeVisible()
  await reconnect()
  // The mark goes when messaging delivers the text, which is the moment a second copy could
  // appear. Only then does the count below mean something.
  await expect(app.text('已发送')).toBeHidden()
  await expect(app.top.getByText('老师，我想请假')).toHaveCount(1)
})

test('a teacher can load the students after messaging was unavailable at the start', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /503/)
  await startAsTeacher(app)
  // Must be set before the page opens, because messaging asks for this during the start.
  await app.answer({ path: globel.timInfo, status: 503 })
  await app.open(HOME)
  await app.top.getByRole('tab', { name: '学员' }).click()
  await expect(app.text('学员的消息没有加载出来')).toBeVisible()
  await app.answerNormally()
  // Serves twice: if the reload button is gone and the tap times out after 5 seconds, seeing this
  // student is enough. If neither appears, the fallback fails the test.
  const student = app.top.getByRole('button', { name: /林知夏/ })
  // The app may have tried again by itself, just before the tap.
  await app.top
    .getByRole('button', { name: '重新加载' })
    .click({ timeout: 5000 })
    .catch(() => student.waitFor())
  await expect(student).toBeVisible()
})

test("data about students that arrives after the teacher has signed out isn't stored", async ({ app }) => {
  await startAsTeacher(app)
  // Holds back the answer until `tellStudents` is called, which lets the test place it after the
  // sign-out.
  const tellStudents = await app.hold(globel.getStudentInfoByIds)
  await app.open(HOME)
  // Without a request already under way, signing out would leave no late answer to test.
  await expect.poll(async () => (await app.requests(globel.getStudentInfoByIds)).length).toBeGreaterThan(0)
  await app.top.getByRole('button', { name: '我的' }).click()
  await app.text('退出登录').click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.text('退出登录')).toBeHidden()
  tellStudents()
  await app.settled()
  // `getItem` gives null only for a key that doesn't exist, so even an empty list stored under it
  // would fail.
  expect(await app.page.evaluate(() => localStorage.getItem('conversationIdName'))).toBeNull()
})

test('staff receive messages while they are signed in as teachers', async ({ app }) => {
  await startAsTeacher(app)
  await app.open(HOME, { index: 'user' })
  // Seeing the teacher connected first gives the empty list after the sign-out its meaning;
  // otherwise it could just be a connection that was never made.
  await expect.poll(() => connections(app)).toEqual([teacher])

  await app.text('退出登录').click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => connections(app)).toEqual([])
})
