import { availableParallelism } from 'node:os'
import { defineConfig } from '@playwright/test'
import { chromiumArgs, findChromium } from './scripts/chromium'

// The platform runs in the workers: its "today" is the phone's.
const timezoneId = (process.env.TZ = 'Asia/Shanghai')

export default defineConfig({
  testDir: 'tests',
  testIgnore: 'tests/speed/**',
  // A busy machine is slow, not wrong: only what hangs runs out of time.
  timeout: 120_000,
  expect: { timeout: 15_000 },
  // Each worker has a platform of its own, so that one journey's orders and answers are not another's. It keeps more
  // than one processor busy; containers often see more of them than they may use.
  workers: Number(process.env.WORKERS) || Math.min(Math.ceil(availableParallelism() * 0.75), 6),
  fullyParallel: true,
  // A machine that others share loses a journey now and then. What needed its second try is listed as flaky.
  retries: process.env.CI ? 1 : 0,
  // Both print what failed and a summary.
  reporter: process.stdout.isTTY ? 'line' : 'dot',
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
      // Sound needs no touch first, as in the phones' shells. Else it would depend on whether a journey has looked at the
      // page by then: the browser takes that for a touch.
      args: [...chromiumArgs, '--autoplay-policy=no-user-gesture-required'],
    },
  },
})
