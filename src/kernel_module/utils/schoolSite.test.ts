// @vitest-environment happy-dom
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { config } from '../common/config'
import { schoolPage, withToken } from './schoolSite'
import { hasIdentity, withIdentity } from './withIdentity'

/**
 * Hoisted because `vi.mock` moves above the other statements, and its factory needs this object.
 */
const user = vi.hoisted(() => ({ ocode: 'zhixing', id: '17', access_token: 'secret' }))
vi.mock('../tools/calls/session', async (original) => ({
  ...(await original<object>()),
  currentUser: () => user,
}))

// `config` is one object for the whole file. Only this field is set anew before each test, so a
// test that needs other fields must set them itself.
beforeEach(() => {
  config.h5VrdSrc = 'https://h5.school.example/app'
})

test("a page of the school's site gets its fields encoded and in order, and the token only when it opens", () => {
  // The undefined field stays in the address as an empty `description=`; it isn't dropped.
  const address = schoolPage('pages/ask', { name: 'A&B #1', description: undefined, origin: 'weixin' })
  expect(address).not.toContain('secret')
  expect(withToken(address)).toBe(
    'https://h5.school.example/app/zhixing#/pages/ask?token=secret&stuId=17&name=A%26B%20%231&description=&origin=weixin',
  )
})

// The cases differ from the site by a longer host name, a host after "@", the scheme, a folder
// that merely begins with "app", and dots that lead out of the folder.
test.each([
  'https://elsewhere.example/app/zhixing',
  'https://h5.school.example.elsewhere.example/app/',
  'https://h5.school.example@elsewhere.example/app/',
  'http://h5.school.example/app/',
  'https://h5.school.example/application/',
  'https://h5.school.example/app/../other/',
])("%s doesn't get the token", (site) => {
  // Replaces everything before "#" and keeps the fragment with its token field, so the site alone
  // decides the result.
  const address = schoolPage('pages/ask', {}).replace(/.*(?=#)/, site)
  expect(withToken(address)).toBe(address)
})

/**
 * `isTrial` is empty because the person below doesn't have this field; it is still sent.
 */
const TOLD = 'token=secret&stuId=17&isTrial=&licenseCode=zhixing'

// A new query starts with "?", an existing one continues with "&". A plain anchor such as "#dates"
// stays behind the query.
test.each([
  ['', `/?${TOLD}`],
  ['/?a=1', `/?a=1&${TOLD}`],
  ['/notice#dates', `/notice?${TOLD}#dates`],
  // The site's own routes have a query in the fragment.
  ['/?v=2#/ask?a=1', `/?v=2#/ask?a=1&${TOLD}`],
  ['/#/ask', `/#/ask?${TOLD}`],
])('the user is named in the query of https://partner.example%s', (path, named) => {
  config.trustedHosts = ['https://partner.example']
  const person = { token: 'secret', id: '17', licenseCode: 'zhixing' }
  expect(withIdentity(`https://partner.example${path}`, person)).toBe(`https://partner.example${named}`)
})

test("only addresses with the learner's token count as their login", () => {
  config.wxUrl = 'https://wx.school.example'
  config.trustedHosts = ['https://partner.example']
  // The last address has its token inside another parameter: `next` decodes to
  // "/exam?token=secret", and that counts too.
  const login = [
    withToken(schoolPage('pages/ask', {})),
    withIdentity('https://partner.example/', { token: 'secret' }),
    // The gateway's records may have such addresses.
    'https://wx.school.example/exam?access_token=secret',
    'https://wx.school.example/open?next=%2Fexam%3Ftoken%3Dsecret',
  ]
  const visitor = withIdentity('https://partner.example/', { token: '' })
  // The second one does carry a token, but its host isn't among those configured here.
  const others = [
    'https://wx.school.example/teacher.html?zhixing#/pdf/1/a',
    'https://elsewhere.example/?token=theirs',
  ]
  // `filter` keeps the order, so this proves both that each login passes and that nothing else
  // does.
  expect([...login, visitor, ...others].filter(hasIdentity)).toEqual(login)
})

test('the token is only filled in under its own name, by which the phone apps recognise it', () => {
  // The address belongs to the school's site, so only the field's name can keep the placeholder
  // from being replaced.
  const link = 'https://h5.school.example/app/zhixing#/pages/ask?name=__TOKEN__'
  expect(withToken(link)).toBe(link)
})

describe('uploaded pages on a trusted host', () => {
  beforeEach(() => {
    // Uploads share the host of `base_url` and differ only by the path "/cdn", so comparing hosts
    // isn't enough here.
    Object.assign(config, {
      base_url: 'https://school.example',
      ossRESSrc: 'https://school.example/cdn',
      obsStaticSrc: 'https://bucket.example',
      trustedHosts: ['https://partner.example'],
    })
  })
  const isTold = (address: string) => withIdentity(address, { token: 'secret' }).includes('secret')

  // Escapes, double slashes and backslashes are fine in the query and the fragment; the rules
  // below concern the path.
  test.each([
    'https://school.example/notice?a=1',
    'https://school.example/通知/a b.html?a=1',
    'https://school.example/notice?back=//x/..%2F;a%3Fb\\c#//x;%2F\\',
    'https://partner.example/?a=1',
    'https://h5.school.example/app/?a=1',
  ])("%s gets the user's identity", (address) => expect(isTold(address)).toBe(true))

  // Many of these reach "/cdn" only after decoding or normalising: "%2563dn" becomes "%63dn", then
  // "cdn", and ".%2e" counts as "..". Others, such as "/h5/%2e/page.html", don't lead there and
  // are refused for their spelling alone.
  test.each([
    'http://school.example/notice?a=1',
    'https://school.example:8443/notice?a=1',
    'https://school.example/cdn/upload/trap.html',
    'https://school.example//cdn/upload/trap.html',
    'https://school.example//x/cdn/upload/trap.html',
    'https://school.example/\t/x/cdn/upload/trap.html',
    'https://school.example/h5;a/../cdn/upload/trap.html',
    'https://school.example/cdn;a/upload/trap.html',
    'https://school.example\\cdn\\upload/trap.html',
    'https://school.example/h5\\page.html',
    'https://school.example/x%2F..%2Fcdn/upload/trap.html',
    'https://school.example/x%5C..%5Ccdn/upload/trap.html',
    'https://school.example/h5/%3F/..%2F..%2Fcdn/upload/trap.html',
    'https://school.example/cdn%3F/upload/trap.html',
    'https://school.example/cdn%23/upload/trap.html',
    'https://school.example/%2563dn/upload/trap.html',
    'https://school.example/x/.%2e/CDN/upload/trap.html',
    'https://school.example/h5/%2e/page.html',
    'https://school.example/.%2\te/cdn/upload/trap.html',
    'https://bucket.example/trap.html',
  ])("%s doesn't get it", (address) => expect(isTold(address)).toBe(false))

  test("a token placeholder in their link isn't replaced either", () => {
    // Makes the whole host count as the school's site, so that only the uploads' path can keep the
    // placeholder in place. The outer `beforeEach` sets the field back for the next test.
    config.h5VrdSrc = config.base_url
    const trap = 'https://school.example/cdn/upload/trap.html?token=__TOKEN__'
    expect(withToken(trap)).toBe(trap)
  })
})
