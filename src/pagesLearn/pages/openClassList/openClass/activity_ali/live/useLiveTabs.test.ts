// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { useLiveTabStore } from '@/kernel_module/store/modules/liveTab'
import { provideSession, type Session } from '@/kernel_module/tools/calls/session'
import { useWebsocketStore, type StompTabMessage } from '@/kernel_module/websocket/store'
import { onShow, onUnload } from '@/phone/pages'
import type { Lesson } from '../../../../../components/lesson-player/useLesson'
import { ANALYSIS, QUIZ, RANKING, useLiveTabs } from './useLiveTabs'

vi.mock('@/kernel_module/api/api')
// The mocked hooks only record their callbacks. The last test takes them from there and runs them
// itself.
vi.mock('@/phone/pages')
const listeners = new Map<string, (message: StompTabMessage) => void>()
vi.mock('@/kernel_module/websocket/ws', () => ({
  Ws: class {
    /**
     * Keeps the listener of each place, so that a test can push a message by calling it.
     */
    subscribe = (place: string, listener: (message: StompTabMessage) => void) =>
      listeners.set(place, listener)
    disconnect = vi.fn()
  },
}))

/**
 * Answers a single request. Those after it get null again, the default set before each test.
 */
const answer = (tab: unknown) => vi.mocked(getAction).mockResolvedValueOnce(tab as never)
/**
 * A timer runs after the promise callbacks that are already pending. With fake timers it would
 * never fire, so the polling test advances the clock instead.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve))

async function enter(status = 1, scheduleId = 'S') {
  const known = ref<number>()
  // The status is unknown at first and arrives after the setup, so the tabs have to react to the
  // change.
  const player = { lesson: ref({ scheduleId }), status: known }
  const tabs = effectScope().run(() => useLiveTabs(player as unknown as Lesson))!
  known.value = status
  await nextTick()
  return tabs
}

beforeEach(() => {
  setActivePinia(createPinia())
  provideSession({ userInfo: { id: 'U' } } as Session)
  listeners.clear()
  // The reset also drops answers that an earlier test queued but didn't use.
  vi.mocked(getAction).mockReset().mockResolvedValue(null)
})

it("a learner who joins late sees the current quiz, and can't answer it twice", async () => {
  answer({ type: QUIZ, tabBody: { examId: 'E', examUrl: '/E.o' }, finish: true })
  const { interactTab, quizRecord } = await enter()
  await settle()
  expect([interactTab.value, quizRecord.value?.examId]).toEqual([QUIZ, 'E'])
  // `finish` in the response ends up as `isDone` of the exam, even though its document hasn't been
  // loaded.
  expect(useLiveTabStore().examMap).toEqual({ E: { isDone: true } })
})

it("a late response doesn't override a newer push", async () => {
  let late!: (tab: unknown) => void
  // This request stays open until `late` is called, which lets the push arrive first.
  vi.mocked(getAction).mockReturnValueOnce(new Promise((resolve) => (late = resolve as never)))
  const { interactTab } = await enter()
  listeners.get('/user/schedule/S/tab/rank')!({ type: RANKING })
  late({ type: QUIZ, tabBody: { examId: 'E' } })
  await settle()
  expect(interactTab.value).toBe(RANKING)
})

it("reloads the teacher's content after each connection", async () => {
  const { interactTab, analysis } = await enter()
  await settle()
  answer({ type: ANALYSIS, tabBody: { examId: 'E', currentQuestionId: '2' } })
  // A higher count stands for a new connection, and has to trigger another request.
  useWebsocketStore().connections += 1
  await settle()
  expect([interactTab.value, analysis.value?.currentQuestionId]).toEqual([ANALYSIS, '2'])

  // The teacher returned to the plain lesson while the connection was down.
  useWebsocketStore().connections += 1
  // No answer is queued this time, so the response is null and the tab falls back to 1.
  await settle()
  expect(interactTab.value).toBe(1)
})

it("asks for the teacher's content again and again, but only while the socket is down", async () => {
  vi.useFakeTimers()
  const { interactTab } = await enter()
  answer({ type: ANALYSIS, tabBody: { examId: 'E' } })
  // The request on entry got null, so only a repeated one within these 15 seconds can bring the
  // analysis.
  await vi.advanceTimersByTimeAsync(15_000)
  expect(interactTab.value).toBe(ANALYSIS)
  useWebsocketStore().isConnected = true
  await nextTick()
  // Counted after the socket is up: a whole minute must then add no request.
  const { length } = vi.mocked(getAction).mock.calls
  await vi.advanceTimersByTimeAsync(60_000)
  expect(getAction).toHaveBeenCalledTimes(length)
  vi.useRealTimers()
})

it("doesn't connect for a lesson that isn't live", async () => {
  await enter(2)
  await settle()
  expect([listeners.size, vi.mocked(getAction).mock.calls.length]).toEqual([0, 0])
})

it.each([
  ['a recorded lesson', 2],
  ['another live lesson', 1],
])('reconnects to its own class after %s was open on top', async (_, status) => {
  await enter()
  // Taken before the second lesson is entered, because that one may register its own callback and
  // become the last call.
  const comeBack = vi.mocked(onShow).mock.lastCall![0]
  await enter(status, 'T')
  const leave = vi.mocked(onUnload).mock.lastCall![0]
  listeners.clear()
  // The upper page unloads before the lower one shows again, so leaving must not keep the first
  // lesson from reconnecting.
  leave()
  comeBack()
  const { websock, header } = useWebsocketStore()
  // The connection belongs to lesson S again, and nothing has closed it since.
  expect([header.businessKey, vi.mocked(websock!.disconnect).mock.calls.length]).toEqual(['S', 0])
})
