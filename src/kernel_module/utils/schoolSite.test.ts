// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { config } from '../common/config'
import { schoolPage, withToken } from './schoolSite'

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
