/** The menu entries of the personal centre, feedback and reviews. */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, test, type App } from '../support/app'
import { productNamed } from '../support/school'

const TAB = '/pages/pageHome/pageHome'

const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name })

test('if the school has no feedback form, feedback is written on a page and sent once', async ({ app }) => {
  // Empty data means that the school has no form. It is set before the app starts, so that the app
  // never gets the usual answer.
  await app.answer({ path: globel.getFormConfig, data: {} })
  await app.startAs('learner')
  await app.open(TAB, { index: 'user' })
  await button(app, '基础功能').click()
  await button(app, '意见反馈').click()
  const text = app.at($mRoutesConfig.FEEDBACK).getByLabel('您对我们的产品有什么意见和建议？')
  await expect(button(app, '提交')).toBeDisabled()
  await text.fill('夜间模式快出吧🌙')
  // The text has a length of 9: seven characters, and two code units for the moon. Together with
  // the 131 that are left, this makes 140.
  await expect(app.text('还可以输入131字')).toBeVisible()

  // Only the first attempt fails. The text has to survive it, so that the learner can send it
  // again without typing.
  await app.answer({ path: globel.REXIPROCALADVICE, msg: '服务繁忙', times: 1 })
  app.expectedFaults.push(/code 0/)
  await button(app, '提交').click()
  await app.told('提交失败')
  await expect(text).toHaveValue('夜间模式快出吧🌙')

  // Drops the failed attempt from the record, so that the count at the end covers only the
  // repeated taps.
  await app.forgetRequests()
  const release = await app.hold(globel.REXIPROCALADVICE)
  const submit = app.at($mRoutesConfig.FEEDBACK).locator('.form-buttons button')
  // A normal click would wait for a disabled button to become enabled. Dispatched events reach it
  // at once, like hasty taps while the request is still held.
  for (let taps = 0; taps < 4; taps++) await submit.dispatchEvent('click')
  release()
  await app.told('提交成功')
  // One more tap, in the moment between the success message and the change of page, must not send
  // the text again either.
  await submit.dispatchEvent('click')
  await app.at($mRoutesConfig.DISCOUNMORE).waitFor()
  expect(await app.requests(globel.REXIPROCALADVICE)).toHaveLength(1)
})

// Without data, the demo school's own form is used. An empty object replaces it with none, which
// should end on the other page.
for (const [school, data, page] of [
  ['has a form', undefined, 'FORMDETAILS'],
  ['has no form', {}, 'FEEDBACK'],
] as const) {
  test(`feedback opens before the app knows whether the school ${school}`, async ({ app }) => {
    if (data) await app.answer({ path: globel.getFormConfig, data })
    await app.startAs('learner')
    // The hold is in place before the page opens, so the tap on 意见反馈 comes while the answer is
    // still outstanding.
    const release = await app.hold(globel.getFormConfig, 2)
    await app.open($mRoutesConfig.DISCOUNMORE)
    await button(app, '意见反馈').click()
    // The form's page opens in both cases. Only when the answer arrives does a school without a
    // form get FEEDBACK instead.
    await app.at($mRoutesConfig.FORMDETAILS).waitFor()
    release()
    await expect(app.at($mRoutesConfig[page]).getByRole('button', { name: '提交' })).toBeVisible()
    // One step back has to be enough, so FEEDBACK must have taken the place of the form's page and
    // not opened above it.
    await app.back()
    await app.at($mRoutesConfig.DISCOUNMORE).waitFor()
  })
}

test("a buyer's review appears on the course's page at once", async ({ app }) => {
  const { id, name } = productNamed('护考全程系统班')
  await app.startAs('learner')
  await app.open($mRoutesConfig.ShopDetails, { id })
  await app.top.getByRole('tab', { name: '评论' }).click()
  // The reviews are loaded before the new one is written, so it can only appear if the page
  // updates them.
  await app.settled()
  await app.goto('POSTCOMENT', { id, title: encodeURIComponent(name), payMoney: 'null' })
  await expect(app.at($mRoutesConfig.POSTCOMENT).getByRole('heading', { name })).toBeVisible()
  await button(app, '发布').click()
  await expect(app.text('评价不可以为空哦')).toBeVisible()
  // nth counts from zero, so nth(3) is the fourth star and the request below carries a rate of 4.
  await app.top.getByRole('radio').nth(3).click()
  await app.top.getByRole('textbox').fill('夜班回来也跟得上')
  await button(app, '发布').click()
  await expect(app.at($mRoutesConfig.ShopDetails).getByText('夜班回来也跟得上')).toBeVisible()
  const [{ body }] = await app.requests(globel.addProductComment)
  // toEqual allows no further fields, so the title and payMoney from the page's address must not
  // be sent along.
  expect(body).toEqual({ productId: id, content: '夜班回来也跟得上', rate: 4 })
})
