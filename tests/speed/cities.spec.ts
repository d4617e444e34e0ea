/*
 * Measures how much work the city picker does with 2000 cities from a prepared answer. The steps
 * build on each other: open the list, jump to a letter, search, refine the search and empty it.
 * Each step is measured separately, and the slowest one must stay within the limit.
 */
import { expect, globel, test } from '../support/app'
import { workOf } from './work'

test('a city is found among two thousand without a delay', async ({ app }) => {
  const starts = [...'北长重厦杭宁云成武苏']
  // The first character follows from the last digit: 1006 gives 云1006市 and 1998 gives 武1998市, the
  // names expected below.
  const data = Array.from({ length: 2000 }, (_, at) => ({ name: `${starts[at % 10]}${at}市` }))
  await app.answer({ path: globel.getCitys, data })
  await app.startAs('learner')
  await app.open('/pagesJob/pages/recommend/expect/expect')
  await app.settled()
  const workDone = await workOf(app)
  const measured: Record<string, number> = {}
  async function measure(what: string, act: () => Promise<unknown>) {
    const before = await workDone()
    await act()
    // Work that starts after the action has returned counts too.
    await app.settled()
    measured[what] = Math.round((await workDone()) - before)
  }

  await measure('opening', async () => {
    await app.top.getByRole('button', { name: '工作城市' }).click()
    await expect(app.text('北0市')).toBeVisible()
  })
  await measure('jumping', async () => {
    await app.top.getByRole('button', { name: 'Y', exact: true }).click()
    await expect(app.text('云1006市')).toBeInViewport()
  })
  const search = app.top.getByPlaceholder('请输入城市名称')
  // Every name ends in 市, so this search keeps all 2000 cities.
  await measure('first character', () => search.fill('市'))
  await measure('next characters', async () => {
    await search.fill('1998')
    await expect(app.text('武1998市')).toBeInViewport()
  })
  await measure('emptying', () => search.fill(''))
  // A slow phone takes five times as long, and must respond to a tap within a third of a second.
  console.log('ms of work (at most 60)', measured)
  expect(Math.max(...Object.values(measured))).toBeLessThanOrEqual(60)
})
