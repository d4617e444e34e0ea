// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { $store } from '../../store'
import { endSession } from '../../store/sessionEnd'
import { useConversationStore } from '../../store/timModules/conversation'
import { provideSession } from '../../tools/calls/session'
import { $timInit, tim } from './timInit'

// Replaces the sign-in functions, so `init` and `timLogout` run without a connection. The tests
// emit the service's events themselves.
vi.mock('./imSession')

/** The service sends the whole list with each message. */
const update = (unreadCount: number) =>
  tim['emit']('CONVERSATION_LIST_UPDATED', [{ conversationID: 'C2C1', type: 'C2C', unreadCount }])

beforeEach(async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  provideSession($store.user)
  await $timInit.init()
})
afterEach(() => vi.useRealTimers())

it('stores the conversations once a second, however many messages arrive', () => {
  const store = useConversationStore()
  const stored = vi.spyOn(store, 'updateAllConversation')
  // Thirty lists, 100 ms apart, take three seconds, so storing once a second stays well below six
  // calls.
  for (let unread = 1; unread <= 30; unread++) {
    update(unread)
    vi.advanceTimersByTime(100)
  }
  // Gives the throttle time for its last call. Without it, the newest list with count 30 might
  // still be waiting.
  vi.advanceTimersByTime(1000)
  expect(store.totalUnreadCount).toBe(30)
  expect(stored.mock.calls.length).toBeLessThan(6)
})

it('keeps the stored conversations until the service has loaded them after a login', async () => {
  update(1)
  await vi.advanceTimersByTimeAsync(2000)
  // An empty answer right after the login means that the service is still loading, so it must not
  // replace the stored list.
  vi.spyOn(tim, 'getConversationList').mockResolvedValue({ data: { conversationList: [] } })
  tim['emit']('SDK_READY')
  await vi.advanceTimersByTimeAsync(2000)
  expect(useConversationStore().totalUnreadCount).toBe(1)
})

it('drops a list that was still loading when the school changed', async () => {
  // Keeps `resolve`, so that the test can deliver the answer after `endSession` has run.
  let arrive!: (answer: Awaited<ReturnType<typeof tim.getConversationList>>) => void
  vi.spyOn(tim, 'getConversationList').mockReturnValue(new Promise((resolve) => (arrive = resolve)))
  tim['emit']('SDK_READY')
  endSession()
  arrive({ data: { conversationList: [{ conversationID: 'C2C1', type: 'C2C', unreadCount: 1 }] } })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(useConversationStore().allConversation).toEqual([])
})

it('stores nothing after a logout', async () => {
  update(1)
  // This list follows within the same second, so it is still waiting for the throttle at the
  // logout. The delayed call must then find nothing to store.
  update(2)
  await $timInit.timLogout()
  vi.advanceTimersByTime(60_000)
  expect(useConversationStore().allConversation).toEqual([])
})
