/*
 * Checks what a change of identity does to the store, the storage and the route. Each case starts
 * with a renamed tab, a last route and a chat login, so that it shows what is reset and what is
 * kept.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { getStorage, getStored } from '@/phone/storage'
import { changeIdentity } from './changeIdentity'

// The restart waits for a timer, so the test can look at the state before and after it.
vi.useFakeTimers()
const guard = vi.fn()
$mRouter.beforeEach(guard)

beforeEach(() => {
  localStorage.clear()
  guard.mockClear()
  setActivePinia(createPinia())
  $store.user.SET_TAB_BAR([{ navigationType: 'course', navigationName: '好课' }])
  $store.user.SET_LAST_ROUTE({ route: '/somewhere' })
  $store.user.SET_IM_LOGIN(true)
})
// A restart still pending must not reach the guard during the next test.
afterEach(() => void vi.runAllTimers())

const ofLearners = ['首页', '好课', '成长', '学习']

// Only identity "1" keeps the last route; "2" alone gets the teacher's tabs.
test.each([
  ['2', ['课表', '学情'], {}],
  ['0', ofLearners, {}],
  ['1', ofLearners, { route: '/somewhere' }],
] as const)('restarts the home page for identity "%s"', (identity, names, lastRoute) => {
  changeIdentity(identity)

  const { tabBarConfig, lastRouteInfo, imHasLogin, isTeacher } = $store.user
  expect(getStorage('currentIdentity')).toBe(identity)
  expect(isTeacher).toBe(identity === '2')
  expect(tabBarConfig.toSorted((a, b) => a.index! - b.index!).map(({ text }) => text)).toEqual(names)
  expect([lastRouteInfo, imHasLogin, getStored('allConversation', [])]).toEqual([lastRoute, false, []])

  expect(guard).not.toHaveBeenCalled()
  vi.runAllTimers()
  expect(guard).toHaveBeenCalledWith('redirectTo', {
    route: $mRoutesConfig.PAGE_HOME,
    query: { index: 'user' },
  })
})
