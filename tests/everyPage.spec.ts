import { existsSync, readdirSync } from 'node:fs'
import { setLetters, unreadable } from '../scripts/letters'
import { pageTable } from '../src/kernel_module/common/pageTable'
import { barriers } from './support/accessibility'
import { changeAnswers, harmDone, holdAll, noData, noDetails, oddTexts, refuseAll } from './support/answers'
import { expect, test, type App } from './support/app'
import { lessonQuery } from './support/lesson'

const told = readdirSync('tests').filter((folder) => existsSync(`tests/${folder}/openedWith.ts`))
const queries: Record<string, Record<string, string>> = Object.assign(
  {},
  ...(await Promise.all(told.map((folder) => import(`./${folder}/openedWith.ts`)))).map(
    ({ openedWith }) => openedWith,
  ),
)

/** One opens only for who has just proved a number, one sends everybody on at once: the session's journeys look at them. */
const PASSED = ['/pagesSystem/pages/register/resetPasswordsConfirm', '/pages/share/share']
/** `PAGE=wallet npx playwright test tests/everyPage.spec.ts` opens only pages with "wallet" in their path. */
const chosen = process.env.PAGE ?? ''
const written = pageTable.filter(
  ({ path }) => existsSync(`src${path}.vue`) && !PASSED.includes(path) && path.includes(chosen),
)
if (!written.length) throw new Error(`No page has "${chosen}" in its path`)
const staffPages = ['/pagesTimChat/', '/pagesSystem/pages/message/']
const isForStaff = ({ path }: { path: string }) => staffPages.some((folder) => path.startsWith(folder))
/** Chromium's timers stand still after a frame has gone whose document was held back. */
const FRAMED = '/pagesSystem/pages/user/agreement'
/** Its table is turned by a quarter, which is not measured. */
const TURNED = '/pagesLearn/pages/classTimeTable/classTimeTable'
/** So many that the app's own start counts little, so few that every worker has its share. */
const GROUP = 10

const groups = (['learner', 'staff'] as const).flatMap((account) => {
  const paths = written.filter((page) => isForStaff(page) === (account === 'staff')).map(({ path }) => path)
  return Array.from({ length: Math.ceil(paths.length / GROUP) }, (_, at) => ({
    name: `${account}'s pages from ${at * GROUP + 1}`,
    account,
    paths: paths.slice(at * GROUP, (at + 1) * GROUP),
  }))
})

const HOME = '/pages/pageHome/pageHome'
const tabs = ['home', 'course', 'job', 'learn', 'user']

const soft = expect.configure({ soft: true })

async function start(app: App, account: 'learner' | 'staff') {
  app.expectedFaults.push(/ERR_CONNECTION_REFUSED/)
  // What is looked at stands still.
  await app.page.emulateMedia({ reducedMotion: 'reduce' })
  await app.page.setViewportSize({ width: 360, height: 640 })
  await app.startAs(account)
  await app.open('/pagesBase/pages/agreement/userAgreement')
}

async function openPage(app: App, path: string) {
  await app.replace(path, { ...lessonQuery, ...queries[path] })
  await app.at(path).waitFor()
  await expect(app.top.locator('.page-waiting')).toHaveCount(0)
}

/** The app has been in use: it knows its school, so that every page asks for what is its own. */
async function startInUse(app: App, account: 'learner' | 'staff') {
  await start(app, account)
  await openPage(app, '/pagesSystem/pages/helpCentre/helpCentre')
  await app.settled()
}

async function expectFit(app: App, path: string) {
  await soft(app.top, path).toHaveText(/\S/)
  const tooWide = () => app.top.locator('.page-scroll').evaluate((box) => box.scrollWidth - box.clientWidth)
  await soft.poll(tooWide, `${path} is wider than the phone`).toBe(0)
}

/** How large they write where an iPhone would zoom into them. */
const smallFields = (app: App) =>
  app.top
    .locator('input, textarea')
    .evaluateAll((fields) =>
      fields.map((field) => getComputedStyle(field).fontSize).filter((size) => parseFloat(size) < 16),
    )

/** What says that something is still to come. */
const waiting = (app: App) =>
  app.page.locator('.grey-lines, .content-skeleton, .van-loading').filter({ visible: true })

const answers = {
  'with long names, and markup in all texts': {
    change: oddTexts,
    look: async (app: App, path: string) => {
      soft(await harmDone(app.page), path).toEqual([])
      soft(await smallFields(app), path).toEqual([])
      // Rows that are just being measured have no name for a moment.
      await soft(async () => expect(await barriers(app.page)).toEqual([]), path).toPass({ timeout: 30_000 })
    },
  },
  'where the gateway answers null': { change: noData },
  'where rows lack their lists and records': { change: noDetails },
}

for (const { name, account, paths } of groups) {
  for (const [how, { change, look }] of Object.entries<{
    change: typeof oddTexts
    look?: (app: App, path: string) => Promise<void>
  }>(answers)) {
    test(`${name} stand ${how}`, async ({ app }) => {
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

  test(`${name} can be read in letters half as large again`, async ({ app }) => {
    await setLetters(app.page, 150)
    await start(app, account)
    await app.page.setViewportSize({ width: 320, height: 640 })
    for (const path of paths.filter((one) => one !== TURNED)) {
      await openPage(app, path)
      await app.settled()
      await expectFit(app, path)
      await soft.poll(() => unreadable(app.page), path).toEqual([])
    }
  })

  test(`${name} stand where every call is refused`, async ({ app }) => {
    app.expectedFaults.push(/code 0/)
    await startInUse(app, account)
    await refuseAll(app.page)
    for (const path of paths) {
      await openPage(app, path)
      await app.settled()
      await expectFit(app, path)
      await soft(waiting(app), path).toHaveCount(0)
    }
  })

  test(`${name} stand where no call is answered in its time`, async ({ app }) => {
    app.expectedFaults.push(/TimeoutError/)
    await app.page.clock.install()
    await startInUse(app, account)
    await holdAll(app.page)
    for (const path of paths) {
      await openPage(app, path)
      await soft(async () => {
        await app.page.clock.fastForward('00:31')
        await expect(waiting(app)).toHaveCount(0, { timeout: 300 })
      }, path).toPass()
      await expectFit(app, path)
    }
  })

  test(`${name} can be gone when their answers come`, async ({ app }) => {
    await startInUse(app, account)
    const release = await holdAll(app.page)
    for (const path of paths.filter((one) => one !== FRAMED)) await openPage(app, path)
    await app.open('/pagesBase/pages/agreement/userAgreement')
    release()
    await app.settled()
    await expect(app.at('/pagesBase/pages/agreement/userAgreement')).toBeVisible()
  })
}

test('the tabs of the home page can be read in letters half as large again', async ({ app }) => {
  await setLetters(app.page, 150)
  await start(app, 'learner')
  await app.page.setViewportSize({ width: 320, height: 640 })
  for (const index of tabs) {
    await app.replace(HOME, { index })
    await app.settled()
    await expectFit(app, index)
    await soft.poll(() => unreadable(app.page), index).toEqual([])
  }
})
