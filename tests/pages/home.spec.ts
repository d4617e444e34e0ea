/** The home page's course, learning and personal tabs. */
import { moment } from '../../demo/school/time'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'

const HOME = '/pages/pageHome/pageHome'

/**
 * Matches part of a name as well, unlike the exact match used for the career modules.
 */
const choice = (app: App, name: string) => app.top.getByRole('tab', { name })
const course = (app: App, name: string) => app.top.getByRole('button', { name })

/** The same build with three tabs, and the courses as the first. */
async function placeThreeTabs({ page }: App) {
  // Has to run before the app is opened, since the script is changed on its way to the browser.
  // `replace` changes the first occurrence and leaves the script as it is if the list of tabs
  // isn't found.
  await page.route('**/assets/index-*.js', async (route) => {
    const answer = await route.fetch()
    const body = (await answer.text()).replace('home,course,job,learn,user', 'course,learn,user')
    await route.fulfill({ response: answer, body })
  })
}

async function closeAdvert({ page }: App) {
  // The click waits for the dialog, so a test that calls this also fails if the advertisement
  // doesn't open.
  await page.getByRole('dialog', { name: '活动' }).getByRole('button', { name: '关闭' }).click()
}

test('a visitor finds a course and opens it', async ({ app }) => {
  await placeThreeTabs(app)
  await app.startAs('visitor')
  await app.open()

  await expect(course(app, '护考全程系统班').last()).toBeVisible()
  await choice(app, '教育教学').click()
  await choice(app, '教师资格').click()
  await choice(app, '免费体验').click()
  await course(app, '教资报考一次说清').last().click()

  await expect(app.at('/pagesCourse/pages/shopDetails/shopDetails')).toBeVisible()
  // The `$` allows nothing after the number, so the id is the URL's last parameter.
  expect(app.page.url()).toMatch(/shopDetails\?id=\d+$/)
  await app.back()
  await expect(course(app, '教资报考一次说清').last()).toBeVisible()
})

test('a category shows each of its courses once', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'course' })
  // The closing line appears when there is nothing left to load. Counting before that could miss
  // courses.
  await app.text('- 全部加载完毕啦 -').scrollIntoViewIfNeeded()

  const names = await app.top.locator('[data-first-content] strong').allTextContents()
  // The length finds missing courses and the set finds repeated ones: six different names and one
  // repeated would give 7 and 6.
  expect(names).toHaveLength(7)
  expect(new Set(names).size).toBe(7)
})

test('a reload shows the tab that was open', async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  await app.tab('学习').click()
  await expect(app.text('我的班级')).toBeVisible()
  await app.page.reload()
  await expect(app.text('我的班级')).toBeVisible()

  // The second round goes one level deeper: the reload has to restore the module inside the tab as
  // well.
  await app.tab('成长').click()
  await choice(app, '文库').click()
  await app.page.reload()
  await expect(choice(app, '文库')).toHaveAttribute('aria-selected', 'true')
})

test('a tab whose code fails to load can be reloaded', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE)
  // Blocks just the code of the personal tab, so the rest of the app starts normally.
  await app.page.route('**/assets/user-tab-*.js', (route) => route.abort())
  await app.startAs('learner')
  await app.open()
  await app.tab('我的').click()
  await app.top.getByRole('button', { name: '重新加载' }).waitFor()
  // The block has to go before the button is tapped, or the reload would fail in the same way.
  await app.page.unroute('**/assets/user-tab-*.js')
  await app.top.getByRole('button', { name: '重新加载' }).click()
  // Taps the tab again, so the test doesn't depend on which one is open after the reload.
  await app.tab('我的').click()
  await expect(app.text('晚风有信')).toBeVisible()
})

test("a late response doesn't replace what the learner has chosen since", async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'course' })
  // The first templates must have arrived, or their request would use up the single delayed answer
  // below.
  await choice(app, '系统精讲').waitFor()

  // The delay applies to one request, the one for '医护健康'. '教育教学' is answered at once, so the older
  // answer arrives last.
  await app.answer({ path: globel.getTemplateList, delay: 1500, times: 1 })
  const lateTemplates = app.nextAnswer(globel.getTemplateList)
  await choice(app, '医护健康').click()
  await choice(app, '教育教学').click()
  await expect(course(app, '教资笔试全科班').last()).toBeVisible()

  // The same race one level down: the products of '免费体验' come a second late, after '系统精讲' has been
  // chosen again.
  await app.answer({ path: globel.getClassifyRelationPage, delay: 1000, times: 1 })
  const lateProducts = app.nextAnswer(globel.getClassifyRelationPage)
  await choice(app, '免费体验').click()
  await choice(app, '系统精讲').click()
  // Before the late answers are in, nothing could have replaced the choice, and the checks below
  // would pass too easily.
  await Promise.all([lateTemplates, lateProducts])
  await expect(choice(app, '教育教学')).toHaveAttribute('aria-selected', 'true')
  await expect(choice(app, '护士资格')).toHaveCount(0)
  // An element that is scrolled away still counts as visible in Playwright, so these two checks
  // ask for the viewport.
  await expect(course(app, '教资笔试全科班').last()).toBeInViewport()
  await expect(app.text('教资报考一次说清')).not.toBeInViewport()
})

test('courses and classes that failed to load can be reloaded', async ({ app }) => {
  // Covers both kinds of failure used here: HTTP 500, and HTTP 200 with code 0 and a message in
  // the body.
  app.expectedFaults.push(STATUS_LINE, /→ (500|200, code 0)/)
  await app.startAs('learner')
  await app.answer({ path: globel.getTemplateList, msg: '系统繁忙', times: 1 })
  await app.open(HOME, { index: 'course' })
  await app.top.getByRole('button', { name: '重新加载' }).click()
  await expect(choice(app, '护士资格')).toBeVisible()

  await app.answer({ path: globel.getStuPlanClassesList, status: 500, times: 1 })
  await app.tab('学习').click()
  await app.top.getByRole('button', { name: '重新加载' }).click()
  await expect(app.text('我的班级')).toBeVisible()
})

test('a failed refresh leaves the catalogue as it was', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /→ 500/)
  await app.startAs('learner')
  await app.open(HOME, { index: 'course' })
  await choice(app, '教育教学').click()
  await expect(course(app, '教资笔试全科班').last()).toBeVisible()
  // Set after the catalogue has loaded, so that the failure hits the refresh and not the first
  // request.
  await app.answer({ path: globel.getTemplateList, status: 500, times: 1 })
  // Pulls the page down by 300 pixels, which starts the refresh.
  await app.drag({ x: 200, y: 300 }, { x: 200, y: 600 })
  await app.told('服务器错误')
  await expect(choice(app, '教育教学')).toHaveAttribute('aria-selected', 'true')
  await expect(course(app, '教资笔试全科班').last()).toBeVisible()
})

test('a learner signs in from the learning tab and enters a class', async ({ app }) => {
  await placeThreeTabs(app)
  await app.startAs('visitor')
  await app.open()
  await app.tab('学习').click()
  await app.signIn()
  await expect(app.text('我的班级')).toBeVisible()

  const card = app.top.getByRole('button', { name: '进入班级' }).first()
  await expect(card).toContainText('共6位教师')
  // Has to be read before the click, while the card is still on the top page.
  const name = await card.locator('strong').textContent()
  await card.click()
  await expect(app.at('/pagesLearn/pages/planclasses/index')).toBeVisible()
  const current = await app.page.evaluate(() => localStorage.getItem('curPlanclasses'))
  // The card's title may hold more than the name of the class, so it only has to contain the
  // stored one.
  expect(name).toContain((JSON.parse(current!) as { planclassesName: string }).planclassesName)
})

test('a learner whose last class has ended can still watch its recordings', async ({ app }) => {
  await app.startAsNew('13800000134')
  await app.open(HOME, { index: 'learn' })
  await expect(app.text('已完结')).toBeVisible()
  await app.top.getByRole('button', { name: '进入班级' }).click()
  await app.text('综合素质精讲').click()
  await app.top.getByRole('button', { name: '学习', exact: true }).first().click()
  await expect(app.at($mRoutesConfig.ACTIVITY_ALI).getByLabel('课程视频')).toBeVisible()
})

test("tonight's lesson is two taps from the start", async ({ app }) => {
  // Ten minutes before the lesson at 19:30, so the card still shows the time.
  await app.setTime(moment(0, '19:20'))
  await app.startAs('learner')
  await app.open()
  await app.tab('学习').click()
  const tonight = app.top.getByRole('button', { name: '烫伤与烧伤' })
  await expect(tonight).toContainText('今日 19:30 直播')
  // Backend and browser have separate clocks. The backend goes first, so a request sent by the
  // browser's timers already finds the lesson live.
  await app.page.request.put(`${app.address}/demo/clock`, { data: { time: moment(0, '19:30') } })
  // From 19:20 to 19:31, one minute past the start. Timers that fall due on the way fire, which
  // lets the card update without a tap.
  await app.page.clock.fastForward(11 * 60_000)
  await expect(tonight).toContainText('直播中')

  await tonight.click()
  await expect(app.at($mRoutesConfig.ACTIVITY_ALI).getByLabel('课程视频')).toBeVisible()
})

test('a learner without a class is led to the courses and to the course code', async ({ app }) => {
  await app.startAsNew('15500000001')
  await app.open(HOME, { index: 'learn' })
  await app.top.getByRole('button', { name: '激活课程码' }).click()
  await app.at($mRoutesConfig.COURSECODE).waitFor()
  await app.back()
  await app.top.getByRole('button', { name: '去选课' }).click()
  await expect(app.tab('课程')).toHaveAttribute('aria-current', 'page')
  await expect(choice(app, '护士资格')).toBeVisible()
})

test('each board has its own classes, and boards that failed to load appear once online', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /getStuSidList → 500/)
  // Only the first request for the boards fails. The classes load on their own and have to appear
  // regardless.
  await app.answer({ path: globel.getStuSidList, status: 500, times: 1 })
  await app.startAs('learner')
  await app.open(HOME, { index: 'learn' })
  await expect(app.text('我的班级')).toBeVisible()
  // A count of zero is also true before anything has loaded, so the absence is checked once the
  // page is quiet.
  await app.settled()
  await expect(choice(app, '健康管理')).toHaveCount(0)
  // Going offline and online again makes the browser report a restored connection, which has to
  // trigger the missing request without a tap.
  await app.page.context().setOffline(true)
  await app.page.context().setOffline(false)
  await choice(app, '健康管理').click()
  await expect(app.text('哎呀，此处暂时没有内容哦~')).toBeInViewport()
  await choice(app, '护士资格').click()
  await expect(app.top.getByText('护士资格全程班').last()).toBeInViewport()
})

test('an advertisement opens once, and its icon covers nothing that can be tapped', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'learn' })
  const icon = app.top.getByRole('button', { name: '查看活动' })
  // `ratio: 1` asks for the whole icon, not just a part of it.
  await expect(icon).toBeInViewport({ ratio: 1 })
  await app.tab('课程').click()
  await closeAdvert(app)
  await app.tab('学习').click()
  // The icon is on the cards' margin, beside everything that can be tapped there.
  const edgeOf = async (box: typeof icon) => (await box.boundingBox())!
  const enter = await edgeOf(app.top.getByText('进入班级').first())
  // The icon has to start at or after the right edge of the button's text: text at x 280 with a
  // width of 70 requires at least 350.
  expect((await edgeOf(icon)).x).toBeGreaterThanOrEqual(enter.x + enter.width)

  await app.tab('课程').click()
  // Waits for the courses first. Right after the tap, a second advertisement might simply not have
  // opened yet.
  await expect(choice(app, '护士资格')).toBeVisible()
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
})

test('without a session, the personal tab asks for a login and opens after it', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /oauth\/token → 500/)
  // The test starts without any stored session, and this failure also keeps the app from getting
  // one for a visitor.
  await app.answer({ path: globel.LOGIN, status: 500 })
  await app.open(HOME, { index: 'user' })
  await app.at('/pages/login/login').waitFor()
  // Signing in uses the same path, so the failure has to be lifted first.
  await app.answerNormally()
  await app.signIn()
  await expect(app.text('晚风有信')).toBeVisible()
})

test.describe('on an iPhone', () => {
  // Applies to this group only and makes the app take the browser for an iPhone.
  test.use({ userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15' })

  test("an app store's reviewer sees only the learning and the personal tab", async ({ app }) => {
    await app.answer({ path: globel.GETAPPCHECKSTATUSVERSION, data: { version: 1 } })
    await app.startAs('learner')
    await app.open()
    await expect(choice(app, '护士资格')).toHaveAttribute('aria-selected', 'true')
    const tabs = app.tabs
    // A list of texts checks the number and the order of the tabs, too.
    await expect(tabs).toHaveText(['学习', '我的'])
    await expect(app.top.getByRole('button', { name: '查看活动' })).toHaveCount(0)

    // The next start must not show the shop before the backend has answered again.
    await app.answer({ path: globel.GETAPPCHECKSTATUSVERSION, data: { version: 1 }, delay: 5000 })
    await app.answer({ path: globel.getStuPlanClassesList, data: {} })
    await app.page.reload()
    await expect(tabs.first()).toBeVisible()
    // Reads the tabs once, without retrying, while the answer about the review is still delayed by
    // 5 seconds. A retrying check would overlook a shop that shows for a moment.
    expect(await tabs.allTextContents()).toEqual(['学习', '我的'])
    // A new account has no classes, and isn't told how to get one either.
    await expect(app.text('此处暂时没有内容')).toBeVisible()
    await expect(app.text('激活课程码')).toHaveCount(0)
  })
})

test('the menu entries of the personal tab open their pages', async ({ app }) => {
  const doors = {
    课程码激活: '/pagesSystem/pages/user/coursecode',
    我的订单: '/pagesSystem/pages/myOrder/myOrder',
    问卷调查: '/pagesForm/pages/formList/formList',
    意见反馈: '/pagesForm/pages/formDetails/formDetails',
    关于我们: '/pagesSystem/pages/user/aboutus',
    晚风有信: '/pagesSystem/pages/user/editAvatar',
  }
  await app.startAs('learner')
  await app.open(HOME, { index: 'user' })
  // The keys are the names of the buttons. The last one is the learner's nickname, which leads to
  // the page for the avatar.
  for (const [name, route] of Object.entries(doors)) {
    await app.top.getByRole('button', { name }).click()
    await expect(app.at(route), name).toBeVisible()
    await app.back()
    // The next button is looked up on the top page, so the home page has to be back before the
    // loop goes on.
    await app.at(HOME).waitFor()
  }
})

test('after signing out, the user is a visitor, and the next learner finds their own data', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'user' })
  await app.top.getByRole('button', { name: '退出登录' }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.text('晚风有信')).toHaveCount(0)

  await app.tab('我的').click()
  await app.top.getByRole('button', { name: '立即登录' }).click()
  await app.signIn('learner2')
  await app.at(HOME).waitFor()
  // Opens the tab explicitly, as signing in leads to the home page whichever tab is selected
  // there.
  await app.tab('我的').click()
  await expect(app.text('早起的阿泽')).toBeVisible()
})
