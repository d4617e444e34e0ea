/** Messages reach the learner wherever they are, on whatever line. */
import { groupIdOf } from '../../demo/school/chats'
import { id } from '../../demo/school/ids'
import { teacherId } from '../../demo/school/people'
import { globel } from '../../src/kernel_module/api/globel'
import { type App, expect, STATUS_LINE, test } from '../support/app'

const HOME = '/pages/pageHome/pageHome'
const teacher = teacherId('zhixing', 0)

const badge = (app: App) => app.top.getByRole('button', { name: '专属学服' }).locator('.van-badge')
const connections = async (app: App): Promise<string[]> =>
  (await (await app.page.request.get(`${app.address}/demo/connections`)).json()).messaging

/** Breaks every line; none comes back until `end` is called. */
async function breakLines(app: App) {
  const refuse = (isRefusing: boolean) =>
    app.page.request.put(`${app.address}/demo/connections`, { data: { refuse: isRefusing } })
  app.expectedFaults.push(/WebSocket connection/)
  await refuse(true)
  await app.page.request.delete(`${app.address}/demo/connections`)
  return { end: () => refuse(false) }
}

test('the head teacher writes: the learner sees how often, also after the line broke', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'learn' })
  const learner = await app.page.evaluate(() => JSON.parse(localStorage.getItem('userInfo')!).id as string)
  const write = (content: string) =>
    app.page.request.post(`${app.address}/demo/messages`, { data: { from: teacher, to: learner, content } })
  await app.top.getByRole('button', { name: '护士资格全程班' }).first().click()
  await expect(badge(app)).toHaveText('2')
  await write('今天的练习做了吗？')
  await expect(badge(app)).toHaveText('3')

  const bad = await breakLines(app)
  await write('断线的时候也在')
  await bad.end()
  await expect(badge(app)).toHaveText('4')
  expect(await connections(app)).toEqual([learner])
})

test('two phones in one group lose their lines: what was written meanwhile stands once in each', async ({
  app,
}) => {
  const other = await app.friend()
  const plan = id('planzhixing', 1)
  const phones = [
    [app, 'learner', '我这边断了一下'],
    [other, 'learner2', '我这边也是'],
  ] as const
  for (const [phone, account] of phones) {
    await phone.startAs(account)
    await phone.open('/pagesLearn/pages/chat/chat', { groupID: groupIdOf(plan), chatType: 'GROUP' })
  }
  await expect.poll(async () => (await connections(app)).length).toBe(2)

  const bad = await breakLines(app)
  for (const [phone, , text] of phones) {
    await phone.top.getByRole('textbox', { name: '消息' }).fill(text)
    await phone.top.getByRole('button', { name: '发送' }).click()
  }
  await expect.poll(async () => (await app.requests(globel.stuGroupSend)).length).toBe(2)
  await bad.end()
  for (const [phone] of phones)
    for (const [, , text] of phones) await expect(phone.top.getByText(text, { exact: true })).toHaveCount(1)
})

test('another phone of the learner takes the chat over; who takes it back misses nothing', async ({
  app,
}) => {
  const group = { groupID: groupIdOf(id('planzhixing', 1)), chatType: 'GROUP' }
  const tablet = await app.friend()
  for (const phone of [app, tablet]) {
    await phone.startAs('learner')
    await phone.open('/pagesLearn/pages/chat/chat', group)
    await phone.top.getByRole('textbox', { name: '消息' }).waitFor()
  }
  const closed = app.top.getByRole('button', { name: '聊天已在另一台设备上打开' })
  await closed.waitFor()
  const message = { from: teacher, to: group.groupID, content: '今晚改到八点' }
  await app.page.request.post(`${app.address}/demo/messages`, { data: message })
  await expect(tablet.text('今晚改到八点')).toBeVisible()
  await closed.click()
  await expect(app.top.getByText('今晚改到八点')).toHaveCount(1)
})

test('a first text goes to the teacher while messaging is down', async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pagesLearn/pages/chat/chat', { groupID: teacher, chatType: 'C2C' })
  await app.top.getByRole('textbox', { name: '消息' }).fill('老师，我想请假')
  const bad = await breakLines(app)
  const sent = app.page.waitForRequest(`**${globel.stuC2CSend}`, { timeout: 10_000 })
  await app.top.getByRole('button', { name: '发送' }).click()
  await sent
  await bad.end()
  await expect(app.top.getByText('老师，我想请假')).toHaveCount(1)
})

/** Signed in as a teacher from the start. */
async function startAsTeacher(app: App) {
  await app.startAs('staff')
  await app.page.addInitScript(() => {
    if (location.host) localStorage.setItem('currentIdentity', '"2"')
  })
}

test('a teacher whose app could not reach messaging at first finds the students all the same', async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /503/)
  await startAsTeacher(app)
  await app.answer({ path: globel.timInfo, status: 503 })
  await app.open(HOME)
  await app.top.getByRole('tab', { name: '学员' }).click()
  await expect(app.text('学员的消息没有加载出来')).toBeVisible()
  await app.answerNormally()
  await app.top.getByRole('button', { name: '重新加载' }).click()
  await expect(app.top.getByRole('button', { name: /林知夏/ })).toBeVisible()
})

test('what a teacher has asked about students is not kept once they have signed out', async ({ app }) => {
  await startAsTeacher(app)
  const tellStudents = await app.hold(globel.getStudentInfoByIds)
  await app.open(HOME)
  await expect.poll(async () => (await app.requests(globel.getStudentInfoByIds)).length).toBeGreaterThan(0)
  await app.top.getByRole('button', { name: '我的' }).click()
  await app.text('退出登录').click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.text('退出登录')).toBeHidden()
  tellStudents()
  await app.settled()
  expect(await app.page.evaluate(() => localStorage.getItem('conversationIdName'))).toBeNull()
})

test('staff can be written to while they are signed in as teachers', async ({ app }) => {
  await startAsTeacher(app)
  await app.open(HOME, { index: 'user' })
  await expect.poll(() => connections(app)).toEqual([teacher])

  await app.text('退出登录').click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => connections(app)).toEqual([])
})
