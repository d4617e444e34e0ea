// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { getScheduleMessageList } from '@/kernel_module/api/common'
import { CHAT_TYPE } from '@/kernel_module/common/baseInfo'
import { $store } from '@/kernel_module/store'
import { Failure } from '@/kernel_module/tools/failure'
import { joinRoom, sendActivityMessage } from '@/kernel_module/utils/learn-chat/useSocket'
import { formatTime } from '@/kernel_module/utils/util'
import { bus } from '@/phone/bus'
import { MessagingError, REFUSED } from '@/phone/messaging'
import { screen } from '@/phone/screen'
import { useScheduleChat } from './useScheduleChat'

vi.mock('@/kernel_module/api/common')
vi.mock('@/kernel_module/utils/learn-chat/useSocket')
// Returns the callback it is given without calling it, so no messaging login takes part in these
// tests.
vi.mock('@/kernel_module/utils/learn-chat/useMessaging', () => ({
  useMessaging: (begin: () => unknown) => begin,
}))
vi.mock('@/phone/pages')

/**
 * Stopping this scope stands for the learner leaving the lesson.
 */
let scope: EffectScope
const openChat = () => scope.run(() => useScheduleChat('S', () => '静脉输液'))!

// `mockReset` also drops the rejections that an earlier test has set up. The fake timers must be
// in place before a test opens the chat, or its retries would wait in real time.
beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  $store.user.SET_IM_LOGIN(true)
  vi.mocked(sendActivityMessage).mockReset()
  vi.mocked(joinRoom).mockReset()
  scope = effectScope()
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

it('says that the chat is full, and only joins when the learner asks for it', async () => {
  // Rejects each call, so any automatic retry within the minute would raise the count of joins
  // above 1.
  vi.mocked(joinRoom).mockRejectedValue(new MessagingError(REFUSED.full, ''))
  const { isFull, open } = openChat()
  await vi.advanceTimersByTimeAsync(60_000)
  expect([isFull.value, vi.mocked(joinRoom).mock.calls.length]).toEqual([true, 1])
  await open()
  expect(screen.toast?.title).toContain('还是满的')
  // After the reset, `joinRoom` returns undefined, which counts as having joined. Only then is the
  // learner announced, hence the single message.
  vi.mocked(joinRoom).mockReset()
  await open()
  expect([isFull.value, vi.mocked(sendActivityMessage).mock.calls.length]).toEqual([false, 1])
})

describe('while the phone is offline', () => {
  beforeEach(() => {
    const offline = new Failure('unanswered')
    // The first two attempts fail and the third succeeds, which gives the 3 joins and 1
    // announcement expected below.
    vi.mocked(joinRoom).mockRejectedValueOnce(offline).mockRejectedValueOnce(offline)
    openChat()
  })

  it('joins the chat once the connection is back, and announces the learner only once', async () => {
    await vi.advanceTimersByTimeAsync(60_000)
    expect([joinRoom, sendActivityMessage].map((call) => vi.mocked(call).mock.calls.length)).toEqual([3, 1])
  })

  it('stops trying to join when the learner has left the lesson', async () => {
    // The first attempt was already made when the chat opened, so exactly one call remains if the
    // retries end with the scope.
    scope.stop()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(joinRoom).toHaveBeenCalledOnce()
  })
})

/** Twenty messages a second, and a moment when everybody answers at once. */
const written = [20, 20, 90, 20, 20].flatMap((count, second) =>
  Array.from({ length: count }, (_, at) => ({
    id: `${second}-${at}`,
    fromId: `${at}`,
    messBody: '扣1',
    sendTime: `2026-03-02 19:59:0${second}`,
  })),
)

/**
 * Times have whole seconds and a fixed width, so they compare as text. With the first rule, a page
 * that begins amid the 90 messages of second 2 can't be continued by asking with that same second:
 * the rest of them would be left out. The second rule repeats messages, and the third returns the
 * newest page every time, so there the chat has to notice that nothing new arrives.
 */
const gateways = {
  'before `lastTime`': (sendTime: string, lastTime: string) => sendTime < lastTime,
  'up to `lastTime`': (sendTime: string, lastTime: string) => sendTime <= lastTime,
  'whatever `lastTime` is': () => true,
}

it.each(Object.entries(gateways))(
  'scrolling up shows each message once, and ends, if the gateway returns those %s',
  async (_name, isMeant) => {
    // The first page is taken from the oldest 160 of 170 messages. The last ten arrive over the
    // bus.
    let newest = written.length - 10
    vi.mocked(getScheduleMessageList)
      .mockReset()
      .mockImplementation(async (_id, { lastTime = '', size } = {}) =>
        written
          .slice(0, newest)
          .filter(({ sendTime }) => !lastTime || isMeant(sendTime, String(lastTime)))
          .slice(-size!),
      )
    const { messages, history, loadMessageList } = openChat()
    await vi.advanceTimersByTimeAsync(0)
    // Raising `newest` lets the gateway return these messages too, from now on. Their ids differ
    // there (`4-10` against `live 4-10`), so the id alone can't reveal the duplicates.
    for (; newest < written.length; newest++) {
      const { id, fromId, messBody } = written[newest]
      bus.emit('chatMessage-GROUPS', { to: 'S', message: { chatId: `live ${id}`, fromId, messBody } })
    }
    // The limit of 50 pages makes a chat that never reaches `noMore` fail the test instead of
    // hanging it.
    for (let page = 0; page < 50 && history.value !== 'noMore'; page++) await loadMessageList()
    expect(messages.value).toHaveLength(written.length)
    expect(vi.mocked(getScheduleMessageList).mock.calls.length).toBeLessThan(25)
  },
)

it('loads no more than a few hundred entry notices, unless the learner asks for the messages before them', async () => {
  const { STUDENT_TEXT, STUDENT_ENTER } = CHAT_TYPE
  // Only the oldest entry, number 0, is a text. The 799 after it are entry notices, one per
  // second.
  const kept = Array.from({ length: 800 }, (_, at) => ({
    id: `${at}`,
    sysType: at ? STUDENT_ENTER : STUDENT_TEXT,
    sendTime: formatTime(at * 1000),
  }))
  const ask = vi.mocked(getScheduleMessageList).mockReset()
  ask.mockImplementation(async (_id, { lastTime = '', size } = {}) =>
    kept.filter(({ sendTime }) => !lastTime || sendTime < String(lastTime)).slice(-size!),
  )
  const { messages, history, loadMessageList } = openChat()
  // Lets the first page arrive before any further one is requested.
  await vi.advanceTimersByTimeAsync(0)
  // Loads on for as long as the chat reports neither an end nor a pause. The limits below show
  // that it stops by itself before reaching the text.
  while (history.value === '') await loadMessageList()
  expect(messages.value.length).toBeLessThan(500)
  expect(ask.mock.calls.length).toBeLessThan(6)

  // One explicit request must get past all remaining notices, so that the text becomes the first
  // message.
  await loadMessageList()
  expect(messages.value[0]).toMatchObject({ sysType: STUDENT_TEXT })
})
