/** One learner shares a picture, and another one opens the page by the QR code on it. */
import { id } from '../demo/school/ids'
import { $mRoutesConfig, type RouteKey } from '../src/kernel_module/common/routes'
import { openedWith as pagesIndex } from './pagesIndex/openedWith'
import { openedWith as pagesSystem } from './pagesSystem/openedWith'
import { App, expect, globel, test } from './support/app'
import { readCode } from './support/code'
import { lessonQuery } from './support/lesson'
import { productNamed } from './support/school'

/**
 * Works out as 273 pixels. The poster rows below divide their offsets by it, so 75 / 273 puts the
 * code's edge about 0.275 of the width from the end.
 */
const POSTER = Math.trunc(0.7 * 390)
/**
 * The timetable picture has its own width. 391.5 / 1366 is about 0.287, so its code begins about
 * 0.713 of the width from the left and 0.287 from the end.
 */
const TABLE = 1366
/**
 * If both tables had an entry for the same route, the one from pagesSystem would win, because it
 * is spread last.
 */
const openedWith: Record<string, Record<string, string>> = { ...pagesIndex, ...pagesSystem }
const WORKSHOP = '/development/sharing'

/**
 * Without an exact match, 分享 would also find 分享到微信 and 分享给好友, and Playwright refuses to click when
 * several elements match.
 */
const tap = (app: App, name: string) => app.top.getByRole('button', { name, exact: true }).click()
const poster = (app: App) => app.top.getByRole('img', { name: '分享海报' })

/** What went to WeChat last. */
const handedOut = (app: App) => app.page.evaluate(() => window.handedOut!.at(-1)!)

/**
 * One row for each kind of picture. Its open function has to bring the app to the point where a
 * poster is coming; the test then waits for the poster and taps the button named in "to".
 */
interface Shared {
  what: string
  open: (app: App) => Promise<void>
  /**
   * Also decides which scene the test expects: the session for a friend, the timeline otherwise.
   */
  to: '分享给好友' | '分享朋友圈'
  /** position of the QR code, in fractions of the picture's width */
  code: { left: number; fromEnd: number; size: number }
  page: RouteKey
  /**
   * Options that the page must have been opened with. Further options are allowed, and a value can
   * be a matcher, as for the job, whose id only has to consist of digits.
   */
  record: Record<string, unknown>
  /** the tab that the page opens with */
  tab?: string
}

const product = productNamed('护考全程系统班')
const { planclassesId } = lessonQuery

const things: Shared[] = [
  {
    what: 'a product',
    async open(app) {
      await app.open($mRoutesConfig.ShopDetails, { id: product.id })
      await app.top.locator('footer').getByRole('button', { name: '分享' }).click()
      await tap(app, '分享到微信')
    },
    to: '分享给好友',
    code: { left: 0.7, fromEnd: 75 / POSTER, size: 0.25 },
    page: 'ShopDetails',
    record: { id: product.id },
  },
  {
    what: 'a job',
    async open(app) {
      await app.open(WORKSHOP)
      await tap(app, 'positionSharePop')
      await tap(app, '分享到朋友圈')
      // A poster is already shown before the tab changes. The test's own wait for a poster would
      // be content with that one, so this function settles after the change itself.
      await poster(app).waitFor()
      await app.top.getByRole('tab', { name: '职位图' }).click()
      await app.settled()
    },
    to: '分享朋友圈',
    code: { left: 0.7, fromEnd: 80 / POSTER, size: 0.25 },
    page: 'JOBDETAIL',
    record: { id: expect.stringMatching(/^\d+$/) },
  },
  {
    what: 'a week of lessons',
    async open(app) {
      await app.open($mRoutesConfig.CLASSTIMETABLE, { planclassesId })
      // Moves away from the tab shown first, so that the test can tell whether the chosen week
      // travels with the code.
      await app.top.getByRole('tab', { name: '下周' }).click()
      await tap(app, '分享')
      await tap(app, '分享到朋友圈')
    },
    to: '分享朋友圈',
    code: { left: 1 - 391.5 / TABLE, fromEnd: 391.5 / TABLE, size: 0.25 },
    page: 'CLASSTIMETABLE',
    record: { planclassesId },
    tab: '下周',
  },
]

// Every row becomes a test of its own. The learner shares the picture, the link is read out of it,
// and a second learner follows that link and must arrive at the same thing.
for (const { what, open, to, code, page, record, tab } of things)
  test(`${what} can be shared as a picture and opened by its QR code`, async ({ app, address, browser }) => {
    await app.startAs('learner')
    await open(app)
    await poster(app).waitFor()
    await tap(app, to)
    // The button is called 发送 for a friend and 发表 for the timeline. Wait for it before reading
    // what was handed out, since handedOut expects at least one entry.
    await app.page.getByRole('button', { name: /^(发送|发表)$/ }).waitFor()
    const { picture, scene } = await handedOut(app)
    expect(scene).toBe(to === '分享给好友' ? 'WXSceneSession' : 'WXSenceTimeline')
    // The link comes from the picture that was handed over, at the position given in the row, and
    // not from a response of the backend.
    const link = await readCode(app.page, picture, code)
    await app.page.getByRole('button', { name: /^(发送|发表)$/ }).click()
    await app.told('分享成功')

    // A context has its own storage. In the same one, the login of learner2 would replace the
    // userInfo that is read from the first learner's page below.
    const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
    const friend = new App(await context.newPage(), address)
    await friend.startAs('learner2')
    await friend.page.goto(link)
    await expect(friend.at($mRoutesConfig[page])).toBeVisible()
    expect(await friend.openOptions()).toMatchObject(record)
    if (tab) await expect(friend.top.getByRole('tab', { selected: true })).toHaveText(tab)
    const [{ body }] = await app.requests(globel.getWechatMiniQrcodeUrl)
    const sharer = await app.page.evaluate(() => JSON.parse(localStorage.getItem('userInfo')!).id)
    // The code has to carry the id of the learner who shared, not of the one who opens it.
    expect(body.recommendId).toBe(sharer)
    await context.close()
  })

test('in a browser, a shared card opens in the app, even if only one page is open', async ({ app }) => {
  const news = '/pagesIndex/pages/dynamicDetail/dynamicDetail'
  await app.startAs('learner')
  await app.open(news, openedWith[news])
  await app.top.locator('.cu-bar').getByRole('button', { name: '分享' }).click()
  await app.page.getByRole('button', { name: '分享到微信' }).click()
  await app.page.getByRole('button', { name: '在应用中打开链接' }).click()
  // Only the link says who shared it.
  await expect.poll(() => app.openOptions()).toMatchObject({ shareStuId: expect.stringMatching(/./) })
  // The attribute holds the route without its leading slash.
  await expect(app.top).toHaveAttribute('data-route', news.slice(1))
})

async function startNameless(app: App) {
  await app.startAsNew('15500000000')
  await app.open(WORKSHOP)
  // Takes the last match, because a button with the same label can be on the page more than once.
  return (name: string) => app.page.getByRole('button', { name, exact: true }).last().click()
}

test('a page can be shared once its content has loaded', async ({ app }) => {
  await app.startAs('learner')
  const pages = {
    [$mRoutesConfig.ShopDetails]: `${globel.getMktProduct}{id}`,
    '/pagesSystem/pages/find/findIndex': `${globel.getScoreLookup}{id}`,
    '/pagesSystem/pages/answer/answerIndex': globel.getEstimate,
    '/pagesSystem/pages/answer/estimateDetail': globel.getEstimate,
  }
  const button = app.top.locator('.cu-bar').getByRole('button', { name: '分享' })
  for (const [route, path] of Object.entries(pages)) {
    // Hold the response before opening the page, or it could arrive before the hidden button is
    // checked.
    const release = await app.hold(path)
    // A route without an entry in openedWith gets the product's id instead.
    await app.open(route, openedWith[route] ?? { id: product.id })
    // An element that doesn't exist also counts as hidden. Seeing the bar first proves that the
    // page has been drawn and only the button is missing.
    await expect(app.top.locator('.cu-bar'), route).toBeVisible()
    await expect(button, route).toBeHidden()
    release()
    await expect(button, route).toBeVisible()
  }
})

test('a learner without a name can take the one from WeChat, and may refuse at first', async ({ app }) => {
  const answer = await startNameless(app)
  await tap(app, 'disbSharePop')
  await tap(app, '分享到朋友圈')
  await answer('授权')
  await app.page.getByRole('dialog', { name: '微信授权' }).getByRole('button', { name: '取消' }).click()
  // Has to be checked before the second try, which does send a request.
  expect(await app.requests(globel.MODIFYWEIXINUSERINFO), 'no empty name is sent').toEqual([])
  await answer('授权')
  await answer('允许')
  await app.told('更新成功')
  await expect(poster(app)).toBeVisible()
  const [{ body }] = await app.requests(globel.MODIFYWEIXINUSERINFO)
  expect(body).toMatchObject({ nickName: '微信用户', photo: expect.stringContaining('image') })
})

test("late responses of an earlier share don't change the current one", async ({ app }) => {
  // Shortly after its start, the app reloads the learner's data, which includes this new name.
  const renew = await app.hold(globel.changeOrg)
  const answer = await startNameless(app)
  // Keeps the first share waiting for its new name while the second one is started and completed.
  const release = await app.hold(globel.MODIFYWEIXINUSERINFO)
  await tap(app, 'disbSharePop')
  await tap(app, '分享到朋友圈')
  await answer('授权')
  await answer('允许')

  await tap(app, 'marketingSharePop')
  await tap(app, '分享到微信')
  await answer('授权')
  await answer('允许')
  await expect(poster(app)).toBeVisible()
  release()
  renew()
  await app.settled()
  // This button belongs to the second share, to a friend. If the late response had taken over, the
  // poster would offer the timeline.
  await expect(app.top.getByRole('button', { name: '分享给好友' })).toBeVisible()
  // A second request would mean that the abandoned share had gone on to make its own poster.
  expect(await app.requests(globel.getWechatMiniQrcodeUrl)).toHaveLength(1)
})

test('every failed share shows the reason and works at the next try', async ({ app }) => {
  app.expectedFaults.push(/→ 200, code 0/)
  await app.startAs('learner')
  await app.open(WORKSHOP)
  const share = () => tap(app, '分享到朋友圈')
  await tap(app, 'marketingSharePop')

  // Each prepared answer is used once, so the try after it gets the usual response again.
  await app.answer({ path: globel.getWechatMiniQrcodeUrl, code: 0, msg: '今天的码用完了', times: 1 })
  await share()
  await app.told('今天的码用完了')

  await app.answer({ path: globel.getRanPoster, code: 0, msg: '海报正在更换', times: 1 })
  // The choice of targets is still open after the failed code, so it is tapped directly. After a
  // failed poster the dialog is gone, and marketingSharePop has to be tapped again.
  await share()
  await app.told('海报正在更换')
  await expect(app.top.getByRole('dialog')).toHaveCount(0)

  // This request succeeds, but its address is a PDF. The message therefore comes from the app and
  // not from the answer.
  await app.answer({ path: globel.getRanPoster, data: { posterUrl: '/cdn/gone.pdf' }, times: 1 })
  await tap(app, 'marketingSharePop')
  await share()
  await app.told('暂无海报')

  await tap(app, 'marketingSharePop')
  await share()
  const shown = await poster(app).getAttribute('src')
  // Prepared only after the first poster is visible, or that poster would use up the answer meant
  // for the second template.
  await app.answer({ path: globel.getRanPoster, code: 0, msg: '这个模版正在更换', times: 1 })
  await app.top.getByRole('tab', { name: '模版二' }).click()
  await app.told('这个模版正在更换')
  await app.settled()
  await expect(app.top.getByRole('tab', { selected: true })).toHaveText('模版一')
  expect(await poster(app).getAttribute('src'), 'the previous poster stays').toBe(shown)

  await tap(app, '分享朋友圈')
  await app.page.getByRole('button', { name: '发表' }).waitFor()
  // Going back leaves WeChat without posting, which the app must report as a failed share. The
  // poster stays open until it is cancelled.
  await app.back()
  await app.told('分享失败')
  await tap(app, '取消')
  await expect(poster(app)).toHaveCount(0)
})

test('a slow poster opens even after a second tap', async ({ app }) => {
  // Install the clock before the app starts, so that runFor can also advance the timers that the
  // app sets at its start.
  await app.page.clock.install()
  await app.startAs('learner')
  await app.open($mRoutesConfig.JOB_RECRUITREADDETAIL, { id: id('articlezhixing', 1) })
  const share = app.top.getByRole('button', { name: '分享', exact: true }).last()
  const release = await app.hold(globel.getWechatMiniQrcodeUrl)
  // Each round taps, sees the notice and lets 10.5 seconds pass, so the code's request is held for
  // at least 21 seconds of the page's time.
  for (let time = 0; time < 2; time++) {
    await share.click()
    await app.told('海报生成中')
    await app.page.clock.runFor(10_500)
  }
  release()
  await expect(app.top.getByRole('dialog', { name: '海报' })).toBeVisible()
})
