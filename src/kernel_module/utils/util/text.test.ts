// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { plainText } from './text'

// Inline tags add no space, so `<b>1</b>20` stays 120, while the edges of lines, blocks and cells
// separate numbers.
test.each([
  ['第一次 <b>1</b>20<br/>2 分钟后', '第一次 120 2 分钟后'],
  ['<p class="a">第一次 120</p><p><br></p>\n<p>2 分钟后</p>', '第一次 120 2 分钟后'],
  ['第一次 120<div>2 分钟后</div>', '第一次 120 2 分钟后'],
  ['<table><tr><td>120</td><td>2</td></tr></table>', '120 2'],
])('the text of %j on one line is %s', (html, text) => expect(plainText(html)).toBe(text))
