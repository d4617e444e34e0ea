/*
 * Checks the links and mini-program codes that carry a shared page, with a fixed top page and
 * session in place of the real ones. Links are compared as text, because the order of their fields
 * matters. For codes, a spy collects the request bodies instead of sending them.
 */
import { expect, test, vi } from 'vitest'
import { $ajax } from '../../tools/calls/ajax'
import { provideSession, type Session } from '../../tools/calls/session'
import { getPageCode } from './pageCode'
import { pageShare } from './shareLink'

/**
 * Vitest moves `vi.mock` above the imports, so the object its factory reads must be hoisted too.
 */
const options = vi.hoisted(() => ({ id: '5' }))
vi.mock('@/phone/pages', async (original) => ({
  ...(await original<object>()),
  topPage: { value: { route: 'pagesCourse/detail', options } },
}))

/**
 * Values differ on purpose: "south" shows that `licenseCode` wins over `ocode`, and 9 that
 * `studentHandleUserId` comes before `handleUserId`.
 */
const userInfo = {
  id: '7',
  ocode: 'north',
  licenseCode: 'south',
  oid: '1',
  sid: '2',
  studentHandleUserId: '9',
  handleUserId: '8',
}
provideSession({ userInfo } as Session)

test('a shared page adds fields to its query in the link, but not to its own', () => {
  const { path } = pageShare({ title: '三月精讲', query: { recommendId: '7' } })
  const fields = Object.fromEntries(new URLSearchParams(path.split('?')[1]))
  expect(fields).toMatchObject({ query: '{"id":"5","recommendId":"7"}', licenseCode: 'south' })
  expect(options).toEqual({ id: '5' })
})

// An undefined `regType` is left out. The empty `oid` in `more` still replaces 1, since defaults
// apply only to undefined, and it keeps its place near the end.
test.each([
  [{ relationId: 3 }, 'licenseCode=south&handleUserId=9&recommendId=7&relationId=3&oid=1&sid=2'],
  [
    { regType: 1117, relationId: 3, more: { name: 'A', oid: '' } },
    'regType=1117&licenseCode=south&handleUserId=9&recommendId=7&relationId=3&name=A&oid=&sid=2',
  ],
])('the link for %o has these fields in this order', (shared, fields) => {
  const { path } = pageShare({ route: '/pages/a', ...shared })
  expect(path).toBe(`pages/share/share?route=%2Fpages%2Fa&query=%7B%7D&${fields}`)
})

test('a code names its page, its sharer and the consultant from the first field that is set', async () => {
  const send = vi.spyOn($ajax, 'postJson').mockResolvedValue(null)
  const query = { id: 'a&b', name: undefined }
  await getPageCode({ route: '/pages/a', query, regType: 2005, more: { storeid: '3' } })
  await getPageCode({ route: '/pages/a', consultants: ['handleUserId'], more: { licenseCode: undefined } })
  await getPageCode({ route: '/pages/a', handleUserId: '11' })
  // The JSON round trip drops undefined fields, which is how `more` can remove `licenseCode`.
  const [first, second, third] = send.mock.calls.map(([{ data }]) => JSON.parse(JSON.stringify(data)))
  expect(first).toEqual({
    route: '%2Fpages%2Fa',
    query: encodeURIComponent('{"oid":"1","sid":"2","id":"a&b"}'),
    licenseCode: 'south',
    regType: 2005,
    handleUserId: '9',
    recommendId: '7',
    storeid: '3',
  })
  expect([second.handleUserId, 'licenseCode' in second, third.handleUserId]).toEqual(['8', false, '11'])
})
