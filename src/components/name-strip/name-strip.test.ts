// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import NameStrip from './name-strip.vue'

it('keeps its scroll position when the page around it renders again', async () => {
  const strip = mount(NameStrip, { props: { names: ['护理', '内科'], label: '科目' } })
  strip.element.scrollLeft = 50
  // A new array with the same names must not count as a change, so the strip stays at 50. Below, a
  // third name does, and it returns to the start.
  await strip.setProps({ names: ['护理', '内科'] })
  await flushPromises()
  expect(strip.element.scrollLeft).toBe(50)

  await strip.setProps({ names: ['护理', '内科', '外科'] })
  await flushPromises()
  expect(strip.element.scrollLeft).toBe(0)
})
