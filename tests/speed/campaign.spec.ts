/*
 * Measures the work that the campaign page does while it jumps between its sections with sixty
 * products loaded. The function from workOf is read before and after all jumps, and the difference
 * is divided by their number.
 */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, test } from '../support/app'
import { workOf } from './work'

test('jumping past sixty products drops no frames', async ({ app }) => {
  await app.startAs('learner')
  await app.open($mRoutesConfig.DOUBLETWELEVE)
  await expect(app.top.locator('.campaign-product')).toHaveCount(60)
  await app.settled()
  await app.scrollTo(91)
  const workDone = await workOf(app)
  const entries = app.top.locator('.anchor-column button:not([data-name])')
  const count = await entries.count()
  const before = await workDone()
  for (let at = count - 1; at >= 0; at--) {
    const top = await app.scrollTop()
    await entries.nth(at).click()
    // Each click has to move the page; otherwise a jump without work would lower the average.
    await expect.poll(() => app.scrollTop()).not.toBe(top)
    await app.settled()
  }
  // Such a jump is animated for about twenty frames of 16 ms. Three of them may be filled with work.
  const perGlide = Math.round(((await workDone()) - before) / count)
  console.log(`${perGlide} ms of work a glide (at most 48)`)
  expect(perGlide).toBeLessThanOrEqual(48)
})
