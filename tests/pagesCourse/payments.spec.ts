/** Payments that go wrong: lost results, a school that hears of them late, and learners who don't wait. */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'
import { productNamed } from '../support/school'

const ORDER = '/pagesCourse/pages/confirmOrder/confirmOrder'

const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name })
/** Answers the dialog of the payment service, which covers all pages. */
const pay = (app: App, answer: '支付成功' | '取消支付') =>
  app.page.getByRole('button', { name: answer }).click()

/**
 * Stops with the payment dialog still unanswered, so a caller follows it with pay(). A user must
 * have been started before, because the page is opened directly with its price passed as an
 * option.
 */
async function order(app: App, name: string) {
  await app.open(ORDER, { id: productNamed(name).id, name: '1', discountPrice: '49' })
  await app.top.getByRole('checkbox').click()
  await button(app, '立即支付').click()
}

test("a renewal isn't sold again, although the school didn't answer a question before the payment", async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /myMemberByTime → 500/)
  await app.startAs('learner')
  await app.open($mRoutesConfig.MEMBEROPEN)
  await app.top.getByRole('radio').first().waitFor()
  const confirm = await app.confirmPaymentsLate()
  // Only the first membership question fails. Later ones get a real answer, so the page can still
  // learn of the payment once confirm() has run.
  await app.answer({ path: globel.getMyMemberByTime, status: 500, times: 1 })
  await button(app, '马上开通').click()
  await app.page.getByRole('button', { name: '允许' }).click()
  await pay(app, '支付成功')
  await expect(app.text('已收到付款，正在处理')).toBeVisible()

  // Opening the page anew shows that the pending payment outlives the page that made it, and that
  // the button for a second purchase stays away.
  await app.goto('MEMBEROPEN')
  await expect(app.text('已收到付款，正在处理')).toBeVisible()
  await expect(button(app, '马上开通')).toHaveCount(0)
  await confirm()
  await expect(button(app, '马上开通')).toBeVisible({ timeout: 60_000 })
})

test('a learner who leaves during an order stays where they are, with what they type', async ({ app }) => {
  await app.startAs('learner2')
  await app.open()
  await app.push('/pagesCourse/pages/distribution/distribution', { id: productNamed('七步洗手公开课').id })
  const release = await app.hold(globel.getWeChatPay)
  await button(app, '激活课程').click()
  await app.back()
  await app.goto('DETAILSEACH')
  const search = app.top.getByRole('searchbox')
  await search.fill('静脉')
  // The wait is set up before release(), otherwise the answer could pass before anyone listens for
  // it.
  const isDone = app.nextAnswer(globel.getOrdersByUserId)
  release()
  await isDone
  await app.settled()
  await expect(search).toHaveValue('静脉')
  // Two pages are the start page and the search page. A third would mean that the late order had
  // opened something over the learner's typing.
  expect(await app.openPages()).toHaveLength(2)
})

test('the school completes a purchase if the payment app never returns a result', async ({ app }) => {
  await app.startAs('learner2')
  const confirm = await app.confirmPaymentsLate()
  const release = await app.hold('/pay/notify/:id')
  await order(app, '中医护理小课')
  await pay(app, '支付成功')
  // The notification must have been sent, and be stuck, before the school confirms. Only then does
  // the success text come from the school's side and not from the payment's own result.
  await expect.poll(async () => (await app.requests('/pay/notify/:id')).length).toBe(1)
  await confirm()
  await expect(app.text('您已成功购买')).toBeVisible({ timeout: 60_000 })
  release()
})

test('a payment is proved although the phone closed the app behind the payment app', async ({ app }) => {
  await app.startAs('learner2')
  // The first lookup of orders is slowed by two seconds and the notification below is held, so the
  // reload comes while the payment is still unproved.
  await app.answer({ path: globel.getOrdersByUserId, delay: 2000, times: 1 })
  await app.hold('/pay/notify/:id')
  await order(app, '中医护理小课')
  await pay(app, '支付成功')
  await expect.poll(async () => (await app.requests('/pay/notify/:id')).length).toBe(1)
  await app.page.reload()
  await expect(app.text('您已成功购买')).toBeVisible()
})
