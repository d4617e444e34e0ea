// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { endSession } from '@/kernel_module/store/sessionEnd'
import { newRecord } from '@/kernel_module/tools/calls/sendOnce'
import { provideSession } from '@/kernel_module/tools/calls/session'
import { Failure, NoResponse } from '@/kernel_module/tools/failure'
import { pause } from '@/phone/timing'
import { useOutbox } from './useOutbox'

// Vitest moves these mocks above the declarations, so `gateway` may be read only when `upload` is
// called, not while the mock is set up.
vi.mock('@/kernel_module/api/common', () => ({ upload: () => gateway.upload() }))
vi.mock('@/kernel_module/tools/calls/ajax', () => ({
  askSilently: (question: () => unknown) => question(),
  isGatewayReachable: async () => true,
}))
vi.mock('@/kernel_module/tools/unsentFiles', () => ({
  keepFile: async (path: string) => path,
  forgetFile: () => {},
  forgetOldFiles: async () => {},
}))
vi.mock('@/phone/files', () => ({ readFile: async () => new Blob() }))
vi.mock('@/phone/canvas', () => ({ loadImage: async () => ({ width: 60, height: 40 }) }))

const userInfo = { id: '' }
/** The writers of the messages that the gateway has. */
const stored: string[] = []
/** Who was signed in when the app learnt that a message had arrived. */
const done: string[] = []
const answer = async (): Promise<unknown> => ({})
const lost = () => Promise.reject(new NoResponse())
const refused = () => Promise.reject(new Failure('refused'))
/**
 * The delay and the result are fixed here, so a call already under way ends as planned even after
 * `repair`.
 */
const later =
  <T>(ms: number, settle: () => Promise<T>) =>
  () =>
    pause(ms).then(settle)

/** What happens to the next requests. */
const gateway = { upload: answer, list: answer, respond: answer, storesAfter: 0 }
/**
 * Changes the object in place, because the mocks and open chats all read this one `gateway`.
 */
const repair = () => Object.assign(gateway, { upload: answer, list: answer, respond: answer, storesAfter: 0 })

function openChat() {
  // `useOutbox` registers a watcher and a cleanup, which need a scope. Stopping it stands for
  // closing the page; the outbox itself lives on until the session ends.
  const scope = effectScope()
  const outbox = scope.run(() =>
    useOutbox('GROUPclass', {
      dispatch: () => ({
        post() {
          // Read before the timer starts, so `stored` names the user who sent the message, even if
          // someone else is signed in when it's stored.
          const { id } = userInfo
          setTimeout(() => stored.push(id), gateway.storesAfter)
          return gateway.respond()
        },
        proof: newRecord(() => gateway.list().then(() => stored.map((_, at) => String(at)))),
        done: () => done.push(userInfo.id),
      }),
      // The input field is never free here, so a failed message stays in `letters` instead of
      // going back to the field.
      takeBack: () => false,
    }),
  )!
  return { ...outbox, close: () => scope.stop() }
}
type OpenChat = ReturnType<typeof openChat>

function signIn(id: string, { close }: OpenChat): OpenChat {
  // Ending the session empties the map of outboxes. Otherwise `openChat` would get the previous
  // user's outbox for the same place.
  endSession()
  userInfo.id = id
  close()
  return openChat()
}

async function retry({ letters, send }: OpenChat) {
  // Gives letters that were under way time to be looked up; only those that end as failed are sent
  // by hand.
  await vi.advanceTimersByTimeAsync(10_000)
  for (const letter of letters.value) if (letter.state === 'failed') void send(letter)
  await vi.advanceTimersByTimeAsync(10_000)
}

let chat: OpenChat
beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  provideSession({ userInfo } as never)
  userInfo.id = 'stu1'
  chat = openChat()
})
afterEach(() => {
  chat.close()
  endSession()
  repair()
  stored.length = done.length = 0
  vi.useRealTimers()
})

test('a message can be sent again although a check on it fails a minute later, but goes out once', async () => {
  gateway.storesAfter = 20_000
  gateway.respond = () => {
    // Set during the post, so the list is still quick before it and slow only for checks that
    // start afterwards.
    gateway.list = later(60_000, lost)
    return lost()
  }
  chat.post({ messBody: '我到了', kind: '', mentions: [] })
  // Long enough for the message to be stored after 20 seconds and for a check to fail after 60.
  await vi.advanceTimersByTimeAsync(70_000)
  expect(chat.letters.value).toMatchObject([{ state: 'failed' }])

  repair()
  await retry(chat)
  // The second attempt finds the message in the list and doesn't post it again, but `done` still
  // has to run, once.
  expect([stored, done, chat.letters.value]).toEqual([['stu1'], ['stu1'], []])
})

test.each([
  ['its picture is being uploaded', 'upload', answer],
  ['the list to compare with is failing', 'list', refused],
  ['its response is on its way', 'respond', answer],
  ['its response is being lost', 'respond', lost],
] as const)(
  "a message goes out once and in its writer's name if another user signs in while %s",
  async (_when, call, settle) => {
    gateway[call] = later(1000, settle)
    await chat.postPicture('notes.png')
    // Half of the 1000 ms delay: the user changes while the chosen request is still open.
    await vi.advanceTimersByTimeAsync(500)
    chat = signIn('stu2', chat)
    repair()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(chat.letters.value).toEqual([])

    // The writer's letters are read back from storage. One with `sentAfter` is looked up by
    // itself, while the others wait as failed until `retry` sends them.
    chat = signIn('stu1', chat)
    await retry(chat)
    expect([stored, done]).toEqual([['stu1'], ['stu1']])
  },
)
