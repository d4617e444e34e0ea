/*
 * Opens the app's pages under difficult conditions and checks that they still render, fit the
 * screen and stop loading. The list of pages comes from the route table, is split by account and
 * cut into groups, and each group gets one test per condition. Within a test the app starts once
 * and then replaces one page with the next. Whether the disturbance is set up before or after the
 * start matters: altered answers apply from the beginning, while refused or held requests begin
 * only once the app is in use.
 */
import { existsSync, readdirSync } from 'node:fs'
import { setLetters, unreadable } from '../scripts/letters'
import { pageTable } from '../src/kernel_module/common/pageTable'
import { barriers } from './support/accessibility'
import { changeAnswers, harmDone, holdAll, noData, noDetails, oddTexts, refuseAll } from './support/answers'
import { expect, test, type App } from './support/app'
import { lessonQuery } from './support/lesson'

const told = readdirSync('tests').filter((folder) => existsSync(`tests/${folder}/openedWith.ts`))
/**
 * Merges the queries of all folders into one table by path. If two folders list the same path, the
 * one merged later wins.
 */
const queries: Record<string, Record<string, string>> = Object.assign(
  {},
  ...(await Promise.all(told.map((folder) => import(`./${folder}/openedWith.ts`)))).map(
    ({ openedWith }) => openedWith,
  ),
)

/**
 * One opens only after a phone number was verified, the other redirects at once. `pages/session.spec.ts` opens them.
 */
const PASSED = ['/pagesSystem/pages/register/resetPasswordsConfirm', '/pages/share/share']
/** `PAGE=wallet npx playwright test tests/everyPage.spec.ts` opens only pages with "wallet" in their path. */
const chosen = process.env.PAGE ?? ''
/**
 * Keeps routes that have a component in `src`. An empty `chosen` is part of every path and so
 * excludes nothing.
 */
const written = pageTable.filter(
  ({ path }) => existsSync(`src${path}.vue`) && !PASSED.includes(path) && path.includes(chosen),
)
// Without this, a mistyped filter would declare no tests for pages, and the run could look like a
// success.
if (!written.length) throw new Error(`No page has "${chosen}" in its path`)
const staffPages = ['/pagesTimChat/', '/pagesSystem/pages/message/']
const isForStaff = ({ path }: { path: string }) => staffPages.some((folder) => path.startsWith(folder))
/** Chromium's timers stop after a frame is removed while its document is still held back. */
const FRAMED = '/pagesSystem/pages/user/agreement'
/** Its table is rotated by 90°, which the check can't measure. */
const TURNED = '/pagesLearn/pages/classTimeTable/classTimeTable'
/** Pages per test: enough that the app's start hardly counts, few enough that every worker gets its share. */
const GROUP = 10

const groups = (['learner', 'staff'] as const).flatMap((account) => {
  // The comparison puts each page into exactly one of the two accounts: staff pages go to staff,
  // the others to the learner.
  const paths = written.filter((page) => isForStaff(page) === (account === 'staff')).map(({ path }) => path)
  // With 23 paths there are three groups: 1–10, 11–20 and 21–23. The last end is capped at the
  // number of paths, and an account without pages gets no group.
  return Array.from({ length: Math.ceil(paths.length / GROUP) }, (_, at) => ({
    name: `${account} pages ${at * GROUP + 1}–${Math.min((at + 1) * GROUP, paths.length)}`,
    account,
    paths: paths.slice(at * GROUP, (at + 1) * GROUP),
  }))
})

const HOME = '/pages/pageHome/pageHome'
const tabs = ['home', 'course', 'job', 'learn', 'user']

/**
 * A failed soft check is recorded and the test goes on, so one broken page doesn't hide the
 * results of those after it. The path passed along tells which page it was.
 */
const soft = expect.configure({ soft: true })

async function start(app: App, account: 'learner' | 'staff') {
  app.expectedFaults.push(/ERR_CONNECTION_REFUSED/)
  // Nothing may move during the checks.
  await app.page.emulateMedia({ reducedMotion: 'reduce' })
  await app.page.setViewportSize({ width: 360, height: 640 })
  await app.startAs(account)
  await app.open('/pagesBase/pages/agreement/userAgreement')
}

async function openPage(app: App, path: string) {
  // The page's own query comes last and overrides the lesson's values. A path without an entry
  // spreads undefined, which adds nothing.
  await app.replace(path, { ...lessonQuery, ...queries[path] })
  await app.at(path).waitFor()
  // The route is reached before its content is ready, so the placeholder must be gone before
  // anything is checked.
  await expect(app.top.locator('.page-waiting')).toHaveCount(0)
}

/** Opens another page first, so that the app knows its school and every page sends all of its requests. */
async function startInUse(app: App, account: 'learner' | 'staff') {
  await start(app, account)
  await openPage(app, '/pagesSystem/pages/helpCentre/helpCentre')
  await app.settled()
}

async function expectFit(app: App, path: string) {
  await soft(app.top, path).toHaveText(/\S/)
  // Content 380 px wide in a box of 360 gives 20; only 0 means that nothing sticks out sideways.
  // It is polled because the layout may still change.
  const tooWide = () => app.top.locator('.page-scroll').evaluate((box) => box.scrollWidth - box.clientWidth)
  await soft.poll(tooWide, `${path} is wider than the phone`).toBe(0)
}

/** The font sizes of inputs that are below 16 px: an iPhone zooms into these. */
const smallFields = (app: App) =>
  app.top
    .locator('input, textarea')
    .evaluateAll((fields) =>
      fields.map((field) => getComputedStyle(field).fontSize).filter((size) => parseFloat(size) < 16),
    )

/** Loading indicators. */
const waiting = (app: App) =>
  app.page.locator('.grey-lines, .content-skeleton, .van-loading').filter({ visible: true })

const answers = {
  'with long names and markup in every text': {
    change: oddTexts,
    // Runs only for this condition, after the general checks; the other two have no `look`, and
    // the loop skips it for them.
    look: async (app: App, path: string) => {
      soft(await harmDone(app.page), path).toEqual([])
      soft(await smallFields(app), path).toEqual([])
      // Rows that are being measured have no name for a moment.
      await soft(async () => expect(await barriers(app.page)).toEqual([]), path).toPass({ timeout: 30_000 })
    },
  },
  'when the gateway answers null': { change: noData },
  'when rows lack their nested lists and objects': { change: noDetails },
}

for (const { name, account, paths } of groups) {
  for (const [how, { change, look }] of Object.entries<{
    change: typeof oddTexts
    look?: (app: App, path: string) => Promise<void>
  }>(answers)) {
    test(`${name} render ${how}`, async ({ app }) => {
      // Set up before the start, so that the answers the app loads while starting are altered as
      // well.
      await changeAnswers(app.page, change)
      await start(app, account)
      for (const path of paths) {
        await openPage(app, path)
        await app.settled()
        await expectFit(app, path)
        await soft(app.top.locator('.page-failed, .load-again'), path).toHaveCount(0)
        await look?.(app, path)
      }
    })
  }

  test(`${name} are readable with text at 150%`, async ({ app }) => {
    await setLetters(app.page, 150)
    await start(app, account)
    // Narrows the 360 px that `start` has set, because large text on a small phone is the hardest
    // case for the layout.
    await app.page.setViewportSize({ width: 320, height: 640 })
    for (const path of paths.filter((one) => one !== TURNED)) {
      await openPage(app, path)
      await app.settled()
      await expectFit(app, path)
      await soft.poll(() => unreadable(app.page), path).toEqual([])
    }
  })

  test(`${name} render when every request is refused`, async ({ app }) => {
    app.expectedFaults.push(/code 0/)
    await startInUse(app, account)
    // Comes after the start, because signing in and loading the school need real answers. From
    // here on, only the pages themselves meet refusals.
    await refuseAll(app.page)
    for (const path of paths) {
      await openPage(app, path)
      await app.settled()
      await expectFit(app, path)
      // A page whose requests have failed must stop showing that it is loading.
      await soft(waiting(app), path).toHaveCount(0)
    }
  })

  test(`${name} render when every request times out`, async ({ app }) => {
    app.expectedFaults.push(/TimeoutError/)
    // The clock is replaced before the app starts, so that the timers the app sets are ones the
    // test can move forward.
    await app.page.clock.install()
    await startInUse(app, account)
    await holdAll(app.page)
    for (const path of paths) {
      await openPage(app, path)
      // Each attempt jumps 31 seconds ahead and then looks briefly for loading indicators.
      // Repeating it covers pages that send another request after the first has timed out, which
      // needs a further jump.
      await soft(async () => {
        await app.page.clock.fastForward('00:31')
        await expect(waiting(app)).toHaveCount(0, { timeout: 300 })
      }, path).toPass()
      await expectFit(app, path)
    }
  })

  test(`${name} can be closed before their responses arrive`, async ({ app }) => {
    await startInUse(app, account)
    const release = await holdAll(app.page)
    // Each page replaces the previous one while that one's requests are still held, so the pages
    // are closed with their answers outstanding.
    for (const path of paths.filter((one) => one !== FRAMED)) await openPage(app, path)
    await app.open('/pagesBase/pages/agreement/userAgreement')
    // All held answers now arrive for pages that are gone. The agreement page must stay on top,
    // undisturbed by late results.
    release()
    await app.settled()
    await expect(app.at('/pagesBase/pages/agreement/userAgreement')).toBeVisible()
  })
}

test('the tabs of the home page are readable with text at 150%', async ({ app }) => {
  await setLetters(app.page, 150)
  await start(app, 'learner')
  await app.page.setViewportSize({ width: 320, height: 640 })
  // The tabs share one path and differ only in `index`, so the groups above open the home page
  // without going through them.
  for (const index of tabs) {
    await app.replace(HOME, { index })
    await app.settled()
    await expectFit(app, index)
    await soft.poll(() => unreadable(app.page), index).toEqual([])
  }
})
