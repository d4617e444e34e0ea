import type { Locator } from '@playwright/test'

/** A hasty finger: the second tap goes to the same place, whatever lies there by then. */
export async function tapTwice(button: Locator): Promise<void> {
  const page = button.page()
  const { x, y, width, height } = (await button.boundingBox())!
  const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2)
  // Nor does the finger wait until a busy page has taken the first one.
  const first = tap()
  await page.waitForTimeout(100)
  await Promise.all([first, tap()])
}
