/*
 * Checks how pasted or typed text is cut down to a phone number, a message code or a printed code,
 * and which numbers pass as mobile numbers.
 */
import { expect, test } from 'vitest'
import { codeDigits, isPhoneNumber, phoneDigits, printedCode } from './typedDigits'

// The country code goes only if a 1 follows: "86" may be the start of something else and stays,
// "+861" becomes "1".
test.each([
  ['13800000001', '13800000001'],
  ['+86 138-0000-0001', '13800000001'],
  ['0086 13800000001', '13800000001'],
  ['86', '86'],
  ['+861', '1'],
  ['138000000012', '13800000001'],
])('"%s" typed or pasted as a phone number becomes %s', (text, number) => {
  expect(phoneDigits(text)).toBe(number)
})

// "4829137" and "482 913" contain no separate run of six digits, so the first six digits of the
// text count.
test.each([
  ['482913', '482913'],
  ['4829137', '482913'],
  ['482 913', '482913'],
  ['【知行岭】您的验证码是482913，5分钟内有效，客服4000001001', '482913'],
])('"%s" typed or pasted as a code becomes %s', (text, code) => {
  expect(codeDigits(text)).toBe(code)
})

test.each(['MUYING2026', ' MUYING2026\n', '课程码:MUYING2026', '【知行岭】您的课程码：MUYING2026 '])(
  '"%s" pasted as a printed code becomes MUYING2026',
  (text) => expect(printedCode(text)).toBe('MUYING2026'),
)

test('a mobile number has eleven digits and begins with 12 to 19', () => {
  expect(['12800000001', '16600000001', '19900000001'].every(isPhoneNumber)).toBe(true)
  expect(['10800000001', '1380000000', '138000000011', '23800000001'].some(isPhoneNumber)).toBe(false)
})
