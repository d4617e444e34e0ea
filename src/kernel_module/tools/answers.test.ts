/*
 * Checks which text `problemOf` shows for a failed call, and that only words like 不存在 mark the
 * failure as final.
 */
import { expect, it, vi } from 'vitest'
import { problemOf } from './answers'
import { LoggedOut } from './session'

vi.mock('./refusedSession', () => ({}))

it.each([
  ['服务器错误', '加载失败，请检查网络', false],
  ['服务器错误:502', '加载失败，请稍后再试', false],
  ['系统繁忙', '系统繁忙', false],
  ['课程不存在', '课程不存在', true],
  ['', '加载失败，请稍后再试', false],
  [new LoggedOut(), '加载失败，请稍后再试', false],
])('%s stands there as %s', (reason, text, isFinal) => {
  expect(problemOf(reason)).toMatchObject({ text })
  expect(!!problemOf(reason).isFinal).toBe(isFinal)
})
