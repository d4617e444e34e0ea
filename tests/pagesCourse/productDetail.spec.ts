import { expect, globel, test, withId } from '../support/app'
import { productNamed } from '../support/school'

const PRODUCT = '/pagesCourse/pages/shopDetails/shopDetails'
const LOGIN = '/pages/login/login'
const course = productNamed('护考全程系统班')

test('a visitor finds a course, signs in for its free lesson, and is back on it once', async ({ app }) => {
  await app.startAs('visitor')
  await app.open('/pages/pageHome/pageHome', { index: 'course' })
  await app.text(course.name).click()
  const page = app.at(PRODUCT)
  await expect(page.getByRole('button', { name: '联系机构' })).toBeVisible()
  await expect(page.getByRole('button', { name: '分享' })).toBeHidden()
  await page.getByRole('button', { name: '免费试听' }).click()
  await app.at(LOGIN).waitFor()
  await app.signIn('learner2')

  await expect(page.getByRole('button', { name: '激活课程' })).toBeVisible()
  const opened = (await app.openPages()).map(({ route }) => `/${route}`)
  expect(opened).toEqual(['/pages/pageHome/pageHome', PRODUCT])
  await page.getByRole('button', { name: '免费试听' }).click()
  await expect(app.at('/pagesCourse/pages/openClassList/openClassList')).toBeVisible()
})

test('pictures that come late move nothing of what is being read', async ({ app }) => {
  const picture = '/cdn/data/img/poster/late.png'
  const texts = Array.from({ length: 60 }, (_, at) => `<p>第${at + 1}段</p>`).join('')
  const content = `<section><img src="${picture}">${texts}</section>`
  await app.answer({ path: withId(globel.getMktProduct, course.id), data: { ...course, content } })
  let release = () => {}
  const held = new Promise<void>((resolve) => (release = resolve))
  await app.page.route(`**${picture}`, async (route) => {
    await held
    await route.continue()
  })
  await app.startAs('learner')
  await app.open(PRODUCT, { id: course.id })
  const read = app.top.getByText('第20段')
  await read.waitFor()
  await app.scrollTo(900)
  const place = async () => Math.round((await read.boundingBox())!.y)
  const before = await place()
  release()
  await expect.poll(() => app.scrollTop()).toBeGreaterThan(1200)
  expect(await place()).toBe(before)
})

test('two hundred comments are read to their end, left and come back to without a jump', async ({ app }) => {
  await app.startAs('learner')
  await app.open(PRODUCT, { id: course.id })
  await app.top.getByRole('tab', { name: '评论' }).click()
  const scroller = app.top.locator('.page-scroll')
  await expect(async () => {
    await scroller.evaluate((box) => box.scrollTo(0, box.scrollHeight))
    await expect(app.text('全部加载完毕啦')).toBeVisible({ timeout: 50 })
  }).toPass({ intervals: [50], timeout: 20_000 })
  const comments = app.at(PRODUCT).locator('.comment')
  await expect(comments).toHaveCount(200)

  const place = async () => [await app.scrollTop(), (await comments.last().boundingBox())!.y]
  const before = await place()
  await app.goto('LEARN_HISTORY')
  await app.forgetRequests()
  await app
    .at('/pagesLearn/pages/index/historyList/historyList')
    .getByRole('button', { name: '返回' })
    .click()
  await expect.poll(async () => (await app.requests(globel.getmktComment)).length).toBe(10)
  await app.settled()
  expect(await place()).toEqual(before)
})
