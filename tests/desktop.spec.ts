/** The app in a desktop browser: mouse, wheel and keyboard instead of touch. */
import type { Locator } from '@playwright/test'
import { expect, test } from './support/app'

// Replaces the settings of a phone for this file, so that the app meets a wide window without
// touch.
test.use({ viewport: { width: 1280, height: 800 }, deviceScaleFactor: 1, hasTouch: false, isMobile: false })

async function drag(element: Locator, [x, y]: [x: number, y: number]) {
  // Waits until the element has stopped moving.
  await element.hover()
  // Measured after hovering, because that may scroll the element into view and so change its
  // position.
  const box = (await element.boundingBox())!
  // Starts from the centre, where hovering has put the pointer. A box at x = 100 that is 40 wide
  // gives 120, and a drag by -120 then ends at 0.
  const [fromX, fromY] = [box.x + box.width / 2, box.y + box.height / 2]
  const { mouse } = element.page()
  await mouse.down()
  // Moves in eight steps, so the app receives a series of move events as from a hand, not a single
  // jump.
  await mouse.move(fromX + x, fromY + y, { steps: 8 })
  await mouse.up()
}

test('the mouse can drag lists and pickers without opening anything', async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pages/pageHome/pageHome', { index: 'course' })
  const [first, last] = [app.text('护士资格'), app.text('家庭教育')]
  // Both checks fix the starting position. Without them, a list that fits the window completely
  // would make the drag look successful.
  await expect(first).toBeInViewport()
  await expect(last).not.toBeInViewport()
  await drag(app.text('公共营养'), [-120, 0])
  await expect(last).toBeInViewport()
  await expect(first).not.toBeInViewport()

  await app.goto('EDITAVATAR')
  await app.top.getByRole('button', { name: '生日' }).click()
  const years = app.page.getByRole('dialog').locator('.van-picker-column').first()
  const chosen = years.locator('.van-picker-column__item--selected')
  const before = Number.parseInt(await chosen.innerText())
  await drag(years, [0, 60])
  // Pulling the column down brings earlier years to the middle. The column may still be moving
  // after the release, so the value is polled.
  await expect.poll(async () => Number.parseInt(await chosen.innerText())).toBeLessThan(before)
})

test('the wheel scrolls a page, and the keyboard opens tabs and pages', async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pages/pageHome/pageHome', { index: 'home' })
  await app.settled()
  // The wheel acts on whatever is under the pointer, so the pointer is first put in the middle of
  // the 1280 × 800 window.
  await app.page.mouse.move(640, 400)
  await app.page.mouse.wheel(0, 300)
  await expect.poll(() => app.scrollTop()).toBeGreaterThan(200)

  const tab = app.tab('我的')
  // Focus and Enter replace the click, so a tab that reacts only to the pointer would fail here.
  await tab.focus()
  await app.page.keyboard.press('Enter')
  await app.text('我的订单').waitFor()
  await app.page.keyboard.press('Shift+Tab')
  await app.top.getByRole('button', { name: '我的订单' }).focus()
  await app.page.keyboard.press('Enter')
  await expect(app.at('/pagesSystem/pages/myOrder/myOrder')).toBeVisible()
})
