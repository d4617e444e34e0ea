/*
 * Checks the links of shared pages and the labels of dictionaries against a stubbed GET, a fixed
 * top page and a session set up anew for each test. The session reads `userInfo` through a getter,
 * so assigning the variable switches the user even while a request runs. Labels go through the
 * phone's storage, which is therefore cleared before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { hasStorage, setStorage } from '@/phone/storage'
import { $ajax } from '../tools/calls/ajax'
import { Failure } from '../tools/failure'
import { provideSession, type Session, type UserInfo } from '../tools/calls/session'
import { getDictMap, getShareUrl } from './busUtils'

vi.mock('@/phone/pages', async (original) => ({
  ...(await original<object>()),
  topPage: { value: { route: 'pagesJob/detail', options: { id: '5', from: 'a&b' } } },
}))

const get = vi.spyOn($ajax, 'get')
let userInfo: UserInfo

beforeEach(() => {
  localStorage.clear()
  get.mockReset()
  userInfo = { id: '7', ocode: 'north', oid: '1', studentHandleUserId: '9' }
  provideSession({
    get userInfo() {
      return userInfo
    },
  } as Session)
})

/**
 * Takes what follows the first `?` and decodes it. An unencoded `&`, as in the mocked page's
 * `a&b`, would split the `query` field in two.
 */
const fieldsOf = (path: string) => Object.fromEntries(new URLSearchParams(path.split('?')[1]))

test("a shared page's link names the sharer, and has the page's own query unless another page is given", () => {
  const told = vi.fn()
  const here = getShareUrl(3062, 5, '讲师', undefined, undefined, { ignored: 1 }, told)
  expect(told).toHaveBeenCalledWith(here)
  expect([here.title, here.imageUrl, fieldsOf(here.path)]).toEqual([
    '讲师',
    '',
    {
      route: '/pagesJob/detail',
      query: '{"id":"5","from":"a&b"}',
      regType: '3062',
      licenseCode: 'north',
      handleUserId: '9',
      recommendId: '7',
      relationId: '5',
      oid: '1',
      sid: '',
    },
  ])
  // The handler given last, 11, wins over the session's 9.
  const there = getShareUrl(1, 2, '', '', '/pages/a', { id: 1 }, undefined, '11')
  expect(fieldsOf(there.path)).toMatchObject({ route: '/pages/a', query: '{"id":1}', handleUserId: '11' })
})

test('a dictionary is requested once, and again after a login has cleared the storage', async () => {
  get.mockResolvedValue({ 1: '真题' })
  // The second call starts before the first is answered and must share its request; the third
  // finds the labels stored.
  const both = await Promise.all([getDictMap('examType'), getDictMap('examType')])
  expect([...both, await getDictMap('examType')]).toEqual([{ 1: '真题' }, { 1: '真题' }, { 1: '真题' }])
  expect(get).toHaveBeenCalledTimes(1)
  setStorage('dictMap', {})
  await getDictMap('examType')
  expect(get).toHaveBeenCalledTimes(2)
})

test('labels that arrive after a switch of organisation, or a failure, are not stored', async () => {
  get.mockImplementationOnce(async () => {
    // The organisation changes before the answer arrives, so these labels belong to the one just
    // left.
    userInfo = { ...userInfo, ocode: 'south' }
    return { 1: 'north' }
  })
  await getDictMap('examType')
  get.mockRejectedValueOnce(new Failure('unanswered'))
  expect(await getDictMap('courseType')).toEqual({})
  expect(hasStorage('dictMap')).toBe(false)
})
