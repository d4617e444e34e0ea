// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { config } from '../common/config'
import { schoolPage, withToken } from './schoolSite'
import { withIdentity } from './withIdentity'

const user = vi.hoisted(() => ({ ocode: 'zhixing', id: '17', access_token: 'secret' }))
vi.mock('../tools/calls/session', async (original) => ({
  ...(await original<object>()),
  currentUser: () => user,
}))

beforeEach(() => {
  config.h5VrdSrc = 'https://h5.school.example/app'
})

test('the site gets the fields whole and in order, the token only when the page opens', () => {
  const address = schoolPage('pages/ask', { name: 'A&B #1', description: undefined, origin: 'weixin' })
  expect(address).not.toContain('secret')
  expect(withToken(address)).toBe(
    'https://h5.school.example/app/zhixing#/pages/ask?token=secret&stuId=17&name=A%26B%20%231&description=&origin=weixin',
  )
})

test.each([
  'https://elsewhere.example/app/zhixing',
  'https://h5.school.example.elsewhere.example/app/',
  'https://h5.school.example@elsewhere.example/app/',
  'http://h5.school.example/app/',
  'https://h5.school.example/application/',
  'https://h5.school.example/app/../other/',
])('%s does not get the token', (site) => {
  const address = schoolPage('pages/ask', {}).replace(/.*(?=#)/, site)
  expect(withToken(address)).toBe(address)
})

test('who is signed in is told to the sites of the platform alone, never to what others have uploaded there', () => {
  Object.assign(config, {
    base_url: 'https://school.example',
    ossRESSrc: 'https://school.example/cdn',
    obsStaticSrc: 'https://bucket.example',
    trustedHosts: ['https://partner.example'],
  })
  const isTold = (address: string) => withIdentity(address, { token: 'secret' }).includes('secret')
  expect(
    [
      'https://school.example/notice?a=1',
      'https://partner.example/?a=1',
      'https://h5.school.example/app/?a=1',
    ].map(isTold),
  ).toEqual([true, true, true])
  expect(
    [
      'http://school.example/notice?a=1',
      'https://school.example:8443/notice?a=1',
      'https://school.example/cdn/upload/trap.html',
      'https://school.example//cdn/upload/trap.html',
      'https://school.example/x%2F..%2Fcdn/upload/trap.html',
      'https://school.example/x/%2e%2e/CDN/upload/trap.html',
      'https://bucket.example/trap.html',
    ].map(isTold),
  ).toEqual(Array.from({ length: 7 }, () => false))
})
