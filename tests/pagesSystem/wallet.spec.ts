/** Money earned by sharing, and its payout. */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, test, type App } from '../support/app'

async function balance({ top }: App) {
  const number = top.locator('.wallet .number')
  // The wallet shows '--' while it has no balance, and Number would turn that into NaN. Waiting
  // for a digit avoids reading too early.
  await expect(number).toHaveText(/\d/)
  return Number(await number.textContent())
}

test('repeated taps pay out money only once, and the payout is listed', async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  await app.goto('STSTEMWALLET')
  await expect(app.text('购买【')).toBeVisible()
  const before = await balance(app)

  await app.top.getByRole('button', { name: '去提现' }).click()
  const amount = app.top.getByLabel('提现金额')
  // One more than the balance is the smallest whole step over the limit, and it must be refused
  // before the confirmation.
  await amount.fill(`${before + 1}`)
  await app.top.getByRole('button', { name: '提现到微信' }).click()
  await app.told('提现金额不能大于可提现金额')

  await amount.fill('20.5')
  await app.top.getByRole('button', { name: '提现到微信' }).click()
  // The answer takes 600 ms, so the taps below fall into the time when the first payout is still
  // open.
  await app.answer({ path: globel.payToStudent, delay: 600 })
  const confirm = app.top.getByRole('button', { name: '确定' })
  // The loop runs inside the page without a pause. Five Playwright clicks would each wait for the
  // button to be ready and might never overlap.
  await confirm.evaluate((button: HTMLElement) => {
    for (let taps = 0; taps < 5; taps++) button.click()
  })
  await expect(app.text('￥ 20.50')).toBeVisible()
  await expect(app.text('提现中')).toBeVisible()

  // The dialog is still open, above an empty amount.
  await app.back()
  await confirm.click()
  await app.told('提现金额不能为空')
  // Six taps on the confirmation, five at once and one with no amount, have led to a single
  // request.
  expect(await app.requests(globel.payToStudent)).toHaveLength(1)

  await app.top.getByRole('button', { name: '取消' }).click()
  await app.back()
  // The balance is polled because the wallet may still show the old one. toBeCloseTo allows for
  // rounding in the subtraction of decimals.
  await expect.poll(() => balance(app)).toBeCloseTo(before - 20.5)
})

test('a payout whose response is lost is reported as done and listed', async ({ app }) => {
  await app.startAs('learner')
  await app.open($mRoutesConfig.STSTEMWITHDRAW)
  // A first digit from 1 to 9 rules out a zero, so the test waits until there is money to pay out.
  await expect(app.text(/可提现金额：￥[1-9]/)).toBeVisible()
  await app.top.getByLabel('提现金额').fill('20.5')
  await app.top.getByRole('button', { name: '提现到微信' }).click()
  await app.loseAnswer(globel.payToStudent)
  await app.top.getByRole('button', { name: '确定' }).click()
  await app.told('提现成功')
  await expect(app.text('￥ 20.50')).toBeVisible()
})

/**
 * It ends with the tap on the confirmation and doesn't wait for a result, so each caller can check
 * for its own outcome.
 */
const payOut = async ({ top }: App, amount: string) => {
  await top.getByLabel('提现金额').fill(amount)
  await top.getByRole('button', { name: '提现到微信' }).click()
  await top.getByRole('button', { name: '确定' }).click()
}

test('a payout that arrived while the app was closed is reported when the learner returns to the wallet', async ({
  app,
}) => {
  app.expectedFaults.push(/→ no answer/)
  const open = async () => {
    await app.open($mRoutesConfig.STSTEMWALLET)
    await expect(app.top.locator('.wallet .number')).toHaveText(/\d/)
    await app.top.getByRole('button', { name: '去提现' }).click()
  }
  await app.startAs('learner')
  await open()
  const release = await app.hold(globel.payToStudent)
  await payOut(app, '20.5')
  // The payout has to be finished at the backend while its answer is still held. The question mark
  // covers the moment before the request has been recorded.
  await expect.poll(async () => (await app.requests(globel.payToStudent))[0]?.isDone).toBe(true)
  // The phone restarts the app, which no longer knows the pages that were open.
  await app.page.goto('about:blank')
  // By now the app's page is gone, so the released answer reaches nobody. The app must learn of
  // the payout in another way.
  release()
  await open()
  await app.told('上次的提现已经成功')
  await app.top.getByRole('button', { name: '提现记录' }).click()
  await expect(app.text('￥ 20.50')).toBeVisible()
})

test('money paid out on another phone is gone here, too', async ({ app }) => {
  app.expectedFaults.push(/payToStudent/)
  await app.startAs('learner')
  await app.open($mRoutesConfig.STSTEMWITHDRAW)
  // The text is split at the currency sign, so '可提现金额：￥88.50' gives 88.5.
  const before = Number((await app.text(/可提现金额：￥[1-9]/).textContent())!.split('￥')[1])
  const other = await app.friend()
  await other.startAs('learner')
  await other.open($mRoutesConfig.STSTEMWITHDRAW)
  await expect(other.text(/可提现金额：￥[1-9]/)).toBeVisible()
  // The other phone takes the whole part: of 88.5 it pays out 88, and 0.5 is left.
  await payOut(other, `${Math.floor(before)}`)
  await other.told('提现成功')

  // This page still shows the old amount, so the request goes out. Less than 1 is left by then,
  // and the refusal comes from the backend.
  await payOut(app, '20.5')
  await app.told('可提现余额不足')
  // The refusal must also refresh the amount. For 88.5, the remainder of the division by 1 is 0.5,
  // shown as 0.50.
  await expect(app.text(`可提现金额：￥${(before % 1).toFixed(2)}`)).toBeVisible()
})

test('one tap reloads everything that failed to load', async ({ app }) => {
  await app.startAs('learner')
  app.expectedFaults.push(/accountStatement.* code 0/)
  // Both the total and the list are made to fail, so the reload has two things to repair.
  for (const path of [globel.getAccountStatementSum, globel.getBonusPage])
    await app.answer({ path, code: 0, msg: '系统繁忙' })
  await app.open($mRoutesConfig.STSTEMWALLET)
  const again = app.top.getByRole('button', { name: '重新加载' })
  // Playwright rejects a locator that matches two elements here, so this also proves that a single
  // button stands for both failures.
  await expect(again).toBeVisible()
  await expect(app.top.locator('.wallet .number')).toHaveText('--')

  // The normal answers are restored before the tap. Otherwise the reload would fail again.
  await app.answerNormally()
  await again.click()
  await expect(app.text('购买【')).toBeVisible()
  await expect(app.top.locator('.wallet .number')).toHaveText(/\d/)
})
