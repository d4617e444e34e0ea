// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createPen } from './pen'

/**
 * Reads the size back from a font such as "400 30px …", which `createPen` builds.
 */
const sizeIn = (font: string) => Number(/([\d.]+)px/.exec(font)![1])

/** Each character is as wide as the font size, in steps of 1/64 px, as browsers measure. */
const context = {
  font: '',
  save() {},
  restore() {},
  measureText: (text: string) => ({ width: (text.length * Math.floor(64 * sizeIn(context.font))) / 64 }),
}
const pen = createPen(context as never)

test.each([
  ['text that fits is unchanged', ['先翻开', '第一页'], 30, ['先翻开', '第一页']],
  ['one long line shrinks all lines', ['先翻开第', '一页'], 22.5, ['先翻开第', '一页']],
  ['text that would get too small is cut', ['不必等到准备好', '先翻开'], 20, ['不必等…', '先翻开']],
])('%s', (_what, lines, size, expected) => {
  // At 30 px, four characters need 120 px, so the size becomes 30 × 90 / 120 = 22.5. Seven need
  // 210, but room ends at 135, which holds three characters and "…".
  const fitting = pen.fit(lines, { size: 30 }, 90)
  expect(fitting.lettering.size).toBeCloseTo(size)
  expect(fitting.lines).toEqual(expected)
})

test('a line that was shrunk to fit is not cut as well', () => {
  const line = '不必等到准备好先翻开第一页'
  // At the shrunk size of about 20.751 px, the 13 characters measure 269.75 px, slightly over the
  // width.
  expect(pen.fit([line], { size: 24.824 }, 269.64).lines).toEqual([line])
})
