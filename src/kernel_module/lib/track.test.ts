/*
 * Calls the reporting functions and looks at what leaves the app on two ways: the gateway's copies
 * through `$ajax.postJson`, and the collector's batches through `fetch`. Both are mocked to fail
 * by default, so an event has to get by without an answer. `copies` can be read at once, while
 * `collected` first runs the timers, because the collector's events wait for a common request. The
 * queues belong to the modules and outlive a test, so each test has to leave them empty for the
 * next.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setStorage } from '@/phone/storage'
import { config } from '../common/config'
import { endSession } from '../store/sessionEnd'
import { $ajax } from '../tools/calls/ajax'
import { Failure } from '../tools/failure'
import { provideSession, type Session } from '../tools/calls/session'
import { $sa, courseStudentWatch, saCallUp, saCommonFunc, saContainBase } from './track'

const copy = vi.spyOn($ajax, 'postJson')
const collector = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new Error('unreachable'))

const user = { id: '7', sid: '3', oid: '1', nickName: '小林', stuName: '林一', telphone: '138', teacher: {} }

vi.useFakeTimers()
// Sends events that still wait for the collector's timer, or the next test would find them in its
// own batch.
afterEach(() => void vi.runAllTimers())
beforeEach(() => {
  // A reset, not just a clear: it also removes the slow implementation that one of the tests sets.
  copy.mockReset().mockRejectedValue(new Failure('unanswered'))
  collector.mockClear()
  config.saServerUrl = 'https://collector.test/sa'
  setStorage('agreement', '1')
  provideSession({ userInfo: user } as unknown as Session)
})

const copies = () => copy.mock.calls.map(([{ data }]) => data)
const collected = () => {
  vi.runAllTimers()
  return collector.mock.calls.flatMap(([, init]) => JSON.parse(String(init?.body)) as { event: string }[])
}

test("an event contains the user's data, unless the page has set them", async () => {
  const visit = { userName: '访客', roleType: 'student', id: '5' }
  // The given `id` and `userName` stay, but `roleType` is replaced: `teacher` is an empty object,
  // which is truthy, so the user counts as a counselor.
  saContainBase('pro_watch', visit)
  const whole = {
    id: '5',
    userName: '访客',
    roleType: 'counselor',
    sid: '3',
    oid: '1',
    coid: '',
    userId: '7',
    phone: '138',
    terminal: 'c_app',
  }
  expect(copies()).toEqual([{ ...whole, event: 'pro_watch' }])
  expect(collected()).toMatchObject([{ event: 'pro_watch', properties: whole }])

  // The page reports its reading time with the same object.
  saCommonFunc('pro_duration', visit)
  // Lets the first copy's rejection be handled. Until then `isSending` is true, and the second
  // copy stays in the queue.
  await vi.advanceTimersByTimeAsync(0)
  // The first copy keeps its event name although the second report has overwritten `event` in
  // `visit`, because the queue holds a copy of the properties.
  expect(copies()).toEqual([
    { ...whole, event: 'pro_watch' },
    { ...whole, event: 'pro_duration' },
  ])
})

test("after a logout, events no longer have the user's id", () => {
  $sa.login('7')
  saCallUp({ teacherId: '1' })
  endSession()
  saCallUp({ teacherId: '1' })
  // Both events leave in the same request after the logout, but the id is read when an event is
  // tracked, so the first still has it.
  expect(collected()).toEqual([
    expect.objectContaining({ userId: '7' }),
    expect.not.objectContaining({ userId: '7' }),
  ])
})

test('contacts go to the collector only, staff events also to the gateway, in one request without toasts', () => {
  saCallUp({ teacherId: '1', teacherName: '周老师' })
  courseStudentWatch('stus_course_detail_watch', 'g', '一班', { id: '2', name: '林一' })
  expect(copies()).toEqual([
    {
      groupid: 'g',
      groupname: '一班',
      studentid: '2',
      studentname: '林一',
      event: 'stus_course_detail_watch',
    },
  ])
  expect(collected().map(({ event }) => event)).toEqual(['callUp', 'stus_course_detail_watch'])
  expect(collector).toHaveBeenCalledTimes(1)
})

test('the gateway gets one copy at a time, and each of them even if it is slow', async () => {
  copy.mockImplementation(async ({ timeout }) => {
    await new Promise((resolve) => setTimeout(resolve, timeout))
    throw new Failure('unanswered')
  })
  for (const event of ['pro_watch', 'read_watch', 'job_share'] as const) saContainBase(event)
  expect(copies()).toHaveLength(1)
  // Each copy takes its full timeout of 5 s: they start at 0, 5 and 10 s, and the last one ends at
  // 15 s, so the queue is idle again for the next test.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(copies()).toMatchObject([{ event: 'pro_watch' }, { event: 'read_watch' }, { event: 'job_share' }])
})

test('without a collector, the gateway still gets its copy', () => {
  config.saServerUrl = ''
  saContainBase('read_watch')
  expect([copies(), collected()]).toEqual([
    [expect.objectContaining({ event: 'read_watch', userId: '7' })],
    [],
  ])
})

test('nothing is reported before the user has agreed', () => {
  setStorage('agreement', '0')
  saContainBase('read_watch')
  saCallUp({ teacherId: '1' })
  // Consent counts at the time of the event: agreeing later must not bring back what was dropped.
  setStorage('agreement', '1')
  expect([copies(), collected()]).toEqual([[], []])
})
