// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { screen, showToast } from '@/phone/screen'
import { pause } from '@/phone/timing'
import { Failure, NoResponse, SessionOver } from '../failure'
import { unsentAt } from '../unsent'
import { newRecord, repeatable } from './sendOnce'
import { useSending } from './sending'
import { countSession } from './session'

// Replaces just `currentUser`. `countSession` and `inSession` stay real, because a test below ends
// the session while a request is being prepared.
vi.mock('./session', async (original) => ({
  ...(await original<object>()),
  currentUser: () => ({ id: 'stu1' }),
}))

/**
 * Read at each call, so a test can change it. It decides what `ask` makes of a `NoResponse`: while
 * false, the phone counts as offline; when true, `ask` tries once more and then goes on without an
 * answer.
 */
let isReachable = false
vi.mock('./ajax', async (original) => ({
  ...(await original<object>()),
  isGatewayReachable: async () => isReachable,
}))

/** A backend that stores texts, and a connection that loses requests or responses. */
function backend(stored: string[] = []) {
  let listFailure: Failure | undefined
  // The position serves as id, so equal texts remain distinct: with '好的' stored twice, this gives
  // ['0', '1'], and against a snapshot of ['0'] the '1' is new.
  const ids = (text: string) => stored.flatMap((one, at) => (one === text ? [String(at)] : []))
  return {
    stored,
    arrive: async (text: string) => void stored.push(text),
    // Stores before it throws: the backend has the text, but the sender sees the same error as
    // after `loseRequest`.
    loseResponse: async (text: string) => {
      stored.push(text)
      throw new NoResponse()
    },
    loseRequest: () => Promise.reject(new NoResponse()),
    breakList: (failure: Failure = new NoResponse()) => (listFailure = failure),
    reconnect() {
      listFailure = undefined
      // Ends the wait in `nextChance` at once, instead of after its delay.
      window.dispatchEvent(new Event('online'))
    },
    // The failure is looked up when the list is read, so a list can break between the snapshot and
    // the comparison.
    find: (text: string) => async () => {
      if (listFailure) throw listFailure
      return ids(text)
    },
  }
}

const done = vi.fn()

beforeEach(() => {
  isReachable = false
  // `search` measures its time with `Date.now()`, which the fake timers advance as well.
  vi.useFakeTimers()
})

afterEach(() => {
  vi.useRealTimers()
  done.mockReset()
  // The screen is shared by all tests, and several read `modals[0]`, which would otherwise be a
  // dialog from an earlier test.
  screen.modals.splice(0)
  screen.toast = undefined
  localStorage.clear()
})

test.each([
  ['a request that arrives', 'arrive', true, undefined],
  ['a request whose response is lost', 'loseResponse', true, undefined],
  ['a lost request', 'loseRequest', false, '还没有看到结果，请再试一次'],
] as const)('two taps send once: %s', async (_what, way, isStored, toast) => {
  // The same text was sent before, on purpose.
  const { stored, find, [way]: post } = backend(['好的'])
  const { run, isSending } = useSending(newRecord(find('好的')))
  const taps = [run(() => post('好的'), done), run(() => post('好的'), done)]
  // The lost request needs all of this time: its search compares at 0, 2.5 and 5 s, and gives up
  // at the third because `SEARCH_TIME` is reached.
  await vi.advanceTimersByTimeAsync(5000)
  await Promise.all(taps)
  expect(stored).toHaveLength(isStored ? 2 : 1)
  expect(done).toHaveBeenCalledTimes(isStored ? 1 : 0)
  expect([screen.toast?.title, isSending.value]).toEqual([toast, false])
})

test.each([
  ['returns 500', new Failure('unanswered', '服务器错误:500', 500)],
  ['refuses', new Failure('refused', '系统繁忙')],
  ["can't be read, but the gateway responds", new NoResponse()],
])(
  "sends although the snapshot's list %s, and doesn't claim success when the response is lost",
  async (_how, failure) => {
    // Makes the `NoResponse` case end like the other two: `ask` resolves with `undefined`, the
    // snapshot is `null`, and the request goes out. If this were false, it would stop as offline.
    isReachable = true
    const { stored, find, breakList, arrive, loseResponse } = backend(['申请'])
    breakList(failure)
    const { mark } = unsentAt('payout')
    const { run, isSending } = useSending(
      { ...newRecord(find('申请')), whereToLook: '可以查看记录。' },
      { mark },
    )
    await run(() => arrive('申请'), done)
    expect([stored.length, done.mock.calls.length, screen.toast]).toEqual([2, 1, undefined])

    // Without a snapshot there is nothing to compare with, so `findOutcome` skips the search and
    // shows the dialog. That is why no timer has to advance here, and why `done` stays at one call
    // although the text was stored.
    await run(() => loseResponse('申请'), done)
    expect([stored.length, done.mock.calls.length, isSending.value]).toEqual([3, 1, false])
    expect(screen.modals[0].options.content).toMatch(/可能已经提交成功.*可以查看记录/)
  },
)

test('the next attempt hides the toast about the last one, but no other', async () => {
  const { run } = useSending(repeatable)
  const { arrive, loseRequest } = backend()
  // `repeatable` has a `searchTime` of 0, so the first comparison ends the search and the failure
  // toast is there without any waiting.
  await run(loseRequest)
  expect(screen.toast).toBeDefined()
  await run(() => arrive('申请'))
  expect(screen.toast).toBeUndefined()

  await run(loseRequest)
  showToast({ title: '加入成功' })
  await run(() => arrive('申请'))
  expect(screen.toast?.title).toBe('加入成功')
})

test("sends although the snapshot's list never responds", async () => {
  const { arrive } = backend()
  const { run } = useSending({ takeSnapshot: () => new Promise(() => {}), isProcessed: async () => false })
  // Not awaited: the run can't go on until the timers advance and the 5 s of `ASK_TIME` are over.
  void run(() => arrive('申请'), done)
  await vi.advanceTimersByTimeAsync(5000)
  expect(done).toHaveBeenCalledTimes(1)
})

test("stops checking on a lost response if the list never responds, and doesn't claim a result", async () => {
  const { run, isSending } = useSending({ isProcessed: () => new Promise(() => {}) })
  void run(backend().loseRequest, done)
  // Without `takeSnapshot` the snapshot is an empty list, so a search does begin. Its first
  // comparison is given up after 10 s, which is already beyond `SEARCH_TIME`, so no second one
  // follows.
  await vi.advanceTimersByTimeAsync(15_000)
  expect([isSending.value, done.mock.calls.length]).toEqual([false, 0])
  expect(screen.modals[0].options.content).toContain('可能已经提交成功')
})

test.each([
  ['never responds', () => new Promise<never>(() => {})],
  ['refuses', () => pause(1000).then(() => Promise.reject(new Failure('refused')))],
])("sends nothing in the next user's name if the snapshot's list %s", async (_how, takeSnapshot) => {
  const post = vi.fn()
  const { run } = useSending({ takeSnapshot, isProcessed: async () => false })
  void run(post, done)
  // The session changes while the snapshot is still being read. Normally a list that refuses or
  // takes too long lets the request go out without a snapshot; here that would send it under the
  // next user, so the run has to stop instead. The 10 s below cover both the refusal after 1 s and
  // the limit of 5 s.
  countSession()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(post).not.toHaveBeenCalled()
})

test('sends nothing while offline, and allows another attempt', async () => {
  const { find, breakList } = backend()
  const post = vi.fn()
  // With `isReachable` false, this makes `ask` reject, and `snapshotOf` shows the toast and throws
  // before `post` is reached.
  breakList()
  const { run, isSending } = useSending(newRecord(find('申请')))
  await run(post, done)
  expect([post.mock.calls.length, isSending.value, screen.toast?.title]).toEqual([
    0,
    false,
    '网络不通，尚未提交',
  ])
})

test('waits for the connection to check on a lost response, and shows one dialog', async () => {
  const { stored, find, loseResponse, breakList, reconnect } = backend()
  const { run, isSending } = useSending(newRecord(find('申请')))
  const post = vi.fn(async () => {
    // Breaks the list only now, after the snapshot was read; broken earlier, it would keep the
    // request from being sent.
    breakList()
    await loseResponse('申请')
  })
  void run(post, done)
  // Being offline restarts the search time, so the search doesn't give up. It compares at 0, 5, 15
  // and 35 s and would do so next at 75 s, which shows that `reconnect` below cuts the wait short.
  await vi.advanceTimersByTimeAsync(60_000)
  await run(post, done)
  expect([isSending.value, screen.modals.length, stored.length]).toEqual([true, 1, 1])
  expect(screen.modals[0].options.content).toContain('可能已经提交成功')
  reconnect()
  await vi.advanceTimersByTimeAsync(0)
  expect([isSending.value, done.mock.calls.length, post.mock.calls.length]).toEqual([false, 1, 1])
})

test('keeps checking for as long as a slow backend may take', async () => {
  const { stored, find, loseRequest } = backend()
  const { run } = useSending({ ...newRecord(find('20.5')), searchTime: 60_000 })
  void run(loseRequest, done)
  // Far beyond the default of 5 s, after which the search would have ended with a toast. The text
  // stored next is found by the comparison at 42.5 s.
  await vi.advanceTimersByTimeAsync(40_000)
  expect([done.mock.calls.length, screen.toast]).toEqual([0, undefined])
  stored.push('20.5')
  await vi.advanceTimersByTimeAsync(5000)
  expect(done).toHaveBeenCalledTimes(1)
})

test("names the place to look if the app can't check", async () => {
  // A proof without `isProcessed` gets neither snapshot nor search, and the dialog consists of
  // this sentence alone.
  const { run } = useSending({ whereToLook: '请先查看提现记录，以免重复提现。' })
  await run(backend().loseRequest, done)
  expect(screen.modals[0].options.content).toContain('提现记录')
  expect(done).not.toHaveBeenCalled()
})

test('a second tap that finds the first attempt sends nothing and says so; a third one sends again', async () => {
  const { stored, arrive, loseRequest, find } = backend(['20.5'])
  const { run } = useSending({ ...newRecord(find('20.5')), content: () => '20.5' })
  void run(loseRequest, done)
  await vi.advanceTimersByTimeAsync(10_000)
  // The search ended at 5 s without a result, and the request arrives late. The snapshot was ['0']
  // and the list now gives ['0', '1'], so the next tap can tell that the first attempt got
  // through.
  stored.push('20.5')

  await run(() => arrive('20.5'), done)
  expect([stored.length, done.mock.calls.length]).toEqual([2, 0])
  expect(screen.toast?.title).toBe('上次的提交已经成功')

  await run(() => arrive('20.5'), done)
  expect([stored.length, done.mock.calls.length]).toEqual([3, 1])
})

test('sends the same content again once the page was reopened, even if an earlier attempt has arrived meanwhile', async () => {
  const { stored, arrive, loseRequest, find } = backend()
  // Each call stands for opening the page anew. The search of the first attempt ended with a
  // definite `false`, upon which `findOutcome` ended the mark, so the second page finds nothing
  // under way.
  const open = () => useSending(newRecord(find('20.5')), { mark: unsentAt('payout').mark })
  void open().run(loseRequest)
  await vi.advanceTimersByTimeAsync(10_000)
  stored.push('20.5')
  await open().run(() => arrive('20.5'), done)
  expect([stored.length, done.mock.calls.length]).toEqual([2, 1])
})

test('a repeatable request can be sent again at once, and shows its own failure text', async () => {
  const { stored, loseResponse } = backend()
  const { run, isSending } = useSending({ ...repeatable, failureText: '没有改好，请再试一次' })
  // The backend did store this, but `isProcessed` of `repeatable` returns false regardless, so the
  // user is asked to try again.
  await run(() => loseResponse('默认地址'), done)
  expect([isSending.value, screen.toast?.title, screen.modals.length]).toEqual([
    false,
    '没有改好，请再试一次',
    0,
  ])
  await run(() => stored.push('默认地址'), done)
  expect(done).toHaveBeenCalledTimes(1)
})

test('after a restart of the app, checks on the request under way before another one can be sent', async () => {
  const { find, loseResponse, breakList, reconnect } = backend()
  const closing = useSending(newRecord(find('什么是心衰？')), { mark: unsentAt('question').mark })
  void closing.run(async () => {
    breakList()
    await loseResponse('什么是心衰？')
  })
  // Lets the first attempt lose its response. Its search then waits for the connection, so the
  // mark remains, as it would if the app closed now.
  await vi.advanceTimersByTimeAsync(0)

  const { isSending } = useSending(newRecord(find('什么是心衰？')), {
    mark: unsentAt('question').mark,
    onEarlierAttempt: done,
  })
  await vi.advanceTimersByTimeAsync(0)
  expect(isSending.value).toBe(true)
  reconnect()
  await vi.advanceTimersByTimeAsync(0)
  expect([isSending.value, done.mock.calls.length]).toEqual([false, 1])
  // `undefined` means that no request is under way; `null` would be one that was sent without a
  // snapshot.
  expect(unsentAt('question').mark.earlier()).toBeUndefined()
})

// Both errors are of the kind 'ended', but `sendOnce` ends the mark only for `SessionOver`. After
// the other one the outcome is open, so the snapshot ['1'] has to survive for a later comparison.
test.each([
  ['is remembered: it may have arrived', new Failure('ended'), ['1']],
  ['is forgotten if it was refused for that reason', new SessionOver(), undefined],
])('a request under way when the session ends %s', async (_what, reason, expected) => {
  const { mark } = unsentAt('enquiry')
  const { run } = useSending({ takeSnapshot: async () => ['1'], isProcessed: async () => false }, { mark })
  await run(() => Promise.reject(reason))
  expect(mark.earlier()).toEqual(expected)
})
