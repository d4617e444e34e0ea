/*
 * Checks that every written form of a flag is read correctly, and that the type forbids comparing
 * one directly.
 */
import { expect, test } from 'vitest'
import { flag, isNo, isYes, type Flag } from './flag'

test.each([
  ['yes', [1, '1', true, 'true', 'Y', flag(true)], true, false],
  ['no', [0, '0', false, 'false', 'N', flag(false)], false, true],
  ['neither', [undefined, null, '', 2], false, false],
])('reads %s from %j', (_, forms, yes, no) => {
  for (const form of forms as Flag[]) expect([isYes(form), isNo(form)]).toEqual([yes, no])
})

test('the type refuses direct comparisons', () => {
  // At run time the flag is '1', so the first comparison holds. The type check fails if the
  // comparison ever compiles.
  const isBought = flag(true)
  // @ts-expect-error -- another service writes 1 or true
  expect(isBought === '1' || isBought === 1 || isBought === true).toBe(true)
})
