// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import MessageList from './message-list.vue'

vi.mock('../rich-text/cleaner', () => ({ loadSanitizer: () => Promise.resolve() }))

it.each([
  { name: 'has room for more', clientHeight: 500, isAsking: true },
  { name: 'is hidden', clientHeight: 0, isAsking: false },
])('a list that $name loads older messages: $isAsking', async ({ clientHeight, isAsking }) => {
  const list = mount(MessageList, { props: { messages: [{ id: '1' }], jumpsTo: () => false } })
  await flushPromises()
  const scroller = list.element.firstElementChild!
  // happy-dom computes no layout, so the height must be set by hand. An own property on the
  // element hides the inherited getter.
  Object.defineProperty(scroller, 'clientHeight', { value: clientHeight })
  list.vm.askForOlder()
  // `emitted` gives undefined for an event that never fired, hence the conversion to a boolean.
  expect(!!list.emitted('older')).toBe(isAsking)
})
