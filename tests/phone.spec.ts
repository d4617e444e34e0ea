/** Parts of the screen that the phone covers: status and navigation bars, and the keyboard. */
import type { Locator } from '@playwright/test'
import { openedWith as ofJob } from './pagesJob/openedWith'
import { openedWith as ofLearn } from './pagesLearn/openedWith'
import { expect, test, type App } from './support/app'

/**
 * boundingBox gives null for a part that isn't shown, and the exclamation mark skips that check.
 * Callers have to wait until the part is visible.
 */
const bottomOf = async (part: Locator) => {
  const { y, height } = (await part.boundingBox())!
  return y + height
}

test("header and footer leave room for the phone's status and navigation bars", async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  const tab = app.tab('学习')
  await expect(tab).toBeVisible()
  const before = await bottomOf(tab)
  await app.page.evaluate(() => {
    document.documentElement.style.setProperty('--safe-top', '40px')
    document.documentElement.style.setProperty('--safe-bottom', '24px')
  })
  // The bar at the bottom must move up by exactly the new inset: an edge at 800 px has to end up
  // at 776 px.
  expect(await bottomOf(tab)).toBe(before - 24)
  await app.goto('TODAYSCHEDULELIST')
  const back = app.at('/pagesLearn/pages/todayScheduleList/todayScheduleList').getByRole('button', {
    name: '返回',
  })
  // The position is polled because the page may still be moving in. The back button has to come to
  // rest right below the 40 px of the status bar.
  await expect.poll(async () => (await back.boundingBox())?.y).toBe(40)
})

const KEYBOARD = 336

/** A browser that puts its keyboard over the page reports it only through the visual viewport. */
async function layKeyboardOver(app: App) {
  // The script runs before the page's own code, so listeners attach to the substitute and not to
  // the browser's viewport object. It must therefore be installed before the page is opened.
  await app.page.addInitScript(() => {
    const view = Object.assign(new EventTarget(), { height: innerHeight, scale: 1, offsetTop: 0 })
    Object.defineProperty(window, 'visualViewport', { value: view })
  })
  return () =>
    app.page.evaluate((keyboard) => {
      const view = window.visualViewport!
      // Only the visual viewport shrinks while innerHeight stays the same. On a screen of 800 px,
      // 800 - 336 = 464 px remain, and the event tells the page to make room.
      Object.assign(view, { height: innerHeight - keyboard })
      view.dispatchEvent(new Event('resize'))
    }, KEYBOARD)
}

/** Neither below the keyboard nor covered by anything else. */
const isInReach = (part: Locator) =>
  part.evaluate((box, keyboard) => {
    // The point in the middle of the part shows what a finger would hit. An icon inside a button
    // counts as the button, whereas a bar lying over it fails the check even above the keyboard.
    const { x, y, width, height } = box.getBoundingClientRect()
    const found = document.elementFromPoint(x + width / 2, y + height / 2)
    return y + height <= innerHeight - keyboard && box.contains(found)
  }, KEYBOARD)

interface Place {
  name: string
  page: string
  field: string
  button: string
  /** the button that opens the sheet with the field */
  door?: string
}

const places: Place[] = [
  { name: 'the login', page: '/pages/login/login', field: '请输入密码', button: '登录' },
  { name: 'a chat', page: '/pagesLearn/pages/chat/chat', field: '消息', button: '发送' },
  {
    name: 'the résumé',
    page: '/pagesJob/pages/resumeModule/selfIntroduction/selfIntroduction',
    field: '个人介绍',
    button: '保存',
  },
  {
    name: 'a discussion',
    page: '/pagesJob/pages/discussComment/discussComment',
    field: '评论',
    button: '发表',
  },
  {
    name: 'the comment sheet',
    page: '/pagesJob/pages/recruitReadDetail/recruitReadDetail',
    door: '回复',
    field: '评论',
    button: '发送',
  },
]

for (const { name, page, door, field, button } of places)
  test(`the keyboard covers neither the field nor the button of ${name}`, async ({ app }) => {
    if (page !== '/pages/login/login') await app.startAs('learner')
    else await app.startAs('visitor')
    const openKeyboard = await layKeyboardOver(app)
    // A page may be missing from either table of options, as spreading undefined adds nothing. If
    // both have the same option, the second table wins.
    await app.open(page, { ...ofJob[page], ...ofLearn[page] })
    if (door) await app.top.getByRole('button', { name: door }).first().click()
    const part = door ? app.page.getByRole('dialog') : app.top
    // Some fields have an accessible name and others only a placeholder, so either one will do.
    const line = part.getByRole('textbox', { name: field }).or(part.getByPlaceholder(field)).first()
    // Filling in the field also focuses it, so the focus is set when the keyboard appears, just as
    // on a phone.
    await line.fill('Hallo')
    await openKeyboard()
    for (const wanted of [line, part.getByRole('button', { name: button, exact: true })])
      await expect.poll(() => isInReach(wanted)).toBe(true)
  })
