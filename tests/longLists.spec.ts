/** Lists that grow over the years render only the rows near the screen. */
import { openedWith } from './pagesIndex/openedWith'
import { expect, globel, test, type App } from './support/app'

/**
 * Large enough that rendering every row would show in the count at the end of each test, which
 * allows fewer than 40 of these 3000.
 */
const ROWS = 3000
const NEWS = '/pagesIndex/pages/dynamicDetail/dynamicDetail'

/**
 * Puts all rows into a single page of results, so scrolling needs no further page. `at` counts
 * from 0 and `id` from 1: the entry at 0 gets id '1', the last one '3000'.
 */
const rowsOf = (row: (id: string, at: number) => Record<string, unknown>) => ({
  total: 1,
  pages: 1,
  records: Array.from({ length: ROWS }, (_, at) => ({ id: `${at + 1}`, ...row(`${at + 1}`, at) })),
})

const LISTS: { name: string; route: string; query?: Record<string, string>; path: string; data: unknown }[] =
  [
    {
      name: 'check-ins',
      route: '/pagesPunch/pages/punchCardResult/punchCardResult',
      path: globel.getThemeRecordPage,
      // Different numbers of likes make rows of different heights.
      data: rowsOf((id, at) => ({ stuName: `第${id}行`, likeRecord: '早起的阿泽、'.repeat((at % 5) * 8) })),
    },
    {
      name: 'orders',
      route: '/pagesSystem/pages/myOrder/myOrder',
      path: globel.getOrdersByUserId,
      data: rowsOf((id, at) => ({
        productName: `第${id}行`,
        state: 6,
        isComment: at % 3 ? '1' : '0',
        comment: '1',
      })),
    },
    {
      name: 'books in three columns',
      route: '/pagesSystem/pages/myBookrack/bookrack',
      path: globel.matEbookStuBookrack,
      data: rowsOf((id) => ({ title: `第${id}行` })),
    },
    {
      name: 'comments on a news post',
      route: NEWS,
      query: openedWith[NEWS],
      path: globel.getOrgEvaluationByPage,
      data: {
        orgEvaluationVOS: rowsOf((id, at) => ({
          evaluationTest: `第${id}行${'下周轮到我跟岗！'.repeat(at % 9)}`,
        })),
      },
    },
  ]

interface Row {
  text: string
  top: number
  bottom: number
}

/** The rows on the screen, from top to bottom. */
const rowsInSight = (app: App): Promise<Row[]> =>
  app.top.locator('.page-list-row').evaluateAll((rows) =>
    rows
      .map((row) => {
        // Both edges are relative to the window, so a row ending at -5 has left the screen and is
        // filtered out below.
        const { top, bottom } = row.getBoundingClientRect()
        // The label identifies a row in two snapshots. A row with several labels goes by its
        // first, and one without a label makes the test fail here.
        return { text: row.textContent.match(/第\d+行/)![0], top, bottom }
      })
      .filter(({ top, bottom }) => bottom > 0 && top < innerHeight),
  )

/** Scrolls the list and checks that the rows move with it: none jumps, overlaps or is missing. */
async function scrollBy(app: App, by: number) {
  // This snapshot must be taken before scrolling, as the distances below compare both.
  const before = await rowsInSight(app)
  await app.top.locator('.page-scroll').evaluate((box, by) => void (box.scrollTop += by), by)
  await app.settled()
  const after = await rowsInSight(app)
  // `slice(1)` shifts the index, so `after[at]` is the row above: one ending at 100 and the next
  // starting at 110 give 10. Equal gaps leave one value in the set. Fewer than two rows leave
  // none, which fails too.
  const gaps = after.slice(1).map(({ top }, at) => Math.round(top - after[at].bottom))
  expect(new Set(gaps).size, `gaps between rows: ${gaps}`).toBe(1)
  const common = after.flatMap((row) =>
    before.filter(({ text }) => text === row.text).map(({ top }) => top - row.top),
  )
  // Without a row in both snapshots, the loop below would check nothing and pass.
  expect(common.length).toBeGreaterThan(0)
  // A row at 500 that is now at 100 has moved by 400. The tolerance of under 2 pixels absorbs
  // rounded positions.
  for (const moved of common) expect(Math.abs(moved - by)).toBeLessThan(2)
}

for (const { name, route, query, path, data } of LISTS)
  test(`a long list renders only the rows near the screen: ${name}`, async ({ app }) => {
    await app.answer({ path, data })
    await app.startAs('learner')
    await app.open(route, query)
    await app.text('第1行').scrollIntoViewIfNeeded()
    // Down 4800 pixels, then up 2000, so the position remembered below lies well inside the list.
    for (let step = 0; step < 12; step++) await scrollBy(app, 400)
    for (let step = 0; step < 5; step++) await scrollBy(app, -400)

    const [place, read] = [await app.scrollTop(), await rowsInSight(app)]
    await app.goto('HELPCENTRE')
    await expect(app.at('/pagesSystem/pages/helpCentre/helpCentre')).toBeVisible()
    await app.back()
    await expect(app.at(route)).toBeVisible()
    await app.settled()
    expect(await app.scrollTop()).toBe(place)
    expect(await rowsInSight(app)).toEqual(read)

    // `scrollHeight` exceeds the largest possible position, and the browser stops at the end.
    await app.top.locator('.page-scroll').evaluate((box) => box.scrollTo(0, box.scrollHeight))
    await expect(app.text(`第${ROWS}行`)).toBeVisible()
    expect(await app.top.locator('.page-list-row').count()).toBeLessThan(40)
  })
