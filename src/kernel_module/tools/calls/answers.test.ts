/*
 * Checks which text `problemOf` gives for a rejected request, and whether it calls the problem
 * final.
 */
import { expect, it, vi } from 'vitest'
import { MessagingError, REFUSED } from '@/phone/messaging/errors'
import { problemOf } from './answers'
import { Failure } from '../failure'

// `problemOf` needs nothing from this module, so an empty one keeps the login code out.
vi.mock('./refusedSession', () => ({}))

it.each([
  [new Failure('unanswered', '服务器错误'), '加载失败，请检查网络', false],
  [new MessagingError(REFUSED.silence, '网络不给力'), '加载失败，请检查网络', false],
  [new Failure('unanswered', '服务器错误:502', 502), '加载失败，请稍后再试', false],
  [new Failure('refused', '服务器错误:404', 404), '加载失败，请稍后再试', false],
  [new Failure('refused', '系统繁忙'), '系统繁忙', false],
  [new Failure('refused', '课程不存在'), '课程不存在', true],
  [new Failure('refused'), '加载失败，请稍后再试', false],
  [new Failure('ended'), '加载失败，请稍后再试', false],
  [new TypeError('x is undefined'), '加载失败，请稍后再试', false],
])('%s is shown as %s', (reason, text, isFinal) => {
  expect(problemOf(reason)).toMatchObject({ text })
  // Without a refusal text `isFinal` is absent, so `!!` makes it false.
  expect(!!problemOf(reason).isFinal).toBe(isFinal)
})
