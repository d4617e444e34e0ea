/*
 * Drives the user store through `$store.user` and compares its state with what reaches
 * `localStorage`. Each test starts with empty storage and a new Pinia; a second Pinia over the
 * same storage acts as a restart of the app. The overlay cases replay a list of starts, ends and
 * pauses on a fake clock, so that they can check the very millisecond at which the overlay hides.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { screen, showLoading } from '@/phone/screen'
import { getStored } from '@/phone/storage'
import { $store } from '../index'

// Storage is cleared before the new Pinia, because a store fills its persistent fields from
// storage when it is created.
beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
})
// The overlay cases switch to fake timers; left on, they would stall waits in later tests.
afterEach(() => vi.useRealTimers())

// `hasLogin` depends on the phone number alone: a record with just a token gets `telphone: ''` and
// counts as a visitor.
test.each([
  ['the phone number as `mobile`', { mobile: '139' }, { telphone: '139' }, true],
  ['the organisation as `licenseCode`', { telphone: '139', licenseCode: 'zx' }, { ocode: 'zx' }, true],
  ['only a token, as visitors have', { access_token: 't' }, { token: 't', telphone: '' }, false],
  ['fields of the login form', { telphone: '139', pass: 'p', smsCode: '1' }, { telphone: '139' }, true],
  ['no fields', {}, {}, false],
])('a user record with %s is stored in the usual form', (_what, record, expected, hasLogin) => {
  $store.user.SET_USERIFNO(record)
  expect($store.user.userInfo).toMatchObject(expected)
  expect($store.user.hasLogin).toBe(hasLogin)
  expect(getStored('userInfo', {})).toEqual($store.user.userInfo)
  expect($store.user.userInfo).not.toHaveProperty('pass')
  expect($store.user.userInfo).not.toHaveProperty('smsCode')
})

test('a restart keeps the session, but not the person who shared a punch theme', () => {
  $store.user.SET_USERIFNO({ telphone: '139' })
  $store.user.userInfo.shareStuId = '7'
  // The spread record passes through the same clean-up as a login, which must keep `shareStuId` in
  // memory. It is dropped only on the way to storage.
  $store.user.SET_USERIFNO({ ...$store.user.userInfo, openId: 'o' })
  expect($store.user.userInfo.shareStuId).toBe('7')
  $store.user.SET_currentIdentity('2')
  $store.course.setTemplateId('17')
  $store.user.SET_IM_LOGIN(true)
  setActivePinia(createPinia())
  expect($store.user).toMatchObject({
    hasLogin: true,
    userInfo: { telphone: '139' },
    currentIdentity: '2',
    imHasLogin: false,
    orgInfo: {},
  })
  expect($store.user.userInfo).not.toHaveProperty('shareStuId')
  expect([$store.course.templateId, $store.course.searchId]).toEqual(['17', 0])
})

/** "+" and "-" start and end a request, "d" and "e" a download. Numbers are pauses in milliseconds. */
test.each([
  ['one request', ['+', 50, '-'], '加载中', true],
  ['two requests at once', ['+', '+', '-', 400, '-'], '加载中', true],
  ['a second request soon after the first', ['+', '-', 200, '+', 400, '-'], '加载中', true],
  ['two more requests after a short pause', ['+', '-', 200, '+', '+', '-', '-'], '加载中', true],
  ['a download during a request', ['+', 'd', '-', 400], '下载中', false],
  ['a request that outlasts a download', ['d', '+', 'e', 400], '加载中', false],
  ['an end without a start, while a page shows its own overlay', ['-'], '提交中', false],
])('the loading overlay with %s', (_what, steps, title, hides) => {
  // The fake clock comes first, so that timers started by the overlay run on it.
  vi.useFakeTimers()
  showLoading({ title: '提交中' })
  const moves: Record<string, () => void> = {
    '+': () => $store.user.switch_loading('1'),
    '-': () => $store.user.switch_loading('0'),
    d: () => $store.user.switch_down_loading('1'),
    e: () => $store.user.switch_down_loading('0'),
  }
  const shown = () => screen.loading?.title
  for (const step of steps) {
    if (typeof step === 'number') vi.advanceTimersByTime(step)
    else moves[step]()
  }
  // The overlay blocks taps while something is running, but not while it is about to hide.
  expect(!!screen.loading?.mask).toBe(!hides && title !== '提交中')
  // Hiding takes 300 ms after the last end: still shown at 299, gone at 300.
  vi.advanceTimersByTime(299)
  expect(shown()).toBe(title)
  vi.advanceTimersByTime(1)
  expect(shown()).toBe(hides ? undefined : title)
})
