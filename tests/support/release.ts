/**
 * Tests of the app as a school releases it: with the brand's own tabs and without the demo's additions. Its hosts are
 * the test's demo backend.
 */
import { readFileSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { parseEnv } from 'node:util'
import { test as base } from './app'
import { buildApp } from './build'
import { MessagingService } from './messagingService'

/** These settings override those that a developer has written into the brand's folder. */
const settings = {
  ...parseEnv(readFileSync('demo/settings.env', 'utf8')),
  APP_HOME_TABS: '',
  APP_VENDOR_LIVE_SITE: '',
  APP_WEB_APP: '',
}

export const test = base.extend<object, { appFolder: string; messagingService: MessagingService }>({
  messagingService: [
    // eslint-disable-next-line no-empty-pattern
    async ({}, use) => {
      const service = new MessagingService()
      const stop = await service.start()
      await use(service)
      stop()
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
