import type { Locator } from '@playwright/test'

/** Between the two taps, in seconds. */
const GAP = 0.1

/**
 * A hasty finger: the second tap goes to the same place, whatever lies there by then. Both say when they were made, so that
 * a busy machine does not make them slow ones.
 */
export async function tapTwice(button: Locator): Promise<void> {
  // Pages that move take no taps.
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
