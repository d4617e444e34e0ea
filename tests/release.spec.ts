/** What a release does otherwise than the demonstration, which all other journeys go through. */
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
