// @vitest-environment happy-dom
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import AreaWheels from '../area-picker/area-wheels.vue'
import DateSheet from './date-sheet.vue'

/**
 * Shows the wheels directly, with a button that emits `done` as the confirm button would.
 */
const SheetPanel = { template: '<div><slot /><button class="done" @click="$emit(`done`)" /></div>' }

// Control the clock: a wheel's speed must depend on the thumb, not on how busy the machine is.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

/** Flicks a wheel and taps "确定" while it is still turning. */
async function flickAndConfirm(sheet: VueWrapper, wheel: number) {
  // The thumb moves 100 px up in 20 ms of the mocked clock, so the speed is the same on each run.
  // The tap follows at once, before the wheel could come to rest.
  const column = sheet.findAll('.van-picker-column')[wheel]
  await column.trigger('touchstart', { touches: [{ clientX: 0, clientY: 200 }] })
  await column.trigger('touchmove', { touches: [{ clientX: 0, clientY: 100 }] })
  vi.advanceTimersByTime(20)
  await column.trigger('touchend', { touches: [] })
  await sheet.get('.done').trigger('click')
  await flushPromises()
}

// Wheel 2 holds the days. The flick from the 10th goes past the end of the month and stops at the
// last day, the 29th, as 2000 is a leap year.
test('the chosen day is the one where a turning wheel will stop', async () => {
  const sheet = mount(DateSheet, {
    props: { title: '生日', modelValue: '2000-02-10', from: '1990-01-01', to: '2030-12-31', show: false },
    global: { stubs: { SheetPanel } },
  })
  await sheet.setProps({ show: true })
  await flickAndConfirm(sheet, 2)
  expect(sheet.emitted('update:modelValue')).toEqual([['2000-02-29']])
})

// The flick moves the first wheel from 甲省 to 乙省, whose cities the user hasn't seen yet. The first
// tap therefore confirms nothing; the second confirms 乙省 with its first city.
test('the chosen area is the one where a turning wheel will stop, once its places have been shown', async () => {
  const places: Record<string, string[]> = {
    '': ['甲省', '乙省'],
    甲省: ['甲一市'],
    乙省: ['乙一市', '乙二市'],
  }
  const sheet = mount(AreaWheels, {
    props: {
      depth: 2,
      // A call without a parent gets the provinces, any other the cities of that province.
      load: async (parent) => places[parent?.areaName ?? ''].map((areaName) => ({ id: areaName, areaName })),
      modelValue: true,
    },
    global: { stubs: { SheetPanel } },
  })
  await flushPromises()
  await flickAndConfirm(sheet, 0)
  expect(sheet.emitted('confirm')).toBeUndefined()
  await sheet.get('.done').trigger('click')
  expect(sheet.emitted('confirm')).toMatchObject([[[{ areaName: '乙省' }, { areaName: '乙一市' }]]])
})
