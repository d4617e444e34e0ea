// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { setBadge, type PushMessage } from '@/phone/push'
import { $mRouter } from '../../common/router'
import { useNotificationStore } from './notification'

/**
 * Vitest moves `vi.mock` above the imports, so the object that its factory uses has to be hoisted
 * too.
 */
const listeners = vi.hoisted(() => ({}) as Record<'receive' | 'tap', (message: PushMessage) => void>)
vi.mock('@/phone/push', () => ({
  // Keeps the callback that the store registers, so that a test can deliver a message by calling
  // it. A later registration replaces the earlier one.
  onPushReceive: (listener: never) => (listeners.receive = listener),
  onPushTap: (listener: never) => (listeners.tap = listener),
  setBadge: vi.fn(async () => {}),
}))

const push = vi.spyOn($mRouter, 'push').mockReturnValue()
const route = '/pagesLearn/pages/homework/homework'
const home = '/pages/pageHome/pageHome'
const notice = (payload: unknown): PushMessage => ({ title: '作业已批改', content: '', payload })

beforeEach(() => {
  push.mockClear()
  // Has to come before the new Pinia, whose store would otherwise start with the stored
  // notifications of the previous test.
  localStorage.clear()
  setActivePinia(createPinia())
  useNotificationStore().listenNotificationEvent()
})

test.each<[string, object, { route: string; query?: object }]>([
  ['with its query', { route, query: '{"id":"7"}' }, { route, query: { id: '7' } }],
  ['with a payload that is wrapped twice', { payload: { route } }, { route }],
  ['with a broken query', { route, query: '{"id":' }, { route }],
  ['for an unknown page', { route: '/pages/gone' }, { route: home }],
])('a tapped notification %s opens a page and is stored once', (_what, payload, { route, query = {} }) => {
  const message = notice(payload)
  listeners.receive(message)
  // A copy, so the store can't recognise the message by identity; it has to compare the payloads,
  // or the list would contain it twice.
  listeners.tap({ ...message })
  expect(push).toHaveBeenCalledExactlyOnceWith({ route, query: { ...query, isPushNotification: 1 } })
  expect(useNotificationStore()).toMatchObject({ isClickNotification: true, unReadNoticeList: [message] })
})

test('a notification without a page opens nothing', () => {
  // The payload is a string and has no `route`, so the store returns before it sets the flag or
  // stores the message.
  listeners.tap(notice('系统维护通知'))
  expect(push).not.toHaveBeenCalled()
  expect(useNotificationStore()).toMatchObject({ isClickNotification: false, unReadNoticeList: [] })
})

test('the number on the app icon goes away when the app starts and when the user returns to it', () => {
  expect(setBadge).toHaveBeenLastCalledWith(0)
  listeners.receive(notice({ route }))
  // Forgets the call from the start, which would satisfy the next assertion even if the event did
  // nothing.
  vi.mocked(setBadge).mockClear()
  document.dispatchEvent(new Event('visibilitychange'))
  expect(setBadge).toHaveBeenLastCalledWith(0)

  // A new Pinia with the same `localStorage` acts like a restart of the app: the one message
  // received above is read back, and the number has to go away although the list isn't empty.
  setActivePinia(createPinia())
  expect(useNotificationStore().unReadNoticeList).toHaveLength(1)
  vi.mocked(setBadge).mockClear()
  useNotificationStore().listenNotificationEvent()
  expect(setBadge).toHaveBeenLastCalledWith(0)
})
