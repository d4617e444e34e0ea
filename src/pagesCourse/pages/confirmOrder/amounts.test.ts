/*
 * Checks the coupon subtraction where binary fractions are inexact, and its floor of 0.00.
 */
import { expect, test } from 'vitest'
import { lessCoupon } from './amounts'

test.each([
  ['1.1', '1', '0.10'],
  ['4.35', 0.1, '4.25'],
  ['1000000.07', '0.01', '1000000.06'],
  ['49', '99.99', '0.00'],
])('%s less a coupon of %s is %s', (price, coupon, left) => expect(lessCoupon(price, coupon)).toBe(left))
