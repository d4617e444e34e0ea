/** Calculate in whole cents: 0.1 and 0.2 have no exact binary form. */
const cents = (yuan: number | string) => Math.round((Number(yuan) || 0) * 100)

/** The price after the coupon, at least 0, in the gateway's format. */
export const lessCoupon = (price: number | string, coupon: number | string): string =>
  (Math.max(0, cents(price) - cents(coupon)) / 100).toFixed(2)
