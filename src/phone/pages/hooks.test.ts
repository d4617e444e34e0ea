/*
 * Checks that `run` reports a hook that throws and still calls the others.
 */
import { expect, it, vi } from 'vitest'
import { createHooks } from './hooks'

it('a hook that throws stops neither the other hooks nor the page stack', () => {
  const complaint = vi.spyOn(console, 'error').mockReturnValue()
  const hooks = createHooks()
  const pause = vi.fn()
  // Added first, because handlers run in the order of adding.
  hooks.add('hide', () => {
    throw new Error('no video')
  })
  hooks.add('hide', pause)
  hooks.run('hide')
  expect(pause).toHaveBeenCalledOnce()
  expect(complaint).toHaveBeenCalledOnce()
})
