/*
 * Drives the product pages in a browser and checks what a learner sees, which pages stay open and
 * which requests leave. A test starts a user, opens a page with the id of a product from the
 * school's data, and then acts on the topmost page or on one named by its route. Prepared, delayed
 * or failing answers are set up before the action that requests them. Where something must be
 * absent or unchanged, the test first waits for a sign that the page got that far, since the check
 * would otherwise pass too early. The tests share only constants, among them one course record.
 */
import { expect, globel, STATUS_LINE, test, withId } from '../support/app'
import { productNamed } from '../support/school'

const PRODUCT = '/pagesCourse/pages/shopDetails/shopDetails'
const PLAYER = '/pagesLearn/pages/openClassList/openClass/activity_ali/activity_ali'
const LOGIN = '/pages/login/login'
const course = productNamed('护考全程系统班')

test("a visitor who signs in for a free lesson returns to the course's page", async ({ app }) => {
  await app.startAs('visitor')
  await app.open('/pages/pageHome/pageHome', { index: 'course' })
  await app.text(course.name).click()
  // Bound to the product's route and not to the topmost page, so the same locator serves before
  // and after the login page covers it.
  const page = app.at(PRODUCT)
  await expect(page.getByRole('button', { name: '联系机构' })).toBeVisible()
  await expect(page.getByRole('button', { name: '分享' })).toBeHidden()
  await page.getByRole('button', { name: '免费试听' }).click()
  await app.at(LOGIN).waitFor()
  await app.signIn('learner2')

  await expect(page.getByRole('button', { name: '激活课程' })).toBeVisible()
  const opened = (await app.openPages()).map(({ route }) => `/${route}`)
  // The login page must have left the stack, and the product must not have been opened a second
  // time. Otherwise "back" would lead the learner through them again.
  expect(opened).toEqual(['/pages/pageHome/pageHome', PRODUCT])
  await page.getByRole('button', { name: '免费试听' }).click()
  await app.at('/pagesCourse/pages/openClassList/openClassList').getByText('护理程序：从评估到评价').click()
  await expect(app.at(PLAYER)).toBeVisible()
})

test("a failed request for the app's version or the school's logo shows no error", async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /→ 500/)
  const background = [globel.GETAPPCHECKSTATUSVERSION, globel.getWebstat]
  for (const path of background) await app.answer({ path, status: 500 })
  await app.startAs('learner')
  await app.open('/pagesCourse/pages/courseDetail/courseDetail', { id: productNamed('易混知识点辨析').id })
  // Both requests must have gone out before the silence is checked. An empty list of messages
  // would prove nothing if the failures were still to come.
  for (const path of background) await expect.poll(() => app.requests(path)).not.toEqual([])
  await app.settled()
  expect(await app.page.evaluate(() => window.toasts.said)).toEqual([])
})

test("pictures that load late don't move the text that is being read", async ({ app }) => {
  const picture = '/cdn/data/img/poster/late.png'
  // Sixty short paragraphs make the page long enough to scroll. Counting starts at 0, so the texts
  // run from 第1段 to 第60段, and the picture stands above them all.
  const texts = Array.from({ length: 60 }, (_, at) => `<p>第${at + 1}段</p>`).join('')
  const content = `<section><img src="${picture}">${texts}</section>`
  await app.answer({ path: withId(globel.getMktProduct, course.id), data: { ...course, content } })
  const release = await app.hold(picture)
  await app.startAs('learner')
  await app.open(PRODUCT, { id: course.id })
  const read = app.top.getByText('第20段')
  await read.waitFor()
  await app.scrollTo(900)
  // The box is measured against the viewport, so the value stays equal only if the scroll offset
  // grows by as much as the picture pushes the text down. Rounding absorbs fractions of a pixel.
  const place = async () => Math.round((await read.boundingBox())!.y)
  const before = await place()
  release()
  // Going from 900 to over 1200 shows that the picture has taken its space and the scroll offset
  // has followed. Comparing places before that would pass without testing anything.
  await expect.poll(() => app.scrollTop()).toBeGreaterThan(1200)
  expect(await place()).toBe(before)
})

test('two hundred comments load one after the other, and going back keeps the scroll position', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open(PRODUCT, { id: course.id })
  await app.top.getByRole('tab', { name: '评论' }).click()
  const scroller = app.top.locator('.page-scroll')
  // Each round scrolls to the current bottom and gives the closing text 50 ms to show. If it
  // doesn't, the block runs again after another 50 ms, because newly loaded comments have moved
  // the bottom further down.
  await expect(async () => {
    await scroller.evaluate((box) => box.scrollTo(0, box.scrollHeight))
    await expect(app.text('全部加载完毕啦')).toBeVisible({ timeout: 50 })
  }).toPass({ intervals: [50], timeout: 60_000 })
  // Two hundred comments in forty requests are five per request. A higher number would mean that
  // some part was fetched twice.
  expect(await app.requests(globel.getmktComment)).toHaveLength(40)
  const comments = app.at(PRODUCT).locator('.comment')

  // The offset alone isn't enough: with fewer or shorter comments it could be the same while the
  // last comment stands elsewhere.
  const place = async () => [await app.scrollTop(), (await comments.last().boundingBox())!.y]
  const before = await place()
  await app.goto('LEARN_HISTORY')
  // Clears the forty requests of the first loading, so the count below covers only what going back
  // causes.
  await app.forgetRequests()
  await app
    .at('/pagesLearn/pages/index/historyList/historyList')
    .getByRole('button', { name: '返回' })
    .click()
  await expect.poll(async () => (await app.requests(globel.getmktComment)).length).toBe(10)
  await app.settled()
  expect(await place()).toEqual(before)
})

test('a member activates a course for free, reviews it, and finds it among the classes', async ({ app }) => {
  const wanted = productNamed('易混知识点辨析')
  await app.startAs('learner')
  await app.open('/pagesCourse/pages/courseDetail/courseDetail', { id: wanted.id })
  const activate = app.top.getByRole('button', { name: '会员免费激活' })
  // Only the first order is refused, with HTTP status 200 and code 0 in the body. The second tap
  // reaches the real answer, which shows that a refusal leaves the button usable.
  await app.answer({ path: globel.getWeChatPay, code: 0, msg: '系统繁忙', times: 1 })
  await activate.click()
  await app.page.getByRole('button', { name: '允许' }).click()
  await app.told('系统繁忙')
  app.expectedFaults.push(/getWeChatPay → 200, code 0/)
  await activate.click()
  await app.told('激活成功')
  await expect(activate).toBeHidden()

  const comment = app.top.getByRole('button', { name: '立即评论' })
  await comment.click()
  await app.top.getByPlaceholder('课程满足你的期待吗').fill('四类休克终于分得清了')
  await app.top.getByRole('button', { name: '发布', exact: true }).click()
  await app.top.getByRole('tab', { name: '评论' }).click()
  // Exactly one match: the new comment must neither be missing nor appear twice, for instance once
  // added locally and once loaded.
  await expect(app.top.getByText('四类休克终于分得清了')).toHaveCount(1)
  await expect(comment).toBeHidden()
  await app.top.getByRole('button', { name: '前往学习中心' }).click()
  await expect(app.text(wanted.name)).toBeVisible()
})

test('an activity that ends while its page is open accepts no more sign-ups', async ({ app }) => {
  const activity = productNamed('临床操作体验日')
  const { endTime } = activity.period!
  // Starts ten seconds before the end. The replacement needs an end time containing 17:00:00; with
  // another one the text would stay unchanged and the page would open at the very end.
  await app.setTime(endTime.replace('17:00:00', '16:59:50'))
  await app.startAs('learner')
  await app.open('/pagesCourse/pages/productDetails/productDetails', { id: activity.id })
  const signUp = app.top.getByRole('button', { name: '立即报名' })
  await expect(signUp).toBeEnabled()
  // Twenty seconds take the page from 16:59:50 to 17:00:10, past the end, without a reload. The
  // button therefore has to follow the clock by itself.
  await app.page.clock.fastForward(20_000)
  await expect(signUp).toBeDisabled()
})

test('opening, sharing and leaving a product are reported, and the link names the learner who shared it', async ({
  app,
}) => {
  await app.startAs('learner2')
  await app.open('/pages/pageHome/pageHome')
  await app.goto('ShopDetails', { id: course.id })
  await app.top.locator('header').getByRole('button', { name: '分享' }).click()
  await app.page.getByRole('button', { name: '分享到微信' }).click()
  await app.page.getByRole('button', { name: '发送', exact: true }).click()
  const [{ link }] = await app.page.evaluate(() => window.handedOut!)
  // Takes the part after the question mark. URLSearchParams decodes the values, which leaves the
  // field "query" as JSON text to be parsed below.
  const fields = Object.fromEntries(new URLSearchParams(link!.split('?')[1]))
  const { recommendId } = fields
  // Rules out an empty id first, because the comparison below only checks that the three places
  // agree with each other.
  expect(recommendId).toMatch(/./)
  expect(JSON.parse(fields.query)).toEqual({ id: course.id, recommendId, shareStuId: recommendId })

  await app.back()
  const reports = async () => (await app.requests(globel.insertBak)).map(({ body }) => body)
  // The home page and other products may report as well, so only the reports about this course are
  // compared, in the order in which they were sent.
  const ofProduct = async () => (await reports()).filter(({ proid }) => proid === course.id)
  await expect
    .poll(async () => (await ofProduct()).map(({ event }) => event))
    .toEqual(['pro_watch', 'pro_share', 'pro_duration'])
  expect((await ofProduct())[2]).toMatchObject({
    proname: course.name,
    duration: expect.stringMatching(/^\d+$/),
  })
})

test('a video among the pictures covers the page until "back"', async ({ app }) => {
  await app.startAs('learner')
  await app.open(PRODUCT, { id: productNamed('易混知识点辨析').id })
  await app.top.getByRole('button', { name: '开始播放' }).click()
  const video = app.top.locator('video')
  // A position above zero proves that the film is running, which a visible player alone would not.
  await expect.poll(() => video.evaluate((film: HTMLVideoElement) => film.currentTime)).toBeGreaterThan(0)
  await app.back()
  await expect(video).toHaveCount(0)
  await expect(app.at(PRODUCT)).toBeVisible()
})

test.describe('on an iPhone', () => {
  test.use({ userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15' })

  test("an app store's reviewer finds no prices and nothing to buy", async ({ app }) => {
    await app.answer({ path: globel.GETAPPCHECKSTATUSVERSION, data: { version: 1 } })
    await app.startAs('learner')
    await app.open()
    // The version's answer has to be stored before the pages are opened, or they could still be
    // drawn with prices.
    await expect.poll(() => app.page.evaluate(() => localStorage.getItem('checkStatus'))).toBe('true')
    const sold = {
      ShopDetails: '护考全程系统班',
      SALEDETAIL: '内科高频考点限时购',
      PRODUCTdETAILS: '临床操作体验日',
      FRIENDSHELP: '好友助力学儿科',
      PUZZLEPIECEDETAIL: '基础护理三人同行',
      DISTRIBUTION: '护考真题会员',
    } as const
    // Object.entries widens the keys to plain strings, hence the cast back to the route names.
    for (const [page, name] of Object.entries(sold)) {
      await app.goto(page as keyof typeof sold, { id: productNamed(name).id })
      // The product's name must show first, since a page that hasn't loaded has no prices or
      // buttons either.
      await expect(app.text(name), page).toBeVisible()
      // Matches both forms of the yuan sign, with or without a space before the digit, as in "¥49"
      // or "￥ 49".
      await expect(app.top.getByText(/[￥¥]\s*\d/), page).toHaveCount(0)
      await expect(app.top.getByRole('button', { name: /购买|报名|开团|砍价/ }), page).toHaveCount(0)
    }
  })
})
