import { existsSync } from 'node:fs'
import { studyOf } from '../demo/school/classes'
import { id } from '../demo/school/ids'
import { School } from '../demo/school/school'
import { pageTable } from '../src/kernel_module/common/pageTable'
import { packRecord } from '../src/kernel_module/utils/util/record'
import { expect, test, type App } from './support/app'

const [lesson] = studyOf(new School().orgs[0]).lessons.values()
const lessonIds = {
  classesId: lesson!.course.id,
  planclassesId: lesson!.course.planId,
  scheduleId: lesson!.id,
}

/** Some pages are told the ids, some get the whole record. */
const lessonQuery = { ...lessonIds, data: packRecord(lessonIds), activityInfo: packRecord(lessonIds) }

/** What a page must be told to have something to show, besides a lesson. */
const queries: Record<string, Record<string, string>> = {
  '/pagesBase/pages/web-view/web-view': { url: encodeURIComponent('http://localhost:1/'), isNoLogin: 'true' },
  '/pagesLearn/pages/teacherDetails/teacherDetails': { id: id('teacherzhixing', 1) },
}

/** Schools give their classes and lessons names like this one, and teachers have titles. */
const LONG = '·二〇二六年秋季学期强化提高与考前冲刺（含实训与直播答疑）专题'
const isName = /(name|title)$/i

const lengthen = (key: string, value: unknown) =>
  isName.test(key) && typeof value === 'string' && /\p{Script=Han}/u.test(value) ? value + LONG : value

/** The gateway has nothing to answer. */
const dropData = (key: string, value: unknown) => (key === 'data' ? null : value)

/** It has the rows, but no list or record in any of them. */
const dropDetails = (key: string, value: unknown) =>
  /^(data|records|\d*)$/.test(key) || typeof value !== 'object' ? value : null

/** `change` sees every field of every answer but the session's own. */
async function changeAnswers(app: App, change: (key: string, value: unknown) => unknown) {
  await app.page.unrouteAll()
  await app.page.route(/localhost:\d+\/(?!auth|cdn|assets|demo)\w+\//, async (route) => {
    const response = await route.fetch()
    const body = await response.text()
    const isJson = response.headers()['content-type']?.includes('json')
    await route.fulfill({ response, body: isJson ? JSON.stringify(JSON.parse(body, change)) : body })
  })
}

async function openPage(app: App, path: string) {
  await app.open(path, { ...lessonQuery, ...queries[path] })
  await app.page.waitForLoadState('networkidle')
  await expect(app.top.locator('.page-failed'), path).toHaveCount(0)
  expect((await app.page.locator('main').innerText()).trim(), path).not.toBe('')
}

const written = pageTable.filter(({ path }) => existsSync(`src${path}.vue`))
const GROUP = 12

test.describe.configure({ mode: 'parallel' })

// Opened one after another in a running app: that is how pages meet, and it is quick.
for (let start = 0; start < written.length; start += GROUP) {
  const pages = written.slice(start, start + GROUP)
  const names = `pages ${start + 1} to ${start + pages.length}`

  test.describe(names, () => {
    test.beforeEach(async ({ app }) => {
      test.setTimeout(120_000)
      app.expectedFaults.push(/ERR_CONNECTION_REFUSED/)
      await app.startAs('learner')
    })

    test('open without a fault and keep long names in', async ({ app }) => {
      await app.page.setViewportSize({ width: 360, height: 640 })
      await changeAnswers(app, lengthen)
      for (const { path } of pages) {
        await openPage(app, path)
        const [inside, width] = await app.top
          .locator('.page-scroll')
          .evaluate((box) => [box.scrollWidth, box.clientWidth])
        expect.soft(inside, `${path} is wider than the phone`).toBe(width)
        await app.page.goto('about:blank')
      }
    })

    test('stand where the gateway answers null', async ({ app }) => {
      for (const drop of [dropData, dropDetails]) {
        await changeAnswers(app, drop)
        for (const { path } of pages) {
          await openPage(app, path)
          await expect.soft(app.top.locator('.load-again'), `${path}: ${drop.name}`).toHaveCount(0)
          await app.page.goto('about:blank')
        }
      }
    })
  })
}
