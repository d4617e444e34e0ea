/** Memberships: buying, renewing, using and winning them. */
import dayjs from 'dayjs'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { type App, expect, globel, STATUS_LINE, test } from '../support/app'
import { productNamed } from '../support/school'

const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })
/** Takes the months of each purchase. One month added twice to 30 January is 28 March, two months are 30 March. */
const inMonths = (...purchases: number[]) =>
  purchases.reduce((day, months) => day.add(months, 'month'), dayjs()).format('有效期至YYYY-MM-DD')

/** Opens it from the home page's personal tab. */
async function openMembership(app: App) {
  // Opens the app anew each time, so the membership is loaded again and not taken from a page that
  // is still open.
  await app.open($mRoutesConfig.PAGE_HOME, { index: 'user' })
  await button(app, '会员中心').click()
}

test('a membership is bought, renewed and used for one of its courses', async ({ app }) => {
  // This learner starts without a membership, so the first purchase sets the end date and the next
  // one extends it.
  await app.startAs('learner2')
  await openMembership(app)
  await expect(app.text('开通会员尊享更多会员权益')).toBeVisible()
  await app.top.getByRole('radio', { name: '3个月' }).click()
  // Two quick taps must lead to one order only, which the count of payment requests confirms
  // below.
  await button(app, '马上开通').dblclick()
  await app.page.getByRole('button', { name: '支付成功' }).click()
  await expect(app.at($mRoutesConfig.MEMBERCARD)).toBeVisible()
  expect(await app.requests(globel.getWeChatPay)).toHaveLength(1)
  await expect(app.text(inMonths(3))).toBeVisible()

  await openMembership(app)
  await button(app, '续费会员').click()
  // Before a renewal, the page shows how long the current membership lasts.
  await expect(app.text(inMonths(3))).toBeVisible()
  await button(app, '马上开通').click()
  await app.page.getByRole('button', { name: '支付成功' }).click()
  // No period was chosen this time, and one month is added to the end of the first three. Bought
  // on 15 January, the membership first ends on 15 April and then on 15 May.
  await expect(app.text(inMonths(3, 1))).toBeVisible()

  await button(app, '查看更多').click()
  const course = app.top.getByRole('button', { name: '夜班第一小时' })
  await app.readTo(course)
  await course.click()
  await button(app, '会员免费激活').click()
  await app.told('激活成功')
  await button(app, '前往学习中心').click()
  await expect(app.text('夜班第一小时')).toBeVisible()
})

test('a membership that the school confirms late is neither sold again nor missing afterwards', async ({
  app,
}) => {
  // From here on, a payment reaches the school only when confirm() is called. It has to be set up
  // before paying, and the renewal further down needs its own.
  let confirm = await app.confirmPaymentsLate()
  await app.startAs('learner2')
  await app.open()
  await app.top.getByRole('navigation', { name: '主导航' }).getByText('我的').click()
  await button(app, '会员中心').click()
  await button(app, '马上开通').click()
  await app.page.getByRole('button', { name: '支付成功' }).click()
  await expect(app.at($mRoutesConfig.MEMBERCARD).getByText('已收到付款').first()).toBeVisible()
  // The message about the payment is already on screen, so this absence is checked on a loaded
  // page.
  await expect(app.text('您还不是会员')).toHaveCount(0)
  await button(app, '返回').click()

  await button(app, '会员中心').click()
  await expect(app.text('已收到付款')).toBeVisible()
  // While the payment waits for its confirmation, the learner must not be able to pay a second
  // time.
  await expect(button(app, '马上开通')).toHaveCount(0)
  await button(app, '返回').click()
  // The confirmation comes while the membership's page is closed, so the next visit has to find
  // it.
  await confirm()
  await button(app, '会员中心').click()
  await expect(app.at($mRoutesConfig.MEMBERCARD)).toBeVisible()
  await expect(app.text(inMonths(1))).toBeVisible()

  // The card shows a late renewal by itself.
  confirm = await app.confirmPaymentsLate()
  await button(app, '续费会员').click()
  await button(app, '马上开通').click()
  await app.page.getByRole('button', { name: '支付成功' }).click()
  await expect(app.at($mRoutesConfig.MEMBERCARD).getByText('已收到付款')).toBeVisible()
  await confirm()
  await expect(app.text(inMonths(1, 1))).toBeVisible()
  // One request for the purchase and one for the renewal. Waiting for the school must not have
  // started another.
  expect(await app.requests(globel.getWeChatPay)).toHaveLength(2)
})

test("a learner's first payment shows everywhere once the school confirms it, without a tap", async ({
  app,
}) => {
  let confirm = await app.confirmPaymentsLate()
  await app.startAs('learner2')
  await openMembership(app)
  await button(app, '马上开通').click()
  await app.page.getByRole('button', { name: '支付成功' }).click()
  await expect(app.text('已收到付款')).toBeVisible()
  await confirm()
  // Nothing is tapped after the confirmation, so the page has to notice it by itself. The long
  // timeout leaves room for that.
  await expect(app.text(inMonths(1))).toBeVisible({ timeout: 60_000 })

  confirm = await app.confirmPaymentsLate()
  const { id, name } = productNamed('易混知识点辨析')
  await app.goto('CONFIRMORDER', { id, name, discountPrice: 79 })
  await app.top.getByRole('checkbox').click()
  await button(app, '立即支付').click()
  await app.page.getByRole('button', { name: '支付成功' }).click()
  await app.at($mRoutesConfig.shopSuccess).waitFor()
  await app.goto('MYORDER')
  // Of nested elements that contain the name, the first is the outermost. The locator is evaluated
  // anew for each check, so it follows the order from 付款中 to 待评论.
  const order = app.top.locator('li, article, section', { hasText: name }).first()
  await expect(order).toContainText('付款中')
  await confirm()
  await expect(order).toContainText('待评论', { timeout: 60_000 })
})

test('if the phone closes the app during the payment, the membership is there afterwards', async ({
  app,
}) => {
  await app.startAs('learner2')
  await app.open($mRoutesConfig.MEMBEROPEN)
  const order = app.page.waitForResponse(`**${globel.getWeChatPay}`)
  await button(app, '马上开通').click()
  // The payment window is only awaited and not answered, so the app never learns from it that the
  // payment succeeded.
  await app.page.getByRole('button', { name: '支付成功' }).waitFor()
  // Reports the payment to the school directly, in place of the payment service. The school now
  // knows about it and the app doesn't, and the reload then ends the app in this state.
  await app.page.request.get((await (await order).json()).data.notifyUrl)
  await app.page.reload()
  await app.told('您已购买成功')
  await app.at($mRoutesConfig.MEMBERCARD).waitFor()
  await expect(app.text(inMonths(1))).toBeVisible()
})

test('a won membership opens without payment, once, and leads back to "我的"', async ({ app }) => {
  await app.startAs('learner2')
  await app.open()
  // isFree opens the page for a membership that was won, where the same button gives one month
  // without a payment window.
  await app.goto('MEMBEROPEN', { isFree: 1 })
  await expect(app.text('无需付款')).toBeVisible()
  await expect(app.top.getByText('￥')).toHaveCount(0)
  await button(app, '马上开通').click()
  await expect(app.at($mRoutesConfig.MEMBERCARD)).toBeVisible()
  await expect(app.text(inMonths(1))).toBeVisible()
  await button(app, '返回').click()
  await expect(app.at($mRoutesConfig.PAGE_HOME)).toBeVisible()
  // One page is left, with the personal tab selected, although the app was opened without naming a
  // tab.
  expect((await app.openPages()).map(({ options }) => options.index)).toEqual(['user'])

  // The second attempt is refused inside a response with status 200, so only the code in its body
  // tells it apart from a success.
  app.expectedFaults.push(/getWeChatPay → 200, code 0/)
  await app.goto('MEMBEROPEN', { isFree: 1 })
  await button(app, '马上开通').click()
  await app.told('您已经领取过了')
})

test("a membership that failed to load can be reloaded, and isn't treated as missing", async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /myMember → 503/)
  await app.startAs('learner')
  // This learner is a member. The failure lasts until answerNormally() is called, so the page
  // can't recover before the learner taps 重新加载.
  await app.answer({ path: globel.getMemberInfo, status: 503 })
  await openMembership(app)
  await expect(button(app, '重新加载')).toBeVisible()
  await app.answerNormally()
  await button(app, '重新加载').click()
  await expect(app.text('会员免费课程')).toBeVisible()
})
