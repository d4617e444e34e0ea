import type { Locator, Page } from '@playwright/test'

interface Place {
  x: number
  y: number
}

/** The centre of a button. Waits until it takes taps, because some buttons ignore them right after they have appeared. */
export async function placeOf(button: Locator): Promise<Place> {
  await button.waitFor()
  await button.page().waitForTimeout(800)
  const { x, y, width, height } = (await button.boundingBox())!
  return { x: x + width / 2, y: y + height / 2 }
}

/**
 * Taps the same place twice, by default within 100 ms. If the first tap opens a page, the second one hits that page.
 * Fixed timestamps keep this `gap` (ms) on a slow machine, too.
 */
export async function tapTwice(button: Locator, gap = 100): Promise<void> {
  // Pages ignore taps while they move.
  await button.click({ trial: true })
  await tapTwiceAt(button.page(), await placeOf(button), gap)
}

/** The same for a place where another control is when the first tap comes. */
export async function tapTwiceAt(page: Page, place: Place, gap: number): Promise<void> {
  const session = await page.context().newCDPSession(page)
  const now = Date.now() / 1000
  for (const timestamp of [now, now + gap / 1000]) {
    const touchPoints = [place]
    await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp })
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
    await page.waitForTimeout(gap)
  }
  await session.detach()
}
