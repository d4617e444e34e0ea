// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { bus } from '@/phone/bus'
import { getAction } from '../../api/api'
import { useConversationStore } from '../../store/timModules/conversation'
import { useMemberUpdates } from './useMemberUpdates'

vi.mock('../../api/api')

test('a hundred new people who write at once cause two requests for the members, and a lost response one more', async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  const members = [{ userId: 'T1', userName: '苏听澜', type: 'HEAD_TEACHER' }]
  vi.mocked(getAction).mockResolvedValue(members)
  const store = useConversationStore()
  store.updateCurrentConversation({ id: 'GROUP1', type: 'GROUP' })
  store.updateCurrentMemberList(members)
  effectScope().run(() => useMemberUpdates('GROUP1'))
  // Returns the total since the test began, so each expectation below includes the earlier
  // requests.
  const requestsAfter = async (seconds: number) => {
    await vi.advanceTimersByTimeAsync(seconds * 1000)
    return vi.mocked(getAction).mock.calls.length
  }
  const writeAll = () => {
    for (let at = 0; at < 100; at++)
      bus.emit('TIMNewChatMessage-GROUP1', [{ senderId: at ? `new${at}` : 'T1' }])
  }

  // Twelve ticks find the list filled and don't ask, but they set `mayAsk`, so the first stranger
  // can ask at once.
  expect(await requestsAfter(60)).toBe(0)
  writeAll()
  expect(await requestsAfter(0)).toBe(1)
  // `new1` caused the first request; `new2` to `new99` only marked the list outdated, so the next
  // tick asks again. That call fails and marks it outdated once more.
  vi.mocked(getAction).mockRejectedValueOnce(new Error())
  expect(await requestsAfter(5)).toBe(2)
  expect(await requestsAfter(60)).toBe(3)
  writeAll()
  // All 99 ids are in `strangers` by now, so nobody marks the list outdated.
  expect(await requestsAfter(60)).toBe(3)
})
