/** The doors of the personal centre, and opinions on the school. */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, test, type App } from '../support/app'

const TAB = '/pages/pageHome/pageHome'

const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name })

test('where the school has no form for opinions they are written on a page, and go out once', async ({
  app,
}) => {
  await app.answer({ path: globel.getFormConfig, data: {} })
  await app.startAs('learner')
  await app.open(TAB, { index: 'user' })
  await button(app, '基础功能').click()
  await button(app, '意见反馈').click()
  const text = app.at($mRoutesConfig.FEEDBACK).getByLabel('您对我们的产品有什么意见和建议？')
  await expect(button(app, '提交')).toBeDisabled()
  await text.fill('夜间模式快出吧🌙')
  await expect(app.text('还可以输入131字')).toBeVisible()

  await app.answer({ path: globel.REXIPROCALADVICE, msg: '服务繁忙', times: 1 })
  app.expectedFaults.push(/code 0/)
  await button(app, '提交').click()
  await expect(app.toast('提交失败')).toBeVisible()
  await expect(text).toHaveValue('夜间模式快出吧🌙')

  await app.forgetRequests()
  await app.answer({ path: globel.REXIPROCALADVICE, delay: 300 })
  const submit = app.at($mRoutesConfig.FEEDBACK).locator('.form-buttons button')
  for (let taps = 0; taps < 4; taps++) await submit.dispatchEvent('click')
  await expect(app.toast('提交成功')).toBeVisible()
  await submit.dispatchEvent('click')
  await app.at($mRoutesConfig.DISCOUNMORE).waitFor()
  expect(await app.requests(globel.REXIPROCALADVICE)).toHaveLength(1)
})
