/**
 * Tests of the app as a school releases it: with the brand's own tabs and without the demo's additions. Its hosts are
 * the test's demo backend.
 */
import { once } from 'node:events'
import { readFileSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { parseEnv } from 'node:util'
import { WebSocketServer } from 'ws'
import { test as base } from './app'
import { buildApp } from './build'

/** These settings override those that a developer has written into the brand's folder. */
const settings = {
  ...parseEnv(readFileSync('demo/settings.env', 'utf8')),
  APP_HOME_TABS: '',
  APP_VENDOR_LIVE_SITE: '',
  APP_WEB_APP: '',
}

/** Replaces the hosted messaging service, which tests can't reach. It records messages and never answers. */
interface SilentService {
  address: string
  heard: string[]
}

export const test = base.extend<object, { appFolder: string; messagingService: SilentService }>({
  messagingService: [
    // eslint-disable-next-line no-empty-pattern
    async ({}, use) => {
      const server = new WebSocketServer({ port: 0, host: '127.0.0.1' })
      const heard: string[] = []
      server.on('connection', (socket) => socket.on('message', (frame) => heard.push(String(frame))))
      await once(server, 'listening')
      const { port } = server.address() as AddressInfo
      await use({ address: `ws://127.0.0.1:${port}`, heard })
      for (const socket of server.clients) socket.terminate()
      server.close()
    },
    { scope: 'worker' },
  ],
  appFolder: [
    async ({ messagingService }, use) => {
      const folder = await mkdtemp(join(tmpdir(), 'release-'))
      const release = join(folder, 'dist')
      await buildApp(release, { ...settings, APP_MESSAGING_SERVICE: messagingService.address })
      await use(release)
      await rm(folder, { recursive: true })
    },
    { scope: 'worker', timeout: 180_000 },
  ],
})

export { expect, globel, type App } from './app'
