/*
 * Drives the running app in a browser and checks its frame: the start, the stack of open pages,
 * dialogs, double taps, the way through the login, the web view and the recovery from a lost
 * connection. A test usually prepares its state first, with faked answers, held or aborted files,
 * a fake clock or a role, and opens a page only then, because requests sent earlier would miss the
 * preparation. It then taps, goes back or changes the address, and compares what is visible, the
 * list of open pages or the recorded requests. Faults that a test causes on purpose are added to
 * `expectedFaults` beforehand.
 */
import { $mRoutesConfig } from '../src/kernel_module/common/routes'
import { expect, globel, STATUS_LINE, test, type App } from './support/app'
import { placeOf, tapTwice, tapTwiceAt } from './support/tapTwice'

const HOME = '/pages/pageHome/pageHome'
const AGREEMENT = '/pagesBase/pages/agreement/userAgreement'
const LOGIN = '/pages/login/login'
const GUARDED = '/pagesLearn/pages/publicClass/publicClass'
const HELP = '/pagesSystem/pages/helpCentre/helpCentre'

/**
 * In milliseconds. The same value serves as a backend delay and as the span that the fake clock
 * runs through, so a change affects both.
 */
const MINUTE = 60_000

test.describe('start while the backend has a problem', () => {
  // The name completes the test's title, and `forced` is spread into the argument of `app.answer`,
  // so its fields must be ones that `answer` takes.
  const refusals = [
    { name: 'refuses everything', forced: { status: 401, msg: '未登录' } },
    { name: 'answers 500', forced: { status: 500 } },
    { name: 'drops the connection', forced: { drop: true } },
    { name: 'takes a minute to answer', forced: { delay: MINUTE } },
  ]
  for (const { name, forced } of refusals) {
    test(`the first page appears, without endless retries, when the backend ${name}`, async ({ app }) => {
      app.expectedFaults.push(STATUS_LINE, /→/)
      // Registered for each path prefix before `goto`, so that even the first request of the start
      // meets the refusal.
      for (const path of ['/auth/', '/b/', '/p/', '/student/', '/org/', '/idc/'])
        await app.answer({ path, ...forced })
      // The fake clock must be there before the page loads, or timers that the app sets while
      // starting would run on real time.
      await app.page.clock.install()
      await app.page.goto(app.address)
      // Thirty steps of two seconds make the minute. Between two steps, answers can arrive and set
      // further timers, which would get no share of the time if the clock ran through in one go.
      for (let time = 0; time < MINUTE; time += 2000) await app.page.clock.runFor(2000)
      await expect(app.at(HOME).getByRole('navigation', { name: '主导航' })).toBeVisible()
      // One retry every two seconds would already make 30 requests in this minute, so the limit
      // catches a loop but leaves room for the normal requests of a start.
      expect((await app.requests()).length, 'requests').toBeLessThan(20)
    })
  }
})

test.describe("when the app's own code fails to load", () => {
  // A locator is looked up anew at each use, so it can be made before the notice exists.
  const notice = (app: App) => app.page.locator('.starting')

  for (const type of ['js', 'css']) {
    test(`without its ${type} file, the page offers to reload, and reloads by itself once online`, async ({
      app,
    }) => {
      app.expectedFaults.push(/ERR_FAILED/, /mount/)
      // The backslash is doubled because a template string would swallow a single one. For `js`
      // the result is `assets/index-[^/]*\.js$`, which matches whatever stands between the dash
      // and the ending.
      const file = new RegExp(`assets/index-[^/]*\\.${type}$`)
      await app.page.route(file, (route) => route.abort())
      await app.page.goto(app.address)
      await expect(notice(app)).toContainText('没有加载成功，请检查网络')
      // The file must be reachable again before the event, because the reload that follows
      // requests it at once. Only this request was blocked and the browser was never offline, so
      // it sends no `online` event of its own.
      await app.page.unroute(file)
      await app.page.evaluate(() => window.dispatchEvent(new Event('online')))
      await expect(app.at(HOME).getByRole('navigation', { name: '主导航' })).toBeVisible()
    })
  }

  /** The connection breaks just when the file is requested, and is back at once. */
  async function missOnce(app: App, file: RegExp): Promise<void> {
    app.expectedFaults.push(/ERR_FAILED/, /preload/)
    // An init script runs before the page's own scripts, so the listener is in place when Vite
    // reports the failed import. The class turns the event into something that a locator can wait
    // for.
    await app.page.addInitScript(() =>
      addEventListener('vite:preloadError', () => document.documentElement.classList.add('missed')),
    )
    await app.page.route(file, (route) => route.abort())
    // This starts to wait before the caller has opened the page, so it must not be awaited here:
    // the function would never return. `attached` is enough, since only the class matters.
    const isMissed = app.page.locator('html.missed').waitFor({ state: 'attached' })
    // Lifting the block after the first miss lets the app's next attempt succeed. `void` marks the
    // promise as one that nobody awaits.
    void isMissed.then(() => app.page.unroute(file))
  }

  test('the choice of a school appears although its code failed to load once', async ({ app }) => {
    await missOnce(app, /assets\/org-chooser/)
    await app.open(LOGIN)
    await app.signIn()
    await expect(app.at(HOME)).toBeVisible()
  })

  test("the start page's other banners appear although their code failed to load once", async ({ app }) => {
    await missOnce(app, /assets\/banner-swiper/)
    await app.startAs('learner')
    await app.open()
    await expect(app.top.locator('.van-swipe')).toBeVisible()
  })

  test('after a long wait, the page offers to reload, but still starts if the code arrives', async ({
    app,
  }) => {
    await app.page.clock.install()
    // The callback of `new Promise` runs at once, so `release` already holds the real resolver
    // when the route below is registered. The empty function is only its first value.
    let release = () => {}
    const released = new Promise<void>((resolve) => (release = resolve))
    await app.page.route(/assets\/index-[^/]*\.js$/, async (route) => {
      await released
      await route.continue()
    })
    // By default `goto` waits for the load event, which the held script delays. The test would
    // then wait for a release that comes only further down.
    await app.page.goto(app.address, { waitUntil: 'commit' })
    await expect(notice(app)).toHaveText('加载中…')
    // The offer depends on a timer, so the fake clock brings it without twenty real seconds of
    // waiting.
    await app.page.clock.runFor(20_000)
    await expect(notice(app).getByRole('button', { name: '重新加载' })).toBeVisible()
    release()
    const tabs = app.at(HOME).getByRole('navigation', { name: '主导航' })
    await tabs.getByRole('button', { name: '学习' }).click()
    // A connection that returns later must not reload the page.
    let loads = 0
    // Counting starts only now, after the app has started, so the first load is not included and
    // the expected number is 0.
    app.page.on('domcontentloaded', () => (loads += 1))
    await app.page.evaluate(() => window.dispatchEvent(new Event('online')))
    await app.settled()
    expect(loads).toBe(0)
  })
})

/**
 * Opens the same page again and again. `step`, from 1 to `count`, is all that tells these pages
 * apart when a test later reads the options of the top one.
 */
async function openPages(app: App, count: number) {
  for (let page = 1; page <= count; page++) await app.goto('userAgreement', { step: page })
}

test('at most ten pages stay open, and "back" leads the way they were opened, even after a reload', async ({
  app,
}) => {
  await app.startAs('visitor')
  await app.open()
  // Home and ten agreements make eleven pages, so one of them has already been dropped when ten
  // are counted below.
  await openPages(app, 10)
  await expect(app.page.locator('.page')).toHaveCount(10)
  await app.scrollTo(300)
  await app.goto('messageProtection')
  await expect(app.page.locator('.page')).toHaveCount(10)
  await expect(app.at('/pagesBase/pages/agreement/messageProtection')).toBeVisible()

  await app.back()
  // The step was passed as a number but comes back as text, hence `'10'`. Polling gives the change
  // of page time to finish.
  await expect.poll(() => app.openOptions()).toEqual({ step: '10' })
  expect(await app.scrollTop()).toBe(300)
  await app.page.reload()
  // Twelve pages were opened and ten remain: home, the steps 3 to 10 and `messageProtection`. So
  // the steps 1 and 2 were dropped while the first page stayed, and the way back goes from 3
  // straight to home. The list starts with 9 because step 10 is on top when the page reloads.
  for (const step of ['9', '8', '7', '6', '5', '4', '3']) {
    await app.back()
    await expect.poll(() => app.openOptions()).toEqual({ step })
  }
  await app.back()
  await expect(app.at(HOME)).toBeVisible()
  // Home is the app's last history entry, so one more step leaves for the blank page on which the
  // browser began. An entry left behind by a dropped page would keep the browser in the app here.
  await app.back()
  await expect(app.page).toHaveURL('about:blank')
})

test('a covered page keeps its scroll position, and a reload keeps the open pages', async ({ app }) => {
  await app.startAs('visitor')
  await app.open(AGREEMENT)
  await app.scrollTo(300)
  await app.goto('privacyGuide')
  // Waiting makes sure that the agreement has really been covered before the step back uncovers
  // it.
  await app.at('/pagesBase/pages/agreement/privacyGuide').waitFor()
  await app.back()
  await expect(app.at(AGREEMENT)).toBeVisible()
  expect(await app.scrollTop()).toBe(300)

  await app.goto('privacyGuide')
  // The reload discards everything in memory, so the top page and the one below it both have to be
  // restored from what outlasts the document.
  await app.page.reload()
  await expect(app.at('/pagesBase/pages/agreement/privacyGuide')).toBeVisible()
  await app.back()
  await expect(app.at(AGREEMENT)).toBeVisible()
})

/**
 * Setting the hash changes the address without loading the document, and the browser adds a
 * history entry by itself. The address is passed as an argument because the callback runs in the
 * browser, where the test's variables don't exist.
 */
const type = (app: App, address: string) => app.page.evaluate((to) => void (location.hash = to), address)

test('a URL typed into the running app adds no extra "back" step', async ({ app }) => {
  await app.startAs('visitor')
  await app.open()
  // Home and nine agreements fill the ten places. The typed address is the eleventh page and
  // pushes one out, so ten remain, and one step back must leave nine with an agreement on top.
  await openPages(app, 9)
  await type(app, '#pagesBase/pages/agreement/privacyGuide')
  await expect(app.at('/pagesBase/pages/agreement/privacyGuide')).toBeVisible()
  // No page has this route. The address has to return to the page that is open, and the number of
  // open pages must not change.
  await type(app, '#/pages/nowhere')
  await expect(app.page).toHaveURL(/privacyGuide$/)
  expect(await app.openPages()).toHaveLength(10)
  await app.back()
  await expect.poll(() => app.openPages()).toHaveLength(9)
  // `data-route` holds the route without its leading slash, which `slice(1)` removes.
  await expect(app.top).toHaveAttribute('data-route', AGREEMENT.slice(1))
})

test('"back" closes a dialog over the only page; closing the dialog by its button adds no extra "back" step', async ({
  app,
}) => {
  // Each half of the test needs a dialog of its own: the first appears with the tab 课程, the second
  // with 学习.
  const adverts = ['course', 'learn'].map((frontType) => ({
    frontType,
    posterUrl: '/cdn/data/img/poster/a.png',
  }))
  await app.answer({ path: globel.getAdvertisement, data: adverts })
  await app.startAs('learner')
  await app.open(HOME, { index: 'learn' })
  const advert = app.page.getByRole('dialog', { name: '活动' })
  const tabs = app.at(HOME).getByRole('navigation', { name: '主导航' })
  await tabs.getByRole('button', { name: '课程' }).click()
  await expect(advert).toBeVisible()
  // With a single page open, a step that closed more than the dialog would leave the app, so the
  // tabs are checked afterwards as well.
  await app.back()
  await expect(advert).toBeHidden()
  await expect(tabs).toBeVisible()

  await tabs.getByRole('button', { name: '学习' }).click()
  await advert.getByRole('button', { name: '关闭' }).click()
  await expect(advert).toBeHidden()
  // If closing by the button left the dialog's history entry behind, that entry would use up one
  // of the two steps back that follow, and the blank page would not be reached.
  await app.goto('userAgreement')
  await expect(app.at(AGREEMENT)).toBeVisible()
  await app.back()
  await expect(tabs).toBeVisible()
  await app.back()
  await expect(app.page).toHaveURL('about:blank')
})

test('"back" on a page opened by a link leads home, even if the session has ended', async ({ app }) => {
  // The text is evaluated in the browser, where `$mRouter` is a global of the app. TypeScript
  // would not know that name in a callback.
  const goBack = () => app.page.evaluate('$mRouter.back()')
  await app.open(AGREEMENT)
  await goBack()
  await expect(app.at(HOME)).toBeVisible()

  await app.goto('userAgreement')
  await app.goto('PUBLICCLASS')
  await app.signIn('learner2')
  await expect(app.at(GUARDED)).toBeVisible()
  // The session is lost from storage, and the reload makes the app start without it. The login is
  // then the only open page, so "back" again has nothing below it and must lead home.
  await app.page.evaluate(() => localStorage.clear())
  await app.page.reload()
  await expect(app.at(LOGIN)).toBeVisible()
  expect(await app.openPages()).toHaveLength(1)
  await goBack()
  await expect(app.at(HOME)).toBeVisible()
})

test.describe('a page whose code is still loading', () => {
  const CODE = /assets\/publicClass-.*\.js/

  test('has its header at once, and "back" closes it', async ({ app }) => {
    await app.startAs('learner')
    await app.open(AGREEMENT)
    // `send` gets its real function only when the script is requested, and a further request would
    // replace it. Until it is called, the page's code stays on its way, through the first opening
    // and closing and into the second opening.
    let send = () => {}
    await app.page.route(CODE, (route) =>
      new Promise<void>((resolve) => (send = resolve)).then(() => route.continue()),
    )
    await app.goto('PUBLICCLASS')
    // The script is still held here, so neither the title nor the button that goes back can come
    // from it.
    await expect(app.at(GUARDED).getByRole('heading', { name: '公开课列表' })).toBeVisible()
    await app.at(GUARDED).getByRole('button', { name: '返回' }).click()
    await expect(app.at(AGREEMENT)).toBeVisible()

    await app.goto('PUBLICCLASS')
    await expect(app.at(GUARDED).getByRole('status')).toBeVisible()
    send()
    await expect(app.at(GUARDED).getByRole('tablist')).toBeVisible()
  })

  test('shows an error while offline, and opens once online', async ({ app }) => {
    app.expectedFaults.push(/ERR_/)
    await app.startAs('learner')
    await app.open(AGREEMENT)
    // The second heading and the pause make sure that the agreement is complete, so that going
    // offline cuts off none of its own requests.
    await expect(app.top.getByRole('heading').nth(1)).toBeVisible()
    await app.settled()
    await app.page.context().setOffline(true)
    await app.goto('PUBLICCLASS')
    await expect(app.text('页面加载失败，请检查网络')).toBeVisible()
    await app.page.context().setOffline(false)
    await expect(app.at(GUARDED).getByRole('tablist')).toBeVisible()
  })

  test('opens with the newer build that has replaced its file, and keeps the pages below', async ({
    app,
  }) => {
    app.expectedFaults.push(STATUS_LINE)
    await app.startAs('learner')
    await app.page.clock.install()
    await app.open(AGREEMENT)
    await app.page.clock.fastForward(MINUTE)
    let isNewLoaded = false
    // Until the app's document has been loaded again, the script is missing, as it is for an app
    // that still runs an older build after its files were replaced.
    await app.page.route(CODE, (route) => (isNewLoaded ? route.continue() : route.fulfill({ status: 404 })))
    // A navigation gets the real document and makes the script available. When the app merely
    // fetches the same address, it gets a changed copy. The flag follows the latest request, so a
    // later fetch would set it back to false.
    await app.page.route(`${app.address}/`, async (route) => {
      isNewLoaded = route.request().isNavigationRequest()
      if (isNewLoaded) return route.continue()
      const response = await route.fetch()
      // The name of the main script differs from the one that is running, which is how the copy
      // looks like a newer build. No file `index-newer.js` is needed, because the navigation gets
      // the document with the real name.
      await route.fulfill({
        response,
        body: (await response.text()).replace(/index-[^"]+\.js/, 'index-newer.js'),
      })
    })
    await app.goto('PUBLICCLASS')
    await expect(app.at(GUARDED).getByRole('tablist')).toBeVisible()
    // Shows that the page opened by way of a reload. The step back then proves that the agreement
    // below it outlasted that reload.
    expect(isNewLoaded).toBe(true)
    await app.back()
    await expect(app.at(AGREEMENT)).toBeVisible()
  })
})

test('the second tap of a double tap does nothing if the first one has changed the screen', async ({
  app,
}) => {
  await app.startAs('learner')
  // On the home page's tab, a product is where the button was.
  await app.open('/pagesSystem/pages/coupon/coupon')
  await tapTwice(app.top.getByRole('button', { name: '立即使用' }).first())
  await app.settled()
  // A second tap that counted would have opened the product, which would be listed after home. The
  // listed routes have no leading slash, so it is added for the comparison.
  expect((await app.openPages()).map(({ route }) => `/${route}`)).toEqual([HOME])

  // A tap beside the sheet would close it.
  await app.open(HOME)
  await tapTwice(app.top.getByRole('button', { name: '分享', exact: true }).first())
  // The sheet is visible at first in either case. The pause gives a wrongly accepted second tap
  // the time to close it before the check.
  await app.page.waitForTimeout(500)
  await expect(app.page.getByRole('button', { name: '分享到微信' })).toBeVisible()
})

test('a second tap half a second after the first does nothing to what has just opened', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'learn' })
  // On the page that opens, a lesson is in this place.
  await tapTwice(app.top.getByRole('button', { name: '今日直播' }), 400)
  await app.settled()
  // Home and the page opened by the first tap. A third entry would be the lesson.
  expect(await app.openPages()).toHaveLength(2)

  await app.open(HOME)
  await tapTwice(app.top.getByRole('button', { name: '分享', exact: true }).first(), 400)
  await app.page.waitForTimeout(500)
  await expect(app.page.getByRole('button', { name: '分享到微信' })).toBeVisible()
})

test('a sheet ignores taps until it has stopped moving', async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  await app.goto('EDUCATION_EXPERIENCE')
  // The sheet now takes two seconds to rise, so after the wait of one second below it is still on
  // its way.
  await app.page.addStyleTag({ content: '.van-popup { transition-duration: 2s !important }' })
  const education = app.top.getByRole('button', { name: '学历' })
  await education.tap()
  await app.page.waitForTimeout(1000)
  // Where a finger aims at 硕士, another row is passing.
  const { x, y } = (await app.page.getByRole('button', { name: '本科' }).boundingBox())!
  // A tap at bare coordinates doesn't wait for its target to stand still, as a locator's click
  // does. The point lies 20 pixels inside the row 本科 at the moment of measuring.
  await app.page.touchscreen.tap(x + 20, y + 20)
  // This click waits until the row stands still. If the early tap had counted, 本科 would have been
  // chosen and the sheet closed, and there would be no 硕士 left to click.
  await app.page.getByRole('button', { name: '硕士' }).click()
  await expect(education).toContainText('硕士')
})

// `as const` keeps the two words as literal types, which `emulateMedia` demands. With reduced
// motion, an animation can't be relied on to hold back the second tap.
for (const reducedMotion of ['no-preference', 'reduce'] as const) {
  test(`a second tap doesn't confirm an order that the learner hasn't seen (motion: ${reducedMotion})`, async ({
    app,
  }) => {
    await app.page.emulateMedia({ reducedMotion })
    await app.startAs('learner')
    await app.open()
    await app.goto('INTEGRALSTORE')
    await app.top.getByRole('button', { name: '学习会员月卡' }).click()
    await tapTwice(app.top.getByRole('button', { name: '立即兑换' }), 500)
    const order = app.at($mRoutesConfig.ORDERCONFIRMATION)
    await expect(order.getByRole('button', { name: '确认兑换' })).toBeVisible()
    // An order confirmed by mistake needs a moment to send its request, so the empty list means
    // something only after a pause. The tap below then shows that the button does work.
    await app.page.waitForTimeout(1000)
    expect(await app.requests(globel.getIntegralGoodCoin)).toEqual([])
    await order.getByRole('button', { name: '确认兑换' }).tap()
    await expect(app.text('商品兑换成功')).toBeVisible()
  })
}

test("a second tap doesn't delete the next address", async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  await app.goto('SHOPADDRESS')
  const remove = app.at($mRoutesConfig.SHOPADDRESS).getByRole('button', { name: '删除' })
  // Once the first address is gone, the next one can move up under the finger. The single request
  // counted at the end shows that its button ignored the second tap.
  await tapTwice(remove.first(), 500)
  await app.told('删除成功')
  await app.settled()
  expect(await app.requests(globel.delStuAddress)).toHaveLength(1)
})

// The gap is no longer than in some tests above, but here the second tap meets something that was
// on the page before the first one, not something that has just opened, so it must count.
test.describe('a second tap in the same place counts', () => {
  /** Too slow for a double tap. */
  const GAP = 400

  test.beforeEach(({ app }) => app.startAs('learner'))

  test('on what a sheet had covered, after the first one has closed it', async ({ app }) => {
    await app.open(HOME)
    // Measured before the sheet opens, because the test later taps this bare place: the first tap
    // closes the sheet that covers it, the second reaches the button.
    const place = await placeOf(app.top.getByRole('button', { name: /人点赞/ }).first())
    await app.top.getByRole('button', { name: '分享', exact: true }).first().click()
    await expect(app.page.getByRole('button', { name: '分享到微信' })).toBeVisible()
    await tapTwiceAt(app.page, place, GAP)
    await expect(app.at($mRoutesConfig.PRAISERANKING)).toBeVisible()
  })

  test("on a form's button, after the first one has chosen an option above it", async ({ app }) => {
    await app.open()
    await app.goto('EDUCATION_EXPERIENCE')
    const place = await placeOf(app.top.getByRole('button', { name: '保存' }))
    await app.top.getByRole('button', { name: '学历' }).click()
    // Waits until the sheet has risen.
    await app.page.getByRole('button', { name: '本科' }).click({ trial: true })
    await tapTwiceAt(app.page, place, GAP)
    // The form complains about the missing graduation time only when it is saved, so this message
    // proves that the second tap pressed 保存.
    await expect(app.text('请选择毕业时间')).toBeVisible()
  })

  test('on the next name of a strip that has scrolled', async ({ app }) => {
    await app.open(HELP)
    const names = app.top.getByRole('tab')
    // Tapping the fourth name scrolls the strip, which brings the fifth under the same point.
    // Index 4 is therefore the one selected after two taps.
    await tapTwiceAt(app.page, await placeOf(names.nth(3)), GAP)
    await expect(names.nth(4)).toHaveAttribute('aria-selected', 'true')
  })
})

test("pulling down reloads a page, but a sideways gesture doesn't", async ({ app }) => {
  await app.startAs('visitor')
  await app.open(HOME, { index: 'learn' })
  await app.settled()
  // Pausing first and forgetting then keeps the requests of the opening out of the count.
  await app.forgetRequests()
  // This moves 220 pixels across and 200 down, so it goes down far enough but is mainly sideways.
  // The drag after it goes 300 straight down.
  await app.drag({ x: 60, y: 300 }, { x: 280, y: 500 })
  expect(await app.requests('/b/')).toEqual([])
  await app.drag({ x: 200, y: 300 }, { x: 200, y: 600 })
  await expect.poll(async () => (await app.requests('/b/')).length).toBeGreaterThan(0)
  await expect(app.page.getByLabel('正在刷新')).toBeHidden()
})

test('a visitor reaches a guarded page through the login, with its query parameters unchanged', async ({
  app,
}) => {
  // These characters expose a missing or doubled encoding: a bare `&` or `#` would cut the value
  // short, `+` could turn into a space, and decoding `%E4` on its own throws an error.
  const title = '100%掌握 & "重点"=1? #1+1 %E4'
  await app.startAs('visitor')
  await app.open()
  // Push notifications and banners write a part of the query into the route.
  await app.push(`${GUARDED}?from=notice`, { title })
  await expect(app.at(LOGIN)).toBeVisible()
  await app.signIn()
  await expect(app.at(GUARDED)).toBeVisible()
  // The parameter from the route and the one from the object arrive together, after the detour
  // through the login.
  expect(await app.openOptions()).toEqual({ from: 'notice', title })
})

test('the first launch asks for consent once, and only then do push notifications appear', async ({
  app,
}) => {
  const detail = { title: '协议已更新', payload: { route: AGREEMENT, query: '{"from":"notice"}' } }
  // Sends the event inside the page. `detail` is passed as an argument because the callback can't
  // reach the test's variables.
  const notify = () =>
    app.page.evaluate((detail) => void dispatchEvent(new CustomEvent('demo-push', { detail })), detail)
  await app.open()
  const consent = app.page.getByRole('dialog')
  // Without `exact`, a button whose name merely contains 同意 would match too.
  const agree = consent.getByRole('button', { name: '同意', exact: true })
  await expect(agree).toBeVisible()
  await notify()
  await agree.click()
  await expect(consent).toBeHidden()
  await expect(app.page.getByText(detail.title)).toHaveCount(0)

  await app.page.reload()
  // `toBeHidden` also passes while nothing has been drawn yet, so the start has to be complete
  // before the missing dialog means anything.
  await expect(app.at(HOME).getByRole('navigation', { name: '主导航' })).toBeVisible()
  await expect(consent).toBeHidden()
  await notify()
  await app.page.getByText(detail.title).click()
  await expect(app.at(AGREEMENT)).toBeVisible()
  // The JSON text in `query` has become options of the page, and the app has added the mark of a
  // push notification.
  expect(await app.openOptions()).toEqual({ from: 'notice', isPushNotification: '1' })
})

test("the web view opens only web pages; only the school's own get the learner's token, microphone, camera and a title", async ({
  app,
}) => {
  await app.startAs('learner')
  // The first two addresses share their origin, so the origin alone can't decide who gets the
  // token. For the second and third, the `$` demands that nothing is appended. `isTrial` may be
  // empty, the other values may not.
  const cases = [
    {
      url: `${app.address}/h5/official-account?from=app`,
      src: /from=app&token=[\w-]+&stuId=\w+&isTrial=\w*&licenseCode=\w+/,
    },
    // Anybody can upload a page there and send a link to it.
    { url: `${app.address}/cdn/upload/page.html?from=app`, src: /from=app$/ },
    { url: 'http://127.0.0.1:9/elsewhere?a=1', src: /elsewhere\?a=1$/ },
  ]
  app.expectedFaults.push(STATUS_LINE, /ERR_/)
  for (const { url, src } of cases) {
    // The address contains `?` and `=` itself, so it is encoded to travel as one value.
    await app.open('/pagesBase/pages/web-view/web-view', { url: encodeURIComponent(url), title: '网页' })
    const frame = app.top.locator('iframe')
    await expect(frame).toHaveAttribute('src', src)
    // Read from the frame, whose `src` has just been compared with the expected pattern. The
    // permissions and the heading must agree with it: the given title goes with the token,
    // otherwise the host is shown, with its port if it has one.
    const isTrusted = (await frame.getAttribute('src'))?.includes('token=')
    await expect(frame).toHaveAttribute('allow', isTrusted ? /microphone; camera/ : /^autoplay; fullscreen$/)
    await expect(app.top.getByRole('heading', { level: 1 })).toHaveText(
      isTrusted ? '网页' : new URL(url).host,
    )
    // Leaves the app, so that the next address is opened in a fresh document.
    await app.page.goto('about:blank')
  }
  await app.open('/pagesBase/pages/web-view/web-view', { url: encodeURIComponent('javascript:alert(1)') })
  // The message comes first, so that the missing frame is not just one that has yet to appear.
  await expect(app.text('这个地址不是网页，无法打开')).toBeVisible()
  await expect(app.top.locator('iframe')).toHaveCount(0)
})

test("the header shows whose a stranger's web page is, however long its host", async ({ app }) => {
  const host = 'school.example.sign-in.account-and-security-center.elsewhere.example'
  await app.page.route(`https://${host}/`, (route) => route.fulfill({ body: '请登录' }))
  await app.startAs('learner')
  await app.open('/pages/share/share', {
    route: '/pagesBase/pages/web-view/web-view',
    query: encodeURIComponent(JSON.stringify({ url: `https://${host}/`, title: '知行岭' })),
  })
  const header = app.top.locator('.cu-bar')
  await expect(header).toHaveText(host)
  // `toHaveText` also passes for text that is cut off on the screen, so the place of the letters
  // has to be measured.
  const isEndVisible = await header.locator('.foreign-host').evaluate((box) => {
    const text = document.createTreeWalker(box, NodeFilter.SHOW_TEXT).nextNode() as Text
    const end = document.createRange()
    // The range covers the last 17 characters, `elsewhere.example`, the part of the host that
    // tells whose page it is.
    end.setStart(text, text.length - 'elsewhere.example'.length)
    end.setEnd(text, text.length)
    const [inner, outer] = [end, box].map((one) => one.getBoundingClientRect())
    // The extra pixel allows for rounding of fractional widths.
    return inner.left >= outer.left && inner.right <= outer.right + 1
  })
  expect(isEndVisible).toBe(true)
})

test('a web page opened while offline loads once online', async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pagesBase/pages/web-view/web-view', { url: encodeURIComponent(`${app.address}/h5/a`) })
  await expect(app.top.locator('iframe')).toBeVisible()
  // The step back and the one forward return to the same page, so it opens once with a network and
  // once without.
  await app.back()
  app.expectedFaults.push(/ERR_INTERNET_DISCONNECTED/)
  await app.page.context().setOffline(true)
  await app.page.goForward()
  await expect(app.text('没有网络，网络恢复后会自动打开')).toBeVisible()
  await app.page.context().setOffline(false)
  await expect(app.top.locator('iframe')).toBeVisible()
})

test('neither the keyboard nor the header covers the line that is being typed', async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pagesCourse/pages/shopAddress/editorAddress')
  const address = app.top.locator('textarea')
  await address.click()
  // With the larger one, there is almost room for the field and the button below it.
  for (const height of [230, 308]) {
    // The lower viewport imitates the room that the keyboard leaves.
    await app.page.setViewportSize({ width: 390, height })
    await expect
      .poll(() =>
        address.evaluate((box) => {
          // `elementFromPoint` returns the topmost element, or null outside the viewport. The
          // result is the field only if its first line, 6 pixels below the upper edge, is on the
          // screen and nothing lies over it.
          const { x, y, width } = box.getBoundingClientRect()
          return document.elementFromPoint(x + width / 2, y + 6) === box
        }),
      )
      .toBe(true)
  }
})

test('a dialog opens although its code failed to load at first', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE)
  const code = /assets\/screen-layer-.*\.js/
  await app.page.route(code, (route) => route.abort('connectionreset'))
  await app.startAs('learner')
  await app.open(HOME, { index: 'user' })
  // The wait begins before the click, since the failure could otherwise come before anybody
  // listens. The block is lifted only after this failure, and nothing is clicked again: the app
  // has to repeat the request itself.
  const lost = app.page.waitForEvent('requestfailed', (request) => code.test(request.url()))
  await app.text('退出登录').click()
  await lost
  await app.page.unroute(code)
  await expect(app.page.getByRole('button', { name: '确定' })).toBeVisible()
})

test('a formatted text appears although its code failed to load at first', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE)
  const code = /assets\/sanitizer-.*\.js/
  await app.page.route(code, (route) => route.abort('connectionreset'))
  await app.startAs('learner')
  // Begins before the page opens, so the failure is noticed whether the code is requested with the
  // page or only with the answer.
  const lost = app.page.waitForEvent('requestfailed', (request) => code.test(request.url()))
  await app.open(HELP)
  await app.top.getByRole('tab', { name: '订单支付' }).click()
  await app.text('可以退款吗？').click()
  await lost
  await app.page.unroute(code)
  await expect(app.text('购买成功后不支持退款')).toBeVisible()
})
