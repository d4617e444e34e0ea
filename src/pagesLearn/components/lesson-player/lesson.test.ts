/*
 * Checks the text helpers of a lesson at their edges: lengths near zero, a lesson past midnight
 * and malformed addresses.
 */
import { expect, it } from 'vitest'
import { dateRange, decodedOnce, playedText } from './lesson'

it.each([
  [0, '00:00'],
  [59.9, '00:00:59'],
  [60, '00:01:00'],
  [3725, '01:02:05'],
])('%s seconds show as %s', (seconds, text) => expect(playedText(seconds)).toBe(text))

it.each([
  ['2024-03-05 21:00:00', '2024-03-05 19:00 - 21:00'],
  ['2024-03-06 09:00:00', '2024/03/05 19:00:00~2024/03/06 09:00:00'],
])('the time of a lesson until %s', (end, text) => expect(dateRange('2024-03-05 19:00:00', end)).toBe(text))

// A second decoding would turn `100%25.o` into `100%.o`. The last address breaks off within a
// character, so `decodeURIComponent` throws.
it.each([
  [undefined, ''],
  ['http%3A%2F%2Fa%2F100%2525.o', 'http://a/100%25.o'],
  ['%E0%A4%A', ''],
])('the address of the phrases %s is decoded only once, or dropped', (address, text) =>
  expect(decodedOnce(address)).toBe(text),
)
