/*
 * Runs useForm without a component, with a mocked `send`, and follows a form from its rules
 * through refusals to lost responses. Most cases use `account`, a sign-up form whose rules and
 * refusals cover several fields; the last two build forms that load a record first. Complaints
 * clear in a watcher and records load asynchronously, so the tests flush promises before they look
 * at either.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { toRaw } from 'vue'
import { Failure } from '@/kernel_module/tools/failure'
import { repeatable } from '@/kernel_module/tools/calls/sendOnce'
import { useForm } from './useForm'

// Stands in for the page's loading: the record is requested as soon as useForm runs. The promise
// is dropped, so a test must flush before the fields are filled.
vi.mock('@/kernel_module/tools/pages/page', () => ({
  useLoads: (record: { refresh: () => Promise<void> }) => void record.refresh(),
}))

/**
 * The rules are not in the order of the fields, which shows that the order of the rules decides.
 * In `refusals` the first matching entry wins, so the catch-all `again` has to come last.
 */
const account = (send: (values: object) => unknown = vi.fn()) =>
  useForm({
    values: { telphone: '', pass: '', again: '', isAgreed: false },
    rules: [
      ['pass', '请输入密码'],
      ['again', '两次密码不一致', ({ pass, again }) => pass === again],
      ['telphone', '手机号码有误', ({ telphone }) => /^1\d{10}$/.test(telphone)],
      ['isAgreed', '请先同意协议'],
    ],
    send,
    proof: repeatable,
    refusals: { telphone: '手机', again: '' },
  })

const right = { telphone: '13800000001', pass: 'a', again: 'a', isAgreed: true }

const complaintOf = ({ complaint }: ReturnType<typeof account>) => complaint.value?.message

// The untouched form breaks three rules, as two empty passwords are equal, yet only the first one
// shows. A password of two spaces counts as empty because the value is trimmed.
test.each([
  [{}, '请输入密码'],
  [{ pass: '  ' }, '请输入密码'],
  [{ pass: 'a' }, '两次密码不一致'],
  [{ pass: 'a', again: 'a' }, '手机号码有误'],
  [{ ...right, isAgreed: false }, '请先同意协议'],
])('with %j only the error "%s" appears, and nothing is sent', async (typed, complaint) => {
  const send = vi.fn()
  const form = account(send)
  Object.assign(form.values, typed)
  await form.submit()
  expect(complaintOf(form)).toBe(complaint)
  expect(send).not.toHaveBeenCalled()
})

// Emptying the phone number breaks another rule but doesn't replace the message. Setting `pass` to
// "b" makes it equal to `again`, so the message goes although `again` itself wasn't touched.
test('an error stays until it is corrected, in whichever field', async () => {
  const form = account()
  Object.assign(form.values, right, { again: 'b' })
  await form.submit()
  form.values.telphone = ''
  await flushPromises()
  expect(form.field('again').error).toBe('两次密码不一致')
  form.values.pass = 'b'
  await flushPromises()
  expect(form.field('again').error).toBeUndefined()
})

test.each([
  [new Failure('refused', '该手机号已注册'), 'telphone'],
  [new Failure('refused', '请稍后再试'), 'again'],
  // Not caused by what the user typed.
  [new Failure('refused', '服务器错误:413', 413), undefined],
  [new Failure('unanswered', '服务器错误'), undefined],
])(
  '"%s" appears at %s until the user changes something, and the form can be sent again',
  async (failure, field) => {
    const send = vi.fn(() => Promise.reject(failure))
    const form = account(send)
    Object.assign(form.values, right)
    // The second call comes while the first is still under way, so it must return without sending.
    await Promise.all([form.submit(), form.submit()])
    expect(send).toHaveBeenCalledOnce()
    expect(form.values).toEqual(right)
    expect(form.complaint.value?.field).toBe(field)

    // The phone number changes even where the message is at `again`: an error from a response goes
    // with any change.
    form.values.telphone = '13800000002'
    await flushPromises()
    expect(form.complaint.value).toBeUndefined()
    await form.submit()
    expect(send).toHaveBeenCalledTimes(2)
  },
)

// `city` is undefined in the record, so the initial value stays. `createTime` is no field of the
// form, so it is never copied.
test('a record fills the fields that it contains, and its other data is not sent', async () => {
  const send = vi.fn()
  const record = { name: '林知夏', city: undefined, createTime: '2026-01-01' }
  const form = useForm({ values: { name: '', city: '云桐市' }, load: async () => record, send })
  expect(form.loaded?.data.value).toBeUndefined()
  await flushPromises()
  await form.submit()
  expect(send).toHaveBeenCalledWith({ name: '林知夏', city: '云桐市' })
})

// Without a `proof`, the form loads the record again and compares it with what was sent. `place`
// is an object and each load returns a new copy, so it has to be compared by content. Either way
// `send` runs once; `done` runs only if the change is in the record.
test.each([
  ['has arrived', true],
  ['has not arrived', false],
])('if the response is lost, the record shows that a change %s', async (_, arrives) => {
  let stored = { name: '林知夏', place: { city: '云桐市' } }
  const done = vi.fn()
  const send = vi.fn(async (values: typeof stored) => {
    // structuredClone can't copy a Vue proxy, so the plain object is taken out first.
    if (arrives) stored = structuredClone(toRaw(values))
    throw new Failure('unanswered', '服务器错误')
  })
  const values = { name: '', place: { city: '' } }
  const form = useForm({ values, load: async () => structuredClone(stored), send, done })
  await flushPromises()
  form.values.place = { city: '青屿市' }
  vi.useFakeTimers()
  const submitted = form.submit()
  await vi.advanceTimersByTimeAsync(5000)
  await submitted
  vi.useRealTimers()
  expect([send.mock.calls.length, done.mock.calls.length]).toEqual([1, Number(arrives)])
})
