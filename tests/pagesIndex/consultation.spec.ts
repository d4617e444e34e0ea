/** The chat between a learner and their consultant. */
import { CHAT_TYPE } from '../../src/kernel_module/common/baseInfo'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { type App, expect, test } from '../support/app'
import { learner, org } from '../support/lesson'
import { teachersOf } from '../../demo/school/teachers'
import { openedWith } from './openedWith'

/** Sends a message from the consultant's phone. */
function write(app: App, content: string, kind: { contentType?: string; sysType?: number } = {}) {
  const [{ id: from }] = teachersOf(org)
  const data = { from, to: learner.id, content, ...kind }
  return app.page.request.post(`${app.address}/demo/messages`, { data })
}

test.beforeEach(async ({ app }) => {
  await app.startAs('learner')
  await app.open($mRoutesConfig.SEEKCHAT, openedWith['/pagesIndex/pages/seekChat/seekChat'])
  await expect(app.text('好，周日晚上我来问你第一周的进度。早点睡。')).toBeVisible()
  // The page has to be connected before a test writes, or a message could be sent while nobody
  // listens. Polling ends when the learner is the only one connected.
  await expect
    .poll(
      async () => (await (await app.page.request.get(`${app.address}/demo/connections`)).json()).messaging,
    )
    .toEqual([learner.id])
})

test("a consultant's new messages appear once and complete", async ({ app }) => {
  const pictures = app.top.getByRole('button', { name: '查看图片' })
  await write(app, '第一周的进度怎么样？')
  await write(app, '/cdn/a.png', { contentType: 'IMG' })
  await expect(app.text('第一周的进度怎么样？')).toHaveCount(1)
  // The chat already contains one picture, and the new one makes two.
  await expect(pictures).toHaveCount(2)
})

test("a tap plays a voice message, of the consultant or the learner's own", async ({ app }) => {
  const clip = { url: '/cdn/data/voice/第一周-7s.mp3', duration: '7"' }
  await write(app, JSON.stringify(clip), { sysType: CHAT_TYPE.AUDIO })
  // The label contains the length, which tells this message of 7 seconds from the learner's own of
  // 4.
  const voice = app.top.getByRole('button', { name: '播放语音 7"' })
  const playing = app.top.getByRole('button', { name: '停止播放' })
  await voice.click()
  await expect(playing).toHaveText('7"')
  // Only one plays at a time.
  const own = app.top.locator('.chat-message.own').getByRole('button', { name: '播放语音 4"' })
  await own.click()
  await expect(playing).toHaveText('4"')
  // The first message offers to play again, so starting the second has stopped it.
  await expect(voice).toBeVisible()
})
