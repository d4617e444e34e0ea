/** A learner reads what a consultant writes to them, at work or on the way. */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, test } from '../support/app'
import { learner, org } from '../support/lesson'
import { teachersOf } from '../../demo/school/teachers'
import { openedWith } from './openedWith'

test('what a consultant writes while the learner reads is there, once and whole', async ({ app }) => {
  const [{ id: from }] = teachersOf(org)
  const write = (content: string, contentType = 'TEXT') =>
    app.page.request.post(`${app.address}/demo/messages`, {
      data: { from, to: learner.id, content, contentType },
    })
  await app.startAs('learner')
  await app.open($mRoutesConfig.SEEKCHAT, openedWith['/pagesIndex/pages/seekChat/seekChat'])
  await expect(app.text('好，周日晚上我来问你第一周的进度。早点睡。')).toBeVisible()
  await expect
    .poll(
      async () => (await (await app.page.request.get(`${app.address}/demo/connections`)).json()).messaging,
    )
    .toEqual([learner.id])

  const pictures = app.top.getByRole('button', { name: '查看图片' })
  await write('第一周的进度怎么样？')
  await write('/cdn/a.png', 'IMG')
  await expect(app.text('第一周的进度怎么样？')).toHaveCount(1)
  await expect(pictures).toHaveCount(2)
})
