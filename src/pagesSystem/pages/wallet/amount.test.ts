/*
 * Runs `refusalOf` over pairs of typed amount and balance; a row without a third entry expects
 * undefined, so no refusal.
 */
import { expect, test } from 'vitest'
import { refusalOf } from './amount'

const NOT_AN_AMOUNT = '提现金额为正数且保留两位小数'
const TOO_MUCH = '提现金额不能大于可提现金额'

// 9007199254740993 is 2^53 + 1, beyond what a Number holds exactly, so those rows need the BigInt
// comparison. An empty balance counts as 0 cents.
test.each<[amount: string, available: string, refusal?: string]>([
  ['0.01', '10.20'],
  ['10.2', '10.20'],
  ['10.20', '10.2'],
  ['9007199254740993.01', '9007199254740993.02'],
  ['10.21', '10.20', TOO_MUCH],
  ['9007199254740993.02', '9007199254740993.01', TOO_MUCH],
  ['0.01', '', TOO_MUCH],
  ['', '10', '提现金额不能为空'],
  ['0', '9999', NOT_AN_AMOUNT],
  ['0.00', '9999', NOT_AN_AMOUNT],
  ['01', '9999', NOT_AN_AMOUNT],
  ['.5', '9999', NOT_AN_AMOUNT],
  ['1.', '9999', NOT_AN_AMOUNT],
  ['1.234', '9999', NOT_AN_AMOUNT],
  ['-1', '9999', NOT_AN_AMOUNT],
])('withdrawing "%s" of "%s"', (amount, available, refusal) => {
  expect(refusalOf(amount, available)).toBe(refusal)
})
