/*
 * Checks identity numbers by format, birth date and check digit.
 */
import { expect, test } from 'vitest'
import { cardid } from './cardid'

// The rows with 31 February and the year 2099 have correct check digits, so only their dates rule
// them out.
test.each([
  ['11010519491231002X', true],
  ['11010519491231002x', true],
  ['440524188001010014', true],
  ['110105194912310021', false],
  ['110105194902310026', false],
  ['110105209912310029', false],
  ['1101051949123100', false],
  ['', false],
])('%s is a valid identity number: %s', (number, isValid) => {
  expect(cardid(number)).toEqual(isValid ? [true, ''] : [false, '请输入正确的身份证号码'])
})
