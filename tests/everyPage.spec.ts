import { existsSync, readdirSync } from 'node:fs'
import { pageTable } from '../src/kernel_module/common/pageTable'
import { expect, test, type App } from './support/app'
import { lessonQuery } from './support/lesson'

const told = readdirSync('tests').filter((folder) => existsSync(`tests/${folder}/openedWith.ts`))
const queries: Record<string, Record<string, string>> = Object.assign(
  {},
  ...(await Promise.all(told.map((folder) => import(`./${folder}/openedWith.ts`)))).map(
    ({ openedWith }) => openedWith,
  ),
)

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
  await app.page.route(/localhost:\d+\/(?!auth|cdn|assets|demo)\w+\//, async (route) => {
    const response = await route.fetch()
    const body = await response.text()
    const isJson = response.headers()['content-type']?.includes('json')
    await route.fulfill({ response, body: isJson ? JSON.stringify(JSON.parse(body, change)) : body })
  })
}

const answers = {
  'with names as long as they get': lengthen,
  'where the gateway answers null': dropData,
  'where rows lack their lists and records': dropDetails,
}

const written = pageTable.filter(({ path }) => existsSync(`src${path}.vue`))
const staffPages = ['/pagesTimChat/', '/pagesSystem/pages/message/']
const isForStaff = ({ path }: { path: string }) => staffPages.some((folder) => path.startsWith(folder))
/** So many that the app's own start counts little, so few that every worker has its share. */
const GROUP = 10

const groups = (['learner', 'staff'] as const).flatMap((account) => {
  const pages = written.filter((page) => isForStaff(page) === (account === 'staff'))
  return Array.from({ length: Math.ceil(pages.length / GROUP) }, (_, at) => ({
    name: `${account}'s pages from ${at * GROUP + 1}`,
    account,
    pages: pages.slice(at * GROUP, (at + 1) * GROUP),
  }))
})

for (const { name, account, pages } of groups) {
  for (const [how, change] of Object.entries(answers)) {
    test(`${name} stand ${how}`, async ({ app }) => {
      app.expectedFaults.push(/ERR_CONNECTION_REFUSED/)
      await app.page.setViewportSize({ width: 360, height: 640 })
      await changeAnswers(app, change)
      await app.startAs(account)
      await app.open('/pagesBase/pages/agreement/userAgreement')
      for (const { path } of pages) {
        await app.replace(path, { ...lessonQuery, ...queries[path] })
        await app.at(path).waitFor()
        await app.settled()
        await expect.soft(app.top, path).toHaveText(/\S/)
        await expect.soft(app.top.locator('.page-failed, .load-again'), path).toHaveCount(0)
        const tooWide = () =>
          app.top.locator('.page-scroll').evaluate((box) => box.scrollWidth - box.clientWidth)
        await expect.configure({ soft: true }).poll(tooWide, `${path} is wider than the phone`).toBe(0)
      }
    })
  }
}
