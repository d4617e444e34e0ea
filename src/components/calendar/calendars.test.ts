// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Failure } from '@/kernel_module/tools/failure'
import FoldingCalendar from './folding-calendar.vue'
import LmdCalendar from './lmd-calendar.vue'
import UniCalendar from './uni-calendar.vue'

// Vitest hoists this call above the imports, so the calendars get the mocked module as well.
vi.mock('@/phone/pages')

type Wrapper = ReturnType<typeof mount>

/**
 * Cells of neighbouring months are left out, since their numbers repeat. The text may go on after
 * the number, as in "6" followed by "2节", hence `startsWith`; in a month's ascending order, 1 is
 * still found before 10.
 */
const day = (calendar: Wrapper, number: number) =>
  calendar.findAll('.calendar-day:not(.outside)').find((cell) => cell.text().startsWith(String(number)))!
/**
 * Finds a button by its text or its label. If there is none, the call throws and the test fails.
 */
const tap = (calendar: Wrapper, name: string) =>
  calendar
    .findAll('button')
    .find((button) => [button.text(), button.attributes('aria-label')].includes(name))!
    .trigger('click')
const chosen = (calendar: Wrapper) => calendar.findAll('[aria-pressed=true]').map((cell) => cell.text())

// Today is Wednesday, 8 May 2024. Only `Date` is faked: timers stay real, so that waiting for
// promises still works.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2024-05-08T07:00:00'), toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

it('a month keeps the chosen day while the learner looks at other months', async () => {
  const calendar = mount(UniCalendar, { props: { date: '2024-01-31' } })
  await tap(calendar, '下个月')
  expect(calendar.get('h2').text()).toBe('2024年2月')
  // 31 January is not in the month on show, so nothing is pressed; going back proves that the
  // choice was kept.
  expect(chosen(calendar)).toEqual([])
  await tap(calendar, '上个月')
  expect(chosen(calendar)).toEqual(['31'])
  expect(calendar.emitted('monthSwitch')).toEqual([[{ year: 2024, month: 2 }], [{ year: 2024, month: 1 }]])
  expect(calendar.emitted('change')).toBeUndefined()
})

it('a month reports picks within its bounds only', async () => {
  const calendar = mount(UniCalendar, {
    props: {
      startDate: '2024-05-05',
      endDate: '2024-05-08',
      selected: [{ date: '2024-05-06', info: '2节' }],
    },
  })
  await day(calendar, 6).trigger('click')
  await day(calendar, 9).trigger('click')
  // The exposed method must respect the bounds just as a tap does. The 4th lies before the start
  // and the 9th after the end, so only the 6th is reported.
  calendar.vm.choiceDate({ fullDate: '2024-05-04' })
  expect(calendar.emitted('change')).toHaveLength(1)
  expect(calendar.emitted('change')![0][0]).toMatchObject({
    fulldate: '2024-05-06',
    date: 6,
    extraInfo: '2节',
  })
})

// The month and the chosen day move to today in both cases; `isPunch` only decides whether that is
// reported as a change.
it.each([
  ['0', 1],
  ['1', 0],
])('"回到今天" with isPunch %s reports %i changes', async (isPunch, reports) => {
  const calendar = mount(UniCalendar, { props: { date: '2024-02-01', isReturnToday: true, isPunch } })
  await tap(calendar, '回到今天')
  expect([calendar.get('h2').text(), chosen(calendar)]).toEqual(['2024年5月', ['8']])
  expect(calendar.emitted('change') ?? []).toHaveLength(reports)
})

it("a week strip stops at the end of its last day's month, also at the turn of the year", async () => {
  // The 17th is a Tuesday. The strip moves from the week of the 16th to that of the 23rd, then to
  // the one that starts on the 30th and runs into January. There the button for the next week is
  // gone.
  const strip = mount(LmdCalendar, { props: { currentCheckedDay: '2024-12-17', endDate: '2024-12-30' } })
  await tap(strip, '下一周')
  expect(strip.text()).toContain('下一周')
  await tap(strip, '下一周')
  expect([strip.get('h2').text(), strip.text().includes('下一周')]).toEqual(['2024年12月', false])
  expect(day(strip, 30).attributes('disabled')).toBeUndefined()
  // The 31st is in the same week as the last day allowed, but after it.
  expect(day(strip, 31).attributes('disabled')).toBeDefined()
  await tap(strip, '上一周')
  expect(strip.text()).toContain('下一周')
})

it("a week strip reaches the month's last days from any day of the week before", async () => {
  // From Friday the 20th, two steps of seven days would land on 3 January, past the end. The week
  // with the 31st must be reachable all the same.
  const strip = mount(LmdCalendar, { props: { currentCheckedDay: '2024-12-20', endDate: '2024-12-31' } })
  await tap(strip, '下一周')
  await tap(strip, '下一周')
  expect(strip.get('[aria-label=12月31日]').attributes('disabled')).toBeUndefined()
})

it('a week strip reports a newly chosen day once and follows its props', async () => {
  const strip = mount(LmdCalendar, {
    props: { dotList: [{ date: '2024-05-07' }], activetyDays: ['2024-05-08', '2024-05-10'] },
  })
  // The 10th is in the same week but gets no mark.
  expect(strip.findAll('.activity').map((cell) => cell.text())).toEqual(['8'])
  await day(strip, 7).trigger('click')
  // The second tap hits the day already chosen, so it must not be reported again.
  await day(strip, 7).trigger('click')
  expect(strip.emitted('selected-change')).toHaveLength(1)
  expect(strip.emitted('selected-change')![0][0]).toMatchObject({
    fullDate: '2024-05-07',
    info: { date: '2024-05-07' },
  })

  await tap(strip, '下一周')
  // These expectations hold only if the week of the chosen 7 May is on show after the props
  // change, although the strip was turned to the next week before.
  await strip.setProps({ activetyDays: ['2024-05-06'] })
  expect(strip.findAll('.activity').map((cell) => cell.text())).toEqual(['6'])
  expect(chosen(strip)).toEqual(['7'])

  // A day set from outside moves the strip to its week, here 29 April to 5 May, without being
  // reported: the count of events stays at one.
  await strip.setProps({ currentCheckedDay: '2024-05-01' })
  expect(strip.findAll('.calendar-day').map((cell) => cell.text())).toEqual([
    '29',
    '30',
    '1',
    '2',
    '3',
    '4',
    '5',
  ])
  expect(chosen(strip)).toEqual(['1'])
  expect(strip.emitted('selected-change')).toHaveLength(1)
})

it('closing a pop-up month without "确定" restores the previous choice', async () => {
  // Replaces the real panel with one whose button asks to be closed, which is a way out that
  // doesn't pass through "确定".
  const SheetPanel = {
    template: `<div><slot /><button @click="$emit('update:show', false)">关闭</button></div>`,
  }
  const calendar = mount(UniCalendar, {
    props: { insert: false, range: true },
    global: { stubs: { SheetPanel } },
  })
  calendar.vm.open()
  await day(calendar, 10).trigger('click')
  // The second tap ends the range, and the day between the two ends is chosen along with them.
  await day(calendar, 12).trigger('click')
  expect(chosen(calendar)).toEqual(['10', '11', '12'])
  await tap(calendar, '关闭')
  // Back to today, the choice from before the pop-up was opened.
  expect(chosen(calendar)).toEqual(['8'])
  expect(calendar.emitted('confirm')).toBeUndefined()
})

it('a folded calendar shows the marks of both months that its week touches', async () => {
  const calendar = mount(FoldingCalendar, {
    props: { modelValue: '2024-05-08', daysOf: async () => [1, 31] },
  })
  await flushPromises()
  await tap(calendar, '展开')
  await day(calendar, 31).trigger('click')
  // No parent is there to pass the picked day back through `v-model`, so the test does it.
  await calendar.setProps({ modelValue: '2024-05-31' })
  await tap(calendar, '收起')
  await flushPromises()
  const marked = calendar.findAll('.calendar-day').filter((cell) => cell.find('.calendar-day-dot').exists())
  // The folded week runs from 27 May to 2 June, so these are 31 May and 1 June: a mark from each
  // of two months.
  expect(marked.map((cell) => cell.text())).toEqual(['31', '1'])
})

it('marks that failed to load appear once the phone is back online', async () => {
  // The first request fails and later ones succeed, so a mark can only come from a second request.
  const daysOf = vi.fn().mockRejectedValueOnce(new Failure('unanswered')).mockResolvedValue([7])
  const calendar = mount(FoldingCalendar, { props: { modelValue: '2024-05-08', daysOf } })
  await flushPromises()
  expect(calendar.findAll('.calendar-day-dot')).toHaveLength(0)
  window.dispatchEvent(new Event('online'))
  await flushPromises()
  expect(day(calendar, 7).find('.calendar-day-dot').exists()).toBe(true)
})
