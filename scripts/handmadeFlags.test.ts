/*
 * Feeds short pieces of code to the search, with isStart as the only flag: the first seven must be
 * found, the last four not.
 */
import { expect, test } from 'vitest'
import { handmadeReads } from './handmadeFlags'

test.each([
  ["String(sale.value?.isStart) === '1'", true],
  ['if (!sale.isStart) return', true],
  ['({ isStart }: Sale) => Number(isStart)', true],
  ['sale.isStart\n  ? begin()\n  : wait()', true],
  ["isStart === '1'", true],
  ['<LiveBadge v-if="sale.isStart" />', true],
  [`<b :class="{ open: sale.isStart }" />`, true],
  ['isYes(sale.isStart) && !isNo(sale.isStart) ? 1 : 0', false],
  ['const isStart = isYes(sale.isStart)\nif (isStart) begin()', false],
  ['defineProps<{ isStart?: boolean }>()\n<b v-if="isStart" />', false],
  ['pay({ ...sale, isStart: sale.isStart ?? flag(true) })', false],
])('%j reads a flag without isYes or isNo: %s', (text, isByHand) => {
  // Only whether something is found counts, so one piece may match more than once.
  expect(handmadeReads(text, ['isStart']).length > 0).toBe(isByHand)
})
