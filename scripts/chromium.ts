import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { chromium } from '@playwright/test'

/** The first one has no windows and runs the end-to-end tests in little more than half the time. */
const NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
]

/** The browser that CHROMIUM names, else the system's, else the one that Playwright has downloaded. */
export function lookForChromium(): string | undefined {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  for (const name of NAMES) {
    try {
      return execFileSync('which', [name], { encoding: 'utf8' }).trim()
    } catch {
      // Try the next name.
    }
  }
  return existsSync(chromium.executablePath()) ? chromium.executablePath() : undefined
}

export function findChromium(): string {
  const found = lookForChromium()
  if (found) return found
  console.error(
    'No Chromium found: run "npx playwright install chromium" (Debian: apt-get install chromium-headless-shell fonts-noto-cjk), or set CHROMIUM to its path.',
  )
  return process.exit(1)
}

/** Keeps the browser from sending requests of its own. */
export const chromiumArgs = [
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
]
