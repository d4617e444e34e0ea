/** A campaign's page on a slow connection, where responses arrive in any order. */
import { setTimeout as sleep } from 'node:timers/promises'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { type App, expect, globel, test } from '../support/app'

/**
 * Each title is both the name of a button on the poster and a text in the block it leads to. One
 * test runs per title.
 */
const ENTRIES = ['本期活动', '热招职位', '名企直播', '通勤听书', '学币好礼']

/** Distance (px) between a block's top and the lower edge of the page's header. */
const offPlace = (app: App, title: string) =>
  app.top.locator('.campaign-block', { hasText: title }).evaluate((block) => {
    const header = block.closest('.page')!.querySelector('.cu-bar')!
    // Rounding ignores fractions of a pixel: a block at 99.6 below a header that ends at 100 gives
    // 0. The absolute value makes a block that went too far count as well.
    return Math.round(Math.abs(block.getBoundingClientRect().top - header.getBoundingClientRect().bottom))
  })

for (const title of ENTRIES) {
  test(`the page scrolls to "${title}" and stays there while content above it is loading`, async ({
    app,
  }) => {
    await app.startAs('learner')
    // The images, the products and the banners arrive one after the other, so the content above
    // the block keeps growing after the page has scrolled.
    await app.page.route('**/cdn/data/img/**', async (route) => {
      await sleep(200)
      await route.continue()
    })
    await app.answer({ path: `${globel.getProducts}/`, delay: 900 })
    await app.answer({ path: `${globel.getCommonBanners}/`, delay: 1300 })
    await app.open($mRoutesConfig.DOUBLETWELEVE)
    // Not every web view keeps the scroll position by itself.
    await app.page.addStyleTag({ content: '.page-scroll { overflow-anchor: none }' })
    await app.top.locator('.campaign-poster').getByRole('button', { name: title }).click()
    await expect.poll(() => offPlace(app, title), 'before the products have loaded').toBe(0)
    await expect(app.top.locator('.campaign-product')).toHaveCount(60)
    // The banners come later than the products, so the place is checked again when no request is
    // left.
    await app.settled()
    expect(await offPlace(app, title), 'after everything has loaded').toBe(0)
  })
}

test('a banner of the start page opens the campaign, whose links lead on and back', async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  const activities = app.top.locator('.home-module', { hasText: '本周活动' })
  await activities.getByRole('button').first().click()
  await expect(app.at($mRoutesConfig.DOUBLETWELEVE)).toBeVisible()

  const column = app.top.locator('.anchor-column')
  await expect(column).toBeHidden()
  await app.scrollTo(91)
  await column.getByRole('button', { name: '热招职位' }).click()
  await expect.poll(() => offPlace(app, '热招职位')).toBe(0)
  await app.settled()
  // Drops the requests so far, so that the list below holds only those made from here on. Coming
  // back may reload the jobs, but not the other items.
  await app.forgetRequests()
  await app.top.locator('.job-item').first().click()
  await expect(app.at($mRoutesConfig.JOBDETAIL)).toBeVisible()
  // A first visit shows a guide over the page: "back" would only close that.
  await app.page.getByText('我知道了').click()
  await app.back()
  await app.settled()
  expect(await offPlace(app, '热招职位')).toBe(0)
  expect((await app.requests('/b/material/wxapp/comCardItemHome/')).map(({ path }) => path)).toEqual([
    expect.stringContaining(globel.getJobLiveList),
  ])

  await column.getByRole('button', { name: '分享活动' }).click()
  await expect(app.page.getByText('朋友圈')).toBeVisible()
})
