/*
 * Follows a learner's purchases through the list of orders, their details, reviews and coupons.
 * Each test begins signed in as the same learner and then opens the page it needs. Some tests
 * create their orders by buying something and cancelling the payment. Others replace a response
 * with fixed data, to show a state or a coupon that the test defines itself.
 */
import { expect, globel, test } from '../support/app'
import { productNamed } from '../support/school'

test.beforeEach(async ({ app }) => {
  await app.startAs('learner')
})

test('all orders load while scrolling, each with its buttons', async ({ app }) => {
  await app.open('/pagesSystem/pages/myOrder/myOrder')
  const orders = app.top.locator('.product-order')
  // Reads on to the end of the list. If a page of orders failed to load, there would be fewer than
  // 22.
  expect(await app.readAll(orders)).toHaveLength(22)
  // Starts again from the top, so that the agreement's button is looked for from the first order
  // on.
  await app.scrollTo(0)
  const course = orders.filter({ hasText: '护考全程系统班' })
  const agreement = course.getByRole('button', { name: '电子协议' })
  await app.readTo(agreement)

  // "Back" cancels a download that takes too long, and keeps the page open.
  const release = await app.hold('/cdn/data/file/')
  await agreement.click()
  await expect(app.page.getByText('下载中')).toBeVisible()
  await app.back()
  await expect(app.page.getByText('下载中')).toBeHidden()
  release()

  // The same button works again, so "back" ended only the download, and the file that arrived late
  // did no harm.
  await agreement.click()
  await expect(app.page.getByText(/课程服务协议/).first()).toBeVisible()
})

test("an order that isn't paid doesn't say that it was delivered", async ({ app }) => {
  const tap = (name: string) => app.top.getByRole('button', { name }).first().click()
  // Each payment has to be cancelled and reported as failed before the test goes back, so that the
  // order exists but stays unpaid.
  const cancelPayment = async () => {
    await app.page.getByRole('button', { name: '取消支付' }).click()
    await app.told('支付失败')
  }
  await app.open()
  await tap('内科高频考点限时购')
  await tap('立即购买')
  await app.top.getByRole('checkbox').check()
  await tap('立即支付')
  await app.page.getByRole('button', { name: '允许' }).click()
  await cancelPayment()
  await tap('返回')
  await tap('返回')

  await app.top.getByRole('navigation', { name: '主导航' }).getByText('我的').click()
  await tap('会员中心')
  await tap('续费会员')
  await tap('马上开通')
  await cancelPayment()
  await tap('返回')
  await tap('返回')

  await tap('我的订单')
  // A product and a membership describe their delivery in different words, so both orders are
  // checked for both texts.
  for (const name of ['内科高频考点限时购', '学习会员']) {
    await tap(name)
    await expect(app.text('状态：付款中')).toBeVisible()
    // The state is on screen before this check, so the texts aren't missing merely because the
    // page is still loading.
    await expect(app.top.getByText(/商品等待发货|会员已开通/)).toHaveCount(0)
    await tap('返回')
  }
})

test('an order says whether the goods were sent, even if its refund was refused', async ({ app }) => {
  // Both cases have the same courier number, and only the state differs. State 4 still counts as
  // sent, while 3 is a completed refund and must not say so.
  const order = { id: '1', productType: '7002', courierNo: 'YT1', orderType: 'integral' }
  // The state also serves as the id, which gives the two visits different addresses. The answer is
  // replaced, so the id doesn't have to exist.
  const open = async (state: string) => {
    await app.answer({ path: globel.getOrderById, data: { ...order, state } })
    await app.open('/pagesSystem/pages/myOrder/myOrderDetail', { id: state })
  }
  await open('4')
  await expect(app.text('商品已经发货')).toBeVisible()
  await open('3')
  await expect(app.text('状态：退款成功')).toBeVisible()
  await expect(app.text('商品已经发货')).toBeHidden()
})

test('a purchase can be reviewed once', async ({ app }) => {
  await app.open('/pagesSystem/pages/myOrder/myOrder', { state: '6' })
  const order = app.top.locator('.product-order', { hasText: '社区义诊志愿日' })
  await order.getByRole('button', { name: '评价' }).click()
  await app.top.locator('textarea').fill('量了三十位老人的血压，学到很多')
  await app.top.getByRole('button', { name: '发布' }).click()
  // The list has to update itself after publishing: one order remains, and it isn't the reviewed
  // one. Waiting for the remaining order first makes sure that the list has loaded.
  await expect(app.top.locator('.product-order')).toHaveCount(1)
  await expect(order).toHaveCount(0)
})

test('a half-written review comes back with its stars; stars alone are dropped', async ({ app }) => {
  const button = (name: string) => app.top.getByRole('button', { name, exact: true })
  // Nothing is published between the visits, so the first 评价 button belongs to the same order each
  // time.
  const review = () => button('评价').first().click()
  await app.open('/pages/pageHome/pageHome', { index: 'user' })
  await app.text('我的订单').click()
  await app.readTo(button('评价').first())
  await review()
  await app.top.getByRole('radio', { name: '2星' }).click()
  await app.back()
  await review()
  // 非常好 is shown although two stars were chosen before. Stars without any text are not kept, and
  // the page starts with its usual rating.
  await expect(app.text('非常好')).toBeVisible()

  await app.top.getByRole('radio', { name: '1星' }).click()
  await app.top.getByRole('textbox').fill('等了两个月也没有开课')
  await app.back()
  await review()
  await expect(app.top.getByRole('textbox')).toHaveValue('等了两个月也没有开课')
  await button('发布').click()
  await app.told('发布成功')
  const [{ body }] = await app.requests(globel.addProductComment)
  // The stars weren't chosen again after coming back, so a rate of 1 shows that they were restored
  // together with the text.
  expect(body).toMatchObject({ content: '等了两个月也没有开课', rate: 1 })
})

test('a coupon leads to the products that it is valid for', async ({ app }) => {
  await app.open('/pagesSystem/pages/coupon/coupon')
  const coupon = (text: string) => app.top.locator('.coupon-card', { hasText: text })
  await expect(coupon('已使用').first()).toBeVisible()
  await expect(coupon('已过期').first()).toBeVisible()
  await coupon('老同学回馈').getByRole('button', { name: '立即使用' }).click()
  await expect(app.text('护考全程系统班')).toBeVisible()

  const { id: productId, name } = productNamed('药理学图解课')
  // A coupon for a single product, neither used nor expired, so that its button is offered. It
  // should lead to this product.
  const ofProduct = { id: '1', name: '专用券', type: '20022', productId, isUse: '0', isTimeOut: '0' }
  // With pages set to 1, the list ends after this one coupon.
  await app.answer({ path: globel.getCouponItems, data: { records: [ofProduct], pages: 1 } })
  await app.open('/pagesSystem/pages/coupon/coupon')
  await coupon('专用券').getByRole('button', { name: '立即使用' }).click()
  await expect(app.text(name)).toBeVisible()
})

test.describe('with an untidy backend', () => {
  // Applies only to this group, which is why the test has one of its own. The sign-in from the top
  // still runs before it.
  test.use({ isRealistic: true })
  test('all coupons load while scrolling', async ({ app }) => {
    await app.open('/pagesSystem/pages/coupon/coupon')
    expect(await app.readAll(app.top.locator('.coupon-card'))).toHaveLength(24)
  })
})
