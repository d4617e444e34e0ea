import { afterEach, describe, expect, it, vi } from 'vitest'
import { config } from './config'
import { $mRouter, foldTabs } from './router'
import { $mRoutesConfig as routes } from './routes'

const { PAGE_HOME } = routes

afterEach(() => {
  config.checkStatus = false
})

describe('the tabs of old', () => {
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
    expect(foldTabs(given)).toEqual(expected)
  })

  it('show learning in place of the courses during a review', () => {
    config.checkStatus = true
    expect(foldTabs({ route: routes.COURSE_INDEX }).query).toEqual({ index: 'learn' })
    expect(foldTabs({ route: PAGE_HOME, query: { index: 'course' } }).query).toEqual({ index: 'learn' })
    expect(foldTabs({ route: PAGE_HOME })).toEqual({ route: PAGE_HOME })
  })
})

it('every navigation passes the guard under its own name', () => {
  const guard = vi.fn()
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
