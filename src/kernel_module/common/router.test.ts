/*
 * Checks how the router rewrites a route before it opens, and that its navigation methods reach
 * the registered guard. The first tests call `resolveRoute` directly, so no page opens; the last
 * one replaces the guard with a mock and reads the recorded kinds.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { config } from './config'
import { $mRouter, resolveRoute } from './router'
import { $mRoutesConfig as routes } from './routes'

const { PAGE_HOME } = routes

// `config` is one object that all tests share: if review mode stayed on, later tests would get the
// learning tab instead of the courses.
afterEach(() => {
  config.checkStatus = false
})

describe('old routes of the tabs', () => {
  it.each([
    [{ route: routes.COURSE_INDEX }, { route: PAGE_HOME, query: { index: 'course' } }],
    [
      { route: routes.PERSON, query: { index: 5, id: 7 } },
      { route: PAGE_HOME, query: { index: 'user', id: 7 } },
    ],
    [{ route: PAGE_HOME }, { route: PAGE_HOME }],
    [
      { route: routes.ERROR, query: { a: 1 } },
      { route: routes.ERROR, query: { a: 1 } },
    ],
  ])('%j opens %j', (given, expected) => {
    expect(resolveRoute(given)).toEqual(expected)
  })

  it('show the learning tab instead of the courses during a review', () => {
    config.checkStatus = true
    expect(resolveRoute({ route: routes.COURSE_INDEX }).query).toEqual({ index: 'learn' })
    expect(resolveRoute({ route: PAGE_HOME, query: { index: 'course' } }).query).toEqual({ index: 'learn' })
    // Without an `index`, nothing is replaced, and no query is added.
    expect(resolveRoute({ route: PAGE_HOME })).toEqual({ route: PAGE_HOME })
  })
})

it('reads the query in a route; separate parameters override it', () => {
  // `%25` stays encoded, and the separate number 2 replaces the text '1'.
  expect(resolveRoute({ route: `${routes.ERROR}?a=%25&b=1`, query: { b: 2 } })).toEqual({
    route: routes.ERROR,
    query: { a: '%25', b: 2 },
  })
  expect(resolveRoute({ route: `${routes.PERSON}?id=7` })).toEqual({
    route: PAGE_HOME,
    query: { index: 'user', id: '7' },
  })
})

it('every navigation calls the guard with its kind', () => {
  const guard = vi.fn()
  // Stays registered afterwards, so a later test would need its own guard.
  $mRouter.beforeEach(guard)
  const to = { route: routes.ERROR }
  $mRouter.push(to)
  $mRouter.redirectTo(to)
  $mRouter.reLaunch(to)
  $mRouter.switchTab(to)
  expect(guard.mock.calls.map(([kind]) => kind)).toEqual([
    'navigateTo',
    'redirectTo',
    'reLaunch',
    'switchTab',
  ])
})
