import { type App, expect } from './app'

/** The visible messages that contain this text. */
export const said = (app: App, text: string) => app.top.locator('.chat-message').filter({ hasText: text })

export const write = (text: string) => (app: App) => app.top.getByRole('textbox', { name: '消息' }).fill(text)

/** Checks that the text is in the chat once, and no longer in the input or the outbox. */
export const appearsOnce = (text: string) => async (app: App) => {
  await expect(said(app, text)).toHaveCount(1)
  await expect(app.top.getByRole('textbox', { name: '消息' })).toHaveValue('')
  await expect(app.top.locator('.chat-outbox li')).toHaveCount(0)
}

/** Picks "笔记.png" from the album. */
export async function choosePicture(app: App) {
  const album = app.top.getByRole('button', { name: '图片', exact: true })
  await app.top.getByRole('button', { name: '更多' }).click()
  await album.waitFor()
  await app.back()
  await expect(album).toHaveCount(0)
  await app.top.getByRole('button', { name: '更多' }).click()
  await album.click()
  const chooser = app.page.waitForEvent('filechooser')
  await app.page.getByText('从相册选择').click()
  const picture = await app.page.screenshot({ clip: { x: 0, y: 0, width: 60, height: 40 } })
  await (await chooser).setFiles({ name: '笔记.png', mimeType: 'image/png', buffer: picture })
}

/** Starts with a stored session of a teacher. */
export async function startAsTeacher(app: App) {
  await app.startAs('staff')
  await app.page.addInitScript(() => {
    if (location.host) localStorage.setItem('currentIdentity', '"2"')
  })
}
