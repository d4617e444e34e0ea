/*
 * Starts the app several times on a slowed-down network and processor, and compares the median
 * times of the first paint and the first content with their limits. Every run launches its own
 * browser, so nothing is cached from the run before. A script inside the page notes when the
 * content appears, and coldStart reads that time once it is set.
 */
import { chromium } from '@playwright/test'
import { chromiumArgs, findChromium } from '../../scripts/chromium'
import { expect, test } from '../support/app'
import { slowerProcessor } from './phone'

const RUNS = 7
/**
 * Throughput is in bytes per second, hence the division by 8: 1,600,000 bits are 200,000 bytes.
 */
const NETWORK = {
  offline: false,
  latency: 150,
  downloadThroughput: 1_600_000 / 8,
  uploadThroughput: 750_000 / 8,
}
const LIMITS = [
  ['paint', 1000, 'ms to the first paint'],
  ['content', 1500, 'ms to the first content'],
] as const

/** What the learner came for: the first course, class or banner from the backend. */
const CONTENT = '[data-first-content]'

declare global {
  interface Window {
    contentAt?: number
  }
}

/** Runs in the page: asking from outside would be too late on a slow phone. */
function noteContent(selector: string) {
  new MutationObserver((_, observer) => {
    if (!document.querySelector(selector)) return
    observer.disconnect()
    // Takes the time in the next frame, closer to when the content is painted than to when it was
    // inserted.
    requestAnimationFrame(() => (window.contentAt = performance.now()))
  }).observe(document, { childList: true, subtree: true })
}

async function coldStart(address: string) {
  const browser = await chromium.launch({ executablePath: findChromium(), args: chromiumArgs })
  const page = await browser.newPage({
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
  })
  const cdp = await page.context().newCDPSession(page)
  await cdp.send('Network.emulateNetworkConditions', NETWORK)
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: await slowerProcessor() })

  // Must be registered before the navigation, so that the observer is in place before the app's
  // own scripts run.
  await page.addInitScript(noteContent, CONTENT)
  await page.goto(address, { waitUntil: 'commit' })
  await page.waitForFunction(() => window.contentAt, undefined, { timeout: 30_000 })
  const { atPaint, atContent } = await page.evaluate(() => ({
    atPaint: performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? Number.NaN,
    atContent: window.contentAt!,
  }))
  await browser.close()
  return { paint: atPaint, content: atContent }
}

/**
 * Sorts the given array in place, so pass a fresh one. Of seven values it takes the fourth.
 */
const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]

test('a cold start on a slow phone stays within its limits', async ({ address }) => {
  const runs: Awaited<ReturnType<typeof coldStart>>[] = []
  // One run after the other, so that they don't compete for the processor.
  for (let run = 0; run < RUNS; run++) runs.push(await coldStart(address))
  for (const [name, limit, unit] of LIMITS) {
    const value = Math.round(median(runs.map((run) => run[name])))
    console.log(`${value} ${unit} (at most ${limit})`)
    expect.soft(value, unit).toBeLessThanOrEqual(limit)
  }
})
