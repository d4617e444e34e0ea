/*
 * Follows orders from the product page through address, coupon and payment to the success page,
 * and checks what reached the school with `app.requests`. Tests prepare answers, delays and lost
 * responses before the step that sends the request, then act as a learner would. `pay` answers the
 * payment dialog, while `addAddress`, `openBooks`, `buyFromCatalogue` and `closeWhilePaying` bring
 * the app into a state that several tests start from. Many tests go back or reload halfway,
 * because the chosen address, the coupon and a pending payment have to survive that without a
 * second order.
 */
import { formNamed } from '../../demo/school/forms'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'
import { org } from '../support/lesson'
import { productNamed } from '../support/school'

const DETAIL = '/pagesCourse/pages/distribution/distribution'
const ORDER = '/pagesCourse/pages/confirmOrder/confirmOrder'
const HOME = '/pages/pageHome/pageHome'
const TICKETS = '/pagesCourse/pages/productDetails/coupons/coupons'
const ADDRESSES = '/pagesCourse/pages/shopAddress/shopAddress'

/**
 * A string matches any part of the button's name, so "收货地址" would also find the row with an
 * address in it. Tests use the full text or a pattern where the state of the row matters.
 */
const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name })
/** Answers the dialog of the payment service, which covers all pages. */
const pay = (app: App, answer: '支付成功' | '取消支付') =>
  app.page.getByRole('button', { name: answer }).click()

/**
 * Expects the address list on top. It returns right after the tap on submit, so callers wait for
 * the new address themselves.
 */
async function addAddress(app: App) {
  await button(app, '手动添加').click()
  await app.top.getByPlaceholder('请填写收货人').fill('沈妈妈')
  await app.top.getByPlaceholder('请填写手机号码').fill('13912345678')
  await button(app, /所在地区/).click()
  // The picker's list is loaded by now, and confirming accepts the region that it has preselected.
  await app.text('西湖区').waitFor()
  await app.top.getByRole('button', { name: /确定|确认|完成/ }).click()
  // "&", "#" and "%" have a meaning in links, so this text comes back intact only if it is encoded
  // and decoded properly on its way between pages.
  await app.top.getByPlaceholder('街道、门牌号、楼层房间').fill('A&B 座 #7，100% 有人收')
  await button(app, '提交').click()
}

test('an address moves to a region without cities, whose list loads at the second attempt', async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /getGeoArea → 500/)
  await app.startAs('learner')
  await app.open('/pagesSystem/pages/user/more')
  await button(app, '我的地址').click()
  await app.answer({ path: globel.getGeoArea, status: 500 })
  await button(app, '编辑').first().click()
  await button(app, /所在地区/).click()
  const confirm = button(app, '确定')
  await expect(button(app, '重新加载')).toBeVisible()
  // Without a list there is nothing to confirm, so the button must be missing rather than do
  // nothing.
  await expect(confirm).toHaveCount(0)
  await app.answerNormally()
  await button(app, '重新加载').click()

  // The region is out of sight, at the end of the wheel.
  await app.text('西湖区').waitFor()
  // `dispatchEvent` skips the checks for visibility and position that would make a normal click
  // fail on an entry outside the wheel's window.
  await app.page.locator('.van-picker-column').first().getByText('澳门特别行政区').dispatchEvent('click')
  await app.settled()
  await confirm.click()
  await button(app, '提交').click()
  await app.at(ADDRESSES).waitFor()
  const [{ body }] = await app.requests(globel.updateStuAddress)
  // City and district have to be sent as empty text. Values left over from the previous region
  // would give an address that doesn't exist.
  expect(body).toMatchObject({ province: '澳门特别行政区', city: '', cityId: '', area: '', areaId: '' })
})

test('a course with books is ordered with a coupon and a new address, and paid at the second attempt @important', async ({
  app,
}) => {
  const course = productNamed('护考真题会员')
  await app.startAs('learner2')
  await app.open(DETAIL, { id: course.id })
  await button(app, '立即购买').click()
  await app.at(ORDER).waitFor()

  // This full name is the row's text while no address is chosen.
  await button(app, '收货地址 选择收货地址').click()
  await app.at(ADDRESSES).waitFor()
  await addAddress(app)
  await app.at(ADDRESSES).getByRole('button', { name: '沈妈妈' }).click()
  await expect(app.at(ORDER).getByText('A&B 座 #7，100% 有人收')).toBeVisible()

  await button(app, '优惠券 不使用优惠券').click()
  await app.text('老同学回馈').click()
  await button(app, '确定').click()
  // The course costs 268.00 and the coupon takes off 30.00, which leaves 238.00.
  await expect(app.top.locator('.order-foot')).toContainText('￥238.00')
  // Visiting the address list and returning without a choice must not reset the coupon.
  await button(app, /收货地址/).click()
  await app.at(ADDRESSES).getByRole('button', { name: '返回' }).click()
  await expect(app.at(ORDER).locator('.order-foot')).toContainText('￥238.00')

  await button(app, '立即支付').click()
  // The missing consent is reported next to the checkbox, which also gets the focus, and not in a
  // toast as well.
  await expect(app.top.getByRole('alert')).toHaveText('请阅读购买协议')
  await expect(app.top.getByRole('checkbox')).toBeFocused()
  await expect(app.toast('请阅读购买协议')).toHaveCount(0)
  await app.top.getByRole('checkbox').click()
  await button(app, '立即支付').click()
  await pay(app, '取消支付')
  await app.told('支付失败')
  // The second tap of the double click must not start another payment. The count below proves it:
  // one request for the cancelled attempt and one for this one, so two rather than three.
  await button(app, '立即支付').dblclick()
  await pay(app, '支付成功')
  await expect(app.text('您已成功购买')).toBeVisible()
  expect(await app.requests(globel.getWeChatPay)).toHaveLength(2)

  // The app offers to share products that earn a commission.
  await expect(app.page.getByRole('dialog', { name: '分享' })).toBeVisible()
  // The first "back" only closes the dialog; the success page stays until the second one.
  await app.back()
  await expect(app.page.getByRole('dialog', { name: '分享' })).toBeHidden()

  // On the way back, nothing can be ordered a second time.
  await app.back()
  await expect(app.at(ORDER).getByText('支付成功')).toBeVisible()
  await expect(app.at(ORDER).getByText('A&B 座 #7，100% 有人收')).toBeVisible()
  await expect(button(app, /立即支付|收货地址|优惠券/)).toHaveCount(0)
  await app.back()
  await expect(app.at(DETAIL).getByRole('button', { name: '前往学习中心' })).toBeVisible()

  await app.goto('MYORDER')
  // Paying took two attempts, but both belong to the same order.
  await expect(app.top.locator('.product-order', { hasText: course.name })).toHaveCount(1)
  await button(app, course.name).click()
  await expect(app.text('商品等待发货')).toBeVisible()
  await expect(app.text('238')).toBeVisible()
  await expect(app.text('A&B 座 #7，100% 有人收')).toBeVisible()
  await app.goto('DISCOUNTCOUPON')
  await expect(app.top.locator('.coupon-card', { hasText: '老同学回馈' })).toContainText('已使用')
  await app.goto('LEARN_INDEX')
  await expect(app.text(course.name)).toBeVisible()
})

/** Opens a course with books, by taps from the home page. */
async function openBooks(app: App) {
  // Without adverts, the home page shows nothing that could get in the way of the taps. The empty
  // answers have to be in place before it opens.
  for (const path of [globel.getAdvertisement, globel.getDistributionAdverts])
    await app.answer({ path, data: [] })
  await app.open()
  // Taps instead of a direct link leave the home page in the history, so there is something to go
  // back to.
  await app.tab('课程').click()
  await button(app, '护考真题会员').click()
}

test('an order keeps its coupon when the learner is asked for an address and chooses one', async ({
  app,
}) => {
  await app.startAs('learner2')
  await openBooks(app)
  await button(app, '立即购买').click()
  await button(app, /^优惠券/).click()
  await app.text('老同学回馈').click()
  await button(app, '确定').click()
  await app.top.getByRole('checkbox').check()
  await button(app, '立即支付').click()
  // The app has opened the address list by itself, since the order has a delivery and no address
  // yet.
  await app.at(ADDRESSES).getByText('使用').first().click()
  await app.at(ORDER).waitFor()
  // A coupon that gets lost on the return could still be shown for a moment, so the amount is
  // checked once the page has come to rest.
  await app.settled()
  await expect(app.top.locator('.order-foot')).toContainText('￥238.00')
  await button(app, '立即支付').click()
  await pay(app, '支付成功')
  await expect(app.text('您已成功购买')).toBeVisible()
  // `/./` accepts any text that isn't empty. Comparing with an array of one also proves that there
  // was only one request.
  expect(await app.requests(globel.getWeChatPay)).toMatchObject([
    { body: { stuCouponId: expect.stringMatching(/./), stuAddressId: expect.stringMatching(/./) } },
  ])
})

test("an address that a first buyer adds when asked is the order's, without another tap", async ({ app }) => {
  await app.startAsNew('13712340053')
  await openBooks(app)
  await button(app, '立即购买').click()
  await app.top.getByRole('checkbox').check()
  await button(app, '立即支付').click()
  await addAddress(app)
  await app.at(ADDRESSES).getByText('沈妈妈').waitFor()
  // Goes back without tapping the new address: the order has to pick it up unasked.
  await button(app, '返回').click()
  await expect(app.at(ORDER).getByText('A&B 座 #7，100% 有人收')).toBeVisible()
  await button(app, '立即支付').click()
  // `learner` and new users have to answer this question before the payment dialog comes up;
  // `learner2` doesn't get it.
  await app.page.getByRole('button', { name: '允许' }).click()
  await pay(app, '支付成功')
  await expect(app.text('您已成功购买')).toBeVisible()
  expect(await app.requests(globel.getWeChatPay)).toMatchObject([
    { body: { stuAddressId: expect.stringMatching(/./) } },
  ])
})

test('with ten pages open, an order still gets the chosen address, and "back" leads the way it was opened', async ({
  app,
}) => {
  await app.startAs('learner2')
  await openBooks(app)
  // The home page and the first course are two pages. Each round adds the distribution centre and
  // a course, so four rounds make 2 + 4 × 2 = 10. The order and the address list are then opened
  // on top of that.
  for (const course of ['错题重练计划', '慢病随访话术课', '情绪急救工具箱', '护考真题会员']) {
    await button(app, '分销中心').click()
    await app.readTo(button(app, course))
    await button(app, course).click()
  }
  await button(app, '立即购买').click()
  await button(app, /^收货地址/).click()
  await app.at(ADDRESSES).getByText('使用').first().click()
  await expect(app.at(ORDER)).toBeVisible()
  // The address was chosen two pages beyond the tenth, and still has to arrive in the order.
  await expect(button(app, '收货地址 选择收货地址')).toBeHidden()
  await button(app, '返回').click()
  await expect(app.at(DETAIL).getByText('护考真题会员').first()).toBeVisible()
  await app.back()
  await expect(app.top.getByRole('heading', { name: '分销中心' })).toBeVisible()
})

test('on a bad connection, an order waits for its address and is paid for once, even from another page', async ({
  app,
}) => {
  const { id } = productNamed('护考真题会员')
  await app.startAs('learner')
  // The first two requests fail, and the third one is slow.
  const sendAddress = await app.hold(globel.getTacitStuAddress)
  await app.loseAnswer(globel.getTacitStuAddress)
  await app.loseAnswer(globel.getTacitStuAddress)
  await app.open(ORDER, { id, name: '1', discountPrice: '268', delivery: '1', issue: '1' })
  await app.top.getByRole('checkbox').click()
  await button(app, '立即支付').click()
  // Both lost requests have to be over before the second tap on pay, so that this tap is the one
  // that meets the slow answer.
  await expect.poll(async () => (await app.requests(globel.getTacitStuAddress)).length).toBe(2)
  await app.settled()
  await button(app, '立即支付').click()
  // Released only after the tap, so the order has to wait for the address instead of being sent
  // without it.
  sendAddress()
  await app.page.getByRole('button', { name: '允许' }).click()

  // Keeps the payment unconfirmed while the learner moves on to the address list. The confirmation
  // then arrives while the order page isn't on top, and the success page must still follow.
  const confirmPayment = await app.hold('/pay/notify/:id')
  await pay(app, '支付成功')
  await button(app, /收货地址/).click()
  await app.at(ADDRESSES).waitFor()
  confirmPayment()
  await app.settled()
  await app.back()
  await expect(app.text('您已成功购买')).toBeVisible()
  expect(await app.requests(globel.getWeChatPay)).toMatchObject([
    { body: { stuAddressId: expect.stringMatching(/./) } },
  ])
})

test('an address that was deleted disappears from the order, even after the phone\'s own "back"', async ({
  app,
}) => {
  const { id } = productNamed('护考真题会员')
  await app.startAs('learner')
  await app.open(ORDER, { id, name: '1', discountPrice: '268', delivery: '1', issue: '1' })
  await button(app, /文三路/).click()
  await app.at(ADDRESSES).getByRole('button', { name: '删除' }).first().click()
  await app.told('删除成功')
  // This is the phone's "back", not the button in the title bar, so the order can't rely on a
  // handler of that button to learn about the deletion.
  await app.back()
  // The learner has other addresses left, but none of them may take the deleted one's place
  // unasked.
  await expect(button(app, '收货地址 选择收货地址')).toBeVisible()
})

test("the phone's next learner doesn't see the previous one's delivery address", async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /→ 401/)
  await app.startAs('learner')
  await app.open()
  const { id } = productNamed('护考真题会员')
  await app.goto('CONFIRMORDER', { id, name: '1', discountPrice: '268', delivery: '1', issue: '1' })
  await button(app, /文三路/).click()
  await app.at(ADDRESSES).getByRole('button', { name: '林妈妈' }).first().click()
  await expect(button(app, /和风公寓/)).toBeVisible()
  await app.settled()
  // From here on the school refuses the session. The next tap sends a request, which brings up the
  // dialog that leads to signing in.
  await app.answer({ path: '/b/', status: 401 })
  await button(app, /和风公寓/).click()
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  // Has to come before signing in, which would otherwise be refused as well.
  await app.answerNormally()
  await app.signIn('learner2')
  await app.at(HOME).waitFor()

  // With the address list held back, the order can show only what the app remembered. An address
  // of the previous learner would be visible here, before a fresh list could replace it.
  const release = await app.hold(globel.getStuAddressByPage)
  await app.back()
  await expect(button(app, '收货地址 选择收货地址')).toBeVisible()
  release()
})

test('after a refused order, an address chosen before a reload stays visible', async ({ app }) => {
  app.expectedFaults.push(/→ 200, code 0/)
  const { id } = productNamed('护考真题会员')
  await app.startAs('learner')
  await app.open(ORDER, { id, name: '1', discountPrice: '268', delivery: '1', issue: '1' })
  await button(app, /文三路/).click()
  await app.at(ADDRESSES).getByRole('button', { name: '林妈妈' }).first().click()
  // The reload clears the page's memory, so the chosen address has to come from somewhere that
  // outlasts it.
  await app.page.reload()
  await expect(button(app, /和风公寓/)).toBeVisible()
  await app.top.getByRole('checkbox').click()
  await app.answer({ path: globel.getWeChatPay, code: 0, msg: '库存不足' })
  await button(app, '立即支付').click()
  // Holds the list that the app may load again after the refusal, so the address on screen can't
  // come from a fresh response.
  const release = await app.hold(globel.getStuAddressByPage)
  await app.page.getByRole('button', { name: '允许' }).click()
  await app.told('库存不足')
  // Reads the text once, on purpose: `expect` on a locator would retry and also pass if the
  // address vanished and came back.
  expect(await app.top.innerText()).toContain('和风公寓')
  release()
})

/** Finds it in the home page's catalogue, and pays for it. */
async function buyFromCatalogue(app: App, name: string) {
  // Needs the home page on top and an account that gets the question before paying. It ends with
  // the share dialog open, so the caller's next "back" closes that dialog and doesn't leave the
  // page.
  await app.top.getByRole('navigation', { name: '主导航' }).getByText('课程').click()
  await app.top.getByRole('tab', { name: '限时与分享' }).click()
  await app.top.getByRole('tab', { name: '分享有礼' }).click()
  await button(app, name).click()
  await button(app, '立即购买').click()
  await app.at(ORDER).getByRole('checkbox').check()
  await button(app, '立即支付').click()
  await app.page.getByRole('button', { name: '允许' }).click()
  await pay(app, '支付成功')
  await expect(app.page.getByRole('dialog', { name: '分享' })).toBeVisible()
}

test('after buying a course, "back" leads to where it was found, and the course is among the classes', async ({
  app,
}) => {
  const { name } = productNamed('慢病随访话术课')
  await app.answer({ path: globel.getAdvertisement, data: [] })
  await app.startAs('learner')
  await app.open(HOME, { index: 'learn' })
  await expect(app.text('我的班级')).toBeVisible()
  await buyFromCatalogue(app, name)
  // The first "back" closes the share dialog and stays on the success page, the second leads to
  // the order and the third to the product.
  for (const place of ['/pagesCourse/pages/shopDetails/placeorder/successful/successful', ORDER, DETAIL]) {
    await app.back()
    await app.at(place).waitFor()
  }
  await app.at(DETAIL).getByRole('button', { name: '返回' }).click()

  // The home page has kept its inner tab, so the learner is back at the place where the course was
  // found.
  await expect(app.top.getByRole('tab', { name: '分享有礼' })).toHaveAttribute('aria-selected', 'true')
  await expect(button(app, name)).toBeVisible()
  await app.top.getByRole('navigation', { name: '主导航' }).getByText('学习').click()
  // The name can also be in a part of the home page that is hidden at the moment, so only visible
  // matches count.
  await expect(app.top.getByText(name).filter({ visible: true })).toBeVisible()
})

// With 500, the list of orders can't tell the app about the payment, and the course still has to
// appear.
for (const status of [200, 500])
  test(`a course that the school confirms late appears under "学习" by itself, with orders → ${status}`, async ({
    app,
  }) => {
    app.expectedFaults.push(STATUS_LINE, /orderList → 500/)
    const { name } = productNamed('慢病随访话术课')
    const course = app.top.getByText(name).filter({ visible: true })
    await app.answer({ path: globel.getAdvertisement, data: [] })
    // Payments stay unconfirmed until the returned function is called.
    const confirm = await app.confirmPaymentsLate()
    await app.startAs('learner')
    await app.open()
    // Set after the start, so the home page itself still opens with normal answers.
    if (status !== 200) await app.answer({ path: globel.getOrdersByUserId, status })
    await buyFromCatalogue(app, name)
    await app.back()
    await button(app, '前往学习').click()
    await expect(app.text('我的班级')).toBeVisible()
    await expect(course).toHaveCount(0)
    await confirm()
    // Nothing is tapped or reloaded after the confirmation, so the app has to ask again on its
    // own. The long timeout leaves room for that.
    await expect(course).toBeVisible({ timeout: 90_000 })
  })

test('a free course is activated with one tap', async ({ app }) => {
  const { id, name } = productNamed('教资报考一次说清')
  await app.startAs('learner2')
  await app.open(ORDER, { id, name: encodeURIComponent(name), discountPrice: '0.00' })
  await app.top.getByRole('checkbox').click()
  // At a price of 0.00 no payment dialog follows: the tap itself completes the order.
  await button(app, '立即支付').click()
  await app.told('激活成功')
  await expect(app.at(HOME).getByText(name)).toBeVisible()
})

test('an order with delivery asks for an address once, and can then be paid without one', async ({ app }) => {
  const { id } = productNamed('护考真题会员')
  await app.startAs('learner2')
  await app.open(ORDER, { id, name: '1', discountPrice: '268', delivery: '1', issue: '1' })
  // Waits until the coupons are loaded, so that the taps below meet a finished page.
  await expect(app.text(/\d张可用/)).toBeVisible()
  await app.top.getByRole('checkbox').check()
  await button(app, '立即支付').click()
  await app.at(ADDRESSES).waitFor()
  // Being asked for an address must come before the order is created, not after.
  expect(await app.requests(globel.getWeChatPay)).toEqual([])
  await addAddress(app)
  await button(app, /沈妈妈/).click()
  await expect(app.at(ORDER).getByText('100% 有人收')).toBeVisible()
  await expect(app.text('未填写收货地址')).toBeHidden()

  // Delete the address, so that there is none again.
  await button(app, /收货地址/).click()
  const card = app.top.locator('.address-card', { hasText: '沈妈妈' })
  await card.getByRole('button', { name: '删除' }).click()
  await app.told('删除成功')
  await app.back()
  await button(app, '立即支付').click()
  await app.at(ADDRESSES).waitFor()
  // Going back without an address counts as the learner's answer. The row then says that none is
  // given, and the next tap pays instead of asking again.
  await app.back()
  await expect(app.text('未填写收货地址')).toBeVisible()
  await button(app, '立即支付').click()
  await pay(app, '支付成功')
  await expect(app.text('您已成功购买')).toBeVisible()
  // The address id is sent as empty text, not as that of the deleted address.
  expect(await app.requests(globel.getWeChatPay)).toMatchObject([{ body: { stuAddressId: '' } }])
})

test('a product that a link calls free is sold at its price', async ({ app }) => {
  const { id, name } = productNamed('护考真题会员')
  await app.startAs('learner2')
  await app.open(ORDER, { id, name: '1', discountPrice: '0' })
  await app.top.getByRole('checkbox').click()
  await button(app, '立即支付').click()
  // The link says 0, but the payment dialog asks for 268.00: the amount doesn't come from the
  // link.
  await expect(app.page.getByText('268.00')).toBeVisible()
  await pay(app, '取消支付')
  await app.told('支付失败')
  await app.goto('MYORDER')
  await expect(app.top.locator('.product-order', { hasText: name })).toBeVisible()
  // A cancelled payment leaves its order in the list, still waiting for the money.
  await expect(app.text('付款中')).toBeVisible()
})

test('a payment is noticed although its response is lost or the app is closed', async ({ app }) => {
  const order = async (name: string) => {
    await app.open(ORDER, { id: productNamed(name).id, name: '1', discountPrice: '49' })
    await app.top.getByRole('checkbox').click()
    await button(app, '立即支付').click()
  }
  await app.startAs('learner2')
  await order('中医护理小课')
  // The payment goes through, but the app never gets the response that says so and has to find out
  // another way.
  await app.loseAnswer('/pay/notify/:id')
  await pay(app, '支付成功')
  await expect(app.text('您已成功购买')).toBeVisible()

  // Starts listening before the tap; a response that came earlier would be missed.
  const answer = app.page.waitForResponse(`**${globel.getWeChatPay}`)
  await order('易混知识点辨析')
  await app.page.getByRole('button', { name: '支付成功' }).waitFor()
  // Calls the notification address directly, so the school hears of the payment while the app's
  // dialog is still unanswered. The reload then stands for closing and reopening the app.
  await app.page.request.get((await (await answer).json()).data.notifyUrl)
  await app.page.reload()
  await expect(app.text('您已成功购买')).toBeVisible()
})

test("coupons that fail to load can be reloaded, and aren't reported as missing", async ({ app }) => {
  await app.startAs('learner2')
  await app.loseAnswer(globel.getProductCoupons)
  await app.open(ORDER, { id: productNamed('易混知识点辨析').id, name: '1', discountPrice: '79' })
  await button(app, /优惠券/).click()
  await button(app, '重新加载').click()
  await app.text('小课体验券').click()
  await button(app, '确定').click()
  // 79.00 less a coupon of 9.99 is 69.01, so the cents have to be calculated and shown correctly.
  await expect(app.top.locator('.order-foot')).toContainText('￥69.01')
})

test('name and identity number are checked and sent before the order', async ({ app }) => {
  const { id } = productNamed('写作批改十次卡')
  await app.startAs('learner2')
  await app.open(ORDER, { id, name: '1', discountPrice: '159' })
  await app.top.getByRole('checkbox').click()
  await app.top.getByPlaceholder('请输入真实姓名').fill('沈泽川')
  // Only the last character is wrong. The first 17 digits, multiplied by the standard weights, add
  // up to 167; 167 mod 11 is 2, which requires an X and not a 1.
  await app.top.getByPlaceholder('请输入身份证号码').fill('110105194912310021')
  await button(app, '立即支付').click()
  await expect(app.text('请输入正确的身份证号码')).toBeVisible()
  // A number that fails the check must not leave the phone.
  expect(await app.requests(globel.saveStuIdMsg)).toEqual([])
  // The right check character, in lower case, which has to be accepted too.
  await app.top.getByPlaceholder('请输入身份证号码').fill('11010519491231002x')
  await button(app, '立即支付').click()
  await pay(app, '支付成功')
  await expect(app.text('您已成功购买')).toBeVisible()
  expect(await app.requests(globel.saveStuIdMsg)).toMatchObject([{ query: { idName: '沈泽川' } }])
})

test("a product can be bought although the app can't find out whether it needs the buyer's name", async ({
  app,
}) => {
  app.expectedFaults.push(/checkEleFlag/)
  await app.startAs('learner2')
  // The question is refused in the first round, and stays unanswered for 20 seconds in the second.
  // Neither may keep the payment dialog from opening.
  for (const trouble of [{ code: 0, msg: '商品不存在' }, { delay: 20_000 }]) {
    await app.answer({ path: globel.checkEleFlag, ...trouble })
    await app.open(ORDER, { id: productNamed('中医护理小课').id, name: '1', discountPrice: '49' })
    await app.top.getByRole('checkbox').click()
    await button(app, '立即支付').click()
    // Cancelling leaves the product unbought, so the second round can order it again.
    await pay(app, '取消支付')
    await app.told('支付失败')
  }
})

test('a form after paying is linked to its order, and can be skipped if it fails', async ({ app }) => {
  // The default form id "0" leads to a form that can't be loaded, which is the case where the
  // learner continues without it.
  const order = (name: string, formId = '0') => ({
    id: productNamed(name).id,
    name: '1',
    discountPrice: '49',
    isSpecialForm: '1',
    formId,
    recordId: '77',
  })
  const { id: formId } = formNamed(org, '意见反馈')!
  app.expectedFaults.push(/code 0/)
  await app.startAs('learner2')
  await app.open(ORDER, order('中医护理小课'))
  await app.top.getByRole('checkbox').click()
  await button(app, '立即支付').click()
  await pay(app, '支付成功')
  await button(app, '继续').click()
  await expect(app.text('您已成功购买')).toBeVisible()

  await app.goto('CONFIRMORDER', order('易混知识点辨析', formId))
  await app.top.getByRole('checkbox').click()
  await button(app, '立即支付').click()
  await pay(app, '支付成功')
  await app.text('课程内容').click()
  await app.top.locator('textarea').fill('讲义很好')
  await button(app, '提交反馈').click()
  await expect(app.text('您已成功购买')).toBeVisible()
  const [{ body }] = await app.requests(globel.saveStuQuestionnaire)
  // The body holds one entry for each of the two answers, the choice and the text. Both have to
  // carry the `recordId` from the order's link.
  expect(Object.values(body)).toMatchObject([{ recordId: '77' }, { recordId: '77' }])
})

test('a ticket is bought, another one only if it is chosen, and the activity then has two more guests', async ({
  app,
}) => {
  const { id, sold } = productNamed('临床操作体验日')
  await app.startAs('learner2')
  await app.open('/pagesCourse/pages/productDetails/productDetails', { id })
  await button(app, '立即报名').click()
  await expect(app.text(`已有${sold}人报名`)).toBeVisible()
  await expect(app.top.getByRole('radio', { name: '早鸟票' })).toBeDisabled()
  await app.top.getByRole('radio', { name: '双人同行票' }).click()
  await button(app, '下一步').click()
  // The dialog shows the price of the chosen ticket, not that of the one selected at first.
  await expect(app.page.getByText('100.00')).toBeVisible()
  await pay(app, '支付成功')
  await expect(app.at('/pagesForm/pages/formDetails/formDetails')).toBeVisible()
  await app.back()
  await expect(app.top.getByRole('radio', { name: '双人同行票' })).toContainText('剩余门票：7张')
  await expect(app.text('报名成功')).toBeVisible()
  // After a purchase nothing is preselected, so a further ticket can't be taken by just tapping
  // on.
  await expect(app.top.getByRole('radio', { checked: true })).toHaveCount(0)
  await app.top.getByRole('radio', { name: '线上旁听' }).click()
  await button(app, '下一步').click()
  // This ticket leads straight to the form for guests, without a payment dialog.
  await expect(app.at('/pagesForm/pages/formDetails/formDetails')).toBeVisible()
  await app.back()
  await expect(app.text('报名成功')).toBeVisible()
  await app.back()
  await expect(app.text(`${sold + 2}`)).toBeVisible()
})

test('until the school confirms a ticket, another one can be bought, but not the same one again', async ({
  app,
}) => {
  const { id, name } = productNamed('临床操作体验日')
  const confirm = await app.confirmPaymentsLate()
  await app.startAs('learner2')
  await app.open(TICKETS, { id })
  const choose = async (ticket: string) => {
    await app.top.getByRole('radio', { name: ticket }).click()
    await button(app, '下一步').click()
  }
  for (const ticket of ['单人票', '双人同行票']) {
    await choose(ticket)
    await pay(app, '支付成功')
    // The app leaves the ticket page once the payment is made. Going back before that would leave
    // the wrong page.
    await app.at(TICKETS).waitFor({ state: 'hidden' })
    await app.back()
  }
  // The school doesn't know of the first payment yet, so the app itself has to remember that this
  // ticket is paid for.
  await choose('单人票')
  await app.told('已收到付款')
  await expect(app.page.getByRole('button', { name: '支付成功' })).toHaveCount(0)
  await confirm()
  await app.goto('MYORDER')
  const orders = app.top.locator('.product-order', { hasText: name })
  // Two different tickets were paid for, and the refused third choice has left no order.
  await expect(orders.filter({ hasText: '待评论' })).toHaveCount(2)
})

/** Closes the app while the payment sheet is open, and opens it again. Returns a function that pays for that order. */
async function closeWhilePaying(app: App) {
  const { id, name } = productNamed('易混知识点辨析')
  await app.startAs('learner2')
  await app.open(ORDER, { id, name: encodeURIComponent(name), discountPrice: '79' })
  await app.top.getByRole('checkbox').click()
  // The response contains the address that reports this payment, which is needed after the page
  // that received it is gone.
  const order = app.page.waitForResponse(`**${globel.getWeChatPay}`)
  await button(app, '立即支付').click()
  const { notifyUrl } = (await (await order).json()).data
  // Reloading before the dialog is open could interrupt the order itself instead of the payment.
  await app.page.getByRole('button', { name: '支付成功' }).waitFor()
  await app.page.reload()
  // The reload has cleared the tick. It is set again so that callers can tap on pay at once.
  await app.top.getByRole('checkbox').click()
  return () => app.page.request.get(notifyUrl)
}

test('after the app was closed during a payment, the learner decides whether to wait or to pay', async ({
  app,
}) => {
  const payEarlier = await closeWhilePaying(app)
  const question = app.page.getByRole('dialog', { name: '上次的付款还没有结果，如已付款请稍候' })
  await button(app, '立即支付').click()
  await question.getByRole('button', { name: '稍候' }).click()
  // Choosing to wait settles nothing for good: the next tap asks the same question again.
  await button(app, '立即支付').click()
  await question.getByRole('button', { name: '继续付款' }).click()
  await pay(app, '取消支付')
  await app.told('支付失败')
  await payEarlier()
})

test('a payment during which the app was closed leads on when the school hears of it late', async ({
  app,
}) => {
  const payEarlier = await closeWhilePaying(app)
  await button(app, '立即支付').click()
  await app.page.getByRole('dialog').getByRole('button', { name: '稍候' }).click()
  await payEarlier()
  // The success page has to open by itself, as nothing is tapped after the payment is reported.
  await expect(app.text('您已成功购买')).toBeVisible({ timeout: 60_000 })
  // Waiting must not create a second order; the only request is the one from before the app was
  // closed.
  expect(await app.requests(globel.getWeChatPay)).toHaveLength(1)
})

test('a paid course shows as bought on the way back, even if the payment app never returns', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open(DETAIL, { id: productNamed('慢病随访话术课').id })
  await button(app, '立即购买').click()
  await app.top.getByRole('checkbox').click()
  // The app gets no response to the payment, as if the payment app had never come back.
  const release = await app.hold('/pay/notify/:id')
  await button(app, '立即支付').click()
  await app.page.getByRole('button', { name: '允许' }).click()
  await pay(app, '支付成功')
  // Makes sure that the payment has been sent before leaving the page; otherwise "back" would only
  // abandon the order.
  await expect.poll(async () => (await app.requests('/pay/notify/:id')).length).toBe(1)
  await app.back()
  await expect(button(app, '前往学习中心')).toBeVisible()
  release()
})

test('on a slow connection, the amount can\'t change after the tap on "pay"', async ({ app }) => {
  const course = productNamed('易混知识点辨析').id
  const activity = productNamed('临床操作体验日').id
  // Without `checked`, the locator finds the radio button in either state; with `true`, it finds
  // it only once it is selected.
  const radio = (name: string, checked?: boolean) => app.top.getByRole('radio', { name, checked })
  /** a control that is tapped too late, and what it would show */
  const changes = [
    [ORDER, { id: course, name: '1', discountPrice: '79' }, button(app, /优惠券/), button(app, '确定')],
    [TICKETS, { id: activity, name: '1' }, radio('双人同行票'), radio('双人同行票', true)],
    [$mRoutesConfig.MEMBEROPEN, {}, radio('12个月'), radio('12个月', true)],
  ] as const
  await app.startAs('learner2')
  for (const [page, query, late, change] of changes) {
    await app.open(page, query)
    await late.waitFor()
    if (page === ORDER) await app.top.getByRole('checkbox').click()
    // Keeps the request for the order pending, which is the time in which a late tap could change
    // the amount.
    const release = await app.hold(globel.getWeChatPay)
    await button(app, /立即支付|下一步|马上开通/).click()
    // `force` taps without waiting for the control to be enabled or uncovered. A normal click
    // would wait for just that and never reach a locked control.
    await late.click({ force: true })
    release()
    await app.page.getByRole('button', { name: '取消支付' }).waitFor()
    // Checked when the payment dialog is open: the coupon list hasn't opened, and the other ticket
    // or period isn't selected.
    await expect(change).toBeHidden()
    await pay(app, '取消支付')
  }
})

test('a paid ticket leads to the form for guests, even if the app was closed during the payment', async ({
  app,
}) => {
  await app.startAs('learner2')
  await app.open('/pagesCourse/pages/productDetails/productDetails', {
    id: productNamed('临床操作体验日').id,
  })
  await button(app, '立即报名').click()
  const answer = app.page.waitForResponse(`**${globel.getWeChatPay}`)
  // No ticket is chosen here, so the one that the page has preselected is bought.
  await button(app, '下一步').click()
  await app.page.getByRole('button', { name: '支付成功' }).waitFor()
  await app.page.request.get((await (await answer).json()).data.notifyUrl)
  await app.page.reload()
  await expect(app.at('/pagesForm/pages/formDetails/formDetails')).toBeVisible()
  await app.back()
  await expect(app.text('报名成功')).toBeVisible()
  // The restored page has to know about the purchase, and offers no next step until another ticket
  // is chosen.
  await expect(button(app, '下一步')).toBeHidden()
})

test('the first available ticket is selected, and an activity without tickets says so', async ({ app }) => {
  const { id } = productNamed('临床操作体验日')
  // Without `leftNum`, the ticket has no limit. The early ticket gets 0 and is sold out, so the
  // selection has to skip it and fall on the second one.
  const ticket = (name: string, leftNum?: number) => ({ id: name, name, price: 10, leftNum })
  await app.answer({ path: globel.getTickets, data: [ticket('早鸟票', 0), ticket('单人票')] })
  await app.startAs('learner2')
  await app.open(TICKETS, { id })
  await expect(app.top.getByRole('radio', { name: '单人票' })).toBeChecked()
  await app.answer({ path: globel.getTickets, data: [] })
  // The page has already loaded its tickets, so the empty list takes effect only with a reload.
  await app.page.reload()
  await expect(app.text('暂无可选门票')).toBeVisible()
  await expect(button(app, '下一步')).toBeDisabled()
})

test('outside of an order, a tap on an address opens its form', async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pagesSystem/pages/user/more')
  await button(app, '我的地址').click()
  // The list was opened from the settings, so there is no order to hand the address to.
  await button(app, '林妈妈 13900002037').click()
  await expect(app.top.getByPlaceholder('请填写收货人')).toHaveValue('林妈妈')
})

test('one address stays the default, even if a change fails', async ({ app }) => {
  await app.startAs('learner')
  await app.open(ADDRESSES)
  const rows = app.top.locator('.address-card')
  // The locator is evaluated anew at each use, so it follows the mark from one card to another.
  const isDefault = app.top.locator('.address-card', { hasText: '已经设置为默认' })
  await expect(isDefault).toContainText('文三路')
  app.expectedFaults.push(/code 0/)
  // Only the first change is refused; the second tap on the same card goes through.
  await app.answer({ path: globel.updateStuAddress, code: 0, msg: '网络繁忙', times: 1 })
  await rows.nth(2).getByRole('button', { name: '设置为默认' }).click()
  await app.told('网络繁忙')
  // The mark must not move before the school has agreed, or it must return after the refusal.
  await expect(isDefault).toContainText('文三路')
  await rows.nth(2).getByRole('button', { name: '设置为默认' }).click()
  await app.told('已设为默认地址')
  await expect(isDefault).toContainText('护理学院')
  // The new default has to be in view without scrolling, and the last check makes sure that the
  // former one has lost its mark.
  await expect(isDefault).toBeInViewport()
  await expect(isDefault).toHaveCount(1)
})
