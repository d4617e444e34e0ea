// @vitest-environment happy-dom
import { array, assert, asyncProperty, constantFrom } from 'fast-check'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { getAction, postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { $store } from '@/kernel_module/store'
import { useConversationStore } from '@/kernel_module/store/timModules/conversation'
import { Failure } from '@/kernel_module/tools/failure'
import { provideSession } from '@/kernel_module/tools/calls/session'
import { createChatHistory } from '@/kernel_module/utils/learn-chat/history'
import { handleMessageReceived } from '@/kernel_module/utils/learn-chat/received'
import { formatTime, instantOf } from '@/kernel_module/utils/util'
import { bus, useBus } from '@/phone/bus'
import type { ImMessage } from '@/phone/messaging'
import { useConsultation } from './pagesIndex/pages/seekChat/consultation'
import { useScheduleChat } from './pagesLearn/components/schedule-chat/useScheduleChat'
import { useChatMessages } from './pagesLearn/pages/chat/useChatMessages'

// Vitest lifts these calls above the imports, so the chats get the mocks as well. `openChat` gives
// the mocked gateway its answers.
vi.mock('@/kernel_module/api/api')
vi.mock('@/phone/pages')
vi.mock('@/kernel_module/utils/learn-chat/useSocket')

interface Said {
  /** the message's number, and by default the minute in which it was sent */
  at: number
  minute?: number
  /** the minute in which the gateway stored it, if that was later */
  stored?: number
  text: string
}
/**
 * Class chats have the text in `MsgContent`, the others in `messBody`; `textOf` reads whichever is
 * there.
 */
interface Shown {
  MsgContent?: { Text?: string }
  messBody?: string
  isRevoked?: boolean
}
/**
 * What the tests need to know about a kind of chat, so that the same tests can run on all four.
 */
interface Chat {
  conversationID: string
  /** the message in the gateway's history, and as it arrives on the phone */
  kept: (one: Said) => object
  sent: (one: Said) => object
  /**
   * `older` is absent where the whole history comes in one answer, as in the consultation.
   */
  open: () => { messages: () => Shown[]; older?: () => Promise<void> }
}

const PAGE = 15
const SENDER = 'T'
/**
 * Both ends are included: `said(2, 5)` gives four messages. Their texts differ by number, so a
 * wrong order or a gap shows up in a comparison of texts.
 */
const said = (from: number, to: number): Said[] =>
  Array.from({ length: to - from + 1 }, (_, place) => ({ at: from + place, text: `第 ${from + place} 句` }))

/** Gives each test its own message ids, because the app ignores ids that it has seen before. */
let run = 0
const idOf = ({ at }: Said) => `${run}-${at}`
/**
 * The minute may be a fraction: 5 means 09:05:00, and 0.15 means nine seconds past nine.
 */
const timeOf = ({ at, minute = at }: Said) => formatTime(instantOf('2026-03-02 09:00') + minute * 60_000)
/** How far the gateway's clock is ahead of the messaging service's, in minutes. */
let gatewayAhead = 0
/**
 * With `gatewayAhead` at -0.5, a message sent at 09:04:00 is stored at 09:03:30, so its two copies
 * disagree about the time.
 */
const storedAt = ({ at, minute = at, stored = minute, text }: Said) =>
  timeOf({ at, minute: stored + gatewayAhead, text })

const body = ({ text }: Said) => ({ MsgType: 'TIMTextElem', MsgContent: { Text: text } })
/**
 * The id here differs from the one with which the message arrives on the phone, so the app can't
 * pair the two copies by comparing ids.
 */
const classRecord = (one: Said) => ({
  id: `kept-${idOf(one)}`,
  senderId: SENDER,
  sendTime: storedAt(one),
  contentType: 'TEXT',
  content: JSON.stringify(body(one)),
  isRevoked: '0',
})
const classChat = {
  conversationID: 'GROUPG',
  kept: classRecord,
  sent: (one: Said) => ({ senderId: SENDER, sendTime: timeOf(one), contentType: 'TEXT', msgBody: body(one) }),
}

/** The gateway's history has ids of its own in every chat. */
const copiedChat = {
  kept: (one: Said) => ({
    id: `copy-${idOf(one)}`,
    fromId: SENDER,
    sendTime: storedAt(one),
    messBody: one.text,
    sysType: 1,
  }),
  // This payload has neither an id nor a time, so besides the text the app has just the envelope
  // that `arrive` puts around it.
  sent: ({ text }: Said) => ({ messBody: text, sysType: 1 }),
}

const chats: Record<string, Chat> = {
  "learner's chat": {
    ...classChat,
    // The first load isn't awaited, so that a test can deliver messages while it is still under
    // way.
    open() {
      useConversationStore().updateCurrentConversation({ id: 'G', type: 'GROUP' })
      const chat = useChatMessages('G', 'GROUP', () => [])
      void chat.refresh()
      return { messages: () => chat.messages.value, older: chat.loadMore }
    },
  },
  "staff's chat": {
    ...classChat,
    // Here the test itself connects the store's refresh to `SDK_READY`. It happens inside the
    // scope that `openChat` runs, like the set-up of the other chats.
    open() {
      const store = useConversationStore()
      store.updateCurrentConversation({ id: 'GROUPG', type: 'GROUP' })
      useBus('SDK_READY', store.refreshMessageList)
      void store.getMessageList()
      return { messages: () => store.currentMessageList, older: () => store.getMessageList() }
    },
  },
  "lesson's chat": {
    ...copiedChat,
    conversationID: 'GROUPS',
    open() {
      const chat = useScheduleChat('S', () => '静脉输液')
      return { messages: () => chat.messages.value, older: chat.loadMessageList }
    },
  },
  consultation: {
    ...copiedChat,
    conversationID: 'C2CT',
    open() {
      const chat = useConsultation('T')
      void chat.refresh()
      return { messages: () => chat.messages.value }
    },
  },
}

/** The gateway's history. Its responses wait for `answers`. */
let kept: Said[]
let answers: Promise<unknown>
let scope: EffectScope | undefined

/**
 * The lists of messages. A request for another path gets an empty answer, so it can't bring
 * messages into a chat.
 */
const LISTS: string[] = [globel.groupMessageList, globel.getScheduleMessageList, globel.getAdviceMessageList]

function openChat(chat: Chat) {
  async function ask(path: string, { lastTime }: { lastTime?: string } = {}) {
    if (!LISTS.includes(path)) return []
    // The comparison is strict: messages with the same time as `lastTime` are left out. A chat
    // that simply asks with the time of its oldest message therefore loses others of that moment.
    const older = kept.filter((one) => !lastTime || storedAt(one) < lastTime)
    // The page is chosen before the wait, so a message that is written while the answer is pending
    // isn't in it. The consultation gets everything at once, the others the newest 15 at most.
    const page = (path === globel.getAdviceMessageList ? older : older.slice(-PAGE)).map(chat.kept)
    await answers
    return page
  }
  vi.mocked(getAction).mockImplementation(ask as never)
  vi.mocked(postAction).mockImplementation(ask as never)
  const { messages, older } = scope!.run(() => chat.open())!
  const textOf = ({ MsgContent, messBody }: Shown) => MsgContent?.Text ?? messBody
  return {
    older,
    texts: () => messages().map(textOf),
    takenBack: () => messages().flatMap((one) => (one.isRevoked ? textOf(one) : [])),
  }
}

/**
 * A timer fires after the promises that are already due, so the mocked answers have reached the
 * chat by then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))

/** After signing in to the messaging service, a chat loads the messages that it has missed. */
async function signIn() {
  bus.emit('SDK_READY')
  await settled()
}

/**
 * The same message can be delivered again under the same ID, for example as revoked. `claimed`
 * overrides fields of the payload, but not the envelope's time.
 */
function arrive(chat: Chat, one: Said, isRevoked = false, claimed: object = {}) {
  // Dropping the last character gives the type, `GROUP` from `GROUPG` and `C2C` from `C2CT`. It
  // works because the ids in these tests are one letter long.
  const conversationType = chat.conversationID.replace(/.$/, '')
  const message = {
    ID: idOf(one),
    from: SENDER,
    payload: { text: JSON.stringify({ ...chat.sent(one), ...claimed }) },
    time: instantOf(timeOf(one)) / 1000,
    isRevoked,
    conversationID: chat.conversationID,
    conversationType,
  } as ImMessage
  // Both receivers get the message, because the chats don't share one: the staff's chat shows the
  // store's list.
  handleMessageReceived({ data: [message] })
  useConversationStore().onMessageEvent({ name: 'onMessageReceived', data: [message] })
}

/** Adds a message to the gateway's history, and delivers it to the phone. */
function write(chat: Chat, one: Said) {
  // The history comes first, so that a load which the arrival sets off already finds the message.
  kept.push(one)
  arrive(chat, one)
}

const texts = (all: Said[]) => all.map(({ text }) => text)

/**
 * Ends the previous test's chat, so that it no longer reacts, and empties what the phone has
 * stored. `kept` isn't reset here: each test that opens a chat sets it first.
 */
function newPhone() {
  scope?.stop()
  run += 1
  localStorage.clear()
  setActivePinia(createPinia())
  provideSession($store.user)
  $store.user.SET_IM_LOGIN(true)
  scope = effectScope()
  answers = Promise.resolve()
  gatewayAhead = 0
}
beforeEach(newPhone)

describe.each(Object.entries(chats))('%s', (_name, chat) => {
  test('a message that arrives during loading shows once, and a text that was sent twice shows twice', async () => {
    const again = { at: 4, text: '好的' }
    kept = [...said(1, 3), again]
    // Holds back the gateway's answer until the test calls `answer()`.
    let answer = () => {}
    answers = new Promise<void>((resolve) => (answer = resolve))
    const { texts: shown } = openChat(chat)
    // Message 4 is in the pending page and is delivered too, so it must show once. Message 5 is
    // just delivered, and message 6 repeats the text of 4 but is a message of its own: six in the
    // end.
    arrive(chat, again)
    write(chat, { at: 5, text: '明天见' })
    answer()
    await vi.waitFor(() => expect(shown()).toHaveLength(5))
    write(chat, { at: 6, text: '好的' })
    await signIn()
    expect(shown()).toEqual([...texts(said(1, 3)), '好的', '明天见', '好的'])
  })

  test('a word that is repeated while the chat loads shows twice', async () => {
    kept = [{ at: 1, text: '收到' }, ...said(2, 5)]
    let answer = () => {}
    answers = new Promise<void>((resolve) => (answer = resolve))
    const { texts: shown } = openChat(chat)
    // The pending page has messages 1 to 5, so this one isn't in it. A chat that compared texts
    // alone would take it for message 1 and drop it.
    write(chat, { at: 6, text: '收到' })
    answer()
    await settled()
    expect(shown()).toEqual(texts(kept))
    await signIn()
    expect(shown()).toEqual(texts(kept))
  })

  test('after missing more than a page of messages, the chat shows them without a gap', async () => {
    kept = said(1, 10)
    const { texts: shown, older } = openChat(chat)
    await vi.waitFor(() => expect(shown()).toHaveLength(10))
    kept = said(1, 50)
    arrive(chat, kept[49])
    await signIn()
    // The newest page has messages 36 to 50, which don't touch the 1 to 10 that are already shown.
    // Three more pages, 21 to 35, 6 to 20 and 1 to 5, reach the start.
    for (let page = 1; page < 4; page++) await older?.()
    expect(shown()).toEqual(texts(kept))
  })

  test('scrolling up shows all messages, although the pages end between messages of the same second', async () => {
    // The second page ends among the chat's first messages.
    kept = said(1, 30).map((one) => ({ ...one, minute: Math.floor(one.at / 7) }))
    // Seven messages share a minute, such as 14 to 20. The first page starts at 16, and asking for
    // what is older than that minute would give 1 to 13 and lose 14 and 15.
    const { texts: shown, older } = openChat(chat)
    await settled()
    for (let page = 1; page < 4; page++) await older?.()
    expect(shown()).toEqual(texts(kept))
  })

  test('a missed message that loads after a reconnect, and is delivered later, shows once', async () => {
    kept = said(1, 3)
    const { texts: shown } = openChat(chat)
    await vi.waitFor(() => expect(shown()).toHaveLength(3))
    const missed = { at: 4, text: '好的' }
    kept.push(missed)
    await signIn()
    arrive(chat, missed)
    expect(shown()).toEqual([...texts(said(1, 3)), '好的'])
    // Both texts are in the chat already, but these are new messages, which have to show as well.
    write(chat, { at: 5, text: '好的' })
    write(chat, { at: 6, text: '第 3 句' })
    await signIn()
    expect(shown()).toEqual([...texts(said(1, 3)), '好的', '好的', '第 3 句'])
  })

  test('a repeated word stays where it was written when the chat loads again', async () => {
    kept = said(1, 3)
    const { texts: shown } = openChat(chat)
    await vi.waitFor(() => expect(shown()).toHaveLength(3))
    // These make 25 messages, so where there are pages, the next load brings 11 to 25. It has the
    // second "1" but not the first, and must not move or remove that one.
    for (const one of [{ at: 4, text: '1' }, ...said(5, 24), { at: 25, text: '1' }]) write(chat, one)
    await signIn()
    expect(shown()).toEqual(texts(kept))
  })

  test('two equal messages that loaded before they were delivered show twice', async () => {
    kept = said(1, 3)
    const { texts: shown } = openChat(chat)
    await vi.waitFor(() => expect(shown()).toHaveLength(3))
    const missed = [{ at: 4, text: '1' }, ...said(5, 6), { at: 7, text: '1' }]
    kept.push(...missed)
    await signIn()
    // The deliveries come after the load, so each "1" has to find its own loaded copy: neither may
    // be added again.
    for (const one of missed) arrive(chat, one)
    expect(shown()).toEqual(texts(kept))
  })

  // "1" and "text": somebody writes. After "lock", the phone gets no messages until "return".
  test.each([
    ['', 0, ['1', '1', '1', 'text', 'text', 'text', 'lock', 'return']],
    [', even if the gateway is half a minute behind', -0.5, ['1', 'text', 'return']],
  ])('a class that answers within seconds stays in order%s', async (_, ahead, events) => {
    // The property runs this many times within one test, so each run needs a new phone;
    // `beforeEach` comes just once.
    async function play(happenings: string[]) {
      newPhone()
      gatewayAhead = ahead
      kept = []
      const { texts: shown, older } = openChat(chat)
      await settled()
      let isLocked = false
      const missed: Said[] = []
      // The added "return" makes sure that a sequence which ends locked is still loaded and
      // compared.
      for (const [at, event] of [...happenings, 'return'].entries()) {
        if (event === 'lock') isLocked = true
        else if (event === 'return') {
          await signIn()
          for (const one of missed.splice(0)) arrive(chat, one)
          isLocked = false
          // The chat may show just the end of the history, but without a gap. If it shows nothing,
          // `slice(-0)` gives the whole history, so that passes only while nothing has been
          // written.
          const list = shown()
          expect(list).toEqual(texts(kept.slice(-list.length)))
        } else {
          // A twentieth of a minute puts three seconds between neighbouring events, so a gateway
          // that is half a minute behind is off by ten of them.
          const one = { at, minute: at / 20, text: event === '1' ? '1' : `第 ${at} 句` }
          kept.push(one)
          if (isLocked) missed.push(one)
          else arrive(chat, one)
        }
      }
      // Five pages and the first one hold 90 messages, more than the 60 that a sequence can have.
      for (let page = 0; page < 5; page++) await older?.()
      expect(shown()).toEqual(texts(kept))
    }
    // Repeated entries make an event more likely: in the first case, three of eight are "1" and
    // one is "lock". The fixed seed gives the same ten sequences each time.
    const chatter = array(constantFrom(...events), { minLength: 30, maxLength: 60 })
    await assert(asyncProperty(chatter, play), { seed: 1, numRuns: 10 })
  })

  test("a revoked message stays revoked, even if the gateway's history doesn't say so", async () => {
    kept = said(1, 3)
    const { texts: shown, takenBack } = openChat(chat)
    await vi.waitFor(() => expect(shown()).toHaveLength(3))
    write(chat, { at: 4, text: '发错了' })
    // The second delivery has the same ID and marks the message as revoked. The history still has
    // it as an ordinary one, so the load after signing in must not undo the mark.
    arrive(chat, kept[3], true)
    await signIn()
    expect([shown().length, takenBack()]).toEqual([4, ['发错了']])
  })

  test('no message can hide later ones or stop them from loading', async () => {
    kept = said(1, 3)
    const { texts: shown } = openChat(chat)
    await vi.waitFor(() => expect(shown()).toHaveLength(3))
    // Neither of these two is in the history. The first claims a time far ahead, which must not
    // make the chat believe that it has loaded everything up to then; the second has an object
    // where a text belongs.
    arrive(chat, { at: 4, text: '来自未来' }, false, { sendTime: '2099-01-01 00:00:00' })
    arrive(chat, { at: 5, text: '' }, false, { messBody: {}, msgBody: { MsgContent: { Text: {} } } })
    write(chat, { at: 6, text: '考点是下一页' })
    // This one isn't delivered, so it can appear only through a load.
    kept.push({ at: 7, text: '请记下' })
    await signIn()
    expect(shown().filter(Boolean)).toEqual([...texts(said(1, 3)), '来自未来', '考点是下一页', '请记下'])
  })

  test('messages that failed to load appear as soon as a new one arrives', async () => {
    kept = said(1, 3)
    // The first load fails. The message below is delivered alone, so the three before it can come
    // only from a new load that its arrival sets off.
    answers = Promise.reject(new Failure('unanswered'))
    const { texts: shown } = openChat(chat)
    await settled()
    answers = Promise.resolve()
    write(chat, { at: 4, text: '听得到吗' })
    await vi.waitFor(() => expect(shown()).toEqual([...texts(said(1, 3)), '听得到吗']))
  })
})

test.each(["learner's chat", "staff's chat"])(
  '%s: a word stays if it was repeated while the phone was locked',
  async (name) => {
    const chat = chats[name]
    kept = said(1, 3)
    const { texts: shown } = openChat(chat)
    await vi.waitFor(() => expect(shown()).toHaveLength(3))
    for (const one of [{ at: 4, text: '收到' }, ...said(5, 20)]) write(chat, one)
    // The phone gets none of these, and the next page has messages 11 to 25. The "收到" in it is
    // number 25, and number 4 has to stay as well.
    kept.push(...said(21, 24), { at: 25, text: '收到' })
    await signIn()
    expect(shown()).toEqual(texts(kept))
  },
)

test('scrolling up in a lesson shows all messages, although the gateway has stored the first one late', async () => {
  const chat = chats["lesson's chat"]
  kept = said(1, 10)
  const { texts: shown, older } = openChat(chat)
  await vi.waitFor(() => expect(shown()).toHaveLength(10))
  const [late, ...others] = said(11, 40)
  // Stored last, message 11 shares the newest page with 27 to 40. A chat that continued from the
  // time when 11 was sent would skip 12 to 26.
  kept.push(...others, { ...late, stored: 41 })
  await signIn()
  for (const one of [late, ...others]) arrive(chat, one)
  await older?.()
  expect(shown()).toEqual(texts(said(1, 40)))
})

test('a message that only the history has shows as revoked, even if a whole class wrote at that moment', async () => {
  // Six pages of 15 messages, where each page falls into a second of its own.
  const written = Array.from({ length: 6 * PAGE }, (_, at) => ({
    id: `${at}`,
    sendTime: `2026-03-02 09:00:0${Math.floor(at / PAGE)}`,
    isRevoked: false,
  }))
  const { messages, loadMore, renewAt } = createChatHistory<(typeof written)[0]>({
    ask: async (oldest) =>
      written.filter(({ sendTime }) => !oldest || sendTime < oldest.sendTime).slice(-PAGE),
  })
  for (let page = 0; page < 4; page++) await loadMore()
  const before = messages.value.map(({ id }) => id)
  const [, , wrong] = messages.value
  // The id is also the place in `written`. The entry is replaced by a copy, so the loaded message
  // doesn't change with it, and the mark can show only after asking again.
  written[Number(wrong.id)] = { ...wrong, isRevoked: true }
  await renewAt(instantOf(wrong.sendTime) / 1000)
  await vi.waitFor(() => expect(messages.value[2].isRevoked).toBe(true))
  // Renewing must neither add messages nor change their order.
  expect(messages.value.map(({ id }) => id)).toEqual(before)
})

test('messages that failed to load appear when one of them is revoked', async () => {
  const wrong = { id: '1', sendTime: '2026-03-02 09:00:00', isRevoked: true }
  // The first request is refused and later ones succeed, so `refresh` leaves the list empty and
  // `renewAt` has to fetch the message.
  const ask = vi.fn(async () => [wrong]).mockRejectedValueOnce(new Failure('unanswered'))
  const { messages, refresh, renewAt } = createChatHistory({ ask })
  await refresh()
  await renewAt(instantOf(wrong.sendTime) / 1000)
  expect(messages.value).toEqual([wrong])
})

test('after a restart, scrolling up shows messages once that the phone has stored without their ids', async () => {
  const chat = chats["staff's chat"]
  kept = said(1, 10)
  openChat(chat)
  await settled()
  for (const one of said(11, 50)) write(chat, one)
  // A restart, unlike `newPhone`, keeps `localStorage` and the message ids: the new store can find
  // what the old one saved.
  setActivePinia(createPinia())
  provideSession($store.user)
  const { texts: shown, older } = openChat(chat)
  await settled()
  for (let page = 1; page < 4; page++) await older?.()
  expect(shown()).toEqual(texts(kept))
})
