import { type App, expect } from './app'

/** The messages on show that have this in them. */
export const said = (app: App, text: string) => app.top.locator('.chat-message').filter({ hasText: text })

export const write = (text: string) => (app: App) => app.top.getByRole('textbox', { name: '消息' }).fill(text)

/** The text stands in the chat, once, and nowhere else. */
export const standsOnce = (text: string) => async (app: App) => {
  await expect(said(app, text)).toHaveCount(1)
  await expect(app.top.getByRole('textbox', { name: '消息' })).toHaveValue('')
  await expect(app.top.locator('.chat-outbox li')).toHaveCount(0)
}

/** Signed in as a teacher from the start. */
export async function startAsTeacher(app: App) {
  await app.startAs('staff')
  await app.page.addInitScript(() => {
    if (location.host) localStorage.setItem('currentIdentity', '"2"')
  })
}
