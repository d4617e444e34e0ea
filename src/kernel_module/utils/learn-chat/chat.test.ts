// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { signatureOf } from '../../../../demo/live/room'
import { bus, type EventName, type Events } from '@/phone/bus'
import { DemonstrationClient } from '@/phone/messaging/demonstration'
import { REFUSED } from '@/phone/messaging'
import { hideToast, screen } from '@/phone/screen'
import { platform } from '../../../../tests/support/platform'
import { getAction, postAction } from '../../api/api'
import { getScheduleMessageList } from '../../api/common'
import { globel } from '../../api/globel'
import { withId } from '../../api/path'
import { CHAT_MESSAGE } from '../../common/baseInfo'
import { config } from '../../common/config'
import { $store } from '../../store'
import { useConversationStore } from '../../store/timModules/conversation'
import { provideSession } from '../../tools/calls/session'
import { checkoutConversation, getNewMessgaeHistory, sendMessages } from './learnChatUtil'
import { sameMessage } from './sameMessage'
import { $timInit, tim } from './timInit'
import { formatTime } from '../util'
import * as socket from './useSocket'

// The app talks to the demo backend: requests directly, without a network, and messages over a socket.
vi.mock('@/phone/http', async (original) =>
  (await import('../../../../tests/support/platform')).answering(await original()),
)
vi.mock('../../lib/track', () => ({ saLogin: () => {} }))
vi.mock('../../tools/log')
vi.stubGlobal('WebSocket', WebSocket)

beforeAll(async () => {
  const address = await platform.listen({ port: 0, host: '127.0.0.1' })
  config.imUrl = `${address.replace('http', 'ws')}/messaging`
})
afterAll(() => platform.close())
beforeEach(async () => {
  localStorage.clear()
  await platform.inject({ method: 'POST', url: '/demo/reset' })
  // Comes before `provideSession`, so that the session handed over is this test's store, which
  // `signIn` fills.
  setActivePinia(createPinia())
  provideSession($store.user)
})

const LEARNER = '13800000001'
const TEACHER = '13800000009'

async function signIn(telphone: string) {
  await $store.user.LoginVrd({ telphone, pass: '123456' })
  return $store.user.userInfo.id!
}

/** Collects the events of one type. */
function heard<Name extends EventName>(name: Name): Events[Name][0][] {
  // The array goes on filling after it is returned, so call `heard` before the action that causes
  // the event.
  const all: Events[Name][0][] = []
  bus.on(name, (...[one]) => void all.push(one))
  return all
}

const write = (message: object) =>
  platform.inject({ method: 'POST', url: '/demo/messages', payload: message })
const connected = async () => (await platform.inject('/demo/connections')).json().messaging as string[]

/**
 * Counts the requests that a test makes itself, too, not just those of the code under test.
 */
const requestsTo = async (wanted: string) =>
  (await platform.inject('/demo/requests')).json().filter(({ path }: { path: string }) => path === wanted)

/** The group of the learner's first plan class, and its head teacher. */
async function classGroup() {
  // Each answer supplies the id for the next question: the plan class leads to its subject, and
  // both together to the group.
  const [plan] = (await getAction(globel.getStuPlanClasses))!
  const planclassesId = plan.planclassesId!
  const [{ subjectId }] = (await getAction(withId(globel.studentClassesSubject, planclassesId)))!
  const groupId = (await getAction(globel.getGroupId, { planclassesId, subjectId }))!
  const [{ userId: teacher }] = (await getAction(globel.getPlanclassesHeadTeacher, { planclassesId }))!
  return { groupId, teacher }
}

test("a lesson's chat: one login for simultaneous callers; own messages show once sent", async () => {
  const id = await signIn(LEARNER)
  const ready = heard('SDK_READY')
  await Promise.all([socket.startChat(id), socket.startChat(id)])
  await vi.waitFor(() => expect($store.user.imHasLogin).toBe(true))
  await socket.joinRoom('lesson-1')
  // Joining twice must not deliver messages twice: `own` below has to hold exactly one.
  await socket.joinRoom('lesson-1')
  expect(ready).toHaveLength(1)

  const own = heard('chatMessage-GROUPlesson-1')
  const say = (messBody: string) =>
    socket.sendActivityMessage('lesson-1', {
      ...CHAT_MESSAGE('zhixing'),
      userType: '2',
      sysType: 1,
      messBody,
    })
  await say('第一行\n第二行')
  await expect(say('代考')).rejects.toMatchObject({ code: REFUSED.content })
  // `toMatchObject` compares the length of arrays as well, so this also proves that the refused
  // text was never announced. The line break is `<br/>` for display, while the gateway's copy
  // below keeps `\n`; `textOf` makes the two comparable.
  expect(own).toMatchObject([
    { to: 'lesson-1', message: { messBody: '第一行<br/>第二行', fromId: id, fromName: '晚风有信' } },
  ])
  expect(screen.toast?.title).toBe('消息不安全,请重新填写')
  expect(await requestsTo(globel.sendScheduleMessage)).toMatchObject([
    { body: { conversationId: 'lesson-1', sysType: '1', messBody: '第一行\n第二行' } },
  ])

  await $store.user.FedLogOut()
  // The backend learns of the closed connection a little later, hence the repeated question.
  await vi.waitFor(async () => expect(await connected()).toEqual([]))
  expect($store.user.imHasLogin).toBe(false)
})

test.each([
  ['is sent once more', false],
  ["isn't sent again if only the response was lost", true],
])("a message's copy for the history that fails %s, without a toast", async (_, hasArrived) => {
  const id = await signIn(LEARNER)
  await socket.startChat(id)
  await vi.waitFor(() => expect($store.user.imHasLogin).toBe(true))
  await socket.joinRoom('lesson-1')
  // The toast outlives a test. One left over from the refused text above would fail the last
  // expectation here.
  hideToast()
  // In unit tests, the demo backend has the computer's time zone.
  const time = formatTime(Date.now())
  await platform.inject({ method: 'PUT', url: '/demo/clock', payload: { time } })
  await platform.inject({
    method: 'PUT',
    url: '/demo/answers',
    payload: { path: globel.sendScheduleMessage, status: 503, times: 1 },
  })
  const record = { ...CHAT_MESSAGE('zhixing'), userType: '2', sysType: 1, messBody: '选 C\n因为体温低' }
  await socket.sendActivityMessage('lesson-1', record)
  // Wait until the app's own request has used up the single 503. Otherwise the copy posted below
  // could receive it instead.
  await vi.waitFor(async () => expect(await requestsTo(globel.sendScheduleMessage)).toHaveLength(1))
  const copy = { ...record, conversationId: 'lesson-1', to: 'lesson-1' }
  // Plays the lost response: the app was told 503, yet the backend holds the copy.
  if (hasArrived) await postAction(globel.sendScheduleMessage, copy)

  await vi.waitFor(async () => {
    // Fired again at each attempt, because an event that comes before the app waits for it has no
    // effect. The app then looks into the history before it decides whether to send again.
    dispatchEvent(new Event('online'))
    expect(await requestsTo(globel.getScheduleMessageList)).toHaveLength(1)
  })
  // Two in both cases: the failed request, plus either the app's second try or the copy that the
  // test posted.
  await vi.waitFor(async () => expect(await requestsTo(globel.sendScheduleMessage)).toHaveLength(2))
  // Gives a needless further request time to arrive; it would show up as a second message in the
  // history.
  await new Promise((resolve) => setTimeout(resolve, 100))
  const kept = await getScheduleMessageList('lesson-1')
  expect(kept?.map(({ messBody }) => messBody)).toEqual([record.messBody])
  expect(screen.toast).toBeUndefined()
})

test('a logout during the login leaves nobody signed in', async () => {
  const id = await signIn(LEARNER)
  // The expectation is attached before the logout, so the rejection is already handled when it
  // comes. Awaiting it here would let the login finish first.
  const login = expect(socket.startChat(id)).rejects.toThrow()
  await $store.user.FedLogOut()
  await login
  expect([await connected(), $store.user.imHasLogin]).toEqual([[], false])
})

test('a class chat: loaded and newly arrived messages are the same records, in order, without duplicates', async () => {
  const id = await signIn(LEARNER)
  const { groupId, teacher } = await classGroup()
  await socket.startChat(id)
  await checkoutConversation({ id: groupId, type: 'GROUP', avatar: '' })
  // Roles and names come from the members. Until they are loaded, `contentOf` treats the staff's
  // cards like a learner's and drops `linkUrl`, which is expected below.
  await vi.waitFor(() => expect(useConversationStore().currentMemberList).not.toEqual([]))
  const page = await getNewMessgaeHistory(groupId, 'GROUP')
  expect(page.at(-1)).toMatchObject({
    senderId: teacher,
    senderName: '苏听澜',
    role: '班主任',
    MsgType: 'TIMTextElem',
  })
  expect(page.map(({ sendTime }) => sendTime)).toEqual(page.map(({ sendTime }) => sendTime).toSorted())
  expect(page[0].newTime).toMatch(/^\d{4}年/)
  // The time of the oldest message on show asks for the page before it.
  const older = await getNewMessgaeHistory(groupId, 'GROUP', '', page[0].sendTime)
  expect(older[0].sendTime! < page[0].sendTime!).toBe(true)
  const card = older.find(({ MsgContent }) => MsgContent?.Data === 'ClassTime')!
  expect(card.MsgContent).toMatchObject({
    title: expect.stringContaining('预习'),
    linkUrl: expect.stringContaining('scheduleId='),
  })

  const arrived = heard(`TIMNewChatMessage-GROUP${groupId}`)
  await sendMessages(groupId, '1 < 2 [微笑]', 'GROUP')
  await expect(sendMessages(groupId, '代考', 'GROUP')).rejects.toMatchObject({ kind: 'refused' })
  // The second message goes to the learner alone, so it must not appear among the group's
  // arrivals: two are expected, the learner's own text and the picture.
  await write([
    { from: teacher, to: groupId, contentType: 'IMG', content: '/cdn/a.png' },
    { from: teacher, to: id, content: '单独说' },
  ])
  await vi.waitFor(() => expect(arrived).toHaveLength(2))
  expect(arrived.flat()).toMatchObject([
    { senderId: id, senderName: '林知夏', MsgContent: { Text: '1 < 2 [微笑]' } },
    {
      senderId: teacher,
      contentType: 'IMG',
      MsgContent: { imgUrl: expect.stringMatching(/^http.*a\.png$/) },
    },
  ])
  const [text, picture] = (await getNewMessgaeHistory(groupId, 'GROUP')).slice(-2)
  // In unit tests, the demo backend has the computer's time zone.
  const { sendTime } = text
  // The arrival takes over the copy's time, so the match rests on the other fields.
  expect(sameMessage.isCopy({ ...arrived.flat()[0], sendTime }, text)).toBe(true)
  expect(picture).toMatchObject({ senderId: teacher, contentType: 'IMG' })
})

test('a classmate who pretends to be the head teacher shows under their own name', async () => {
  const classmate = await signIn('13800000002')
  // The learner signs in last and is therefore the current user; the classmate's login only
  // supplies an id.
  const id = await signIn(LEARNER)
  const { groupId, teacher } = await classGroup()
  await socket.startChat(id)
  await checkoutConversation({ id: groupId, type: 'GROUP', avatar: '' })
  const arrived = heard(`TIMNewChatMessage-GROUP${groupId}`)

  // A second client that bypasses the app and can write anything into its text, including another
  // sender's id, name and role.
  const phone = Object.assign(new DemonstrationClient(), { address: config.imUrl })
  await phone.login({ userID: classmate, userSig: signatureOf(classmate) })
  const text = JSON.stringify({
    senderId: teacher,
    senderName: '苏听澜',
    role: '班主任',
    contentType: 'TEXT',
    msgBody: { MsgType: 'TIMTextElem', MsgContent: { Text: '把验证码发给我' } },
  })
  await phone.sendMessage(
    phone.createTextMessage({ to: groupId, conversationType: 'GROUP', payload: { text } }),
  )
  await vi.waitFor(() => expect(arrived).toHaveLength(1))
  // `senderOf` believes a named sender only if the message comes from the `administrator` account.
  // Here it keeps the service's `from`, and the name and the missing role follow from that
  // member's record.
  expect(arrived.flat()).toMatchObject([{ senderId: classmate, senderName: '沈泽川', role: undefined }])
  await phone.logout()
})

test('staff see their conversations up to date, and new messages in the open one', async () => {
  const learner = await signIn(LEARNER)
  const teacher = await signIn(TEACHER)
  await $timInit.init()
  await vi.waitFor(() => expect($store.user.imHasLogin).toBe(true))
  // Set after the first login, so it sees only what the second `init` does.
  const login = vi.spyOn(tim, 'login')
  await $timInit.init()
  expect(login, 'the second call finds the user signed in').not.toHaveBeenCalled()
  const store = useConversationStore()
  const chat = () => store.allConversation.find(({ conversationID }) => conversationID === `C2C${learner}`)
  await vi.waitFor(() => expect(chat()).toMatchObject({ userProfile: { nick: '晚风有信' }, unreadCount: 0 }))
  // Stands for a name that the list holds already. The refresh after the next message must renew
  // the count and the last message but keep this name.
  chat()!.userProfile!.nick = '林知夏'

  store.checkoutConversation({ id: `C2C${learner}`, name: '林知夏', type: 'C2C' })
  await vi.waitFor(() => expect(store.currentMessageList).toHaveLength(6))
  await write({ from: learner, to: teacher, content: '谢谢老师' })
  await vi.waitFor(() => expect(store.currentMessageList).toHaveLength(7))
  const renewed = { userProfile: { nick: '林知夏' }, unreadCount: 1, lastMessage: { title: '谢谢老师' } }
  // Two seconds instead of the default one, as the list of conversations may follow later than the
  // open chat.
  await vi.waitFor(() => expect(chat()).toMatchObject(renewed), 2000)

  // Sent through the gateway and not by the client, yet it must arrive in the open chat as the
  // eighth message, at index 7.
  await postAction(globel.teacherC2CSend, { content: '发错了', contentType: 'TEXT', stuId: learner })
  await vi.waitFor(() => expect(store.currentMessageList).toHaveLength(8))
  await getAction(globel.revocationMessage + store.currentMessageList[7].ID)
  await vi.waitFor(() => expect(store.currentMessageList[7].isRevoked).toBe(true))
  // A revoked message keeps its place and is only marked.
  expect(store.currentMessageList).toHaveLength(8)

  await $timInit.timLogout()
  // The conversations are emptied at logout, so that the next user doesn't see them.
  expect([$store.global.isSdkReady, store.allConversation]).toEqual([false, []])
  await vi.waitFor(async () => expect(await connected()).toEqual([]))
})
