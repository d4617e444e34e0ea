/** Behaviour that only the Android app has. */
import { expect, test, type App } from './support/app'
import { inPhoneApp } from './support/phoneApp'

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
  await expect(tabs(app)).toHaveCount(0)
})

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
