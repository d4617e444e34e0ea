/** Web pages in the phone apps. Those with the learner's login stay inside the app, others open in the phone's browser. */
import { expect, test, type App } from './support/app'
import { inPhoneApp } from './support/phoneApp'

const HOME = '/pages/pageHome/pageHome'
const QUESTIONS = '/pagesLearn/pages/answer/answer'
const WEB_VIEW = '/pagesBase/pages/web-view/web-view'
const FOREIGN = 'https://elsewhere.example/'

/**
 * The locator is looked up anew for each action, so it can be used before the frame has loaded.
 */
const site = (app: App) => app.top.frameLocator('iframe')

/** What the phone tells the app. */
const tell = (app: App, plugin: 'App' | 'Browser', event: string) =>
  app.page.evaluate(
    ([plugin, event]) => {
      // This function runs in the page and can't see the test's variables, so the plugin and event
      // come in as arguments.
      const { Plugins } = (window as unknown as { Capacitor: { Plugins: Record<string, Plugin> } }).Capacitor
      Plugins[plugin].notifyListeners(event, {})
    },
    [plugin, event] as const,
  )
interface Plugin {
  notifyListeners: (event: string, data: object) => void
}

// The platforms differ in how the app learns that the browser was closed, so each runs the whole
// course.
for (const platform of ['android', 'ios'] as const) {
  test(`on ${platform}, a question is asked inside the app, and a foreign page opens in the browser`, async ({
    app,
  }) => {
    const phone = await inPhoneApp(app, { platform })
    const context = app.page.context()
    // Routes on the context, because the foreign page opens as a new page that a route on
    // `app.page` wouldn't cover.
    await context.route(FOREIGN, (route) => route.fulfill({ body: '别处' }))
    await app.startAs('learner')
    await app.open(QUESTIONS)
    await app.top.getByRole('button', { name: '发起提问' }).click()
    await site(app).getByLabel('你的问题').fill('铺无菌盘后多久有效？')
    await site(app).getByRole('button', { name: '提交问题' }).click()
    await expect(site(app).getByText('已提交')).toBeVisible()
    // The question was sent without opening a second page, so it stayed inside the app.
    expect(context.pages()).toHaveLength(1)
    await app.text('关闭').click()

    // Starts to wait before the visit. Otherwise the new page could open before anyone listens.
    const browser = context.waitForEvent('page')
    // The address travels as a parameter of another address, so its `:` and `/` have to be
    // encoded.
    await app.push(WEB_VIEW, { url: encodeURIComponent(FOREIGN) })
    await (await browser).waitForURL(FOREIGN)
    await expect(app.at(WEB_VIEW)).toBeVisible()
    // The foreign page must not be embedded in the app as well.
    await expect(app.top.locator('iframe')).toHaveCount(0)
    // On iPhones, an event of the `Browser` plugin tells that the browser is closed. On Android,
    // the app has to notice that it was covered and is visible again.
    if (platform === 'ios') await tell(app, 'Browser', 'browserFinished')
    else {
      await phone.cover(true)
      await phone.cover(false)
    }
    await expect(app.at(QUESTIONS)).toBeVisible()
    // The page that opened the browser has closed itself, and only the questions remain.
    expect(await app.openPages()).toHaveLength(1)
  })
}

test('while a web page in the Android app makes the phone ask for permissions, the app says what they are for', async ({
  app,
}) => {
  const phone = await inPhoneApp(app, { platform: 'android', has: ['App'] })
  await app.startAs('learner')
  await app.open(QUESTIONS)
  await app.top.getByRole('button', { name: '发起提问' }).click()
  // The prompt must come while the web page is open, so this waits for its form.
  await site(app).getByRole('button', { name: '提交问题' }).waitFor()
  // Asks for two permissions at once. The app has to explain both in the same message.
  await phone.prompt('CAMERA', 'RECORD_AUDIO')
  const reasons = app.page.getByRole('status').filter({ hasText: '相机权限使用说明' })
  await expect(reasons).toContainText('向老师提问')
  await expect(reasons).toContainText('麦克风权限使用说明')
  await phone.notify('resume')
  await expect(reasons).toBeHidden()
})

test('a foreign page that the learner opened offline waits until they return from the settings', async ({
  app,
}) => {
  // The offline request makes the browser report this error, which is part of the test.
  app.expectedFaults.push(/ERR_INTERNET_DISCONNECTED/)
  const phone = await inPhoneApp(app, { platform: 'android' })
  const context = app.page.context()
  await context.route(FOREIGN, (route) => route.fulfill({ body: '别处' }))
  await app.startAs('learner')
  // The first visit loads the page's code.
  const browser = context.waitForEvent('page')
  await app.open(WEB_VIEW, { url: encodeURIComponent(FOREIGN) })
  // The first foreign page has to be open before the learner returns. It stays open and counts in
  // the numbers below.
  await browser
  await phone.cover(true)
  await phone.cover(false)
  await expect(app.at(HOME)).toBeVisible()

  // Lets running requests finish, so that going offline doesn't break them.
  await app.settled()
  await context.setOffline(true)
  await app.push(WEB_VIEW, { url: encodeURIComponent(FOREIGN) })
  await expect(app.text('没有网络，网络恢复后会自动打开')).toBeVisible()
  await phone.cover(true)
  await context.setOffline(false)
  // Gives the app time to open the page too early. Without this pause, the next check would pass
  // before anything could happen.
  await app.page.waitForTimeout(500)
  // These are the app and the page of the first visit. The network is back, but the app is still
  // covered, so the third may come only after `cover(false)`.
  expect(context.pages()).toHaveLength(2)
  await phone.cover(false)
  await expect.poll(() => context.pages()).toHaveLength(3)
  await expect(app.at(WEB_VIEW)).toBeVisible()
})

for (const platform of ['android', 'ios'] as const) {
  test(`on ${platform}, "back" first goes back on the web page, and then closes it`, async ({ app }) => {
    await inPhoneApp(app, { platform })
    await app.startAs('learner')
    await app.open(HOME)
    // Opens a second page above the home page, which is why two have to remain at the end.
    await app.push(QUESTIONS)
    await app.top.getByRole('button', { name: '发起提问' }).click()
    await site(app).getByRole('button', { name: '提交问题' }).waitFor()
    // The web page's frame is the last one attached. This relies on the wait for its button above.
    const frame = app.page.frames().at(-1)!
    // Adds a step to the frame's history without loading anything. Its state is "second", while
    // that of the first step is null.
    await frame.evaluate(() => history.pushState('second', ''))
    // On iPhones, a step in a frame can leave the app without its state.
    if (platform === 'ios')
      await app.page.evaluate(
        () => void Object.defineProperty(history, 'state', { value: null, configurable: true }),
      )
    // Reads the history of the frame, which the override of the app's own `history.state` doesn't
    // affect.
    const step = () => frame.evaluate(() => history.state)

    await tell(app, 'App', 'backButton')
    // Null means that "back" moved the frame to its first step. The form must still be visible
    // then, because the web page isn't closed yet.
    await expect.poll(step).toBeNull()
    await expect(site(app).getByLabel('你的问题')).toBeVisible()
    // Sends "back" again if the web page is still open after a second. The count at the end shows
    // that no repetition closed the questions, too.
    await expect(async () => {
      await tell(app, 'App', 'backButton')
      await expect(app.at(QUESTIONS)).toBeVisible({ timeout: 1000 })
    }).toPass()
    // Removes the override, so the browser's own state shows again. On Android there is none, and
    // this does nothing.
    await app.page.evaluate(() => Reflect.deleteProperty(history, 'state'))
    expect(await app.openPages()).toHaveLength(2)
  })
}

test('on iPhones, a swipe from the edge also closes a web page', async ({ app }) => {
  await inPhoneApp(app)
  await app.startAs('learner')
  await app.open(QUESTIONS)
  await app.top.getByRole('button', { name: '发起提问' }).click()
  await site(app).getByRole('button', { name: '提交问题' }).waitFor()
  // Starts 3 pixels from the left edge and moves 297 to the right at the same height.
  await app.drag({ x: 3, y: 400 }, { x: 300, y: 400 })
  await expect(app.at(QUESTIONS)).toBeVisible()
})

test("the iPhone app doesn't let the system magnify it for a field with small text", async ({ app }) => {
  await inPhoneApp(app)
  await app.open(HOME)
  // The `$` requires this to be the last entry of the viewport's settings.
  await expect(app.page.locator('meta[name="viewport"]')).toHaveAttribute('content', /, maximum-scale=1$/)
})
