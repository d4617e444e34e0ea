/*
 * Describes claiming a coupon as a submission that can be repeated: `open` shows a coupon that the
 * learner doesn't hold yet, `send` claims it from wherever the last attempt ended, and the texts
 * tell how success reads at once and later.
 */
import { couponsIn, holds } from '../../demo/school/coupons'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { globel, type App } from '../support/app'
import { learner, org } from '../support/lesson'
import type { Sent } from '../support/sent'

const { DISCOUNT, DISCOUNTCOUPON } = $mRoutesConfig
const coupon = couponsIn(org).find((one) => !holds(learner, one))!

const takeButton = (app: App) => app.at(DISCOUNT).getByRole('button', { name: '立即领取' })

/** Submissions from these pages. */
export const sent: Record<string, Sent> = {
  'a claim for a coupon': {
    open: async (app) => {
      await app.open(DISCOUNT, { id: coupon.id })
      await takeButton(app).waitFor()
    },
    send: async (app) => {
      // After a refusal, the app opens the user's coupons.
      const atHand = app.at(DISCOUNTCOUPON)
      await takeButton(app).or(atHand).first().waitFor()
      // Either page may be in front; the button is only within reach on the coupon's own page.
      if (await atHand.isVisible()) await app.back()
      await takeButton(app).click()
    },
    path: globel.saveStuCoupon,
    reads: '领取成功',
    readsAgain: '已领取',
  },
}
