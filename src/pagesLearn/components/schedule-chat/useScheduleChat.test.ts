// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { $store } from '@/kernel_module/store'
import { Failure } from '@/kernel_module/tools/failure'
import { joinRoom, sendActivityMessage } from '@/kernel_module/utils/learn-chat/useSocket'
import { useScheduleChat } from './useScheduleChat'

vi.mock('@/kernel_module/api/common')
vi.mock('@/kernel_module/utils/learn-chat/useSocket')
vi.mock('@/kernel_module/utils/learn-chat/useMessaging', () => ({
  useMessaging: (begin: () => unknown) => begin,
}))
vi.mock('@/phone/pages')

let scope: EffectScope

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  $store.user.SET_IM_LOGIN(true)
  vi.mocked(sendActivityMessage).mockReset()
  const offline = new Failure('unanswered')
  vi.mocked(joinRoom).mockReset().mockRejectedValueOnce(offline).mockRejectedValueOnce(offline)
  scope = effectScope()
  scope.run(() => useScheduleChat('S', () => '静脉输液'))
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

it('joins the chat once the connection is back, and announces the learner only once', async () => {
  await vi.advanceTimersByTimeAsync(60_000)
  expect([joinRoom, sendActivityMessage].map((call) => vi.mocked(call).mock.calls.length)).toEqual([3, 1])
})

it('stops trying to join when the learner has left the lesson', async () => {
  scope.stop()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(joinRoom).toHaveBeenCalledOnce()
})
