// @vitest-environment node
import { createPinia, setActivePinia } from 'pinia'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { createPlatform } from '../../../demo/server'
import { endSession } from '../store/sessionEnd'
import { log } from '../tools/log'
import { provideSession, type Session } from '../tools/calls/session'
import { useWebsocketStore } from './store'

vi.stubGlobal('WebSocket', WebSocket)
// Turns the log functions into spies, so that the first test can read what was logged.
vi.mock('../tools/log')
/**
 * `vi.mock` is moved above the imports, so its factory can only use a hoisted object. `beforeAll`
 * fills in the URL later, because the port isn't known before the server listens.
 */
const config = vi.hoisted(() => ({ wssUrl: '' }))
vi.mock('../common/config', () => ({ config }))

const platform = createPlatform()
let token = ''
let nextToken = ''

async function tokenOf(mobile: string): Promise<string> {
  const payload = { grant_type: 'stu_app_sms', mobile, code: '123456' }
  const answer = await platform.inject({ method: 'POST', url: '/auth/oauth/token', payload })
  return answer.json().access_token
}

// Port 0 lets the system choose a free one. The two tokens belong to different sign-ins, which
// shows later which one a reconnect sends.
beforeAll(async () => {
  const address = await platform.listen({ port: 0, host: '127.0.0.1' })
  config.wssUrl = `${address.replace('http', 'ws')}/b/socket/wxSocketServer`
  token = await tokenOf('13800000001')
  nextToken = await tokenOf('13800000002')
})
beforeEach(async () => {
  await platform.inject({ method: 'POST', url: '/demo/reset' })
  setActivePinia(createPinia())
  provideSession({ userInfo: { id: '7', token } } as unknown as Session)
})
afterAll(() => platform.close())

const EXAM = '/schedule/1/tab/exam'
const LIVE = '/schedule/1/tab/live'

interface Connection {
  headers: Record<string, string>
  subscriptions: string[]
}
const connections = async (): Promise<Connection[]> =>
  (await platform.inject('/demo/connections')).json().liveSocket
const push = (destination: string, body: object) =>
  platform.inject({ method: 'POST', url: '/demo/frames', payload: { destination, body } })
/**
 * Polls until the server has exactly one connection with these subscriptions in this order, so a
 * leftover connection fails it, too.
 */
const subscribed = (...destinations: string[]) =>
  vi.waitFor(
    async () => expect((await connections()).map((one) => one.subscriptions)).toEqual([destinations]),
    3000,
  )

test("receives a lesson's messages, and subscribes again after a reconnect", async () => {
  const store = useWebsocketStore()
  const types: unknown[] = []
  store.connect({ businessKey: '1' })
  // Records `lastMessage` at the time of the call, to show whether the message was saved before
  // the callback ran.
  const callback = ({ type }: { type?: number }) => void types.push([type, store.lastMessage.type])
  store.subscribe({ destination: LIVE, callback })
  store.subscribe({ destination: EXAM, callback, isSaveStore: true })
  await subscribed(LIVE, EXAM)
  const [{ headers }] = await connections()
  expect(headers).toMatchObject({ businessType: '0', businessKey: '1', userType: '1', userId: '7', token })

  await push(LIVE, { type: 1 })
  await push(EXAM, { type: 2, examId: 'a', rankList: null })
  // The first message isn't saved, so `lastMessage` is still empty. The second is already there
  // when its callback runs.
  await vi.waitFor(() =>
    expect(types).toEqual([
      [1, undefined],
      [2, 2],
    ]),
  )
  // Only the destination with `isSaveStore` has an entry, and the `null` field is gone from the
  // saved message.
  expect(store.messageMap).toEqual({ [EXAM]: [{ type: 2, examId: 'a' }] })

  // The session has ended and the learner has signed in again.
  provideSession({ userInfo: { id: '7', token: nextToken } } as unknown as Session)
  // The server drops the socket, and nobody calls `connect` or `subscribe` again: the count of 2
  // and both subscriptions must come from the automatic reconnect.
  await platform.inject({ method: 'DELETE', url: '/demo/connections' })
  await vi.waitFor(() => expect(store.connections).toBe(2), 3000)
  await subscribed(LIVE, EXAM)
  // The header reads the user through getters, so the reconnect sends the new token. A copy made
  // in `connect` would still have the old one.
  expect((await connections())[0].headers).toMatchObject({ userId: '7', token: nextToken })

  expect(JSON.stringify(vi.mocked(log.info).mock.calls)).not.toContain(token)
  // Ending the session disconnects before it resets the store, because the reset drops the
  // reference to the socket.
  endSession()
  await vi.waitFor(async () => expect(await connections()).toEqual([]))
  expect(store).toMatchObject({ websock: undefined, messageMap: {} })
})

test('a new connection drops the previous subscriptions', async () => {
  const store = useWebsocketStore()
  store.connect()
  store.subscribe({ destination: EXAM, callback: () => {} })
  await subscribed(EXAM)
  // `connect` closes the first socket, so the server must end up with one connection that has only
  // the second subscription.
  store.connect()
  store.subscribe({ destination: LIVE, callback: () => {} })
  await subscribed(LIVE)
  store.disconnect()
})
