/*
 * Claims a coupon, returns to its page and checks in the recorded events that the second showing
 * wasn't reported as another view.
 */
import { couponsIn, holds } from '../../demo/school/coupons'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, test } from '../support/app'
import { learner, org } from '../support/lesson'

test('a coupon counts as seen once, however often its page is shown again', async ({ app }) => {
  await app.startAs('learner')
  // A coupon that the learner already holds couldn't be claimed, so the first one not held is
  // taken.
  const { id } = couponsIn(org).find((one) => !holds(learner, one))!
  await app.open($mRoutesConfig.DISCOUNT, { id })
  await app.top.getByRole('button', { name: '立即领取' }).click()
  await app.at($mRoutesConfig.DISCOUNTCOUPON).waitFor()
  await app.back()
  await expect(app.top.getByText('已领取')).toBeVisible()
  await app.settled()
  const events = (await app.requests(globel.insertBak)).map(({ body }) => body.event)
  expect(events.filter((event) => event === 'coupon_watch')).toHaveLength(1)
})
