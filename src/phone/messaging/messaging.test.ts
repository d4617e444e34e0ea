// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { createPlatform } from '../../../demo/server'
import { DemonstrationClient } from './demonstration'
import type { ImMessage, MessagingEvent } from './types'

// `Line` in line.ts builds its socket from the global `WebSocket`, so here that name has to mean
// the class from ws.
vi.stubGlobal('WebSocket', WebSocket)

const platform = createPlatform()
let address = ''

beforeAll(async () => {
  // Port 0 lets the system pick a free port, so the address is known only once the platform
  // listens.
  address = await platform.listen({ port: 0, host: '127.0.0.1' })
})
// The tests share one platform, the same phone numbers and the group ID `lesson`, so each one
// starts with a reset.
beforeEach(() => platform.inject({ method: 'POST', url: '/demo/reset' }))
afterAll(() => platform.close())

const PHONES = { learner: '13800000001', other: '13800000002', teacher: '13800000009' }

/** A user with a messaging client, and what it has received. */
async function phone(who: keyof typeof PHONES) {
  const session = await platform.inject({
    method: 'POST',
    url: '/auth/oauth/token',
    payload: { grant_type: 'stu_app_sms', mobile: PHONES[who], code: '123456' },
  })
  const { access_token, user } = session.json()
  // With a payload this is a POST, without one a GET. It returns only the `data` field of the
  // response.
  const call = async (url: string, payload?: object) =>
    (
      await platform.inject({
        method: payload ? 'POST' : 'GET',
        url,
        payload,
        headers: { authorization: `Bearer ${access_token}` },
      })
    ).json().data
  const client = Object.assign(new DemonstrationClient(), {
    address: `${address.replace('http', 'ws')}/messaging`,
  })
  const heard: string[] = []
  const events: MessagingEvent[] = []
  // A message without text is noted as an empty string, so the length of `heard` counts messages
  // of every kind.
  client.on('MESSAGE_RECEIVED', ({ data }: { data: ImMessage[] }) => {
    for (const { payload } of data) heard.push(payload?.text ?? '')
  })
  // Only these two events are recorded, so the tests can compare the whole list: a repeated
  // SDK_READY would show up.
  for (const event of ['SDK_READY', 'KICKED_OUT'] as const) client.on(event, () => void events.push(event))
  const { userSig } = await call('/b/classes/wxapp/message/timInfo')
  // The default applies only to `undefined`: `signIn('')` really sends an empty signature.
  const signIn = (signature = userSig) => client.login({ userID: user.id, userSig: signature })
  const say = (to: string, text: string) =>
    client.sendMessage(client.createTextMessage({ to, conversationType: 'GROUP', payload: { text } }))
  return { client, id: user.id as string, heard, events, signIn, say, call }
}

const breakLines = () => platform.inject({ method: 'DELETE', url: '/demo/connections' })
const refuse = (isRefusing: boolean) =>
  platform.inject({ method: 'PUT', url: '/demo/connections', payload: { refuse: isRefusing } })

test('two phones in one group receive each message once, even if the connection breaks', async () => {
  const [one, two] = await Promise.all([phone('learner'), phone('other')])
  await Promise.all([one.signIn(), two.signIn()])
  await one.client.createGroup({ groupID: 'lesson', type: 'public', name: 'lesson', joinOption: 'free' })
  await two.client.joinGroup({ groupID: 'lesson', type: 'public' })

  await one.say('lesson', 'a')
  await vi.waitFor(() => expect(two.heard).toEqual(['a']))

  // Refusing comes before breaking, or a phone could reconnect before the messages are sent.
  // `sent` is awaited only once connections are accepted again, because until then the calls wait
  // for one.
  await refuse(true)
  await breakLines()
  const sent = Promise.all([one.say('lesson', 'b'), two.say('lesson', 'c')])
  await refuse(false)
  await sent

  // Nobody hears their own group messages: the first phone gets only "c", the second "a" and "b".
  // The default limit of `waitFor`, one second, could be too short here, as the pauses between
  // attempts to connect grow from 300 ms to 1 s and more.
  await vi.waitFor(() => expect([one.heard, two.heard]).toEqual([['c'], ['a', 'b']]), 5000)
  expect([one.events, two.events]).toEqual([['SDK_READY'], ['SDK_READY']])
  await Promise.all([one.client.logout(), two.client.logout()])
})

test('a message sent through the gateway also reaches its sender, and is unread for the others', async () => {
  const [learner, teacher] = await Promise.all([phone('learner'), phone('teacher')])
  await Promise.all([learner.signIn(), teacher.signIn()])
  // A conversation's ID is its type followed by the other user's ID, so each side asks for it with
  // the opposite ID.
  const unread = async ({ client }: typeof learner, other: string) =>
    (await client.getConversationProfile(`C2C${other}`)).data.conversation.unreadCount
  // The client learns its conversations a moment after the login.
  await vi.waitFor(async () => expect(await unread(learner, teacher.id)).toBe(2))

  // This goes over HTTP as the teacher, not through the teacher's messaging client, which
  // therefore has to learn of the message as an event.
  await teacher.call('/b/classes/ls/im/teacher/sendP2p', {
    content: '在吗',
    contentType: 'TEXT',
    stuId: learner.id,
  })

  await vi.waitFor(() => expect([learner.heard.length, teacher.heard.length]).toEqual([1, 1]))
  // The learner had 2 unread messages and gets 1 more. The teacher also heard the message, but as
  // its sender has nothing unread.
  expect([await unread(learner, teacher.id), await unread(teacher, learner.id)]).toEqual([3, 0])
  await learner.client.setMessageRead({ conversationID: `C2C${teacher.id}` })
  expect(await unread(learner, teacher.id)).toBe(0)
  await Promise.all([learner.client.logout(), teacher.client.logout()])
})

test('signing in on a second phone signs the first one out for good', async () => {
  // The same number gives the same user, with a separate client for each phone.
  const [first, second] = [await phone('learner'), await phone('learner')]
  await first.signIn()
  await second.signIn()
  await vi.waitFor(() => expect(first.events).toEqual(['SDK_READY', 'KICKED_OUT']))
  await expect(first.client.getConversationList()).rejects.toThrow()

  // If the first phone still reconnected after this, it could sign the second one out in turn, and
  // KICKED_OUT would appear in the second one's events. The call below needs a working connection
  // again.
  await breakLines()
  await second.client.getConversationList()
  expect(second.events).toEqual(['SDK_READY'])
  await second.client.logout()
})

test('refuses a login without a signature, and content that is not allowed', async () => {
  const { client, signIn, say } = await phone('learner')
  // The same client signs in properly afterwards, so a refused login must not make it unusable.
  await expect(signIn('')).rejects.toMatchObject({ code: 70001 })
  await signIn()
  await client.createGroup({ groupID: 'lesson', type: 'public', name: 'lesson', joinOption: 'free' })
  await expect(say('lesson', '代考')).rejects.toMatchObject({ code: 80001 })
  await client.logout()
})
