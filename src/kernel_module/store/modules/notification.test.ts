import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import type { PushMessage } from '@/phone/push'
import { $mRouter } from '../../common/router'
import { useNotificationStore } from './notification'

const listeners = vi.hoisted(() => ({}) as Record<'receive' | 'tap', (message: PushMessage) => void>)
vi.mock('@/phone/push', () => ({
  onPushReceive: (listener: never) => (listeners.receive = listener),
  onPushTap: (listener: never) => (listeners.tap = listener),
}))

const push = vi.spyOn($mRouter, 'push').mockReturnValue()
const route = '/pagesLearn/pages/notification/list'
const notice = (payload: unknown): PushMessage => ({ title: '作业已批改', content: '', payload })

beforeEach(() => {
  push.mockClear()
  localStorage.clear()
  setActivePinia(createPinia())
  useNotificationStore().listenNotificationEvent()
})

test.each([
  ['with its query', notice({ route, query: '{"id":"7"}' }), { id: '7', isPushNotification: 1 }],
  ['wrapped once more', notice({ payload: { route } }), { isPushNotification: 1 }],
  ['with a broken query', notice({ route, query: '{"id":' }), { isPushNotification: 1 }],
])('a tapped notice %s opens its page and is kept once', (_what, message, query) => {
  listeners.receive(message)
  listeners.tap({ ...message })
  expect(push).toHaveBeenCalledExactlyOnceWith({ route, query })
  expect(useNotificationStore()).toMatchObject({ isClickNotification: true, unReadNoticeList: [message] })
})

test('a notice that names no page leads nowhere', () => {
  listeners.tap(notice('系统维护通知'))
  expect(push).not.toHaveBeenCalled()
  expect(useNotificationStore()).toMatchObject({ isClickNotification: false, unReadNoticeList: [] })
})
