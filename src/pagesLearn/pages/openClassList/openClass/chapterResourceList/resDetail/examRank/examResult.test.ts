/*
 * Checks how the time used is written, above all that exactly 86,400 seconds still counts as
 * hours.
 */
import { expect, it } from 'vitest'
import type { ExamRankRow } from '@/kernel_module/api/paths'
import { showText } from './examResult'

const row = (fields: Partial<ExamRankRow>) => fields as ExamRankRow

it.each([
  [125, '2分5秒'],
  [86_400, '24小时0秒'],
  [86_401, '超过1天'],
  [172_800, '超过2天'],
])('shows %i seconds as %s', (useTime, text) => {
  expect(showText(row({ useTime }))).toBe(text)
})
