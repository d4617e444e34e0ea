// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { screen } from '@/phone/screen'
import { Failure, SessionOver } from '../failure'
import { unsentAt } from '../unsent'
import { oneMoreOf, repeatable } from './arrival'
import { useSending } from './sending'

vi.mock('./session', async (original) => ({
  ...(await original<object>()),
  currentUser: () => ({ id: 'stu1' }),
}))

/** A platform that keeps what reaches it, and a line that loses some of it. */
function platform(kept: string[] = []) {
  let isDown = false
  const ids = (text: string) => kept.flatMap((one, at) => (one === text ? [String(at)] : []))
  const noAnswer = () => new Failure('unanswered', '服务器错误')
  return {
    kept,
    arrive: async (text: string) => void kept.push(text),
    loseAnswer: async (text: string) => {
      kept.push(text)
      throw noAnswer()
    },
    loseCall: () => Promise.reject(noAnswer()),
    goDown: () => (isDown = true),
    comeBack() {
      isDown = false
      window.dispatchEvent(new Event('online'))
    },
    find: (text: string) => async () => {
      if (isDown) throw noAnswer()
      return ids(text)
    },
  }
}

const done = vi.fn()

beforeEach(() => vi.useFakeTimers())

afterEach(() => {
  vi.useRealTimers()
  done.mockReset()
  screen.modals.splice(0)
  screen.toast = undefined
  localStorage.clear()
})

test.each([
  ['arrives', 'arrive', true, undefined],
  ['arrives, and its answer is lost', 'loseAnswer', true, undefined],
  ['is lost', 'loseCall', false, '网络不稳，没有提交成功，请再试一次'],
] as const)('what %s', async (_what, way, isThere, toast) => {
  // The same had been said before, on purpose.
  const { kept, find, [way]: post } = platform(['好的'])
  const { run, isSending } = useSending(oneMoreOf(find('好的')))
  const taps = [run(() => post('好的'), done), run(() => post('好的'), done)]
  await vi.advanceTimersByTimeAsync(5000)
  await Promise.all(taps)
  expect(kept).toHaveLength(isThere ? 2 : 1)
  expect(done).toHaveBeenCalledTimes(isThere ? 1 : 0)
  expect([screen.toast?.title, isSending.value]).toEqual([toast, false])
})

test('as long as nobody can look it says so once and sends nothing; with the line the outcome comes', async () => {
  const { kept, find, loseAnswer, goDown, comeBack } = platform()
  const { run, isSending } = useSending(oneMoreOf(find('申请')))
  const post = vi.fn(async () => {
    goDown()
    await loseAnswer('申请')
  })
  void run(post, done)
  await vi.advanceTimersByTimeAsync(60_000)
  await run(post, done)
  expect([isSending.value, screen.modals.length, kept.length]).toEqual([true, 1, 1])
  expect(screen.modals[0].options.content).toContain('可能已经提交成功')
  comeBack()
  await vi.advanceTimersByTimeAsync(0)
  expect([isSending.value, done.mock.calls.length, post.mock.calls.length]).toEqual([false, 1, 1])
})

test('what the app cannot ask about names the place where the learner can look', async () => {
  const { run } = useSending({ whereToLook: '请先查看提现记录，以免重复提现。' })
  await run(platform().loseCall, done)
  expect(screen.modals[0].options.content).toContain('提现记录')
  expect(done).not.toHaveBeenCalled()
})

test.each([
  ['on the page', false],
  ['after the app was closed', true],
])('what came only after its sender was told is found at the next try %s', async (_where, isClosed) => {
  const { kept, arrive, loseCall, find } = platform(['好的'])
  const open = () => useSending(undefined, { mark: unsentAt('comments').mark })
  const say = (page: ReturnType<typeof open>, text: string, post = arrive) =>
    page.run(() => post(text), done, { ...oneMoreOf(find(text)), what: () => text, isExact: true })
  const first = open()
  const lost = say(first, '好的', loseCall)
  await vi.advanceTimersByTimeAsync(5000)
  await lost
  expect(screen.toast?.title).toContain('请再试一次')
  kept.push('好的')

  await say(first, '谢谢')
  const page = isClosed ? open() : first
  await say(page, '好的')
  expect([kept, done.mock.calls.length]).toEqual([['好的', '好的', '谢谢'], 2])
  await say(page, '好的')
  expect(kept, 'said once more, on purpose').toHaveLength(4)
})

test('where nobody says what was there before, it goes out, and only the learner can find it', async () => {
  const { kept, loseAnswer } = platform(['申请'])
  const before = () => Promise.reject(new Failure('refused', '系统繁忙'))
  const { mark } = unsentAt('payout')
  const { run } = useSending({ before, hasArrived: async () => true }, { mark })
  await run(() => loseAnswer('申请'), done)
  expect([kept.length, done.mock.calls.length, mark.earlier()]).toEqual([2, 0, null])
  expect(screen.modals[0].options.content).toContain('请先查看是否已有记录')
})

test('what may be done twice can be sent again at once, in words of its own', async () => {
  const { kept, loseAnswer } = platform()
  const { run, isSending } = useSending({ ...repeatable, otherwise: '没有改好，请再试一次' })
  await run(() => loseAnswer('默认地址'), done)
  expect([isSending.value, screen.toast?.title, screen.modals.length]).toEqual([
    false,
    '没有改好，请再试一次',
    0,
  ])
  await run(() => kept.push('默认地址'), done)
  expect(done).toHaveBeenCalledTimes(1)
})

test('without a line nothing is sent, and it can be tried again', async () => {
  const { find, goDown } = platform()
  const post = vi.fn()
  goDown()
  const { run, isSending } = useSending(oneMoreOf(find('申请')))
  await run(post, done)
  expect([post.mock.calls.length, isSending.value, screen.toast?.title]).toEqual([
    0,
    false,
    '网络不通，尚未提交',
  ])
})

test('the app closes before there is an answer: the next time it looks before anybody can send again', async () => {
  const { find, loseAnswer, goDown, comeBack } = platform()
  const place = unsentAt<string>('question')
  place.keep('什么是心衰？')
  const closing = useSending(oneMoreOf(find('什么是心衰？')), { mark: place.mark })
  void closing.run(async () => {
    goDown()
    await loseAnswer('什么是心衰？')
  })
  await vi.advanceTimersByTimeAsync(0)

  const { isSending } = useSending(oneMoreOf(find('什么是心衰？')), {
    mark: unsentAt('question').mark,
    arrivedEarlier: done,
  })
  await vi.advanceTimersByTimeAsync(0)
  expect(isSending.value).toBe(true)
  comeBack()
  await vi.advanceTimersByTimeAsync(0)
  expect([isSending.value, done.mock.calls.length]).toEqual([false, 1])
  expect(unsentAt('question').mark.earlier()).toBeUndefined()
})

test.each([
  ['was on its way when the session ended may have arrived', new Failure('ended'), ['1']],
  ['was refused because the session was over has not', new SessionOver(), undefined],
])('what %s', async (_what, reason, expected) => {
  const { mark } = unsentAt('enquiry')
  const { run } = useSending({ before: async () => ['1'], hasArrived: async () => false }, { mark })
  await run(() => Promise.reject(reason))
  expect(mark.earlier()).toEqual(expected)
})
