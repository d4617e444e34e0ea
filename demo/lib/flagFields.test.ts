/*
 * Checks that a name with type `Flag` in one record and another type elsewhere is dropped.
 */
import { expect, test } from 'vitest'
import { flagFields } from './flagFields'

test('finds the fields that are flags in every record', () => {
  const sale = 'interface Sale {\n  isStart?: Flag\n  state: Flag\n}'
  const order = 'interface Order {\n  state: number | string\n}'
  expect(flagFields([sale, order])).toEqual(['isStart'])
})
