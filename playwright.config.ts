import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import { defineConfig } from '@playwright/test'
import { chromiumArgs, findChromium } from './scripts/chromium'
import type { BackendOptions } from './tests/support/app'

// The demo backend runs in the test workers. It needs the browser's time zone, so that both have the same "today".
const timezoneId = (process.env.TZ = 'Asia/Shanghai')

export default defineConfig<BackendOptions>({
  testDir: 'tests',
  testIgnore: 'tests/speed/**',
  // Not a relative path: the speed tests' configuration extends this one from another folder.
  globalSetup: fileURLToPath(new URL('tests/support/updateBuild.ts', import.meta.url)),
  // Long enough for a busy machine: only a test that hangs should time out.
  timeout: 120_000,
  expect: { timeout: 15_000 },
  // Each worker has its own demo backend, so tests don't see each other's orders. A worker keeps more than one core busy,
  // and containers often report more cores than they may use.
  workers: Number(process.env.WORKERS) || Math.min(Math.ceil(availableParallelism() * 0.75), 6),
  fullyParallel: true,
  // On a busy machine a test times out now and then. Playwright lists those that pass at the second try as flaky.
  retries: 1,
  // Both print what failed and a summary.
  reporter: process.stdout.isTTY ? 'line' : 'dot',
  // The most important journeys run a second time, with a backend that is as untidy as real ones.
  projects: [{ name: 'demo' }, { name: 'realistic', grep: /@important/, use: { isRealistic: true } }],
  use: {
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId,
    trace: 'off',
    launchOptions: {
      executablePath: findChromium(),
      // The phone apps play sound without a tap, too. Without this flag it would depend on the test: the browser takes
      // `page.evaluate` for a tap.
      args: [...chromiumArgs, '--autoplay-policy=no-user-gesture-required'],
    },
  },
})
