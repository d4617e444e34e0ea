import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { chromium } from '@playwright/test'

/** The first is the same browser without its windows: journeys take little more than half the time with it. */
const NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
]

/** The system's own Chromium, else the one that Playwright has brought; CHROMIUM names another one. */
export function findChromium(): string {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  for (const name of NAMES) {
    try {
      return execFileSync('which', [name], { encoding: 'utf8' }).trim()
    } catch {
      // the next name may be there
    }
  }
  if (existsSync(chromium.executablePath())) return chromium.executablePath()
  console.error(
    'No Chromium found: run "npx playwright install chromium" (Debian: apt-get install chromium-headless-shell), or set CHROMIUM to its path.',
  )
  return process.exit(1)
}

/** Keeps the browser from asking for anything but the app. */
export const chromiumArgs = [
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
]
