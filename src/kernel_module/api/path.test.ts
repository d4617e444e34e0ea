/*
 * Checks that withId fills braces first, appends remaining ids, keeps the place of missing ones
 * and encodes each segment.
 */
import { expect, test } from 'vitest'
import { withId, type Path } from './path'

test.each<[string, (string | undefined)[], string]>([
  ['/exam/', ['P', 'C'], '/exam/P/C'],
  ['/exam/{id}/rank', ['P', 'C'], '/exam/P/rank/C'],
  ['/exam', [undefined, 'C'], '/exam//C'],
  ['/exam', ['..', 'a/b'], '/exam/_/a%2Fb'],
])('%s with %j', (path, ids, filled) => {
  expect(withId(path as Path, ...ids)).toBe(filled)
})
