/** The school's website, which the school composes of blocks. */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'
import { inPhoneApp } from '../support/phoneApp'

const WEBSITE = $mRoutesConfig.officialWebsite
/**
 * The exact name keeps out blocks whose heading only contains the title. The heading is searched
 * inside each module, so the result is the whole block and not just its heading.
 */
const block = (app: App, title: string) =>
  app.top.locator('.home-module').filter({ has: app.page.getByRole('heading', { name: title, exact: true }) })

test('a learner gets to know the school, calls it and finds it on the map', async ({ app }) => {
  await app.startAs('learner')
  await app.open(WEBSITE)
  await expect(block(app, '关于我们')).toContainText('把证考下来')
  // The demo school has seven blocks. The app leaves out the one whose type it doesn't know.
  await expect(app.top.locator('.home-module')).toHaveCount(6)

  const teachers = block(app, '名师团队')
  await teachers.scrollIntoViewIfNeeded()
  await expect(teachers.getByRole('heading', { name: '许念安' })).toBeVisible()
  // Mouse positions count from the viewport, so the box is measured only after the block has been
  // scrolled into view. The drags below all start from this one point.
  const { x, y, width } = (await teachers.locator('.teacher-stack').boundingBox())!
  const middle = { x: x + width / 2, y: y + 60 }
  await app.drag(middle, { ...middle, x: middle.x - 80 })
  await expect(teachers.getByRole('heading', { name: '周以宁' })).toBeVisible()
  // One drag to the left went from 许念安 to 周以宁. Two to the right go back past 许念安 to 顾行舟, so the
  // stack continues before its first card.
  await app.drag(middle, { ...middle, x: middle.x + 80 })
  await app.drag(middle, { ...middle, x: middle.x + 80 })
  await expect(teachers.getByRole('heading', { name: '顾行舟' })).toBeVisible()
  await app.drag(middle, { ...middle, y: middle.y - 50 })
  await expect(
    teachers.getByRole('heading', { name: '顾行舟' }),
    'a vertical drag scrolls the page',
  ).toBeVisible()

  const honors = block(app, '荣誉与见证')
  await honors.scrollIntoViewIfNeeded()
  // Index 2 is the third picture, which is why the viewer shows 3 / 5.
  await honors.getByRole('button').nth(2).click()
  await expect(app.page.getByText('3 / 5')).toBeVisible()
  await app.back()

  const contact = block(app, '联系我们')
  await contact.scrollIntoViewIfNeeded()
  await contact.getByRole('button', { name: '拨打电话' }).click()
  await expect(app.page.getByText('拨打 400-000-1001')).toBeVisible()
  await app.page.getByText('取消').click()
  const map = app.page.getByText('打开地图')
  await contact.getByRole('button', { name: '查看地图' }).click()
  await expect(map).toBeVisible()
  await app.page.getByText('取消').click()

  // Holding the geocoder's answer keeps the map from opening until another page is on top.
  // Releasing it before that page has appeared would test nothing.
  const release = await app.hold('/ws/geocoder/v1/')
  await contact.getByRole('button', { name: '查看地图' }).click()
  await app.goto('FEEDBACK')
  await app.at($mRoutesConfig.FEEDBACK).waitFor()
  release()
  // A count of 0 would pass at once, even if the map were about to open, so the late answer has to
  // be dealt with first.
  await app.settled()
  await expect(map, "the map doesn't open over another page").toHaveCount(0)
})

for (const isPhoneApp of [false, true])
  test(`one of a hotline's two numbers can be dialled in ${isPhoneApp ? 'a phone app' : 'a browser'}`, async ({
    app,
  }) => {
    if (isPhoneApp) await inPhoneApp(app)
    // Each line mixes a label with a number, and the first also has an extension. The button shows
    // only 400-000-1001, and the dialled address drops the hyphens: tel:4000001001.
    const hotLine = '白天 400-000-1001 转 8\n夜间 13800000009'
    await app.answer({ path: globel.getOrgContact, data: { hotLine } })
    await app.startAs('learner')
    await app.open(WEBSITE)
    // Blocks show their content only near the screen.
    await block(app, '联系我们').scrollIntoViewIfNeeded()
    const button = (name: string) => app.page.getByRole('button', { name, exact: true })
    await button('拨打电话').click()
    // The wait starts before the tap, since a request that is already over can't be caught
    // afterwards.
    const call = app.page.waitForRequest(/^tel:/)
    await button('400-000-1001').click()
    if (!isPhoneApp) await button('呼叫').click()
    expect((await call).url()).toBe('tel:4000001001')
  })

test('pulling down reloads the website and its blocks, and what fails to load stays as it was', async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /→ (500|200, code 0)/)
  await app.startAs('learner')
  await app.open(WEBSITE)
  await expect(block(app, '联系我们')).toBeAttached()
  await app.settled()

  const pull = () => app.drag({ x: 200, y: 400 }, { x: 200, y: 700 })
  await app.answer({ path: globel.getOrgInfo, data: { info: '<p>新校区开放了</p>' } })
  // In the first pull one block gets new data and another fails. In the second pull the list of
  // blocks itself fails.
  await app.answer({ path: globel.getOrgContact, status: 500 })
  await pull()
  await expect(block(app, '关于我们')).toContainText('新校区开放了')

  await app.answer({ path: globel.getOrgItem, msg: '系统繁忙' })
  // Clears what the first pull has requested, so the checks below count the second pull only.
  await app.forgetRequests()
  await pull()
  await expect.poll(async () => (await app.requests(globel.getOrgItem)).length).toBe(1)
  await app.settled()
  // Without a new list the blocks aren't loaded again, so the text from the first pull stays.
  expect(await app.requests(globel.getOrgInfo)).toEqual([])
  await expect(block(app, '关于我们')).toContainText('新校区开放了')
  const contact = block(app, '联系我们')
  await contact.scrollIntoViewIfNeeded()
  await expect(contact).toContainText('400-000-1001')
})
