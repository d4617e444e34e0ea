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

async function lengthenNames(app: App) {
  await app.page.route(/localhost:\d+\/(b|classes)\//, async (route) => {
    const response = await route.fetch()
    const lengthen = (key: string, value: unknown) =>
      isName.test(key) && typeof value === 'string' && /\p{Script=Han}/u.test(value) ? value + LONG : value
    const body = await response.text()
    await route.fulfill({ response, body: JSON.stringify(JSON.parse(body, lengthen)) })
  })
}

const written = pageTable.filter(({ path }) => existsSync(`src${path}.vue`))
const GROUP = 12

// Opened one after another in a running app: that is how pages meet, and it is quick.
for (let start = 0; start < written.length; start += GROUP) {
  const pages = written.slice(start, start + GROUP)
  test(`pages ${start + 1} to ${start + pages.length} open without a fault and keep long names in`, async ({
    app,
  }) => {
    test.setTimeout(120_000)
    app.expectedFaults.push(/ERR_CONNECTION_REFUSED/)
    await app.page.setViewportSize({ width: 360, height: 640 })
    await lengthenNames(app)
    await app.startAs('learner')
    for (const { path } of pages) {
      await app.open(path, { ...lessonQuery, ...queries[path] })
      await app.page.waitForLoadState('networkidle')
      await expect(app.top.locator('.page-failed'), path).toHaveCount(0)
      expect((await app.page.locator('main').innerText()).trim(), path).not.toBe('')
      const [inside, width] = await app.top
        .locator('.page-scroll')
        .evaluate((box) => [box.scrollWidth, box.clientWidth])
      expect.soft(inside, `${path} is wider than the phone`).toBe(width)
      await app.page.goto('about:blank')
    }
  })
}
