/*
 * Checks the order in which open layers take "back", and that a page's own layers wait until it is
 * on top.
 */
import { expect, it } from 'vitest'
import { interceptBack, isBackTaken } from './back'
import type { OpenPage } from './types'

it('asks the newest handler of the top page first, and ignores those of the pages below', () => {
  const [below, front] = [{ id: 1 } as OpenPage, { id: 2 } as OpenPage]
  const closed: string[] = []
  const layer = (name: string, page?: OpenPage) => {
    const release = interceptBack(() => {
      closed.push(name)
      release()
      return true
    }, page)
  }
  layer('dialog')
  layer('form step', front)
  layer('sheet', front)
  layer('sheet below', below)

  // Each handler releases itself and returns true, so this ends when none is left for `front`.
  while (isBackTaken(front));
  expect(closed).toEqual(['sheet', 'form step', 'dialog'])
  expect([isBackTaken(below), isBackTaken(below)]).toEqual([true, false])
})
