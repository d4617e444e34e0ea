/*
 * Visits ten heavy pages again and again, and checks that they leave nothing behind once they are
 * closed. A first round loads their code, then the page is measured, visited for ten more rounds
 * and measured again. The limits apply to the difference between the two measurements.
 */
import type { Page } from '@playwright/test'
import { $mRoutesConfig, type RouteKey } from '../../src/kernel_module/common/routes'
import { openedWith as ofCourse } from '../pagesCourse/openedWith'
import { openedWith as ofLearn } from '../pagesLearn/openedWith'
import { expect, test } from '../support/app'
import { lessonQuery } from '../support/lesson'

/** The heaviest pages: players, a chat, an exam, charts, long lists, a poster. */
const ROUND: RouteKey[] = [
  'ACTIVITY_ALI',
  'CLASSCHAT',
  'EXAM',
  'ShopDetails',
  'LEARNREPORT',
  'CLASSTIMETABLE',
  'OPENCLASS',
  'MUSIC',
  'PUNCHLIST',
  'INTEGRALCENTER',
]
const ROUNDS = 10
const queries = { ...ofCourse, ...ofLearn }

async function measure(page: Page) {
  const cdp = await page.context().newCDPSession(page)
  // Chromium reports these metrics only after they have been enabled for the session.
  await cdp.send('Performance.enable')
  // Objects that only a collected object referred to are freed by the next collection.
  for (let run = 0; run < 3; run++) await cdp.send('HeapProfiler.collectGarbage')
  const { metrics } = await cdp.send('Performance.getMetrics')
  await cdp.detach()
  const valueOf = (name: string) => metrics.find((metric) => metric.name === name)!.value
  return {
    megabytes: valueOf('JSHeapUsedSize') / 1024 ** 2,
    nodes: valueOf('Nodes'),
    listeners: valueOf('JSEventListeners'),
  }
}

test('after a hundred pages, the memory use is back where it was', async ({ app }) => {
  // Eleven rounds of ten pages make 110 visits, so the test gets ten minutes.
  test.setTimeout(600_000)
  await app.startAs('learner')
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  const visitAll = async () => {
    for (const key of ROUND) {
      const route = $mRoutesConfig[key] as string
      // The page's own query is spread last and overrides the values of the lesson.
      await app.goto(key, { ...lessonQuery, ...queries[route] })
      await app.at(route).waitFor()
      await app.settled()
      await app.back()
      // The home page must be back before the next visit, so that pages don't pile up.
      await app.at('/pages/pageHome/pageHome').waitFor()
    }
    await app.settled()
  }
  // The code of all these pages stays in memory, so load it before measuring.
  await visitAll()
  const before = await measure(app.page)
  for (let round = 0; round < ROUNDS; round++) await visitAll()
  const after = await measure(app.page)
  // Soft expectations let the test go on, so one run reports memory, nodes, sockets and listeners
  // together.
  expect.soft(after.megabytes - before.megabytes, 'additional MB').toBeLessThan(6)
  expect.soft(after.nodes - before.nodes, 'additional DOM nodes').toBeLessThan(1000)
  // Asks the server which lesson sockets are still open, since the page's own metrics don't
  // include them.
  const { liveSocket } = await (await app.page.request.get(`${app.address}/demo/connections`)).json()
  expect.soft(liveSocket, 'open sockets of closed lessons').toEqual([])
  expect.soft(after.listeners - before.listeners, 'additional event listeners').toBeLessThan(100)
})
