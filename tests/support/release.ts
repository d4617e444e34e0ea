/**
 * Journeys through the app as a school hands it out: with the brand's own tabs and without anything that only the
 * demonstration has. Its hosts are the platform of the journey.
 */
import { execFile } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { parseEnv, promisify } from 'node:util'
import { test as base } from './app'

/** Given ones count before those that a developer has written into the brand's folder. */
const settings = { ...parseEnv(readFileSync('demo/settings.env', 'utf8')), APP_HOME_TABS: '' }

export const test = base.extend<object, { appFolder: string }>({
  appFolder: [
    // eslint-disable-next-line no-empty-pattern
    async ({}, use) => {
      const folder = await mkdtemp(join(tmpdir(), 'release-'))
      const release = join(folder, 'dist')
      const options = ['build', '--outDir', release, '--bypass-lock']
      await promisify(execFile)('node_modules/.bin/vite', options, { env: { ...process.env, ...settings } })
      await use(release)
      await rm(folder, { recursive: true })
    },
    { scope: 'worker', timeout: 180_000 },
  ],
})

export { expect, globel, type App } from './app'
