/** Messages reach the learner wherever they are, on whatever line. */
import { teacherId } from '../../demo/school/people'
import { expect, test, type App } from '../support/app'

const HOME = '/pages/pageHome/pageHome'
const teacher = teacherId('zhixing', 0)

const badge = (app: App) => app.top.getByRole('button', { name: '专属学服' }).locator('.van-badge')
const connections = async (app: App): Promise<string[]> =>
  (await (await app.page.request.get(`${app.address}/demo/connections`)).json()).messaging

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

  const refuse = (isRefusing: boolean) =>
    app.page.request.put(`${app.address}/demo/connections`, { data: { refuse: isRefusing } })
  app.expectedFaults.push(/WebSocket connection/)
  await refuse(true)
  await app.page.request.delete(`${app.address}/demo/connections`)
  await write('断线的时候也在')
  await refuse(false)
  await expect(badge(app)).toHaveText('4')
  expect(await connections(app)).toEqual([learner])
})

test('staff can be written to while they are signed in as teachers', async ({ app }) => {
  await app.startAs('staff')
  await app.page.addInitScript(() => {
    if (location.host) localStorage.setItem('currentIdentity', '"2"')
  })
  await app.open(HOME, { index: 'user' })
  await expect.poll(() => connections(app)).toEqual([teacher])

  await app.text('退出登录').click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => connections(app)).toEqual([])
})
