/*
 * Drives the app through buying courses in a group and through asking friends for help with one.
 * The first person acts on `app`; others get a phone of their own from `app.friend()` and often
 * arrive by the link that `share()` returned. Payments go through `order`, which starts from a
 * page that shows the wished button on top. Mostly the visible texts decide, but who is credited
 * and what is sent is read from the recorded requests, looked up by the addresses in `globel`.
 * Where days have to pass, a test moves the school's clock and then the page's.
 */
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'
import { appealBy, productNamed } from '../support/school'

const pages = '/pagesCourse/pages'
const SALE = `${pages}/puzzlePiece/puzzlePieceDetail`
const GROUP = `${pages}/puzzlePiece/puzzlePieceRegiments`
const BARGAIN = `${pages}/friendsHelp/friendsHelp`
const RECORD = `${pages}/friendsHelp/friendsHelpDetails`
const LEADER = `${pages}/puzzlePiece/commanderHelp`

/**
 * The name has to match in full: otherwise '前往学习' would also find '前往学习中心', and Playwright refuses
 * to click when a locator finds several elements.
 */
const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })

/** WeChat asks for permission once, at a learner's first payment. */
async function order(app: App, wish: string, isFirstPayment = false) {
  // The caller has to be on a page whose button with this name leads to the order; `wish` is
  // '我要开团' to start a group and '我要参团' to join one.
  await button(app, wish).click()
  await app.at(`${pages}/confirmOrder/confirmOrder`).getByRole('checkbox').check()
  await button(app, '立即支付').click()
  // The click waits for the button to appear, so a wrong flag makes the test hang here. In these
  // tests 'learner' and '13800000108' pay for the first time, while 'learner2' has paid before.
  if (isFirstPayment) await app.page.getByRole('button', { name: '允许' }).click()
  await app.page.getByRole('button', { name: '支付成功' }).click()
  // Callers go on with `app.top`, so the order page has to be gone before they look for anything
  // there.
  await expect(app.at(`${pages}/confirmOrder/confirmOrder`)).toBeHidden()
}

/**
 * The link is opened first and the login follows, so what the link carries has to survive the
 * login. The link has no leading slash, hence the one after `#`. The account type admits
 * 'learner2' or digits that start with 1, such as '13800000108'.
 */
async function comeByLink(friend: App, link: string, account: 'learner2' | `1${number}`) {
  await friend.page.goto(`${friend.address}/#/${link}`)
  await friend.signIn(account)
}

/** As if the phone was locked, or showed another app. */
const lookAgain = (app: App) => app.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

/**
 * This leaves the page that the test was on, so it belongs at the end of a test.
 */
async function expectInClasses(app: App, course: string) {
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  await expect(app.text(course)).toBeVisible()
}

test('two learners complete a group purchase, and both get the course', async ({ app }) => {
  const { id, name } = productNamed('亲友同学急救课')
  await app.startAs('learner')
  await app.open(SALE, { id })
  // Unlike `button`, this matches a part of the name, so the exclamation mark at its end can be
  // left out.
  await app.top.getByRole('button', { name: '请发起拼团抢占第一名' }).click()
  await order(app, '我要开团', true)
  // The group needs two members and the leader has paid: 2 - 1 = 1 is missing.
  await expect(app.text('还差1人，成团后即可开始学习')).toBeVisible()
  await button(app, '查看拼团详情').click()
  await expect(app.text('参团成功！')).toBeVisible()
  const link = await app.share()

  const friend = await app.friend()
  await comeByLink(friend, link, 'learner2')
  await expect(friend.at(GROUP).getByText('团长')).toBeVisible()
  await order(friend, '我要参团')
  await expect(friend.text('您已成功购买')).toBeVisible()
  await expect(button(friend, '查看拼团详情')).toBeHidden()
  // Requests of both phones are recorded in one list, in order: the leader's payment comes first
  // and is skipped, the friend's is second.
  const [, { body }] = await app.requests(globel.getWeChatPay)
  // The whole link is parsed, not just its query. The path up to the question mark thereby becomes
  // part of the first parameter's name: 'a/b?x=1&recommendId=7' yields 'a/b?x' and 'recommendId'.
  // So this finds `recommendId` only if another parameter comes before it.
  expect(body.shareStuId, 'the leader earns the commission').toBe(
    new URLSearchParams(link).get('recommendId'),
  )
  await button(friend, '前往学习').click()
  await expect(friend.text(name)).toBeVisible()
  // The leader's page has been open since before the friend paid, and has to show the complete
  // group without being opened again.
  await lookAgain(app)
  await expect(app.text('拼团成功！')).toBeVisible()
  await expectInClasses(app, name)
})

test('a friend joins the group of a learner who shared it before it existed', async ({ app }) => {
  const { id } = productNamed('亲友同学急救课')
  await app.startAs('learner2')
  await app.open(SALE, { id })
  await app.top.getByRole('button', { name: '请发起拼团抢占第一名' }).click()
  // An enabled button shows that the page is ready, so that the link is taken from a finished
  // page, still before the payment that creates the group.
  await expect(button(app, '我要开团')).toBeEnabled()
  const link = await app.share()
  await order(app, '我要开团')
  await expect(app.text('还差1人')).toBeVisible()

  const friend = await app.friend()
  await comeByLink(friend, link, '13800000108')
  // The link was made before the group and leads to a choice of groups, so the friend needs this
  // extra step. In the test above, the link led straight to '我要参团'.
  await button(friend, '去拼团').click()
  await order(friend, '我要参团', true)
  await expect(friend.text('您已成功购买')).toBeVisible()
})

test('a group whose payment the school confirms late says so, and then shows the buyer by itself', async ({
  app,
}) => {
  // This has to precede the order, so that its payment is held back as well. The function returned
  // lets the confirmation through.
  const confirm = await app.confirmPaymentsLate()
  await app.startAs('learner2')
  await app.open(GROUP, { activityId: productNamed('亲友同学急救课').id })
  await order(app, '我要开团')
  await expect(app.text('成团后即可开始学习')).toBeVisible()
  // Before the confirmation the page can't know how many members are missing, so it must not name
  // a number.
  await expect(app.text(/还差/)).toBeHidden()
  await button(app, '查看拼团详情').click()
  await expect(app.text('已收到付款')).toBeVisible()
  // Offering the button again would invite the buyer to pay twice.
  await expect(button(app, '我要开团')).toBeHidden()
  await confirm()
  // Nothing is clicked and no event is sent after `confirm()`, so the page has to ask again on its
  // own; the long timeout leaves it time for that.
  await expect(app.text('参团成功！')).toBeVisible({ timeout: 90_000 })
  await expect(app.text('已收到付款')).toBeHidden()
})

test("a group that doesn't fill up is refunded, and its members are told", async ({ app }) => {
  const { id, name } = productNamed('静脉输液两人同行')
  // Starts the test at the present time, from which both clocks are moved on below.
  await app.setTime(new Date().toISOString())
  await app.startAs('learner2')
  await app.open(GROUP, { activityId: id })
  await order(app, '我要开团')
  await button(app, '查看拼团详情').click()
  await expect(app.text('参团成功！')).toBeVisible()

  // 3 * 24 * 3,600,000 = 259,200,000 milliseconds, which is three days.
  const later = new Date(Date.now() + 3 * 24 * 3_600_000).toISOString()
  // The school's clock goes first: when the page notices its own jump and asks, the school already
  // answers for the later time.
  await app.page.request.put(`${app.address}/demo/clock`, { data: { time: later } })
  await app.page.clock.setSystemTime(later)
  await expect(app.text('已支付的款项将原路退回')).toBeVisible()
  await expect(app.text('参团成功！')).toBeHidden()
  await app.goto('MYORDER')
  // The failed order has to stay in the list, marked as failed, rather than vanish.
  await expect(app.top.locator('.product-order', { hasText: name })).toBeVisible()
  await expect(app.text('拼团失败')).toBeVisible()
})

test('a visitor who wants to join a group returns to it after the login', async ({ app }) => {
  const { id } = productNamed('基础护理三人同行')
  await app.startAs('visitor')
  await app.open(SALE, { id })
  // Taking the second group makes the check meaningful: a return to whichever group is listed
  // first would show another leader.
  const group = app.top.locator('.joinable-group').nth(1)
  // `textContent` of a matched element is a string, so the assertion only satisfies the type.
  const leader = (await group.locator('.ellipsis').textContent())!
  await group.getByRole('button', { name: '去拼团' }).click()
  await app.signIn('learner2')
  // The leader's name may appear more than once on the page, and an expectation of visibility
  // accepts a single match only.
  await expect(app.at(GROUP).getByText(leader).first()).toBeVisible()
  await expect(button(app, '我要参团')).toBeEnabled()
})

test("groups can't be started outside of the sale, nor joined by members of another group", async ({
  app,
}) => {
  await app.startAs('learner')
  for (const [name, state] of [
    ['三天自习搭子团', '活动即将开始'],
    ['护理面试互练团', '正在拼团'],
  ]) {
    await app.open(SALE, { id: productNamed(name).id })
    await expect(app.text(state)).toBeVisible()
    // A count of zero is also true of a page that is still loading. Waiting for the state and for
    // outstanding work makes the absence below mean something.
    await app.settled()
    await expect(app.top.getByRole('button', { name: /发起拼团|去拼团/ })).toHaveCount(0)
  }

  await app.open(SALE, { id: productNamed('基础护理三人同行').id })
  // Here the button is offered, and the refusal comes after the tap, together with a way to the
  // learner's own group.
  await button(app, '去拼团').click()
  await expect(app.text('您已经在另一个团中')).toBeVisible()
  await button(app, '查看我的拼团').click()
  await expect(app.text('参团成功！')).toBeVisible()
})

test('while groups fail to load, the sale claims nothing about them, and the learner can open one', async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /getHeadCollagePage → 500/)
  await app.startAs('learner2')
  // The two requests fail differently: this list is merely late and arrives after `release()`,
  // while the other one below answers with an error throughout.
  const release = await app.hold(globel.getPuzzleList)
  await app.answer({ path: globel.getHeadCollagePage, status: 500 })
  await app.open(SALE, { id: productNamed('基础护理三人同行').id })
  const opening = button(app, '请发起拼团抢占第一名！')
  await expect(opening).toBeVisible()
  // While the list is unknown, saying that nobody has an open group would be a false statement.
  // This has to be checked before `release()`.
  await expect(app.top.getByText('当前没有小伙伴正在拼团')).toHaveCount(0)
  release()
  await expect(app.text('查看更多拼团详情')).toBeVisible()
  await opening.click()
  await expect(button(app, '我要开团')).toBeEnabled()
})

test('a sale without an end date stays open, without a countdown', async ({ app }) => {
  await app.startAs('learner2')
  // The answer leaves out any end date on purpose; the page has to cope with its absence and still
  // let the learner start a group.
  await app.answer({ path: globel.getActivityPuzzle, data: { name: '常年拼团', needNum: 3, isJoin: '1' } })
  await app.open(GROUP, { activityId: productNamed('基础护理三人同行').id })
  await expect(button(app, '我要开团')).toBeEnabled()
  // The enabled button above shows that the sale has been loaded, so a countdown would be visible
  // by now.
  await expect(app.top.getByText(/结束/)).toHaveCount(0)
})

test("a learner who has a course can't buy it again in a group", async ({ app }) => {
  await app.startAs('13800000108')
  await app.open(SALE, { id: productNamed('静脉输液两人同行').id })
  // The refusal has to come at this tap, before any order page or payment.
  await button(app, '去拼团').click()
  await expect(app.text('您已经有这门课程了')).toBeVisible()
  await expect(button(app, '我要参团')).toBeHidden()
  await button(app, '前往学习').click()
  await expect(app.text('静脉输液两人同行')).toBeVisible()
})

test('a member of a complete group can go to the course after the end of the sale', async ({ app }) => {
  await app.startAs('learner2')
  await app.open(GROUP, { activityId: productNamed('护理面试互练团').id })
  await expect(app.text('活动结束！')).toBeVisible()
  await button(app, '前往学习').click()
  await expect(app.text('护理面试互练团')).toBeVisible()
})

test('friends who open the link help until the course is free', async ({ app }) => {
  const { id, name } = productNamed('心电图两人助力课')
  await app.startAs('learner')
  await app.open(BARGAIN, { id })
  await button(app, '好友助力').click()
  await expect(app.at(RECORD).getByText('已助力0人,还差2人')).toBeVisible()
  const link = await app.share()

  // Two helpers are missing, so the loop has exactly two friends. `as const` keeps the accounts as
  // literal types; as plain strings they wouldn't fit the parameter of `comeByLink`.
  for (const account of ['learner2', '13800000108'] as const) {
    const friend = await app.friend()
    await comeByLink(friend, link, account)
    await button(friend, '帮好友助力一下').click()
    await friend.told('助力成功')
    // The button goes away after the help, so one friend can't help twice.
    await expect(button(friend, '帮好友助力一下')).toBeHidden()
  }
  await lookAgain(app)
  await expect(app.text('恭喜您！助力好友成功')).toBeVisible()
  // The page below was opened before anyone had helped, and has to show the new state on return.
  await app.back()
  await expect(app.at(BARGAIN).getByRole('button', { name: '前往学习中心' })).toBeVisible()
  await expectInClasses(app, name)
})

test('friends get the same consultant, whether they come by link or by poster', async ({ app }) => {
  // A user whom three consultants have advised.
  await app.startAsNew('15500000000')
  const { id } = productNamed('心电图两人助力课')
  await app.open(BARGAIN, { id })
  await button(app, '好友助力').click()
  await expect(app.at(RECORD).getByText('已助力0人,还差2人')).toBeVisible()
  const link = await app.share()
  const consultant = new URLSearchParams(link).get('handleUserId')

  // Waiting starts before the taps, since a quick response could otherwise pass unnoticed. The
  // promise is awaited only after them.
  const made = app.page.waitForResponse(`**${globel.getWechatMiniQrcodeUrl}`)
  await button(app, '邀请好友来助力').click()
  await button(app, '分享到朋友圈').click()
  const { shareId } = (await (await made).json()).data

  // The link names the consultant itself, while the poster's address carries only an id, from
  // which the app has to find the same consultant.
  for (const [address, account] of [
    [link, 'learner2'],
    [`pages/share/share?scene=${shareId}`, '13800000108'],
  ] as const) {
    // Without this, the first recorded request below could be one of the learner or of the
    // previous friend.
    await app.forgetRequests()
    const friend = await app.friend()
    await friend.startAs(account)
    const renewed = friend.nextAnswer(globel.getMemberInfo)
    await friend.open()
    // The friend's own member data has to be in before the link is opened, so that the test shows
    // the link's consultant being used even by someone already signed in.
    await renewed
    await friend.page.goto(`${app.address}/#/${address}`)
    await expect(button(friend, '帮好友助力一下')).toBeVisible()
    const [{ body }] = await app.requests(globel.buryingPoint)
    expect(body.handleUserId, account).toBe(consultant)
  }
})

test('a learner who came by a poster shares the next one for their own school', async ({ app }) => {
  await app.startAs('learner2')
  const activityId = appealBy('林知夏', '护理英语晨读营')
  // These ids belong to nobody in the test, so any of them in the request below would show that
  // the page passed on the sharer's data instead of the learner's own.
  await app.open(RECORD, { activityId, recommendId: 'a-friend', oid: 'of-a-friend', sid: 'of-a-friend' })
  const made = app.nextAnswer(globel.getWechatMiniQrcodeUrl)
  await button(app, '邀请好友帮团长助力').click()
  await button(app, '分享到朋友圈').click()
  await made
  const [{ body }] = await app.requests(globel.getWechatMiniQrcodeUrl)
  const { id, oid, sid } = await app.page.evaluate(() => JSON.parse(localStorage.getItem('userInfo')!))
  // `query` is encoded JSON and is compared after decoding, so that the order of its keys doesn't
  // matter. The other fields are compared as they were sent.
  const { query, ...sent } = body
  const options = { activityId, collageId: '', collage: true, recommendId: id, oid, sid }
  expect(JSON.parse(decodeURIComponent(query as string))).toEqual(options)
  expect(sent).toEqual({ route: encodeURIComponent(RECORD), regType: 2003, relationId: activityId, oid, sid })
})

test('refused help can be given again, and counts although its response is lost', async ({ app }) => {
  await app.startAs('learner2')
  await app.open(RECORD, { activityId: appealBy('林知夏', '护理英语晨读营') })
  await expect(app.top.getByRole('listitem')).toHaveCount(10)
  // Only the first attempt is refused; the second one reaches the school.
  await app.answer({ path: globel.addHelp, msg: '网络繁忙，请稍后再试', times: 1 })
  app.expectedFaults.push(/addHelperNum/)
  await button(app, '帮好友助力一下').click()
  await app.told('网络繁忙')
  // The refused help must not have added the learner to the list.
  await expect(app.top.getByRole('listitem')).toHaveCount(10)
  await app.loseAnswer(globel.addHelp)
  await button(app, '帮好友助力一下').click()
  // The appeal starts with 24 helpers and 6 missing. One help makes 25 and 5; had the lost
  // response led to a second count, it would be 26 and 4.
  await expect(app.text('已助力25人,还差5人')).toBeVisible()
  await expect(app.text('已帮好友助力')).toBeVisible()
})

test('the leader of a full group can get the refund once', async ({ app }) => {
  const { id, name } = productNamed('内科&外科双科拼团')
  // Another learner has to fill the group first, because its leader can ask for the refund only
  // when it is complete.
  const last = await app.friend()
  await last.startAs('13800000108')
  await last.open(SALE, { id })
  const group = last.top.locator('.joinable-group', { hasText: '沈泽川' })
  await group.getByRole('button', { name: '去拼团' }).click()
  await order(last, '我要参团', true)
  await expect(last.text('您已成功购买')).toBeVisible()

  await app.startAs('learner2')
  await app.open(SALE, { id })
  await expect(button(app, '前往学习中心')).toBeVisible()
  await button(app, '查看助力详情').click()
  await expect(app.at(LEADER).getByText(name)).toBeVisible()
  await button(app, '申请返还').click()
  await expect(app.text('已返还')).toBeVisible()
  await expect(button(app, '申请返还')).toBeHidden()
})

test('a refund that the school still has to approve is reported as requested although its response is lost', async ({
  app,
}) => {
  await app.startAs('learner2')
  await app.open(LEADER, { activityId: appealBy('沈泽川', '内科&外科双科拼团') })
  const inReview = { name: '内科&外科双科拼团', headStatus: '1', activateStatus: '2', returnStatus: '2' }
  // The callback changes what `getHelp` answers only once the refund request has lost its
  // response. Set earlier, it would replace the state in which the page offers '申请返还'.
  await app.loseAnswer(globel.returnHelpMoney, () => app.answer({ path: globel.getHelp, data: inReview }))
  await button(app, '申请返还').click()
  await app.told('退款申请成功')
})

test('a visitor has to sign in before asking friends for help', async ({ app }) => {
  await app.startAs('visitor')
  await app.open(BARGAIN, { id: productNamed('心电图两人助力课').id })
  await button(app, '好友助力').click()
  await app.at('/pages/login/login').waitFor()
  // The login page is open by now, so the tap has been dealt with, and an empty list proves that
  // nothing was requested on behalf of a visitor.
  expect(await app.requests(globel.startHelp)).toEqual([])
})

test('a request for help that expires while the phone sleeps is shown as expired', async ({ app }) => {
  const now = new Date().toISOString()
  const later = new Date(Date.now() + 3 * 24 * 3_600_000).toISOString()
  await app.setTime(now)
  await app.startAs('learner')
  await app.open(RECORD, { activityId: appealBy('林知夏', '护理英语晨读营') })
  await expect(app.text('已助力24人,还差6人')).toBeVisible()

  await app.page.request.put(`${app.address}/demo/clock`, { data: { time: later } })
  await app.page.clock.setSystemTime(later)
  await app.told('活动结束!')
  await expect(app.text('很遗憾！助力好友失败')).toBeVisible()
  // One request for opening the page and one for the expiry: the page must ask again when time
  // runs out, but not keep asking.
  expect(await app.requests(globel.getHelp)).toHaveLength(2)
})
