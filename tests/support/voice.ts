/** Voice recordings. */
import { callOf, expect, globel, type App, type test } from './app'

/** For `test.use`: a microphone that beeps, and that the user has allowed. */
export const withMicrophone: Parameters<typeof test.use>[0] = {
  launchOptions: async ({ launchOptions }, use) => {
    const microphone = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream']
    await use({ ...launchOptions, args: [...launchOptions.args!, ...microphone] })
  },
}

/** Holds the button for two seconds in the editor of business cards. */
export async function record(app: App): Promise<void> {
  const { x, y } = (await app.top.getByRole('button', { name: '长按录音' }).boundingBox())!
  await app.page.mouse.move(x + 20, y + 20)
  await app.page.mouse.down()
  await app.text('手指点击 取消录音').waitFor()
  await app.page.waitForTimeout(2100)
  await app.page.mouse.up()
}

/** Records there, and returns the uploaded file. */
export async function speak(app: App) {
  const uploaded = app.page.waitForResponse((answer) => callOf(globel.upload)(new URL(answer.url())))
  await record(app)
  await expect(app.text('2″')).toBeVisible()
  const { data } = (await (await uploaded).json()) as { data: { url: string } }
  const file = await app.page.request.get(data.url)
  return { url: data.url, type: file.headers()['content-type'], content: await file.body() }
}

/** Plays a sound to its end, and returns its length in seconds. */
export const play = (app: App, url: string) =>
  app.page.evaluate(async (url) => {
    const sound = new Audio(url)
    await sound.play()
    await new Promise((resolve) => sound.addEventListener('ended', resolve))
    return sound.duration
  }, url)
