/** Limited-time sales, and commissions for sharing. */
import { moment } from '../../demo/school/time'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { openedWith as forms } from '../pagesForm/openedWith'
import { openedWith as careers } from '../pagesJob/openedWith'
import { openedWith as checkIns } from '../pagesPunch/openedWith'
import { expect, globel, test, type App } from '../support/app'
import { productNamed } from '../support/school'

/**
 * The name must match in full: "分享" would otherwise also find "分享到微信".
 */
const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })

/** Orders a product as another user. */
async function orderAs(app: App, username: string, productId: string) {
  // Talks to the server directly, so the open page notices nothing. The token in the header makes
  // the order belong to the other user, whoever is signed in on the page.
  const { request } = app.page
  const form = { grant_type: 'stu_app_password', username, password: '123456' }
  const { access_token } = await (await request.post(`${app.address}/auth/oauth/token`, { form })).json()
  const headers = { authorization: `Bearer ${access_token}` }
  const answer = await request.post(`${app.address}${globel.getWeChatPay}`, { headers, data: { productId } })
  // No payment dialog appears on this way, so the address for the payment's result, which comes
  // with the order, is called here.
  await request.get((await answer.json()).data.notifyUrl)
}

test('a flash sale starts, sells out and ends while its page is open', async ({ app }) => {
  const { id } = productNamed('十分钟速记法')
  // The times below add up from here: 10:01:00 before the start, 10:02:05 on sale, 10:02:36 after
  // another user's order, 10:07:36 at the learner's tap and 10:09:06 after the end.
  let now = new Date(moment(0, '10:01')).getTime()
  // Moves the school's clock and the page's clock by the same step. The school goes first, because
  // forwarding the page fires its timers, and the requests they send must already meet the new
  // time.
  const goOn = async (seconds: number) => {
    now += seconds * 1000
    await app.page.request.put(`${app.address}/demo/clock`, { data: { time: new Date(now) } })
    await app.page.clock.fastForward(seconds * 1000)
  }
  await app.startAs('learner')
  await app.setTime(new Date(now).toISOString())
  await app.open($mRoutesConfig.SALEDETAIL, { id })
  await expect(app.text('秒杀名额仅有：4个')).toBeVisible()
  await expect(button(app, '活动未开始')).toBeDisabled()

  await goOn(65)
  await expect(app.text('秒杀中 | 秒杀名额仅剩：4个')).toBeVisible()
  await orderAs(app, '13800000103', id)
  // The page isn't told of the other order. It has to find the change from four places to three by
  // itself within these 31 seconds.
  await goOn(31)
  await expect(app.text('秒杀名额仅剩：3个')).toBeVisible()

  await goOn(300)
  await button(app, '立即购买').click()
  await app.told('秒杀名额已抢空')
  await goOn(90)
  await expect(app.text('秒杀结束 | 秒杀名额已抢空')).toBeVisible()
  await expect(app.at($mRoutesConfig.SALEDETAIL)).toBeVisible()

  const watched = (await app.requests(globel.insertBak)).filter(({ body }) => body.event === 'pro_watch')
  expect(watched, 'a reload is not another visit').toHaveLength(1)
})

test('a visitor signs in for a free course and gets it with one more tap', async ({ app }) => {
  const { id, name } = productNamed('七步洗手公开课')
  await app.startAs('visitor')
  await app.open($mRoutesConfig.DISTRIBUTION, { id })
  await button(app, '激活课程').click()
  await app.signIn('learner2')
  await app.at($mRoutesConfig.DISTRIBUTION).waitFor()
  expect(await app.requests(globel.getWeChatPay), 'no order before the login').toEqual([])

  await button(app, '激活课程').click()
  await app.told('激活成功')
  await expect(app.text(name)).toBeVisible()
})

test('a free course is activated although the response was lost', async ({ app }) => {
  const { id, name } = productNamed('七步洗手公开课')
  await app.startAs('learner2')
  await app.open($mRoutesConfig.DISTRIBUTION, { id })
  // The order is sent but its response doesn't arrive, so the page must find out by other means
  // that the course is active instead of reporting a failure.
  await app.loseAnswer(globel.getWeChatPay)
  await button(app, '激活课程').click()
  await app.told('激活成功')
  await expect(app.text(name)).toBeVisible()
})

/**
 * Expects a plain number in the text. A currency sign or a thousands separator would give NaN, and
 * the comparisons with it would fail.
 */
const balance = async (app: App) => Number(await app.top.locator('.account .number').textContent())

/** The link in the QR code of the chosen product's poster. */
async function posterLink(app: App): Promise<string> {
  // Listening starts before the tap, so a quick response isn't missed. The id is read from this
  // response, which spares decoding the picture of the QR code.
  const code = app.page.waitForResponse(`**${globel.getWechatMiniQrcodeUrl}`)
  await button(app, '分享到微信').click()
  const { shareId } = (await (await code).json()).data
  return `pages/share/share?scene=${shareId}`
}

/** The link of the page's own share button, which the learner taps after closing the product's sheet. */
async function pageLink(app: App): Promise<string> {
  // By its name: the page's first dialog may still be closing.
  await app.page.getByRole('dialog', { name: '分享' }).getByRole('button', { name: '关闭' }).click()
  return app.share()
}

/** Shares a product from the distribution centre, and signs in a friend who opens the link. */
async function shareWithFriend(app: App, product: string, linkOf = posterLink): Promise<App> {
  // The distribution centre must be open, with no dialog over it. The search narrows the list to
  // one article, since a click on several matching share buttons would fail.
  await app.top.getByRole('searchbox').fill(product)
  await button(app, '搜索').click()
  await app.top.getByRole('article').getByRole('button', { name: '分享' }).click()
  // Either way of getting the link starts with the product's sheet open: the poster is made from
  // it, while the page's own button needs it closed first.
  const link = await linkOf(app)

  const friend = await app.friend()
  // The link becomes the route behind the hash and carries no slash of its own. The friend opens
  // it before signing in, so the reference to the sharer has to survive the login.
  await friend.page.goto(`${app.address}/#/${link}`)
  await friend.signIn('learner2')
  return friend
}

test('sharing a course earns a commission when the friend buys it', async ({ app }) => {
  const { name } = productNamed('护考真题会员')
  await app.startAs('learner')
  await app.open($mRoutesConfig.DISTRIBUTIONLIST)
  await button(app, '关闭').click()
  // The account may already hold money, so the tests compare with this amount and not with a fixed
  // total.
  const before = await balance(app)

  const friend = await shareWithFriend(app, name)
  await button(friend, '立即购买').click()
  await friend.at($mRoutesConfig.CONFIRMORDER).getByRole('checkbox').check()
  await button(friend, '立即支付').click()
  // The first tap on pay leads to the addresses, as none is chosen yet. After the choice the order
  // must be submitted again.
  await friend.at($mRoutesConfig.SHOPADDRESS).getByRole('button', { name: '使用' }).first().click()
  await button(friend, '立即支付').click()
  await friend.page.getByRole('button', { name: '支付成功' }).click()
  await friend.at($mRoutesConfig.shopSuccess).waitFor()

  await app.open()
  await app.goto('DISTRIBUTIONLIST')
  // The commission may arrive a little later, hence the polling. toBeCloseTo tolerates less than
  // half a cent, which covers the rounding of decimal sums.
  await expect.poll(() => balance(app)).toBeCloseTo(before + 40)
  await button(app, '立即提现').click()
  // The name goes into the pattern unescaped, which works as long as it has no characters with a
  // special meaning there. The amount is the same 40 that the balance gained.
  await expect(app.top.locator('.bonus').first()).toContainText(
    new RegExp(`沈泽川.*购买【${name}】.*40.00元`),
  )
})

// Creates two tests that differ only in how the link is obtained, so both ways must lead to the
// same commission.
for (const [way, linkOf] of Object.entries({ poster: posterLink, link: pageLink }))
  test(`sharing a group purchase by ${way} earns its commission when the friend joins a group`, async ({
    app,
  }) => {
    await app.startAs('learner')
    await app.open($mRoutesConfig.DISTRIBUTIONLIST)
    await button(app, '关闭').click()
    const before = await balance(app)

    const friend = await shareWithFriend(app, '急救专题密训', linkOf)
    await friend.top.getByRole('button', { name: '去拼团' }).first().click()
    await button(friend, '我要参团').click()
    await friend.at($mRoutesConfig.CONFIRMORDER).getByRole('checkbox').check()
    await button(friend, '立即支付').click()
    await friend.page.getByRole('button', { name: '支付成功' }).click()
    await friend.at($mRoutesConfig.shopSuccess).waitFor()

    await app.open()
    await app.goto('DISTRIBUTIONLIST')
    await expect.poll(() => balance(app)).toBeCloseTo(before + 13)
  })

test('everything that is promoted opens its own page, for friends as well', async ({ app }) => {
  const promoted = [
    ['一篇文章', '1001', '/pagesJob/pages/recruitReadDetail/recruitReadDetail', careers],
    ['一个职位', '3062', '/pagesJob/pages/recommend/jobDetail/jobDetail', careers],
    ['一本书', '1117', '/pagesJob/pages/bookDetail/bookDetail', careers],
    ['一张表单', '20010', '/pagesForm/pages/formDetails/formDetails', forms],
    ['一个打卡', '4000', '/pagesPunch/pages/punchDetail/punchDetail', checkIns],
  ] as const
  // Takes the first option with which each page is known to open as the record's id. The order of
  // the options in those lists therefore matters: the id has to come first.
  const records = promoted.map(([name, type, page, known]) => ({
    id: Object.values(known[page])[0],
    name,
    type,
  }))
  await app.startAs('learner')
  await app.answer({ path: globel.getPromotedProducts, data: { records, current: 1, size: 10, total: 5 } })
  const open = () => app.open('/pagesCourse/pages/distribution/productList')
  for (const [name, , page] of promoted) {
    // The previous round left the list for a detail page, so it is opened afresh for every record.
    await open()
    await app.text(name).click()
    await expect(app.at(page), name).toBeVisible()
  }
  await open()

  const code = app.page.waitForResponse(`**${globel.getWechatMiniQrcodeUrl}`)
  // The last article is the check-in, because the list keeps the order of the records. The final
  // check relies on that.
  await app.top.getByRole('article').last().getByRole('button', { name: '分享' }).click()
  await button(app, '分享到微信').click()
  const { shareId } = (await (await code).json()).data
  const friend = await app.friend()
  await friend.page.goto(`${app.address}/#/pages/share/share?scene=${shareId}`)
  await friend.signIn('learner2')
  await expect(
    friend.at('/pagesPunch/pages/punchDetail/punchDetail').getByRole('heading', { level: 1 }),
  ).toHaveText(/./)
  // The same id must arrive under the name that the check-in page reads, which is themeId here.
  expect(await friend.openOptions()).toMatchObject({ themeId: records.at(-1)!.id })
})
