/*
 * Checks cutting and line breaking by UTF-16 length, where an emoji counts as two.
 */
import { expect, it } from 'vitest'
import { breakText, cutText } from './drawnText'

it('cutText shortens only text that is too long, and never splits an emoji', () => {
  expect(cutText('一二三四', 4)).toBe('一二三四')
  expect(cutText('一二三四五', 4)).toBe('一二三四...')
  expect(cutText('一二三😀五', 4)).toBe('一二三...')
  expect(cutText(undefined, 4)).toBe('')
})

it('breakText breaks text into lines of a given length, and marks what it leaves out', () => {
  expect(breakText('', 4, 2)).toEqual([])
  expect(breakText('一二三四', 4, 2)).toEqual(['一二三四'])
  expect(breakText('一二三四五六七八', 4, 2)).toEqual(['一二三四', '五六七八'])
  expect(breakText('一二三四五六七八九', 4, 2)).toEqual(['一二三四', '五六七八...'])
  // The length is 7, so there are two lines; the cut at 4 moves to 3 for both, losing nothing.
  expect(breakText('一二三😀五六', 4)).toEqual(['一二三', '😀五六'])
})
