import type { Locator } from '@playwright/test'

/** Seconds between the two taps. */
const GAP = 0.1

/**
 * A hasty double tap: the second tap hits whatever is in that place by then. Both taps carry a timestamp, so that a
 * busy machine can't turn them into slow ones.
 */
export async function tapTwice(button: Locator): Promise<void> {
  // Pages ignore taps while they move.
  await button.click({ trial: true })
  const { x, y, width, height } = (await button.boundingBox())!
  const page = button.page()
  const session = await page.context().newCDPSession(page)
  const now = Date.now() / 1000
  for (const timestamp of [now, now + GAP]) {
    const touchPoints = [{ x: x + width / 2, y: y + height / 2 }]
    await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp })
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
    await page.waitForTimeout(GAP * 1000)
  }
  await session.detach()
}
