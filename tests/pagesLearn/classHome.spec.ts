/*
 * Tests a class's page and what is reached from it: documents, check-ins, trials and the list of
 * today's lessons. The names of classes and lessons are turned into ids with the demo school's own
 * data, and the tests open pages with those. Each test starts signed in as the same learner, and
 * faked answers, times and permissions create the cases that the demo data lacks.
 */
import { studyOf } from '../../demo/school/classes'
import { moment } from '../../demo/school/time'
import { expect, globel, STATUS_LINE, test, withId, type App } from '../support/app'
import { org } from '../support/lesson'

const { courses, lessons } = studyOf(org)

/**
 * Names are used in the tests because they are readable. The exclamation mark means that an
 * unknown name fails right here, when the result is taken apart.
 */
function idsOf(className: string) {
  const { id: classesId, planId: planclassesId } = [...courses.values()].find(
    ({ name }) => name === className,
  )!
  return { classesId, planclassesId }
}

const scheduleId = (lessonName: string) => [...lessons.values()].find(({ name }) => name === lessonName)!.id

async function openClass(app: App, className: string, more: Record<string, string> = {}) {
  await app.open('/pagesLearn/pages/openClassList/openClass/openClass', { ...idsOf(className), ...more })
  // The page counts as open when the number of lessons is shown, which comes after the class
  // itself has loaded.
  await app.text('总课次').waitFor()
}

/** The scroll position of the class's page, even while another page covers it. */
const scrollTop = (app: App) =>
  app.page
    .locator('[data-route$="openClass/openClass"] .page-scroll')
    .evaluate((box) => Math.round(box.scrollTop))

test.beforeEach(async ({ app }) => {
  await app.startAs('learner')
})

test("going back from a lesson's document restores each page as it was left", async ({ app }) => {
  // The page must not wait for the dictionary, which only names the kinds of exams.
  await app.answer({ path: withId(globel.getDict, 'examType'), delay: 60_000 })
  await openClass(app, '基础护理学精讲')
  await app.text('3.生命体征的观察与记录').click()
  // Counting starts at 0, so this is the third lesson, the one that was just unfolded.
  const lesson = app.top.locator('.collapse-item').nth(2)
  const handouts = lesson.getByRole('button', { name: '讲义资料' })
  await handouts.click()
  // Taken before leaving, with the lesson unfolded. The document and the list of resources then
  // cover this page, and going back twice must bring it back to the same position.
  const place = await scrollTop(app)

  await app.text('生命体征的观察与记录讲义').click()
  await expect(app.top.getByRole('heading', { name: '生命体征的观察与记录讲义' })).toBeVisible()
  await app.top.getByRole('button', { name: '浏览' }).click()
  await app.top.getByRole('button', { name: '第4页' }).click()
  await expect(app.top.getByRole('img', { name: '第4页' })).toBeInViewport()

  await app.top.getByRole('button', { name: '返回' }).click()
  await expect(app.text('资源列表')).toBeVisible()
  await app.top.getByRole('button', { name: '返回' }).click()
  await expect(handouts).toBeVisible()
  expect(await scrollTop(app)).toBe(place)
})

test('a class with many lessons opens at the live or the shared one, and unfolded lessons stay unfolded', async ({
  app,
}) => {
  const [ALL, LIVE] = [2000, 1500]
  // Lesson 1500 is today's, and the others lie one day apart on both sides. The sign gives state 2
  // to earlier lessons, 1 to lesson 1500 and 0 to later ones.
  const data = Array.from({ length: ALL }, (_, at) => ({
    id: `${at}`,
    scheduleName: `第${at}课`,
    startTime: moment(at - LIVE, '19:00'),
    endTime: moment(at - LIVE, '21:00'),
    state: Math.sign(LIVE - at) + 1,
  }))
  await app.answer({ path: globel.getScheduleList, data })
  await openClass(app, '基础护理学精讲')
  // The characters around the number make the match exact: 第11课 isn't part of 第111课.
  const lesson = (at: number) => app.top.locator('.collapse-item', { hasText: `第${at}课` })
  await expect(lesson(LIVE).locator('.live-badge')).toBeInViewport()
  // The page scrolls to the live lesson by itself, and a tap during that movement could miss.
  await app.settled()

  const next = lesson(LIVE + 1)
  await next.getByRole('button', { name: `第${LIVE + 1}课` }).click()
  await expect(next.getByText('讲义资料')).toBeVisible()
  await app.settled()
  const top = async () => (await next.boundingBox())?.y
  const place = await top()
  const scroller = app.top.locator('.page-scroll')
  // The distance is passed as an argument because the function runs in the browser, where
  // variables of the test don't exist.
  const scrollBy = (by: number) => scroller.evaluate((box, by) => void (box.scrollTop += by), by)
  await scrollBy(-20_000)
  // Far from the visible part, the row is removed from the page altogether. Its unfolded state
  // must therefore be stored outside the row.
  await expect(next).toHaveCount(0)
  await scrollBy(20_000)
  await expect(next.getByText('讲义资料')).toBeVisible()
  // The height of the unfolded lesson has to be remembered, too, or the rows would return at
  // another place.
  await expect.poll(top).toBe(place)
  // With 2000 lessons, fewer than 50 rows may exist at a time.
  expect(await app.top.locator('.collapse-item').count()).toBeLessThan(50)

  // One lesson near the beginning and one in the middle, both far from the live one, so that
  // opening at the live lesson can't pass.
  for (const shared of [11, 700]) {
    await openClass(app, '基础护理学精讲', { scheduleId: `${shared}` })
    await expect(lesson(shared).getByText('讲义资料')).toBeInViewport()
  }
})

test('a handbook of two hundred pages opens at any page', async ({ app }) => {
  await openClass(app, '基础护理学精讲')
  await app.text(/^1\.护理程序/).click()
  await app.top.locator('.collapse-item').first().getByRole('button', { name: '讲义资料' }).click()
  await app.text('三基训练手册').click()
  await expect(app.text('1 / 200')).toBeVisible()
  await app.top.getByRole('button', { name: '浏览' }).click()
  await app.top.getByRole('button', { name: '第187页' }).click()
  // The far page must be shown without scrolling through the 186 before it, and the counter has to
  // follow.
  await expect(app.top.getByRole('img', { name: '第187页' })).toBeInViewport()
  await expect(app.text('187 / 200')).toBeVisible()
})

test('a class and its lessons that failed to load can be reloaded', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /→ 500/)
  const ids = idsOf('基础护理学精讲')
  const again = app.top.getByRole('button', { name: '重新加载' })
  await app.answer({ path: withId(globel.getClassesById, ids.classesId), status: 500, times: 1 })
  await app.open('/pagesLearn/pages/openClassList/openClass/openClass', ids)
  await again.waitFor()
  // Set before the first reload: that one brings the class, but its lessons fail in turn. The
  // second reload then has to load what is still missing.
  await app.answer({ path: globel.getScheduleList, status: 500, times: 1 })
  await again.click()
  await expect(app.text('基础护理学精讲')).toBeVisible()
  await again.click()
  await expect(app.text('总课次：10节')).toBeVisible()
  await expect(app.top.locator('.live-badge')).toBeVisible()
})

test("a class that doesn't exist says so and offers no reload", async ({ app }) => {
  app.expectedFaults.push(/→ 200, code 0/)
  const page = '/pagesLearn/pages/openClassList/openClass/openClass'
  await app.open(page, { classesId: 'nowhere' })
  await expect(app.top.locator('.empty-list')).toHaveText('课程不存在')
  // The second way to be missing: the request succeeds but has no data. The page then shows a text
  // of its own, and the class isn't mistaken for one that failed to load.
  await app.answer({ path: withId(globel.getClassesById, 'gone'), data: null })
  await app.open(page, { classesId: 'gone' })
  await expect(app.top.locator('.empty-list')).toHaveText('没有找到这个课程')
})

test("checking in to today's classroom lesson sends the location, and then shows the materials", async ({
  app,
  context,
}) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 30.25, longitude: 120.16 })
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  await app.text('心肺复苏实操').click()

  // The place must have been found before the check-in, because the request is to contain it.
  await expect(app.text('云桐市')).toBeVisible()
  await app.top.getByRole('button', { name: '签到' }).click()
  await expect(app.text('心肺复苏实操讲义')).toBeVisible()
  const [{ body }] = await app.requests(globel.receiveQrcodeSign)
  // The latitude is set as a number but sent as text.
  expect(body).toMatchObject({ scheduleId: scheduleId('心肺复苏实操'), latitude: '30.25' })

  // The class's page is opened afterwards to see that the check-in counts there as well.
  await app.goto('OPENCLASS', idsOf('护理操作实训'))
  await expect(app.text('已打卡')).toBeVisible()
})

test("a learner who doesn't share the location is told so, and checks in without it", async ({
  app,
  context,
}) => {
  // Denies all permissions that aren't listed.
  await context.grantPermissions(['notifications'])
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  await app.text('心肺复苏实操').click()
  await expect(app.text('没有位置权限，签到记录中将不包含地点')).toBeVisible()
  await app.top.getByRole('button', { name: '去设置' }).click()
  await app.page.getByRole('button', { name: '确定' }).click()

  // Names match in part by default, so the exact name keeps other buttons that contain 签到 out.
  await app.top.getByRole('button', { name: '签到', exact: true }).click()
  await expect(app.text('心肺复苏实操讲义')).toBeVisible()
  const [{ body }] = await app.requests(globel.receiveQrcodeSign)
  // Without permission the three fields are still sent, as empty texts.
  expect(body).toMatchObject({ address: '', latitude: '', longitude: '' })

  await app.goto('SIGNIN', {})
  await expect(app.text('没有位置权限')).toBeVisible()
  // Permission is given while the page is open, so the button has to ask for the location again
  // without a reload.
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 30.25, longitude: 120.16 })
  await app.top.getByRole('button', { name: '重新获取' }).click()
  await expect(app.text('云桐市')).toBeVisible()
})

test('the next day shows its own lessons', async ({ app }) => {
  const page = '/pagesLearn/pages/todayScheduleList/todayScheduleList'
  await app.open(page)
  await expect(app.text('静脉输液与输血')).toBeVisible()
  // Noon of the next day. The reload makes the page work out the date anew.
  await app.setTime(moment(1, '12:00'))
  await app.page.reload()
  await expect(app.text('新生儿黄疸')).toBeVisible()
  await expect(app.text('静脉输液与输血')).toHaveCount(0)
})

test('a message opens the check-in of its lesson once', async ({ app }) => {
  const lesson = { scheduleId: scheduleId('心肺复苏实操'), p: '1' }
  // Holds the lesson's details, so that the dialog is open before they are known. Checking in has
  // to wait for them.
  const release = await app.hold(withId(globel.getSchedule, lesson.scheduleId))
  await openClass(app, '护理操作实训', lesson)
  const dialog = app.top.getByRole('dialog')
  const sign = dialog.getByRole('button', { name: '签到' })
  await expect(sign).toBeDisabled()
  release()
  await sign.click()
  await expect(dialog.getByText('已完成签到')).toBeVisible()
  await expect(app.text('+10')).toBeVisible()

  // The corner position hits the overlay beside the dialog, while a click at its centre could land
  // on the dialog itself.
  await app.top.locator('.van-overlay').click({ position: { x: 20, y: 120 } })
  await expect(dialog).toBeHidden()
  await expect(app.text('已打卡')).toBeVisible()
  await app.text('讲义资料').click()
  await app.text('资源列表').waitFor()
  await app.top.getByRole('button', { name: '返回' }).click()
  await expect(app.text('已打卡')).toBeVisible()
  // The page still has the parameters that opened the dialog, but returning to it mustn't open the
  // dialog again.
  await expect(dialog).toBeHidden()
})

test.describe("a class that hasn't been bought", () => {
  const watch = async (app: App, lesson: string) => {
    const row = app.top.locator('.collapse-item').filter({ hasText: lesson })
    // A tap on an unfolded lesson would fold it, so the name is tapped when the button isn't
    // visible yet. The check doesn't wait and describes the row at this moment.
    if (!(await row.getByRole('button', { name: '学习', exact: true }).isVisible())) {
      await row.getByText(lesson).first().click()
    }
    await row.getByRole('button', { name: '学习', exact: true }).click()
  }

  test('opens while trials are left', async ({ app }) => {
    await openClass(app, '儿科护理体验课')
    await expect(app.text('您剩余2次体验次数')).toBeVisible()
    await watch(app, '小儿肺炎')
    await expect(app.top).toHaveAttribute('data-route', /activity_/)
  })

  // The first class has used up its trials and the second never offers any, so the second has no
  // notice and must not mention trials at all.
  for (const { name, notice, refused, refusal, free } of [
    {
      name: '药理学试听',
      notice: '您的体验次数已用完',
      refused: '心血管用药',
      refusal: '剩余课程体验次数为0',
      free: '一张图记住抗生素',
    },
    { name: '心电图读图会', refused: '房颤与房扑', refusal: '该课程不支持体验', free: '先找 P 波' },
  ]) {
    test(`${name}: ${refusal}, but its free lesson opens`, async ({ app }) => {
      await openClass(app, name)
      if (notice) await expect(app.text(notice)).toBeVisible()
      else await expect(app.text('体验次数')).toBeHidden()
      await watch(app, refused)
      // The refusal is a message on the same page. The class stays open, so the free lesson can be
      // tried right after it.
      await app.told(refusal)
      await watch(app, free)
      await expect(app.top).toHaveAttribute('data-route', /activity_/)
    })
  }
})
