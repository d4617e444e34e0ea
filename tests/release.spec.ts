/** What a release does otherwise than the demonstration, which all other journeys go through. */
import { signatureOf } from '../demo/live/room'
import { groupIdOf } from '../demo/school/chats'
import { id } from '../demo/school/ids'
import { expect, test } from './support/release'

// One worker builds it for all of them.
test.describe.configure({ mode: 'default' })

test('a learner signs in, and finds the tabs that the brand places', async ({ app }) => {
  await app.open('/pages/login/login')
  await app.signIn()
  await expect(app.top.getByRole('navigation', { name: '主导航' }).getByRole('button')).toHaveText([
    '首页',
    '学习',
    '我的',
  ])
})

test('a chat signs in to the hosted service, whose library the first screen does without', async ({
  app,
  messagingService,
}) => {
  const scripts: Promise<string>[] = []
  app.page.on('response', (response) => {
    if (response.request().resourceType() === 'script') scripts.push(response.text())
  })
  const hasLibrary = async () =>
    (await Promise.all(scripts)).some((code) => code.includes('TencentCloudChat'))

  let log = ''
  app.page.on('console', (message) => (log += message.text()))

  await app.startAs('learner')
  await app.open()
  await app.settled()
  expect(await hasLibrary()).toBe(false)

  await app.goto('CLASSCHAT', { groupID: groupIdOf(id('planzhixing', 1)), chatType: 'GROUP' })
  const learner = await app.page.evaluate(() => JSON.parse(localStorage.getItem('userInfo')!).id as string)
  await expect.poll(() => messagingService.heard.join()).toContain(`"usersig":"${signatureOf(learner)}"`)
  expect(messagingService.heard[0]).toContain('"sdkappid":10001')
  expect(await hasLibrary()).toBe(true)
  expect(log).not.toContain(learner)
  expect(log).not.toContain(signatureOf(learner))
})
