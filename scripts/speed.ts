/**
 * Measures a cold start on a throttled phone, and fails when the median of several runs is too slow or too large.
 * `npm run speed -- 9` makes nine. The machine should have nothing else to do.
 */
import { chromium, type CDPSession } from '@playwright/test'
import { appFiles } from '../demo/lib/appFiles'
import { createPlatform } from '../demo/server'
import { chromiumArgs, findChromium } from './chromium'

const RUNS = Number(process.argv[2] || 5)
const NETWORK = {
  offline: false,
  latency: 150,
  downloadThroughput: 1_600_000 / 8,
  uploadThroughput: 750_000 / 8,
}
const SLOWER_PROCESSOR = 4
const LIMITS = { paint: 1000, content: 1600, kilobytes: 100 }
const NAMES = { paint: 'first paint, ms', content: 'first content, ms', kilobytes: 'script and style, KB' }

/** What a learner came for: the first course, class or banner that the school answered with. */
const CONTENT = '[data-first-content]'

async function countScriptAndStyle(cdp: CDPSession): Promise<() => number> {
  const wanted = new Set<string>()
  let bytes = 0
  cdp.on('Network.responseReceived', ({ requestId, type }) => {
    if (type === 'Script' || type === 'Stylesheet') wanted.add(requestId)
  })
  cdp.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (wanted.has(requestId)) bytes += encodedDataLength
  })
  await cdp.send('Network.enable')
  return () => bytes / 1024
}

declare global {
  interface Window {
    contentAt?: number
  }
}

/** Runs in the page: asking from outside would come too late on a slow phone. */
function noteContent(selector: string) {
  new MutationObserver((_, observer) => {
    if (!document.querySelector(selector)) return
    observer.disconnect()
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
  const kilobytes = await countScriptAndStyle(cdp)
  await cdp.send('Network.emulateNetworkConditions', NETWORK)
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: SLOWER_PROCESSOR })

  await page.addInitScript(noteContent, CONTENT)
  await page.goto(address, { waitUntil: 'commit' })
  await page.waitForFunction(() => window.contentAt, undefined, { timeout: 30_000 })
  const { atPaint, atContent } = await page.evaluate(() => ({
    atPaint: performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? Number.NaN,
    atContent: window.contentAt!,
  }))
  const size = kilobytes()
  await browser.close()
  return { paint: atPaint, content: atContent, kilobytes: size }
}

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]

const platform = createPlatform({ appFile: appFiles(process.env.DIST || 'dist-demo') })
const address = await platform.listen({ port: 0 })
const runs = []
for (let run = 0; run < RUNS; run++) runs.push(await coldStart(address))
await platform.close()

let isSlow = false
for (const [name, limit] of Object.entries(LIMITS) as [keyof typeof LIMITS, number][]) {
  const value = Math.round(median(runs.map((run) => run[name])))
  if (value > limit) isSlow = true
  console.log(`${NAMES[name].padEnd(22)}${value} (at most ${limit})${value > limit ? '  TOO MUCH' : ''}`)
}
process.exitCode = isSlow ? 1 : 0
