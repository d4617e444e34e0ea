/** The home page's first tab: a start page that the school composes of modules. */
import { $mRoutesConfig, type RouteKey } from '../../src/kernel_module/common/routes'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'

/**
 * The imports make this file a module, so a new Window property has to be declared through
 * `declare global`. It is optional because just one test installs the script that fills it.
 */
declare global {
  interface Window {
    /** texts that moved without a touch */
    jumps?: string[]
  }
}

const HOME = '/pages/pageHome/pageHome'
/** a learner of the other school */
const OF_CHENGHU = '13800000136'

/**
 * The title must match exactly, so a heading that merely contains it is not picked up. The result
 * is a locator, looked up anew at each use, so it stays usable after a reload.
 */
const module = (app: App, title: string) =>
  app.top.locator('.home-module').filter({ has: app.page.getByRole('heading', { name: title, exact: true }) })
/** Modules are rendered only near the screen. */
async function bring(app: App, title: string) {
  await module(app, title).scrollIntoViewIfNeeded()
  return module(app, title)
}
/**
 * A locator that matches several elements makes a click fail, hence `first()`.
 */
const more = (app: App, title: string) => module(app, title).getByRole('button', { name: '查看更多' }).first()
/**
 * Any module element carrying `aria-hidden` is left out, so counts cover just the modules exposed
 * to the user.
 */
const modules = (app: App) => app.top.locator('.home-module:not([aria-hidden])')

/**
 * Ids and titles count from 0: `pictures(5)` gives ids '0' to '4' and titles 图0 to 图4.
 */
const pictures = (count: number) =>
  Array.from({ length: count }, (_, at) => ({ id: `${at}`, itemType: 'actSkip', title: `图${at}` }))

test('a visitor sees the school at once and opens a recommended course', async ({ app }) => {
  await app.startAs('visitor')
  await app.open()
  await expect(module(app, '本周活动').getByRole('button').first()).toBeVisible()
  // Only the modules near the screen count at first: 4 here, and 13 once the page has been
  // scrolled through below.
  await expect(modules(app)).toHaveCount(4)

  await module(app, '为你推荐').getByRole('button', { name: '护考全程系统班' }).click()
  await expect(app.at($mRoutesConfig.ShopDetails)).toBeVisible()
  await app.back()
  await app.scrollTo(10)
  await expect(modules(app)).toHaveCount(13)
})

test('"咨询" leads to a consultant who can be reached, and is hidden without one', async ({ app }) => {
  await app.startAs('learner2')
  const door = app.top.getByRole('button', { name: /咨询$/ })
  const sheet = app.page.getByRole('dialog')
  await app.open(HOME)
  await door.click()
  await expect(sheet.getByRole('button', { name: '电话：13800000009' })).toBeVisible()
  await sheet.getByRole('button', { name: '微信：' }).click()
  await app.told('复制成功')
  await sheet.getByRole('button', { name: '关闭' }).click()

  // `times: 1` limits the expired login to a single response. The same page can therefore load
  // after the learner has confirmed the dialog and signed in again, and the button must survive
  // that detour.
  await app.answer({ path: globel.getPublicClassList, code: -9, msg: '登录已失效，请重新登录', times: 1 })
  await app.goto('PUBLICCLASS')
  await sheet.getByRole('button', { name: '确定' }).click()
  await app.signIn('learner2')
  await app.at($mRoutesConfig.PUBLICCLASS).waitFor()
  await app.back()
  await expect(door).toBeVisible()
  // The route travels as a value inside another page's query, so its slashes have to be encoded.
  const link = { route: encodeURIComponent($mRoutesConfig.PUBLICCLASS), licenseCode: 'zhixing' }
  await app.push('/pages/share/share', link)
  await app.at($mRoutesConfig.PUBLICCLASS).waitFor()
  await app.back()
  await expect(door).toBeVisible()

  // Without contact details on the consultant's card, the app shows the teacher whom the school names. Without either,
  // the button is hidden.
  const card = { teacherId: 'T', teacherName: '苏听澜', imUserId: 'T' }
  // This card names a consultant but has no phone number, which forces the fallback to the teacher
  // in the next answer. Both answers apply from the reload on.
  await app.answer({ path: globel.getOrgTeacherInfo, data: card })
  await app.answer({
    path: globel.getActiveCourse,
    data: { teacherName: '顾行舟', teacherMobile: '13900000000' },
  })
  await app.page.reload()
  await door.click()
  await expect(sheet.getByRole('button', { name: '电话：13900000000' })).toBeVisible()
  await app.answer({ path: globel.getActiveCourse, data: { teacherName: '顾行舟' } })
  await app.page.reload()
  // Wait for the consultant's name first. On a page that is still loading the button is missing
  // anyway, and the check below would pass too early.
  await expect(modules(app).first().getByText('苏听澜')).toBeVisible()
  await expect(door).toHaveCount(0)
})

for (const [who, account, first] of [
  ['a visitor', undefined, globel.LOGIN],
  ['a learner', 'learner', globel.getOrgInfoH5],
  ['a learner who closed the app before choosing a school', OF_CHENGHU, globel.LOGIN],
] as const) {
  test(`requests sent for ${who} before the app has loaded are not repeated`, async ({ app }) => {
    if (account) await app.startAs(account)
    // Init scripts run in every frame before the page's own scripts, so the flag is in place when
    // the app starts, and `window === top` keeps it to the main page.
    if (account === OF_CHENGHU)
      await app.page.addInitScript(() => window === top && localStorage.setItem('hasLogin', 'false'))
    // Preparing the account may already have sent requests. Dropping them makes `asked[0]` the
    // first request of the opening itself.
    await app.forgetRequests()
    await app.open()
    await expect(modules(app)).toHaveCount(4)
    const requests = await app.requests()
    // Path and query together identify a request, so the same path with another query is not a
    // repeat.
    const asked = requests.map(({ path, query }) => `${path} ${JSON.stringify(query)}`)
    // A set drops duplicates: three requests of which two are alike give 2 against 3, and the test
    // fails.
    expect(new Set(asked).size).toBe(asked.length)
    expect(asked[0]).toContain(first)
    expect(asked.some((question) => question.startsWith(globel.getCardItems))).toBe(true)

    // Early or late, all requests identify the user in the same way.
    const bySession = requests.filter(({ headers }) => headers.authorization?.startsWith('Bearer'))
    // A missing header joins as an empty string, so a request that lacks one yields a different
    // caller. The order matters for the pattern below, which expects device, school code and a
    // numeric id, as in "mobile,zhixing,7".
    const callers = bySession.map(({ headers }) => [headers.device, headers.ocode, headers.oid].join())
    expect(new Set(callers).size).toBe(1)
    expect(callers[0]).toMatch(/^mobile,zhixing,\d+$/)
  })
}

test('a request that failed before the app had loaded is sent again', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE)
  await app.startAs('learner')
  // Only the first request is cut off; the repeat goes through, and the modules can appear.
  await app.page.route(`**${globel.getOrgInfoH5}`, (route) => route.abort(), { times: 1 })
  await app.open()
  await expect(modules(app)).toHaveCount(4)
  expect(await app.requests(globel.getOrgInfoH5)).toHaveLength(1)
})

test('every module leads to the tab with more of its kind', async ({ app }) => {
  await app.startAs('learner')
  const careers = {
    新鲜好文: '墨岚',
    名企直播间: '直播',
    今日内推: '职位',
    资料下载: '文库',
    一起听书: '悦读',
  }
  for (const [title, name] of Object.entries(careers)) {
    // The previous round ended on another tab, so each round opens the app afresh.
    await app.open()
    await app.scrollTo(10)
    await more(app, title).click()
    await expect(app.top.getByRole('tab', { name, exact: true }), title).toHaveAttribute(
      'aria-selected',
      'true',
    )
  }
  await app.open()
  // This one stays outside the loop because its target is recognised by the course categories, not
  // by a selected tab.
  await more(app, '为你推荐').click()
  await expect(app.top.getByRole('tablist', { name: '课程分类' })).toBeVisible()
})

/** The two schools show different modules. */
const doors: Record<string, [title: string, name: string | RegExp, page: RouteKey][]> = {
  learner: [
    ['认识我们', '进入官网', 'officialWebsite'],
    ['新鲜好文', /护士资格考试报名前/, 'JOB_RECRUITREADDETAIL'],
    ['名企直播间', /护士长带你看病房/, 'LIVEROOMDETAIL'],
    ['今日内推', /病房护士/, 'JOBDETAIL'],
    ['资料下载', /护理岗位简历模板/, 'JOBINFORMATIONDETAILS'],
    ['一起听书', /病房里的第一年/, 'BOOKDETAIL'],
  ],
  [OF_CHENGHU]: [
    ['关于书院', '进入官网', 'officialWebsite'],
    ['开学第一课', '活动图片', 'PUBLICCLASS'],
    ['学币中心', '学币账单', 'INTEGRALCENTER'],
    ['我的钱包', '钱包账单', 'STSTEMWALLET'],
  ],
}

for (const [who, wanted] of Object.entries(doors)) {
  test(`the entries of the start page's modules open their pages (${who})`, async ({ app }) => {
    // The first visit to a job opens a guide, and "back" would only close that.
    await app.page.addInitScript(
      (page) => window === top && localStorage.setItem('visitPages', JSON.stringify([page])),
      $mRoutesConfig.JOBDETAIL,
    )
    // `Object.entries` widens the keys to string. The cast only satisfies the compiler; at run
    // time `who` is whichever account the table names.
    await app.startAs(who as 'learner')
    await app.open()
    await app.scrollTo(10)
    for (const [title, name, page] of wanted) {
      await (await bring(app, title)).getByRole('button', { name }).click()
      await expect(app.at($mRoutesConfig[page]), title).toBeVisible()
      await app.back()
      await app.at(HOME).waitFor()
    }
  })
}

for (const [who, title] of [
  ['learner', '认识我们'],
  [OF_CHENGHU, '关于书院'],
] as const) {
  test(`the website opens before the school's introduction has loaded (${title})`, async ({ app }) => {
    await app.startAs(who)
    // The response must be held before the app opens, or it could arrive before the click. It is
    // released only after the website has been seen.
    const release = await app.hold(globel.getOrgNameAndLabel)
    await app.open()
    await (await bring(app, title)).getByRole('button', { name: '进入官网' }).click()
    await expect(app.at($mRoutesConfig.officialWebsite)).toBeVisible()
    release()
  })
}

test('nothing on the screen moves when responses and pictures arrive late', async ({ app }) => {
  // The observer is installed before the app's scripts run, and `buffered` also delivers shifts
  // recorded before it started.
  await app.page.addInitScript(() => {
    window.jumps = []
    new PerformanceObserver((list) => {
      for (const { sources } of list.getEntries() as (PerformanceEntry & { sources: { node?: Node }[] })[])
        window.jumps!.push(...sources.map(({ node }) => node?.textContent?.trim().slice(0, 20) ?? ''))
    }).observe({ type: 'layout-shift', buffered: true })
  })
  await app.startAs(OF_CHENGHU)
  // The delays differ (900, 300 and 600 ms, and 700 ms for pictures), so content arrives out of
  // step with its place on the page.
  await app.answer({ path: globel.getOrgNameAndLabel, delay: 900 })
  await app.answer({ path: globel.getTeacherIntro, delay: 300 })
  await app.answer({ path: `${globel.getModuleContent}getRecommendOld/`, delay: 600 })
  await app.page.route(/\/view\//, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 700))
    await route.continue()
  })
  await app.open()
  await expect(module(app, '关于书院')).toContainText('晚自习教室')
  // Wheel events go to whatever lies under the pointer, so it has to rest on the page first.
  await app.page.mouse.move(195, 500)
  for (const title of ['为你推荐', '名师团队', '来书院坐坐']) {
    // Each attempt scrolls 240 pixels and looks for just 60 ms, so the page keeps moving in small
    // steps while responses are still arriving.
    await expect(async () => {
      await app.page.mouse.wheel(0, 240)
      await expect(module(app, title)).toBeInViewport({ timeout: 60 })
    }).toPass({ intervals: [60] })
  }
  await app.settled()
  // Shifts whose element is gone or has no text were stored as '' and are filtered out. Whatever
  // remains names the text that moved, which makes a failure readable.
  expect((await app.page.evaluate(() => window.jumps!)).filter(Boolean)).toEqual([])
})

test('a module that hangs hides those below it for a few seconds at most', async ({ app }) => {
  await app.startAs('visitor')
  // The answer takes 60 seconds but the check below waits 10, so the module has to appear while
  // this one is still pending.
  await app.answer({ path: `${globel.getModuleContent}getCommonBanners/`, delay: 60_000 })
  await app.open()
  await expect(module(app, '为你推荐')).toBeVisible({ timeout: 10_000 })
})

test('going back from a news post leads to the same place in the news', async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  await app.scrollTo(10)
  const last = module(app, '校园动态').getByRole('button', { name: '老学员返校日' })
  // The page can grow as modules render, which moves its end. Each attempt therefore scrolls to
  // the current height again until the last post shows.
  await expect(async () => {
    await app.top.locator('.page-scroll').evaluate((box) => box.scrollTo(0, box.scrollHeight))
    await expect(last).toBeVisible({ timeout: 300 })
  }).toPass()
  await last.click()
  await app.at($mRoutesConfig.DYNAMICDETSIL).getByRole('button', { name: '返回' }).click()
  await app.settled()
  await expect(last).toBeInViewport()
})

test("only one teacher's voice plays at a time, and it stops when another page opens", async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  await app.scrollTo(10)
  const first = await bring(app, '听老师说')
  await first.getByRole('button', { name: '播放语音' }).click()
  await expect(first.getByRole('button', { name: '停止播放语音' })).toBeVisible()
  const second = await bring(app, '本月新课老师')
  await second.getByRole('button', { name: '播放语音' }).click()
  await expect(second.getByRole('button', { name: '停止播放语音' })).toBeVisible()
  // `exact` is essential: '播放语音' is also part of '停止播放语音', so a loose match would accept a voice
  // that is still playing.
  await expect(first.getByRole('button', { name: '播放语音', exact: true })).toBeVisible()
  await app.goto('officialWebsite')
  await app.at($mRoutesConfig.officialWebsite).waitFor()
  await app.back()
  await expect(second.getByRole('button', { name: '播放语音', exact: true })).toBeVisible()
})

test("a teacher's label can be liked, and a second tap removes the like", async ({ app }) => {
  await app.startAs(OF_CHENGHU)
  await app.open()
  await app.scrollTo(10)
  const label = (await bring(app, '主讲老师')).getByRole('button', { name: '文字干净' })
  // Takes the first run of digits in the label's text and throws if there is none. It reads once
  // without retrying, so wait for `aria-pressed` before calling it after a tap.
  const count = async () => Number((await label.textContent())!.match(/\d+/)![0])
  const before = await count()
  await label.click()
  await expect(label).toHaveAttribute('aria-pressed', 'true')
  expect(await count()).toBe(before + 1)
  // The reload shows that the like was kept beyond the page's own state.
  await app.page.reload()
  await app.scrollTo(10)
  await bring(app, '主讲老师')
  await expect(label).toHaveAttribute('aria-pressed', 'true')
  await label.click()
  await expect(label).toHaveAttribute('aria-pressed', 'false')
  expect(await count()).toBe(before)
})

test('five modules render at once, and a page too short to scroll renders all of them', async ({ app }) => {
  await app.startAs('learner')
  await app.answer({ path: globel.getCardItems, data: pictures(5) })
  await app.open()
  await expect(modules(app)).toHaveCount(5)

  // Ids run from '0' to '5', and only the last keeps a type that renders. The one visible module
  // thus lies behind five that show nothing, beyond the first batch of five.
  const absent = pictures(6).map((item) => ({ ...item, itemType: item.id === '5' ? 'actSkip' : 'unknown' }))
  await app.answer({ path: globel.getCardItems, data: absent })
  await app.page.reload()
  await expect(module(app, '图5')).toBeVisible()
  await expect(modules(app)).toHaveCount(1)
})

test('a start page or a module that failed to load can be reloaded', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /→ (500|200, code 0)/)
  await app.startAs('learner')
  // Both failures happen once, so each retry button gets a normal response: first the one for the
  // whole page, then the one inside the articles module.
  await app.answer({ path: globel.getCardItems, msg: '系统繁忙', times: 1 })
  await app.answer({ path: `${globel.getModuleContent}getMats/`, status: 500, times: 1 })
  await app.open()
  await expect(app.top.locator('.empty-list')).toContainText('系统繁忙')
  await app.top.getByRole('button', { name: '重新加载' }).click()

  await app.scrollTo(10)
  const articles = await bring(app, '新鲜好文')
  await articles.getByRole('button', { name: '加载失败，点击重试' }).click()
  await expect(articles).toContainText('护士资格考试报名前')

  // Null data in a successful response means that no modules are set up, which shows a message of
  // its own instead of the reload button's error.
  await app.answer({ path: globel.getCardItems, data: null })
  await app.page.reload()
  await expect(app.text('板块未配置，请联系管理员！')).toBeVisible()
})
