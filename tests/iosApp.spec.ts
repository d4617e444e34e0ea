/** Behaviour that the iPhone app has to add; browsers get it from the phone. */
import { expect, globel, test, type App } from './support/app'
import { inPhoneApp } from './support/phoneApp'

/**
 * Just the part of Capacitor's global object that is used here. `Plugins` may be missing, so its
 * user has to assert it.
 */
interface Phone {
  Capacitor: { Plugins?: { App: { notifyListeners: (event: string, data: object) => void } } }
}

const HOME = '/pages/pageHome/pageHome'
const ABOUT = '/pagesSystem/pages/user/aboutus'

// The phone's surroundings must be set up before `open`, because the app starts there. Each test
// therefore begins with the app running and a learner signed in.
test.beforeEach(async ({ app }) => {
  await inPhoneApp(app)
  await app.startAs('learner')
  await app.open()
})

/** Puts a finger on the left edge and moves it to the right by these distances. The returned function lifts it. */
async function pull(app: App, ...ways: number[]): Promise<() => Promise<void>> {
  // Playwright's touchscreen can only tap, so the finger is moved through the DevTools protocol,
  // which ties these tests to Chromium.
  const session = await app.page.context().newCDPSession(app.page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  // The distances count from this starting point, not from the previous move: `20, 200` leads to x
  // = 26 and then to 206.
  await touch('touchStart', { x: 6, y: 400 })
  for (const way of ways) await touch('touchMove', { x: 6 + way, y: 400 })
  // Returning the lift lets a test look at the page while the finger is still down. It has to be
  // called, or the touch never ends and the session stays attached.
  return async () => {
    await touch('touchEnd')
    await session.detach()
  }
}

const leftOf = (app: App, route: string) =>
  app.page.locator(`[data-route="${route.slice(1)}"]`).evaluate((page) => page.getBoundingClientRect().left)

test('a swipe from the left edge closes the page and reveals the one below', async ({ app }) => {
  await app.push(ABOUT)
  await app.at(ABOUT).waitFor()
  // Read before the gesture, while both pages are listed. Its id finds the covered page even when
  // it is not on top.
  const [home] = await app.openPages()

  const letGo = await pull(app, 20, 200)
  // The page follows the distance moved, so it stands at 200 although the finger is at 206.
  expect(await leftOf(app, ABOUT)).toBe(200)
  const below = app.page.locator(`[data-page="${home.id}"]`)
  await expect(below).toBeVisible()
  // The page below starts left of the screen and reaches 0 only once the upper one has gone.
  expect(await below.evaluate((page) => page.getBoundingClientRect().left)).toBeLessThan(0)
  await letGo()
  await app.at(`/${home.route}`).waitFor()
  await expect(app.page.locator('.page')).toHaveCount(1)
  await expect.poll(() => leftOf(app, `/${home.route}`)).toBe(0)
})

test('a swipe that turns back, scrolls or starts elsewhere keeps the page open', async ({ app }) => {
  await app.push(ABOUT)
  await app.at(ABOUT).waitFor()
  // The last distance, 0, brings the finger back to its start before it is lifted.
  await (
    await pull(app, 20, 200, 0)
  )()
  await expect.poll(() => leftOf(app, ABOUT)).toBe(0)
  // This moves 34 pixels across but 300 up, so it is a scroll although it starts at the edge. The
  // next drag goes 300 across but starts 40 pixels from the edge.
  await app.drag({ x: 6, y: 600 }, { x: 40, y: 300 })
  await app.drag({ x: 40, y: 400 }, { x: 340, y: 400 })
  expect(await app.openPages()).toHaveLength(2)
  await expect(app.page.locator('.page').first()).toBeHidden()
})

test('a swipe from the left edge closes a dialog before its page', async ({ app }) => {
  const advert = { frontType: 'learn', posterUrl: '/cdn/data/img/poster/a.png' }
  await app.answer({ path: globel.getAdvertisement, data: [advert] })
  await app.open(HOME, { index: 'course' })
  // The app had started in `beforeEach`, before the advert was faked. The reload lets it ask
  // again, on a tab that the advert isn't meant for.
  await app.page.reload()
  await app.top.getByRole('navigation').getByRole('button', { name: '学习' }).click()
  const dialog = app.page.getByRole('dialog', { name: '活动' })
  await expect(dialog).toBeVisible()
  await (
    await pull(app, 20, 200)
  )()
  await expect(dialog).toBeHidden()
  await expect(app.at(HOME)).toBeVisible()
})

test('without a link to customer service, "咨询" shows how to reach the consultant', async ({ app }) => {
  await app.top.getByRole('button', { name: /咨询$/ }).click()
  const sheet = app.page.getByRole('dialog')
  await expect(sheet.getByRole('button', { name: '电话：13800000009' })).toBeVisible()
})

test("a URL with the app's own scheme opens like a shared link, and WeChat's return opens nothing", async ({
  app,
}) => {
  const openUrl = (url: string) =>
    app.page.evaluate(
      (url) => (window as unknown as Phone).Capacitor.Plugins!.App.notifyListeners('appUrlOpen', { url }),
      url,
    )
  // The app may not be listening yet, so the event is sent again until the page opens. The timeout
  // of one second ends a failed attempt early enough for another.
  await expect(async () => {
    await openUrl(`app.school.vardel:/${ABOUT}`)
    await expect(app.at(ABOUT)).toBeVisible({ timeout: 1000 })
  }).toPass()
  // Compared as a whole afterwards, so that neither a further page nor a replaced one goes
  // unnoticed.
  const open = await app.openPages()
  await openUrl('wx00de00de00de00de://pay/?ret=0')
  await openUrl(`https://www.school.example${ABOUT}`)
  expect(await app.openPages()).toEqual(open)
})

test("the text follows the phone's font size, up to 150%", async ({ app }) => {
  await app.push(ABOUT)
  /** This browser has no system font, so the element that measures it takes its size from the root element. */
  const widthAt = async (size: number) => {
    await app.page.evaluate((size) => {
      document.documentElement.style.fontSize = `${size}px`
      document.dispatchEvent(new Event('visibilitychange'))
    }, size)
    // The range measures the letters alone, since the element around them could be as wide as its
    // container.
    return app.text('用户协议').evaluate((text) => {
      const letters = document.createRange()
      letters.selectNodeContents(text)
      return letters.getBoundingClientRect().width
    })
  }
  const usual = await widthAt(17)
  // 20 / 17 is about 1.18, and one digit of precision allows a difference of 0.05.
  expect((await widthAt(20)) / usual).toBeCloseTo(20 / 17, 1)
  // 53 / 17 would be about 3.1, so 1.5 shows the upper limit at work.
  expect((await widthAt(53)) / usual).toBeCloseTo(1.5, 1)
  // Going back to 17 must give exactly the first width, which would fail if each change were
  // applied on top of the last.
  expect(await widthAt(17)).toBe(usual)
})
