// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { getAction, postJson } from '@/kernel_module/api/api'
import { Failure } from '@/kernel_module/tools/failure'
import EvaluationForm from './evaluation-form.vue'

vi.mock('@/kernel_module/api/api')
// Keeps the real module and replaces only the user, so that the tests run with a fixed id.
vi.mock('@/kernel_module/tools/calls/session', async (original) => ({
  ...(await original<object>()),
  currentUser: () => ({ id: 'stu1' }),
}))
// The form is mounted without an open page, so the record of one is supplied here.
vi.mock('@/phone/pages', async (original) => ({
  ...(await original<object>()),
  usePageRecord: () => ({ route: 'pages/lesson', options: {} }),
}))

const lists: Record<string, unknown> = {
  '/b/classes/wxapp/scheduleAppraise/conf/stars': [
    { id: 's1', title: '讲解' },
    { id: 's2', title: '互动' },
  ],
  '/b/classes/wxapp/scheduleAppraise/conf/tags': [
    { id: 't1', content: '清楚', state: '0' },
    { id: 't2', content: '风趣', state: '1' },
  ],
}

/**
 * Returns after the stars and tags have loaded. `tap` finds a button by its exact text, and
 * `submit` also waits for the sending to settle.
 */
async function openForm(hasPresets: boolean, scheduleId = 'L') {
  const form = mount(EvaluationForm, {
    props: {
      lesson: { classesId: 'C', scheduleId, planclassesId: 'P' },
      placeholder: '',
      submitText: '确认',
      hasPresets,
    },
    global: { stubs: { EmptyList: true } },
  })
  await flushPromises()
  const tap = (text: string) =>
    form
      .findAll('button')
      .find((button) => button.text() === text)!
      .trigger('click')
  const submit = async () => {
    await form.trigger('submit')
    await flushPromises()
  }
  return { form, tap, submit }
}

const sent = () => vi.mocked(postJson).mock.calls.map(([, body]) => body)

// Drafts outlive a mounted form, so without clearing the storage one test's text and tags would
// show up in the next.
beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  vi.mocked(getAction).mockImplementation(async (path) => lists[path] as never)
  vi.mocked(postJson).mockResolvedValue(null)
})

// With presets, 清楚 starts out chosen, so tapping it removes t1 and tapping 风趣 then adds t2. Two
// taps on 风趣 cancel out. The last row shows that tags are sent in the order of the list, not of
// the taps.
it.each([
  [true, [], ['t1']],
  [false, [], []],
  [true, ['清楚', '风趣'], ['t2']],
  [false, ['风趣', '清楚', '风趣'], ['t1']],
  [false, ['风趣', '清楚'], ['t1', 't2']],
])('with presets %j, taps on %j send the tags %j', async (hasPresets, taps, tags) => {
  const { form, tap, submit } = await openForm(hasPresets)
  for (const text of taps) await tap(text)
  await submit()
  // Stars that the learner hasn't touched are sent as 5.
  expect(sent()).toEqual([
    {
      classesId: 'C',
      scheduleId: 'L',
      planclassesId: 'P',
      content: '',
      tags: tags.map((appraiseTagId) => ({ appraiseTagId })),
      stars: [
        { appraiseStarsId: 's1', starts: 5 },
        { appraiseStarsId: 's2', starts: 5 },
      ],
    },
  ])
  expect(form.emitted('sent')).toHaveLength(1)
})

it('keeps the input when sending fails, and sends once however often the learner taps', async () => {
  const { form, submit } = await openForm(false)
  await form.get('textarea').setValue('讲得很好')
  vi.mocked(postJson).mockRejectedValueOnce(new Failure('unanswered'))
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] })
  // The second submit arrives while the first is still under way and must not send anything, hence
  // one body in total. The failure emits no "sent".
  await Promise.all([submit(), submit()])
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  expect([sent().length, form.emitted('sent')]).toEqual([1, undefined])
  // After the failure the form can be sent again, and the text is still in it.
  await submit()
  expect(sent()[1]).toMatchObject({ content: '讲得很好' })
})

it("keeps an unsent text for its own lesson, not for the class's next one", async () => {
  const { form } = await openForm(false)
  await form.get('textarea').setValue('讲得太快')
  form.unmount()
  const texts = []
  // The other lesson is opened first: it must start empty, and opening and closing it must not
  // overwrite the text kept for L.
  for (const lesson of ['L2', 'L']) {
    const again = await openForm(false, lesson)
    texts.push(again.form.get('textarea').element.value)
    again.form.unmount()
  }
  expect(texts).toEqual(['', '讲得太快'])
})

it('returns a half-written text without the preset tag that the learner removed', async () => {
  const { form, tap } = await openForm(true)
  // This tap takes the preset away. Reopening with presets must follow the draft and not choose t1
  // again, so the tags stay empty.
  await tap('清楚')
  await form.get('textarea').setValue('听不清')
  form.unmount()
  const again = await openForm(true)
  await again.submit()
  expect(sent()).toMatchObject([{ content: '听不清', tags: [] }])
})

it('works without tags, and keeps the stars between openings', async () => {
  // The tags are answered with null, which must count as no tags and not keep the form from being
  // sent.
  vi.mocked(getAction).mockImplementation(
    async (path) => (path.endsWith('stars') ? lists[path] : null) as never,
  )
  const { form, submit } = await openForm(true)
  // Index 2 is the third star of the first row, so s1 becomes 3 while s2 keeps its 5.
  await form.findAll('.van-rate__item')[2].trigger('click')
  // Loading again must not set the chosen 3 back to 5.
  form.vm.loadMissing()
  await submit()
  expect(sent()).toMatchObject([{ tags: [], stars: [{ starts: 3 }, { starts: 5 }] }])
})
