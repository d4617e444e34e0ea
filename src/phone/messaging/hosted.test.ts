/*
 * Runs HostedClient against an in-memory fake of the library, with `create()` replaced so that a
 * login gets a Phone instead of a real connection. Requests go from the client into a Phone, which
 * keeps sent messages in one shared array, so a second client can read what the first one sent. In
 * the other direction, tests use `tell` to raise library events and check what the client's
 * handlers receive. To delay or reject an answer, a test replaces a method on the Phone. The
 * shared state is reset before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import Library, { type Message } from '@tencentcloud/chat'
import { HostedClient } from './hosted'
import { REFUSED } from './errors'
import { TYPES, type ImConversation, type ImMessage } from './types'

/**
 * These are the library's real constants, renamed because `TYPES` here means the app's own words.
 */
const { EVENT, TYPES: words } = Library

/** The service's messages, shared by all phones. */
let kept: Partial<Message>[] = []
/**
 * In order of creation, so `phones[1]` belongs to the second login that got as far as `create()`.
 */
let phones: Phone[] = []
let isSilent = false
/**
 * The fake uses its own page size and ignores the `count` in a request.
 */
const PAGE = 15

/**
 * A fake of the library, based on its documented records. It tests how the app converts them, not the service itself.
 */
class Phone {
  /**
   * `dispatchEvent` runs its listeners synchronously, so a test can check the results right after
   * `tell`.
   */
  private readonly target = new EventTarget()
  user = ''
  on = (name: string, handler: (event: { name: string; data: unknown }) => void) =>
    this.target.addEventListener(name, (event) => handler({ name, data: (event as CustomEvent).detail }))
  tell = (name: string, detail?: unknown) => this.target.dispatchEvent(new CustomEvent(name, { detail }))
  setLogLevel = () => {}
  /**
   * While `isSilent` is set, this never settles, and only the client's own timeout can end the
   * login.
   */
  login = async ({ userID }: { userID: string }) => {
    if (isSilent) await new Promise(() => {})
    this.user = userID
  }
  destroy = vi.fn(async () => {})
  /**
   * The options are spread in, so `cloudCustomData` with the app's ID is stored too. The fake's
   * own ID counts the messages kept so far: the first is `144115-0`.
   */
  createTextMessage = (options: Partial<Message>) => ({
    ...options,
    ID: `144115-${kept.length}`,
    type: words.MSG_TEXT,
    from: this.user,
    conversationID: `${options.conversationType}${options.to}`,
    status: 'unSend',
  })
  /**
   * Stores a copy, with sequences starting at 1 because the length is read before the push.
   */
  sendMessage = async (message: Partial<Message>) => {
    kept.push({ ...message, status: 'success', sequence: kept.length + 1 })
    return { data: { message: kept.at(-1) } }
  }
  /**
   * Returns the newest messages strictly below `sequence`, oldest first. Without a sequence, it
   * starts from the newest message of all.
   */
  getMessageListHopping = async ({ sequence = Infinity }: { sequence?: number }) => ({
    data: { messageList: kept.filter((message) => message.sequence! < sequence).slice(-PAGE) },
  })
}

// The client's dynamic import yields this same object, so the spy takes effect there as well.
vi.spyOn(Library, 'create').mockImplementation(() => {
  phones.push(new Phone())
  return phones.at(-1) as never
})

// Real timers are restored here rather than at the end of a test, so a failing test can't leave
// fake ones behind.
beforeEach(() => {
  kept = []
  phones = []
  isSilent = false
  vi.useRealTimers()
})

const ann = { userID: 'ann', userSig: 'signature' }
const lesson = { conversationID: 'GROUPlesson', count: 15, nextReqMessageID: '' }

async function signedIn() {
  const client = new HostedClient()
  await client.login(ann)
  return { client, phone: phones.at(-1)! }
}

/**
 * Replaces the random ID with a predictable one. It must start with `ann-`, because the client
 * ignores a tag that doesn't begin with the sender's ID.
 */
function written(client: HostedClient, ID: string) {
  const text = { to: 'lesson', conversationType: 'GROUP' as const, payload: { text: '在吗' } }
  return { ...client.createTextMessage(text), ID }
}

test('a message keeps the ID that it was sent with, even after a new login', async () => {
  const { client } = await signedIn()
  const { data } = await client.sendMessage(written(client, 'ann-1'))
  expect(data.message).toMatchObject({ ID: 'ann-1', from: 'ann', payload: { text: '在吗' } })

  // The second client has no memory of the first, so the ID can only come from the tag stored with
  // the message.
  const { client: later } = await signedIn()
  expect((await later.getMessageList(lesson)).data.messageList).toMatchObject([{ ID: 'ann-1' }])
})

// A failed message is filtered out. With the sender `bob`, the tag `ann-1` lacks the prefix
// `bob-`, so the library's ID is shown instead.
test.each([
  ['a message that was not sent', { from: 'ann', status: 'fail' }, []],
  ['a message whose ID names another sender', { from: 'bob', status: 'success' }, ['144115-0']],
])("the message list doesn't show our ID for %s", async (_, fields, found) => {
  const { client } = await signedIn()
  await client.sendMessage(written(client, 'ann-1'))
  Object.assign(kept[0], fields)
  const { messageList } = (await client.getMessageList(lesson)).data
  expect(messageList.map(({ ID }) => ID)).toEqual(found)
})

test('a conversation can be read page by page to its first message', async () => {
  const { client } = await signedIn()
  // The messages get sequences 1 to 40. The pages hold 26–40, 11–25 and 1–10; a fourth request
  // finds nothing below 1, so its empty `nextReqMessageID` ends the loop.
  const ids = Array.from({ length: 40 }, (_, at) => `ann-${at}`)
  for (const ID of ids) await client.sendMessage(written(client, ID))
  const read: string[] = []
  let nextReqMessageID = ''
  do {
    const { data } = await client.getMessageList({ ...lesson, nextReqMessageID })
    // Pages arrive newest first, but each is in ascending order, so a whole page goes in front.
    read.unshift(...data.messageList.map(({ ID }) => ID))
    nextReqMessageID = data.nextReqMessageID
  } while (nextReqMessageID)
  expect(read).toEqual(ids)
})

test.each([
  [
    'the library knows that the user is a member',
    async () => ({ data: { status: words.JOIN_STATUS_ALREADY_IN_GROUP } }),
  ],
  [
    'only the service knows that the user is a member',
    () => Promise.reject(Object.assign(new Error(), { code: 10013 })),
  ],
])('joining a group again succeeds when %s', async (_, joinGroup) => {
  const { client, phone } = await signedIn()
  Object.assign(phone, { joinGroup })
  await expect(client.joinGroup({ groupID: 'lesson', type: TYPES.GRP_PUBLIC })).resolves.toBeDefined()
})

test('the message list waits for a message that is still being sent', async () => {
  vi.useFakeTimers()
  const { client, phone } = await signedIn()
  let lineIsBack = () => {}
  const send = phone.sendMessage
  phone.sendMessage = async (message) => {
    await new Promise<void>((resolve) => (lineIsBack = resolve))
    return send(message)
  }
  // The expectation is attached before time advances, so the rejection already has a handler when
  // it occurs.
  const sending = expect(client.sendMessage(written(client, 'ann-1'))).rejects.toMatchObject({
    code: REFUSED.silence,
  })
  await vi.advanceTimersByTimeAsync(15_000)
  await sending

  // The client has given up on the message, but still tracks the library's promise. A list that
  // didn't wait for it would read `kept` at once, before `lineIsBack` runs, and be empty.
  const list = client.getMessageList(lesson)
  lineIsBack()
  expect((await list).data.messageList).toMatchObject([{ ID: 'ann-1' }])
})

test("listeners added before the library has loaded get all events as the app's own records", async () => {
  const client = new HostedClient()
  const heard: unknown[] = []
  client.on('SDK_READY', ({ name }) => heard.push(name))
  client.on('MESSAGE_RECEIVED', ({ data }: { data: ImMessage[] }) =>
    heard.push(...data.map(({ type, isRevoked }) => [type, isRevoked])),
  )
  client.on('MESSAGE_REVOKED', ({ data }) => heard.push(data))
  client.on('CONVERSATION_LIST_UPDATED', ({ data }: { data: ImConversation[] }) => heard.push(data))
  for (const event of ['NET_STATE_CHANGE', 'KICKED_OUT'] as const)
    client.on(event, ({ data }) => heard.push(data))
  await client.login(ann)

  const [phone] = phones
  const message = { ID: '1', from: 'bob', isRevoked: false, conversationID: 'GROUPlesson' }
  phone.tell(EVENT.SDK_READY)
  phone.tell(EVENT.MESSAGE_RECEIVED, [
    { ...message, type: words.MSG_GRP_TIP },
    { ...message, type: words.MSG_LOCATION },
  ])
  // The library knows the content only of the messages that it has received itself.
  phone.tell(EVENT.MESSAGE_REVOKED, [
    { ...message, type: words.MSG_TEXT },
    { ID: '2', conversationID: 'GROUPlesson', sequence: 7, time: 5 },
  ])
  phone.tell(EVENT.CONVERSATION_LIST_UPDATED, [
    { conversationID: '@TIM#SYSTEM', type: words.CONV_SYSTEM, unreadCount: 1 },
    {
      conversationID: 'GROUPlesson',
      type: words.CONV_GROUP,
      unreadCount: 2,
      groupProfile: { groupID: 'lesson', name: '静脉输液', type: words.GRP_PUBLIC, memberCount: 3 },
      lastMessage: { lastTime: 5, type: words.MSG_TEXT, payload: { text: '在吗' }, isRevoked: false },
    },
  ])
  phone.tell(EVENT.NET_STATE_CHANGE, { state: words.NET_STATE_DISCONNECTED })
  phone.tell(EVENT.NET_STATE_CHANGE, { state: words.NET_STATE_CONNECTED })
  phone.tell(EVENT.KICKED_OUT, { type: words.KICKED_OUT_USERSIG_EXPIRED })
  // Being kicked out has ended the session, so this event must not reach the handlers: `SDK_READY`
  // is expected only once.
  phone.tell(EVENT.SDK_READY)
  expect(heard).toEqual([
    'SDK_READY',
    [TYPES.MSG_GRP_TIP, false],
    [TYPES.MSG_GEO, false],
    [TYPES.MSG_TEXT, true],
    [expect.objectContaining({ conversationID: 'GROUPlesson', time: 5 })],
    [
      {
        conversationID: 'GROUPlesson',
        type: 'GROUP',
        unreadCount: 2,
        groupProfile: { groupID: 'lesson', name: '静脉输液', type: TYPES.GRP_PUBLIC },
        lastMessage: { lastTime: 5, type: TYPES.MSG_TEXT, payload: { text: '在吗' }, isRevoked: false },
      },
    ],
    { isConnected: false },
    { isConnected: true },
    { isExpired: true },
  ])
})

test('a login without a response times out, and the next one starts afresh', async () => {
  vi.useFakeTimers()
  isSilent = true
  const client = new HostedClient()
  const login = expect(client.login(ann)).rejects.toMatchObject({ code: REFUSED.silence })
  await vi.advanceTimersByTimeAsync(20_000)
  await login
  expect(phones[0].destroy).toHaveBeenCalledOnce()

  isSilent = false
  await client.login(ann)
  expect(phones[1].user).toBe('ann')
})

test("the next learner's login waits until the last one has left", async () => {
  const { client, phone } = await signedIn()
  let hasLeft = () => {}
  phone.destroy.mockReturnValue(new Promise((resolve) => (hasLeft = resolve)))
  await client.logout()
  const login = client.login({ userID: 'bob', userSig: 'signature' })
  await vi.waitFor(() => Promise.resolve())
  // The new login is still waiting for `destroy` to finish, so `create()` hasn't been called
  // again.
  expect(phones).toHaveLength(1)
  hasLeft()
  await login
  expect(phones[1].user).toBe('bob')
})

test("an instance isn't destroyed twice: that would remove the next learner's", async () => {
  const { client, phone } = await signedIn()
  phone.tell(EVENT.KICKED_OUT, { type: words.KICKED_OUT_MULT_DEVICE })
  await client.login({ userID: 'bob', userSig: 'signature' })
  // Leaves time for the session's end to be noticed, which takes a timer turn, so that a late
  // second call would be counted.
  await new Promise((resolve) => setTimeout(resolve, 10))
  expect(phone.destroy).toHaveBeenCalledOnce()
})

test.each(['before', 'after'])(
  "the next learner can sign in although the service ended the last one's session just %s the logout",
  async (order) => {
    const { client, phone } = await signedIn()
    // The library never answers a logout if the session ends meanwhile.
    phone.destroy.mockReturnValueOnce(new Promise(() => {}))
    // After a logout the client ignores the session's events, except for the listener that tells a
    // pending `destroy` to try again.
    if (order === 'after') await client.logout()
    phone.tell(EVENT.KICKED_OUT, { type: words.KICKED_OUT_REST_API })
    if (order === 'before') await client.logout()
    await client.login({ userID: 'bob', userSig: 'signature' })
    // The first call hangs, so the end of the session triggers a second, which resolves and lets
    // the next login continue.
    expect(phone.destroy).toHaveBeenCalledTimes(2)
    expect(phones[1].user).toBe('bob')
  },
)

// 80001 passes through unchanged, 10038 is mapped to the app's code for the same reason, and 2801
// is below 10000, so it counts as no response.
test.each([
  ['refused content', 80001, REFUSED.content],
  ['a full group', 10038, REFUSED.full],
  ['a missing response', 2801, REFUSED.silence],
])('%s throws the same error as in every build', async (_, code, known) => {
  const { client, phone } = await signedIn()
  phone.sendMessage = () => Promise.reject(Object.assign(new Error(' | sendMessage | '), { code }))
  await expect(client.sendMessage(written(client, 'ann-1'))).rejects.toMatchObject({
    name: 'MessagingError',
    code: known,
  })
})
