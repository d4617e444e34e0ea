/*
 * Runs the modules of the home page's career tab in a browser: jobs, live rooms, articles and
 * books. A test picks its user with `startAs`, opens a module through `openModule`, acts on
 * visible names and then checks the screen or the requests recorded so far. Prepared answers,
 * routes and holds have to be in place before the step that sends the request. Where requests are
 * counted after a certain step, `forgetRequests` comes first, so that earlier loading doesn't
 * count.
 */
import { moment } from '../../demo/school/time'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'
import { tapTwice } from '../support/tapTwice'

const HOME = '/pages/pageHome/pageHome'

const scroller = (app: App) => app.top.locator('.page-scroll')
const place = (app: App) => scroller(app).evaluate((box) => box.scrollTop)
/**
 * Without `exact`, Playwright also accepts names that merely contain the given one, and two
 * matching tabs would make a click fail.
 */
const moduleName = (app: App, name: string) => app.top.getByRole('tab', { name, exact: true })

/**
 * `index` selects the tab of the home page and `type` the module inside it.
 */
const openModule = (app: App, type: string) => app.open(HOME, { index: 'job', type })

test('a module keeps its list and scroll position while another one is open', async ({ app }) => {
  await app.startAs('learner')
  await openModule(app, 'job')
  await app.readTo(app.text('康复治疗助理'))
  const left = await place(app)
  // Rules out a list that hardly scrolled: comparing 0 with 0 at the end would prove nothing.
  expect(left).toBeGreaterThan(300)

  await moduleName(app, '直播').click()
  await expect(app.text('直播中')).toBeInViewport()
  // From here on, a request for jobs can only come from returning to the module, so the list at
  // the end must be empty.
  await app.forgetRequests()
  await moduleName(app, '职位').click()
  await expect(app.text('康复治疗助理')).toBeInViewport()
  expect(await place(app)).toBe(left)
  expect(await app.requests(globel.getInnerPushList)).toEqual([])
})

test('the modules reload if the app has been open since yesterday', async ({ app }) => {
  const jobsAsked = async () => (await app.requests(globel.getInnerPushList)).length
  // The evening of day 0. The clock is set before the app starts, so the modules load with this
  // date.
  await app.setTime(moment(0, '21:30'))
  await app.startAs('learner')
  await openModule(app, 'job')
  await app.text('手术室护士').waitFor()
  await moduleName(app, '直播').click()
  await app.goto('APPLIED')
  // Requests still under way have to end before they are forgotten, or they could pass for the
  // reload.
  await app.settled()
  await app.forgetRequests()
  // Moves the date to the next morning without firing the timers in between, so the reload has to
  // come from returning to the page.
  await app.page.clock.setSystemTime(moment(1, '07:00'))
  await app.back()
  await moduleName(app, '职位').click()
  // The request may follow the click with a delay, hence the polling.
  await expect.poll(jobsAsked).toBeGreaterThan(0)
})

test('after looking at their applications, learners return to the list of jobs that they had chosen', async ({
  app,
}) => {
  await app.startAs('learner')
  await openModule(app, 'job')
  await moduleName(app, '往期内推').click()
  await app.top.getByRole('button', { name: /^已申请/ }).click()
  await app.at('/pagesJob/pages/applied/applied').getByRole('button', { name: '返回' }).click()
  await app.settled()
  await expect(moduleName(app, '往期内推')).toHaveAttribute('aria-selected', 'true')
})

test('a page of articles that failed can be reloaded, and no article is lost or shown twice', async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /getReadList → 500/)
  // Fails the second page of articles once. The retry goes through to the backend.
  await app.page.route(/getReadList\?.*current=2/, (route) => route.fulfill({ status: 500 }), { times: 1 })
  await app.startAs('visitor')
  await openModule(app, 'read')
  // Click without scrolling there: the end of the list reloads by itself.
  await app.top.getByRole('button', { name: '加载失败，点击重试' }).dispatchEvent('click')
  const titles = await app.readAll(app.top.locator('.article-item strong'))
  // The two numbers catch different mistakes: a lost article lowers the first, and one shown twice
  // in place of another lowers the second.
  expect([titles.length, new Set(titles).size]).toEqual([12, 12])
})

test("a learner's like for a live room also shows in the list", async ({ app }) => {
  await app.startAs('learner')
  await openModule(app, 'live')
  const room = app.top.locator('.live-room-item').filter({ hasText: '护士长带你看病房' })
  // '喜欢' is also part of '已喜欢', the label after a like, so the match has to be exact.
  await expect(room.getByLabel('喜欢', { exact: true })).toHaveText('1286')

  await room.click()
  const heart = app.at('/pagesJob/pages/liveRoomDetail/liveRoomDetail').getByRole('button', { name: /^喜欢/ })
  await tapTwice(heart)
  await app.back()
  // Two taps on the detail page turn 1286 into 1288, and the list has to show the sum after going
  // back.
  await expect(room.getByLabel('已喜欢')).toHaveText('1288')
})

test('a reading banner with an https address opens the web page', async ({ app }) => {
  // The `?` and `&` would cut the address short if it were passed on to the web view's page
  // without encoding.
  const address = 'https://example.org/books?id=1&from=app'
  // Answers for the web page, so the test needs no connection to it.
  await app.page.route('https://example.org/**', (route) => route.fulfill({ body: 'books' }))
  await app.answer({
    path: globel.getEbookBanner,
    data: [{ imgUrl: '/cdn/data/img/banner/a.png', relation: address }],
  })
  await app.startAs('learner')
  await openModule(app, 'eBook')
  await app.top.getByRole('button', { name: '第1张图片' }).click()
  await expect(app.at('/pagesBase/pages/web-view/web-view').locator('iframe')).toHaveAttribute('src', address)
})

test('the quote of the day opens as a poster and can be saved', async ({ app }) => {
  await app.startAs('learner')
  await openModule(app, 'eBook')
  await app.top.getByRole('button', { name: '每日一签' }).click()
  const poster = app.page.getByRole('dialog', { name: '海报' })
  await expect(poster.getByRole('img', { name: '不必等到准备好，先翻开第一页' })).toBeVisible()
  // The wait starts before the clicks, since an event that fires earlier would be missed. It is
  // awaited after '允许' has been clicked, because saving asks for permission first.
  const download = app.page.waitForEvent('download')
  await poster.getByRole('button', { name: '保存图片' }).click()
  await app.page.getByRole('button', { name: '允许', exact: true }).click()
  expect((await download).suggestedFilename()).toMatch(/\.jpeg$/)
  await app.told('保存成功')
  await app.back()
  await expect(poster).toBeHidden()
})

/** Opens the list of categories. Returns one that belongs to another board. */
async function findCategory(app: App) {
  await app.top.getByRole('button', { name: '全部分类' }).click()
  // Looks inside the section with the board's heading, as other boards may have a category of the
  // same name. The locator is resolved when it is used, so nothing is tapped yet.
  return app.top
    .locator('section')
    .filter({ has: app.page.getByRole('heading', { name: '教师资格' }) })
    .getByRole('button', { name: '政策解读' })
}

test('a category of another board switches the learner to that board', async ({ app }) => {
  await app.startAs('learner')
  await openModule(app, 'read')
  const category = await findCategory(app)
  await category.click()
  await expect(moduleName(app, '职场故事')).toHaveCount(0)
  await expect(moduleName(app, '墨岚')).toHaveAttribute('aria-selected', 'true')
  await expect(moduleName(app, '政策解读')).toHaveAttribute('aria-selected', 'true')
})

test('a page opened while the board is changing stays open, and the new board shows afterwards', async ({
  app,
}) => {
  await app.startAs('learner')
  await openModule(app, 'read')
  const category = await findCategory(app)
  // The hold has to exist before the tap that changes the board. It keeps that change unfinished
  // until the other page is open.
  const release = await app.hold(globel.GETUSERINFO)
  await category.click()
  await app.goto('APPLIED')
  release()
  // Lets the change of board finish while the other page is on top, which is when it could close
  // that page by mistake.
  await app.settled()
  await expect(app.at('/pagesJob/pages/applied/applied')).toBeVisible()
  await app.back()
  await expect(moduleName(app, '政策解读')).toBeVisible()
  await expect(moduleName(app, '职场故事')).toHaveCount(0)
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
})

test('the jobs are from the chosen region', async ({ app }) => {
  await app.startAs('visitor')
  await openModule(app, 'job')
  const region = app.top.getByRole('button', { name: '所在地区' })
  const chosen = app.top.locator('.van-picker-column__item--selected')
  const choose = async (area: string) => {
    await region.click()
    await app.text(area).click()
    // The picker needs a moment to turn to the tapped area. Confirming earlier could submit the
    // area selected before.
    await expect(chosen.filter({ hasText: area })).toBeVisible()
    await app.text('确定').click()
  }
  await choose('宁波市')
  await expect(region).toContainText('浙江省--宁波市')
  await expect(app.text('养老院护士长')).toBeVisible()
  await expect(app.text('病房护士')).toBeHidden()

  await region.click()
  // Opened again, the picker starts from the confirmed region. It is then closed without
  // confirming, and the next choice begins from there.
  await expect(chosen).toHaveText(['浙江省', '宁波市'])
  await app.top.getByRole('button', { name: '关闭' }).last().click()
  await choose('全省')
  await expect(app.text('病房护士')).toBeVisible()
  await expect(region).toContainText('浙江省')

  // The whole country clears both levels, so the last request must carry an empty province and an
  // empty city.
  await choose('全国')
  await expect(region).not.toContainText('浙江省')
  await expect(app.text('病房护士')).toBeVisible()
  // The previous list may have requested its next page until then.
  await expect
    .poll(async () => (await app.requests(globel.getInnerPushList)).at(-1)?.query)
    .toMatchObject({ province: '', city: '' })
})

test.describe('the career modules', () => {
  test('are those that the school has switched on', async ({ app }) => {
    // '1' switches a module off and '0' leaves it on: the live rooms must be missing although the
    // school has named them.
    const modules = [
      { moduleType: 'live', moduleName: '直播', isDisabled: '1' },
      { moduleType: 'lib', moduleName: '文库', isDisabled: '0' },
    ]
    await app.answer({ path: globel.getAstrictModuleList, data: modules })
    await app.startAs('visitor')
    // No `type` is given, so the first module that is switched on has to be selected.
    await app.open(HOME, { index: 'job' })
    await expect(moduleName(app, '文库')).toHaveAttribute('aria-selected', 'true')
    await expect(app.text('护士面试高频 60 问')).toBeVisible()
    await expect(moduleName(app, '直播')).toHaveCount(0)
  })

  test('can be reloaded', async ({ app }) => {
    app.expectedFaults.push(STATUS_LINE, /getAstrictModuleList → 500/)
    await app.answer({ path: globel.getAstrictModuleList, status: 500 })
    await app.startAs('visitor')
    await app.open(HOME, { index: 'job' })
    await app.text('重新加载').waitFor()
    // An empty list is a valid answer, not a failure: the page then shows a hint instead of the
    // button to reload.
    await app.answer({ path: globel.getAstrictModuleList, data: [] })
    await app.text('重新加载').click()
    await expect(app.text('可在后台配置相关模块')).toBeVisible()
  })

  test('show only articles while an app store reviews the app', async ({ app }) => {
    await app.answer({ path: globel.GETAPPCHECKSTATUSVERSION, data: { version: 1 } })
    await app.startAs('visitor')
    // Asks for the books on purpose. That module is missing here, and the articles have to open in
    // its place.
    await openModule(app, 'eBook')
    await expect(moduleName(app, '墨岚')).toBeVisible()
    await expect(moduleName(app, '悦读')).toHaveCount(0)
    await expect(app.top.getByPlaceholder('请输入文章名称')).toBeVisible()
  })
})

test("choosing a module doesn't move the others, and a closing sheet lets taps through", async ({ app }) => {
  await app.startAs('visitor')
  await openModule(app, 'job')
  const placeOf = async (name: string) => (await moduleName(app, name).boundingBox())!.x
  const before = await placeOf('文库')
  await moduleName(app, '墨岚').click()
  expect(await placeOf('文库')).toBe(before)
  await moduleName(app, '职位').click()

  const past = moduleName(app, '往期内推')
  const cross = app.page.getByRole('dialog').getByRole('button', { name: '关闭' })
  await app.top.getByRole('button', { name: '所在地区' }).click()
  // A trial click waits until the button stands still and can be hit, but doesn't press it. The
  // sheet has then finished opening, and the measured places are final.
  await cross.click({ trial: true })
  // Both centres are measured before the first tap, as measuring in between would give the sheet
  // time to close. A box at x 10 with a width of 20 has its centre at 20.
  const [first, second] = (await Promise.all([cross.boundingBox(), past.boundingBox()])).map((box) => ({
    x: box!.x + box!.width / 2,
    y: box!.y + box!.height / 2,
  }))
  // Raw taps hit whatever lies at the point. A click on the locator would wait for the sheet to go
  // away and hide the very problem tested here.
  await app.page.touchscreen.tap(first.x, first.y)
  await app.page.touchscreen.tap(second.x, second.y)
  await expect(past).toHaveAttribute('aria-selected', 'true')
})
