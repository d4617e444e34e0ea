/** Behaviour that only the Android app has. */
import { $mRoutesConfig } from '../src/kernel_module/common/routes'
import { openedWith } from './pagesPunch/openedWith'
import { expect, test, type App } from './support/app'
import { inPhoneApp } from './support/phoneApp'

const { DISCUSSADD } = $mRoutesConfig
const CERTIFICATE = '/pagesPunch/pages/achievement/modules/certificate/certificate'

/**
 * Must be called before `goto`, because an init script takes effect only on pages that load
 * afterwards. It runs ahead of the page's own scripts, so the app already sees this user agent
 * when it starts. The version is handed over as an argument, since the function runs in the
 * browser and can't reach variables of the test.
 */
const withEngine = (app: App, version: string) =>
  app.page.addInitScript((version) => {
    const userAgent = `Mozilla/5.0 (Linux; Android 12; wv) Version/4.0 Chrome/${version} Mobile Safari/537.36`
    Object.defineProperty(navigator, 'userAgent', { value: userAgent })
  }, version)

const tabs = (app: App) => app.page.getByRole('navigation', { name: '主导航' })

test('a web view that is too old for the app says what to update', async ({ app }) => {
  await inPhoneApp(app, { platform: 'android' })
  await withEngine(app, '110.0.5481.153')
  await app.page.goto(app.address)
  await expect(app.page.getByText('请更新手机系统')).toBeVisible()
  // The navigation must be absent too: the message takes the app's place and doesn't merely lie
  // above it.
  await expect(tabs(app)).toHaveCount(0)
})

// Together with the test above, this pins the limit from both sides: inside the phone app, major
// version 110 is turned away and 111 is let in. The friend has the same 110 but no phone app
// around it, and still gets the navigation.
test('the oldest web view that can run the app opens it, and a browser always does', async ({ app }) => {
  const friend = await app.friend()
  await withEngine(friend, '110.0.5481.153')
  await friend.page.goto(app.address)
  await expect(tabs(friend)).toBeVisible()

  await inPhoneApp(app, { platform: 'android' })
  await withEngine(app, '111.0.5563.58')
  await app.page.goto(app.address)
  await expect(tabs(app)).toBeVisible()
})

const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })

/**
 * Ends with the tap on the source. What opens then, a plugin's call or a file chooser, is left to
 * the caller to wait for.
 */
async function addPicture(app: App, from: '拍照' | '从相册选择') {
  await button(app, '添加图片').click()
  await app.page.getByText(from).click()
}

interface Files {
  readdir: (folder: { path: string; directory: string }) => Promise<{ files: { name: string }[] }>
}

/** The pictures that the app has added to the phone's own. */
const pictures = (app: App) =>
  app.page.evaluate(async () => {
    // The callback runs inside the page, where the plugins hang on `window`. The cast describes
    // only the one call that is needed here.
    const { Plugins } = (window as unknown as { Capacitor: { Plugins: { Filesystem: Files } } }).Capacitor
    const folder = { path: 'Pictures/学校', directory: 'EXTERNAL_STORAGE' }
    return (await Plugins.Filesystem.readdir(folder)).files.map(({ name }) => name)
  })

test('while Android asks for a permission, a text above the prompt says what it is for', async ({ app }) => {
  const phone = await inPhoneApp(app, { platform: 'android', has: ['App', 'Camera'] })
  await app.startAs('learner')
  await app.open(DISCUSSADD)
  await addPicture(app, '拍照')
  const reason = app.page.getByRole('status').filter({ hasText: '相机权限使用说明' })
  await expect(reason).toContainText('不允许时，您仍可以从相册选择图片')
  // After a refusal for good, Android only pauses the app for a moment. Nothing may flash up.
  const opacityAfter = (ms: number) =>
    reason.evaluate((box, ms) => {
      // Moves the running animations to a given moment instead of waiting for it, so the result
      // doesn't depend on the speed of the machine.
      for (const animation of box.getAnimations()) animation.currentTime = ms
      return getComputedStyle(box).opacity
    }, ms)
  // The text is still invisible after 500 ms and fully visible after 1000 ms, so a pause shorter
  // than half a second shows nothing.
  expect([await opacityAfter(500), await opacityAfter(1000)]).toEqual(['0', '1'])
  // The app resumes before the camera call is answered. The text must vanish on the resume alone,
  // and only then does the refusal arrive and produce its own message.
  await phone.notify('resume')
  await expect(reason).toBeHidden()
  await phone.comeBack('getPhoto', { error: { message: 'User denied access to camera' } })
  await app.told('无法使用相机，请在系统设置中允许本应用使用')
})

test('saved pictures are added to those of the phone, each with a name of its own', async ({ app }) => {
  await inPhoneApp(app, { platform: 'android', has: ['App', 'Device'] })
  await app.startAs('learner')
  await app.open(CERTIFICATE, openedWith[CERTIFICATE])
  await app.top.getByAltText('打卡证书').waitFor()
  for (const _ of [1, 2]) {
    // Holds the button down for 900 ms before letting go, unlike an ordinary tap.
    await button(app, '返回').click({ delay: 900 })
    await app.page.getByRole('button', { name: '确定' }).click()
    await app.told('图片已保存')
  }
  // Matches digits followed by `.jpg`. The list must hold two such entries after two rounds: a
  // second picture saved under the first one's name would leave only one.
  const name = expect.stringMatching(/^\d+\.jpg$/)
  expect(await pictures(app)).toEqual([name, name])
})

// The two cases differ in whether `Device` is among the plugins: with it the restored photo ends
// up in the album, without it the learner is asked to take the photo again.
for (const [outcome, has] of [
  ['已保存到相册', ['App', 'Device']],
  ['没有保存，请重新拍照', ['App']],
] as const)
  test(`a photo whose app was closed behind the camera: ${outcome}`, async ({ app }) => {
    const data = { webPath: `${app.address}/cdn/data/img/poster/a.png` }
    // Android hands the result of a call to a restarted app in this form. It has to be in place
    // before the app opens, because no call of the running page is waiting for it.
    const appRestoredResult = { pluginId: 'Camera', methodName: 'getPhoto', success: true, data }
    await inPhoneApp(app, { platform: 'android', has: [...has], kept: { appRestoredResult } })
    await app.startAs('learner')
    await app.open()
    await expect(app.page.getByRole('dialog')).toContainText(outcome)
    if (outcome === '已保存到相册') expect(await pictures(app)).toHaveLength(1)
  })

test("after Android has closed the app behind the album, the web view's own picker opens", async ({
  app,
}) => {
  const phone = await inPhoneApp(app, { platform: 'android', has: ['App', 'Camera'] })
  await app.startAs('learner')
  await app.open(DISCUSSADD)
  await addPicture(app, '从相册选择')
  // The plugin must have been asked before the answer is sent, or there would be no call to
  // answer.
  await phone.untilAsked('pickImages')
  await phone.comeBack('pickImages', { error: { message: 'User cancelled photos app' } })
  await addPicture(app, '从相册选择')
  // An ordinary cancellation changes nothing: the second tap reaches the plugin again. This second
  // call stays unanswered, and the reload below then stands for Android closing the app in the
  // meantime.
  await phone.untilAsked('pickImages', 2)

  await app.page.reload()
  // Starts listening before the tap and is awaited only afterwards. Awaiting it here would block
  // the tap that opens the chooser.
  const picker = app.page.waitForEvent('filechooser')
  await addPicture(app, '从相册选择')
  expect((await picker).isMultiple()).toBe(true)
  // A screenshot supplies the bytes of a real PNG, so no picture file has to be kept for the test.
  const photo = { name: '1.png', mimeType: 'image/png', buffer: await app.page.screenshot() }
  // Only a phone can read the copies that the form keeps.
  await app.page.route('**/DATA/saved/**', (route) => route.fulfill({ body: photo.buffer }))
  // The same photo is chosen twice and both count, hence 2 of 9 below.
  await (await picker).setFiles([photo, photo])
  await expect(app.text('2/9')).toBeVisible()
  // The two calls from before the reload no longer count, so an empty list means that the plugin
  // wasn't asked again.
  expect(await phone.askedFor('pickImages')).toEqual([])
})

test('the number on the icon needs no permission', async ({ app }) => {
  const phone = await inPhoneApp(app, { platform: 'android', has: ['Badge', 'PushNotifications'] })
  await app.startAs('learner')
  await app.open()
  // Waiting for the number to be set comes first. Checked earlier, the list of permission requests
  // could be empty simply because the app hadn't got that far.
  expect(await phone.untilAsked('set')).toEqual({ count: 0 })
  expect(await phone.askedFor('requestPermissions')).toEqual([])
})
