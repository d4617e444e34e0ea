// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h, withDirectives } from 'vue'
import { vLongPress } from './longPress'

// Checks, with fake timers, that a press held for 500 ms runs the action of the latest rendering.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a long press uses what the row shows now', async () => {
  const pressed = vi.fn()
  const Row = ({ state }: { state: string }) =>
    withDirectives(h('p', state), [[vLongPress, () => pressed(state)]])
  const row = mount(Row, { props: { state: 'sent' } })
  // Rendering again calls the directive's `updated` hook, which replaces the stored action but
  // keeps the listeners.
  await row.setProps({ state: 'taken back' })
  await row.trigger('pointerdown')
  vi.advanceTimersByTime(500)
  expect(pressed.mock.calls).toEqual([['taken back']])
})
