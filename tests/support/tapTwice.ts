import type { Locator } from '@playwright/test'

/**
 * Taps the same place twice, by default within 100 ms. If the first tap opens a page, the second one hits that page.
 * Fixed timestamps keep this `gap` (ms) on a slow machine, too.
 */
export async function tapTwice(button: Locator, gap = 100): Promise<void> {
  // Pages ignore taps while they move.
  await button.click({ trial: true })
  const { x, y, width, height } = (await button.boundingBox())!
  const page = button.page()
  const session = await page.context().newCDPSession(page)
  const now = Date.now() / 1000
  for (const timestamp of [now, now + gap / 1000]) {
    const touchPoints = [{ x: x + width / 2, y: y + height / 2 }]
    await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp })
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
    await page.waitForTimeout(gap)
  }
  await session.detach()
}
