/** In whole cents: 0.1 and 0.2 have no exact binary form. */
const cents = (yuan: number | string) => Math.round((Number(yuan) || 0) * 100)

/** What is left of a price, both as the gateway writes them. A coupon above the price is worth no more than that. */
export const lessCoupon = (price: number | string, coupon: number | string): string =>
  (Math.max(0, cents(price) - cents(coupon)) / 100).toFixed(2)
