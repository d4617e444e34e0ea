/*
 * Covers the way from the job list to an application, the job preferences with their pickers for
 * cities and positions, sharing by a consultant, and posting a job as staff. Tests open a page
 * under a role, act on its top page by button name, and read the outcome from the screen or from
 * the recorded requests. Prepared answers are registered before the step that triggers their
 * request. Much of the checking concerns what happens between pages: picked values returning to a
 * form, input surviving a detour, and lists that change after saving.
 */
import { id } from '../../demo/school/ids'
import { teacherId } from '../../demo/school/people'
import { expect, globel, STATUS_LINE, test, withId, type App } from '../support/app'

const HOME = '/pages/pageHome/pageHome'
const JOB = '/pagesJob/pages/recommend/jobDetail/jobDetail'
const EXPECTATION = '/pagesJob/pages/recommend/expect/expect'

/** 顾行舟, whose own consultant is somebody else. */
const GU = '13800000902'

/**
 * A string matches any part of a name, whatever its case. Fields whose name also contains their
 * value are therefore found by a pattern such as `/^工作城市/`.
 */
const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name })
const jobCard = (app: App, name: string) => app.top.locator('.job-item').filter({ hasText: name })

test('a learner is recommended for a job and follows the application', async ({ app }) => {
  await app.startAs('learner2')
  await app.open(HOME, { index: 'job' })
  await app.readTo(jobCard(app, '康复治疗助理'))
  await jobCard(app, '康复治疗助理').click()
  // The first visit to a job shows a hint at this button, which any tap closes.
  await app.page.getByText('点击此处可进行岗位推荐').click()
  await expect(app.text('陪老人走完今天的一百步')).toBeVisible()
  // The details can be behind a button or a tab; `or` takes whichever of them the page shows.
  await button(app, '公司详情')
    .or(app.top.getByRole('tab', { name: '公司详情' }))
    .click()
  await expect(app.text('院子里有菜地')).toBeVisible()
  await button(app, '帮我推荐').click()
  await app.told('您的申请已提交')
  await expect(button(app, '已推荐')).toBeDisabled()

  await app.back()
  await button(app, '已申请(1)').click()
  await button(app, '报名成功').click()
  const reached = app.top.locator('.reached')
  // With an array, `toHaveText` also checks the number and order of the elements, so no further
  // step may be marked as reached.
  await expect(reached).toHaveText(['1报名成功'])

  // Moves the demo server's clock 15 minutes ahead (15 × 60,000 ms), which brings the application
  // from its first step to its third without waiting.
  await app.page.request.put(`${app.address}/demo/clock`, {
    data: { time: new Date(Date.now() + 15 * 60_000).toISOString() },
  })
  await app.top.getByRole('button', { name: '返回' }).click()
  await button(app, '内推中').click()
  await expect(reached).toHaveText(['1报名成功', '2测评中', '3内推中'])
})

test('a refused application shows no successful interview', async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  await app.goto('APPLIED')
  await button(app, '再接再厉').click()
  // The list goes from 3 to 5: a refused applicant must not have step 4 marked as reached.
  await expect(app.top.locator('.reached')).toHaveText(['1报名成功', '2测评中', '3内推中', '5再接再厉'])
})

test('a job with a test leads to the test first, and a failed check for it can be repeated', async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /isExistTest.* → 500/)
  await app.startAs('learner2')
  await app.open(HOME, { index: 'job' })
  await jobCard(app, '病房护士').click()
  await app.page.getByText('我知道了').click()
  // Within this test, this constant hides the imported `id` function. It holds the id of the job
  // that was opened from the list.
  const id = (await app.openOptions())!.id
  // The check fails once, so the first tap ends in a message and the second one reaches the test
  // page, recognised by its options.
  await app.answer({ path: withId(globel.isExistTest, id), status: 500, times: 1 })
  await button(app, '帮我推荐').click()
  await app.told('请再试一次')
  await button(app, '帮我推荐').click()
  await expect.poll(() => app.openOptions()).toEqual({ stationId: id })
})

test('without an adviser for jobs, the learner calls the consultant of the start page', async ({ app }) => {
  // Has to be in place before the app opens, so that no page receives an adviser for jobs.
  await app.answer({ path: globel.getConsultant, data: null })
  await app.startAs('learner')
  await app.open()
  await app.scrollTo(10)
  await app.top.getByRole('heading', { name: '你的学习顾问' }).scrollIntoViewIfNeeded()
  // The guidance page falls back on the consultant that the start page stores here. Leaving before
  // the entry is written would leave it without a number to call.
  await expect.poll(() => app.page.evaluate(() => localStorage.getItem('teacherInfo'))).toContain('telphone')
  await app.goto('GUIDANCE', { stationId: id('jobzhixing', 1) })
  await button(app, '打电话').click()
  await expect(app.page.getByText(/^拨打 1\d{10}$/)).toBeVisible()
})

test('a consultant who opens a link to their own job can share it in their name', async ({ app }) => {
  await app.startAs(GU)
  await app.open(HOME, { index: 'job' })
  await jobCard(app, '手术室护士').click()
  await app.page.getByText('我知道了').click()
  // The name matches in part, so the same locator finds the button both as 分享 and later as 我来分享.
  const share = app.top.locator('footer').getByRole('button', { name: '分享' })
  await expect(share).toHaveText('分享')

  // Cards in a chat open the job like this.
  await app.goto('JOBDETAIL', { stationId: (await app.openOptions())!.id })
  await expect(share).toHaveText('我来分享')
  await share.click()
  await app.top.getByRole('button', { name: '分享到朋友圈' }).click()
  await expect(app.top.getByRole('img', { name: '分享海报' })).toBeVisible()
  const [{ body }] = await app.requests(globel.getWechatMiniQrcodeUrl)
  // The code on the poster has to carry the id of the consultant who shares, not that of another
  // one.
  expect(body.handleUserId).toBe(teacherId('zhixing', 1))
})

test('a value picked on its own page only counts for the form that asked for it', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'job' })
  // No form has asked for this city, so it may fill an empty field, but not replace another one.
  await app.goto('SELECTCITY')
  await button(app, '成都市').click()
  await button(app, '求职期望').click()
  await app.at(EXPECTATION).waitFor()
  const city = button(app, /^工作城市/)
  await expect(city).toHaveText('杭州市')

  await button(app, /^期望职位/).click()
  await button(app, '口腔护士').click()
  await button(app, '保存').click()
  await expect(button(app, /^期望职位/)).toHaveText('病房护士,社区护士,口腔护士')
  await expect(city).toHaveText('杭州市')

  await city.click()
  // Returns without picking a city. The position chosen before must still be in the unsaved form.
  await app.top.getByRole('button', { name: '返回' }).click()
  await expect(button(app, /^期望职位/)).toHaveText('病房护士,社区护士,口腔护士')
  // The store already contains this city.
  await city.click()
  // The same value is picked for the second time, so a form that merely waited for the value to
  // change would miss it.
  await button(app, '成都市').click()
  await expect(city).toHaveText('成都市')
  await button(app, '保存').click()
  await app.at(HOME).waitFor()
  // Other requests share this path, so the method picks out the one that saves.
  const [{ path, body }] = (await app.requests('/b/job/wxapp/expectation/')).filter(
    ({ method }) => method === 'POST',
  )
  expect(path).toMatch(/\d\/update$/)
  // Three positions are sent: the two that the learner already had and 口腔护士.
  expect(body).toMatchObject({ city: '成都市', tagIds: { length: 3 } })
})

test('the first job preferences change the list of jobs', async ({ app }) => {
  await app.startAs('learner2')
  await app.open(HOME, { index: 'job' })
  await button(app, '求职期望').click()
  await button(app, /^期望职位/).click()
  await button(app, '口腔护士').click()
  await button(app, '保存').click()
  await button(app, /^工作城市/).click()
  await button(app, '成都市').click()
  const job = { stationId: '1', jobName: '儿童齿科护士' }
  // Registered just before saving. The list was loaded earlier, so this job can appear only if
  // saving makes the list load again.
  await app.answer({ path: globel.getInnerPushList, data: { records: [job], pages: 1 } })
  await button(app, '保存').click()
  await expect(jobCard(app, '儿童齿科护士')).toBeVisible()
})

test('a visitor who signs in on the way to the job preferences can change the existing ones', async ({
  app,
}) => {
  await app.startAs('visitor')
  await app.open(HOME, { index: 'job' })
  await button(app, '求职期望').click()
  await app.signIn('learner')
  await expect(button(app, /^工作城市/)).toHaveText('杭州市')
  await button(app, '保存').click()
  await app.at(HOME).waitFor()
  // The preferences already exist for this learner, so saving must change them and not create a
  // second set.
  expect(await app.requests(globel.saveExpectation)).toEqual([])
})

/**
 * The line break and the angle brackets show whether the description is displayed as plain text.
 * Treated as markup, the part in brackets would vanish.
 */
const DEMANDS = '年龄<35岁\n简历发给王老师<hr@school.example>'

test('staff post a job, which then appears once in the list, although their session has ended', async ({
  app,
}) => {
  await app.startAs('staff')
  await app.open(HOME, { index: 'user' })
  await button(app, '职位推荐').click()
  await button(app, '添加岗位').click()
  await button(app, '保存').click()
  await expect(app.text('请选择职工作地点')).toBeVisible()
  await app.top.getByLabel('招聘企业').fill('听潮小学')
  await app.top.getByLabel('职位描述').fill(DEMANDS)
  await button(app, /^职位类型/).click()
  await app.page.getByRole('dialog').getByRole('button', { name: '教师', exact: true }).click()

  await button(app, /^工作地点/).click()
  await app.top.getByPlaceholder('请输入城市名称').waitFor()
  // Leaves the city page without a choice and opens it again, which must not cost the form its
  // other input.
  await app.back()
  await button(app, /^工作地点/).click()
  await app.top.getByPlaceholder('请输入城市名称').fill('杭')
  await button(app, '杭州市').click()
  await expect(app.top.getByLabel('招聘企业')).toHaveValue('听潮小学')
  // The first attempt to save is told that the session has ended. After signing in, the test
  // doesn't tap 保存 again, so the app has to repeat the request itself, and the count below shows
  // that it did so once.
  await app.answer({ path: globel.issueSave, code: -9, msg: '登录已失效，请重新登录', times: 1 })
  await button(app, '保存').click()
  await app.page.getByRole('button', { name: '确定', exact: true }).click()
  await app.signIn('staff')

  await app.at(HOME).waitFor()
  await expect(app.top.locator('.job-item').first()).toContainText('听潮小学')
  await expect(app.top.locator('.job-item').filter({ hasText: '听潮小学' })).toHaveCount(1)
  await app.top.locator('.job-item').first().click()
  await app.at(JOB).waitFor()
  await app.page.getByText('我知道了').click()
  // `toHaveJSProperty` compares the text exactly, including the line break, which `toHaveText`
  // would treat like a space.
  await expect(app.text('年龄<35岁')).toHaveJSProperty('innerText', DEMANDS)
})

test('only staff can post a job', async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pagesJob/pages/recommend/addJob/addJob')
  await expect(app.text('只有老师可以发布职位')).toBeVisible()
  // A count of zero is also true of a page that hasn't loaded, so this follows the visible
  // message.
  await expect(button(app, '保存')).toHaveCount(0)
})

test("the phone's current city is on top, and all others are found by letter and by name", async ({
  app,
  context,
}) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 30.25, longitude: 120.16 })
  await app.startAs('learner2')
  await app.open(EXPECTATION)
  const city = button(app, /^工作城市/)
  await city.click()
  await expect(app.text('当前定位城市')).toBeVisible()
  // Both names begin with a character that has two readings (xià or shà, cháng or zhǎng). Each
  // city must be listed under the one used in its name.
  for (const [letter, name] of [
    ['X', '厦门市'],
    ['C', '长春市'],
  ]) {
    await app.top.getByRole('button', { name: letter, exact: true }).click()
    await expect(button(app, name)).toBeInViewport()
  }
  await app.top.getByPlaceholder('请输入城市名称').fill('桐')
  await button(app, '云桐市').click()
  await expect(city).toHaveText('云桐市')
})

test('a search shows each city once, although two have the same name', async ({ app }) => {
  // The two equal names stand for two different cities. Both must be shown, and narrowing the list
  // from four rows to two must neither drop nor repeat one.
  const names = ['上海市', '省直辖县级行政区划', '省直辖县级行政区划', '苏州市']
  await app.answer({ path: globel.getCitys, data: names.map((name) => ({ name })) })
  await app.startAs('learner2')
  await app.open(EXPECTATION)
  await button(app, /^工作城市/).click()
  const cities = app.top.locator('.city')
  await expect(cities).toHaveText(names)
  await app.top.getByPlaceholder('请输入城市名称').fill('省')
  await expect(cities).toHaveText(['省直辖县级行政区划', '省直辖县级行政区划'])
})
