// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, ref, type EffectScope } from 'vue'
import { getAction, postAction, postJson } from '@/kernel_module/api/api'
import { getExamContentByOs } from '@/kernel_module/exam/documents'
import { latePapers } from '@/kernel_module/exam/latePapers'
import { provideSession, type Session } from '@/kernel_module/tools/calls/session'
import { Failure } from '@/kernel_module/tools/failure'
import type { StompTabMessage } from '@/kernel_module/websocket/store'
import { showModal } from '@/phone/screen'
import { mergeExam } from './liveExam'
import { useQuiz } from './useQuiz'

// Vitest hoists these calls above the imports and replaces the modules' functions with empty
// mocks, so beforeEach has to give them results before a quiz opens.
vi.mock('@/kernel_module/api/api')
vi.mock('@/kernel_module/exam/documents')
vi.mock('@/phone/screen')

/**
 * A function, so that each paper gets its own objects and answers can't leak into the next test.
 * The third question has no points and the fourth has an empty answer list, which the scoring test
 * relies on.
 */
const questions = () => [
  { id: '1', type: '1', answerOption: 'B', score: 1, userAnswer: '', list: [] },
  { id: '2', type: '2', answerOption: 'A,C', score: 2, userAnswer: '', list: [] },
  { id: '3', type: '3', answerOption: 'T', score: 0, userAnswer: '', list: [] },
  { id: '4', type: '8', answerOption: [], score: 1, userAnswer: '', list: [] },
]
/**
 * Two minutes, so a quiz starts at 120 seconds less the seconds that have passed since its push.
 */
const paper = (id: string) => ({ id, type: '2', knowId: 'K', quesNum: 4, testTime: 2, list: questions() })
/**
 * The mocked loader cuts the id back out of this address: "/E1.o" without its first character and
 * its last two is "E1".
 */
const push = (examId: string, examPushPassTime = 0): StompTabMessage => ({
  examId,
  examUrl: `/${examId}.o`,
  examPushPassTime,
})

const lesson = { activityId: 'A', classesId: 'C', planclassesId: 'P', scheduleId: 'S' }
/**
 * Runs the pending promise callbacks without moving the fake clock, so the countdown keeps its
 * value.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)
/**
 * Shared by all tests and not reset in beforeEach: a test that sets it to false has to set it
 * back.
 */
const isInSight = ref(true)
let scope: EffectScope

/**
 * The scope stands in for a component. It collects the watchers and the interval of useQuiz, so
 * that afterEach can stop them.
 */
function open(first?: StompTabMessage) {
  const record = ref(first)
  const quiz = scope.run(() => useQuiz(ref(lesson), record, isInSight))!
  return { quiz, record }
}

beforeEach(() => {
  // Has to come before useQuiz runs, because the countdown depends on both Date.now and an
  // interval.
  vi.useFakeTimers()
  setActivePinia(createPinia())
  provideSession({ userInfo: { id: 'U' } } as Session)
  // The late papers live at module level and would otherwise carry over from one test to the next.
  latePapers.clear()
  localStorage.clear()
  scope = effectScope()
  vi.mocked(getExamContentByOs).mockImplementation(async (url) => paper(url.slice(1, -2)))
  vi.mocked(getAction).mockResolvedValue(null)
  vi.mocked(postAction).mockResolvedValue(null)
  // Resetting also drops the recorded calls, which several tests count.
  vi.mocked(postJson).mockReset().mockResolvedValue({ point: 10, totalPoint: 90 })
  vi.mocked(showModal).mockResolvedValue({ confirm: true, cancel: false })
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

it('gives the whole time if the push has no seconds that have passed', async () => {
  const { quiz } = open({ examId: 'E1', examUrl: '/E1.o' })
  await settle()
  expect([quiz.sheet.value, quiz.countDown.value]).toEqual(['answering', 120])
})

it('opens a quiz without a time limit, and never ends it', async () => {
  // A limit of 0 makes the end infinite, so the 600 seconds that have passed don't matter. The
  // time used still counts from the opening: one hour is 3600 seconds.
  vi.mocked(getExamContentByOs).mockResolvedValue({ ...paper('E1'), testTime: 0 })
  const { quiz } = open(push('E1', 600))
  await vi.advanceTimersByTimeAsync(3_600_000)
  expect([quiz.sheet.value, quiz.countDown.value]).toEqual(['answering', Infinity])
  await quiz.submit()
  expect(vi.mocked(postJson).mock.lastCall![1]).toMatchObject({ useTime: 3600 })
})

it('lets the learner leave a quiz without a time limit, also when it is pushed again', async () => {
  vi.mocked(getExamContentByOs).mockResolvedValue({ ...paper('E1'), testTime: 0 })
  const { quiz, record } = open(push('E1'))
  await settle()
  // Leaving marks the quiz as done without sending it, so the second push returns before it opens
  // the sheet.
  await quiz.leave()
  record.value = push('E1', 15)
  await settle()
  expect(quiz.sheet.value).toBe('hidden')
  expect(postJson).not.toHaveBeenCalled()
})

it('hands in the answers given so far when the time runs out', async () => {
  const { quiz } = open(push('E1', 100))
  await settle()
  expect([quiz.sheet.value, quiz.countDown.value]).toEqual(['answering', 20])
  Object.assign(quiz.questions.value[0]!, { userAnswer: 'B' })
  // Case and order don't matter: "c,a" matches "A,C" and earns 2 points, which makes 3 with the
  // first question.
  Object.assign(quiz.questions.value[1]!, { userAnswer: 'c,a' })
  Object.assign(quiz.questions.value[2]!, { userAnswer: 'T' })
  await vi.advanceTimersByTimeAsync(20_000)

  expect(quiz.sheet.value).toBe('finished')
  expect(quiz.reward.value).toEqual({ point: 10, totalPoint: 90 })
  // The answers travel as a JSON string in the field list, so they are parsed before they are
  // compared.
  const [, sent] = vi.mocked(postJson).mock.calls[0] as unknown as [string, Record<string, string>]
  expect(sent).toMatchObject({
    examId: 'E1',
    scheduleId: 'S',
    useTime: 20,
    queNum: 4,
    completeNum: 4,
    score: 3,
  })
  // Questions without points, and an entry without an answer, count as wrong.
  expect(JSON.parse(sent.list!).map(({ isRight }: { isRight: string }) => isRight)).toEqual([
    'Y',
    'Y',
    'N',
    'N',
  ])
  // The clock is paused and the sheet is no longer "answering", so another minute sends nothing.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(postJson).toHaveBeenCalledOnce()
})

it('hands in only quizzes that the learner has seen, even if another page is open by then', async () => {
  // The sheet opens below another page and is never seen. After its 20 seconds it is hidden
  // without a request.
  isInSight.value = false
  const { quiz, record } = open(push('E1', 100))
  await vi.advanceTimersByTimeAsync(21_000)
  isInSight.value = true
  expect([quiz.sheet.value, vi.mocked(postJson).mock.calls]).toEqual(['hidden', []])

  record.value = push('E2', 100)
  await settle()
  // This quiz was in sight when it opened, and that is remembered, so covering it afterwards
  // doesn't stop it from being handed in.
  isInSight.value = false
  await vi.advanceTimersByTimeAsync(21_000)
  isInSight.value = true
  expect(vi.mocked(postJson).mock.calls).toHaveLength(1)
})

it('can be handed in again after a failure, but not after a success', async () => {
  const { quiz } = open(push('E1'))
  await settle()
  vi.mocked(postJson).mockRejectedValueOnce(new Failure('unanswered'))
  // Not awaited at once, because waits inside it can end only when the fake clock moves.
  const lost = quiz.submit()
  await vi.advanceTimersByTimeAsync(5000)
  await lost
  expect(quiz.sheet.value).toBe('answering')

  // The confirmation dialog is still open when the time runs out.
  let answer!: (given: { confirm: boolean; cancel: boolean }) => void
  // Keeps the dialog unanswered until the test resolves it, after the countdown has already handed
  // in the paper. The late confirmation then finds the sheet finished and sends nothing: one
  // failed call and one successful call make two.
  vi.mocked(showModal).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const asked = quiz.submit()
  await vi.advanceTimersByTimeAsync(120_000)
  answer({ confirm: true, cancel: false })
  await asked
  expect(postJson).toHaveBeenCalledTimes(2)
})

it("locks the answers if they can't be handed in when the time runs out, and sends them later", async () => {
  const { quiz, record } = open(push('E1'))
  await settle()
  vi.mocked(postJson).mockRejectedValue(new Failure('unanswered'))
  // 120 seconds until the end, and 5 more for the failing attempt.
  await vi.advanceTimersByTimeAsync(125_000)
  const sent = vi.mocked(postJson).mock.lastCall![1]
  // Neither submitting nor another push gets past the waiting late paper, so the sheet stays open
  // and locked.
  await quiz.submit()
  record.value = push('E1', 125)
  await settle()
  expect([quiz.sheet.value, quiz.latePaper.value?.notice]).toEqual([
    'answering',
    '时间到，网络恢复后自动交卷',
  ])

  vi.mocked(postJson).mockResolvedValue({ point: 10, totalPoint: 90 })
  await vi.advanceTimersByTimeAsync(20_000)
  expect([quiz.sheet.value, quiz.reward.value?.point]).toEqual(['finished', 10])
  // The later attempt sends the same body. The time used doesn't grow while the paper waits.
  expect(vi.mocked(postJson).mock.lastCall![1]).toEqual(sent)
})

it('keeps the answers when the same quiz is pushed again, and starts over for another one', async () => {
  const { quiz, record } = open(push('E1'))
  await settle()
  quiz.questions.value[0]!.userAnswer = 'B'
  quiz.at.value = 2
  await vi.advanceTimersByTimeAsync(30_000)
  // The exam is already loaded, so the push replaces neither the questions nor the end: 120 - 30
  // leaves 90 seconds.
  record.value = push('E1', 30)
  await settle()
  expect([quiz.questions.value[0]!.userAnswer, quiz.at.value, quiz.countDown.value]).toEqual(['B', 2, 90])
  await quiz.submit()
  expect(vi.mocked(postJson).mock.lastCall![1]).toMatchObject({ useTime: 30 })
  record.value = push('E2')
  await settle()
  expect([quiz.questions.value[0]!.userAnswer, quiz.countDown.value]).toEqual(['', 120])
})

it('hands in the answers once when the next quiz begins, even if the response is lost', async () => {
  const { quiz, record } = open(push('E1'))
  await settle()
  quiz.questions.value[0]!.userAnswer = 'B'
  // The backend stores the paper but its response gets lost. From then on the ranking lists the
  // learner's own row with one right answer, which proves that the paper arrived and makes a
  // second request unnecessary.
  vi.mocked(postJson).mockImplementationOnce(async () => {
    vi.mocked(postAction).mockResolvedValue({ list: [{ me: 'Y', useTime: 0, rightNum: 1 }] })
    throw new Failure('unanswered')
  })
  record.value = push('E2')
  await vi.advanceTimersByTimeAsync(60_000)
  expect([quiz.exam.value?.id, quiz.sheet.value]).toEqual(['E2', 'answering'])
  expect(latePapers.size).toBe(0)
  const sent = vi.mocked(postJson).mock.calls.map(([, body]) => body as unknown as Record<string, string>)
  expect(sent).toMatchObject([{ examId: 'E1', rightNum: 1 }])

  // The teacher returns to the first quiz.
  record.value = push('E1', 60)
  await settle()
  expect(quiz.sheet.value).toBe('hidden')
})

it("shows the newer quiz even if the older one's questions load later", async () => {
  let late!: (paper: unknown) => void
  // Holds back only the first load. The second quiz gets its questions from the default mock, and
  // the first one's response is then outdated.
  vi.mocked(getExamContentByOs).mockReturnValueOnce(new Promise((resolve) => (late = resolve as never)))
  const { quiz, record } = open(push('E1'))
  record.value = push('E2')
  await settle()
  late(paper('E1'))
  await settle()
  expect(quiz.exam.value?.id).toBe('E2')
})

// In the second case, 120 of 120 seconds have passed, so the countdown is 0 at once. Both quizzes
// are still loaded, but neither opens.
it.each([
  ['was answered already', () => mergeExam('E1', { isDone: true }), push('E1')],
  ['is over', () => {}, push('E1', 120)],
])("a quiz that %s doesn't open", async (_, prepare, record) => {
  // Has to run before the quiz opens, because useQuiz takes the first record immediately.
  prepare()
  const { quiz } = open(record)
  await settle()
  expect([quiz.sheet.value, quiz.exam.value?.id]).toEqual(['hidden', 'E1'])
})
