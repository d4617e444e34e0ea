import { chromium } from '@playwright/test'
import { chromiumArgs, findChromium } from '../../scripts/chromium'

/** How long (ms) the reference phone, one of the cheaper ones, takes for the piece of work below. */
const PHONE = 30
const PIECES = 100

/**
 * Runs in the page, with the kind of work that an app does at its start. The fastest run is the one that nothing else
 * on the machine has slowed down.
 */
function workPieces(count: number): number {
  function work() {
    const begin = performance.now()
    const rows = Array.from({ length: 400 }, (_, at) => ({
      id: at,
      name: `row ${(at * 7919) % 400}`,
      tags: [at, at + 1],
    }))
    const copy = JSON.parse(JSON.stringify(rows)) as typeof rows
    copy.sort((a, b) => a.name.localeCompare(b.name))
    const list = document.createElement('ul')
    for (const { name } of copy) list.appendChild(document.createElement('li')).textContent = name
    document.body.replaceChildren(list)
    void list.offsetHeight
    return performance.now() - begin
  }
  return Math.min(...Array.from({ length: count }, work))
}

async function measure(): Promise<number> {
  const browser = await chromium.launch({ executablePath: findChromium(), args: chromiumArgs })
  const page = await browser.newPage()
  const fastest = await page.evaluate(workPieces, PIECES)
  await browser.close()
  const times = Math.max(1, PHONE / fastest)
  console.log(`the phone is ${times.toFixed(1)} times slower than this machine (${fastest.toFixed(2)} ms)`)
  return times
}

let measured: Promise<number> | undefined

/** How many times slower than this machine the reference phone is, so that results don't depend on the machine. */
export const slowerProcessor = (): Promise<number> => (measured ??= measure())
