/*
 * Checks that a slash after a configured host isn't doubled in the addresses built from it.
 */
import { expect, test, vi } from 'vitest'
import { config } from './config'

// `addressOf` stays real, since it's under test.
vi.mock('./settings', async (original) => ({
  ...(await original<object>()),
  settings: {
    gateway: 'https://gateway.school.test/',
    socketHost: 'wss://live.school.test/',
    trustedHosts: '',
  },
}))

test('addresses may end with a slash', () => {
  expect(config.base_url).toBe('https://gateway.school.test')
  expect(config.wssUrl).toBe('wss://live.school.test/b/socket/wxSocketServer')
})
