/** The page that a shared lesson opens. */
import { id } from '../../demo/school/ids'
import { expect, globel, test, withId, type App } from '../support/app'
import { lessonNamed } from '../support/school'

/**
 * Signs in, opens the shared page with just the class and the lesson, and returns once the
 * lesson's name shows. The page sends its requests in here, so prepared or held answers must be
 * set up before the call.
 */
async function openShared(app: App, name: string) {
  const { id: scheduleId, course } = lessonNamed(name)
  await app.startAs('learner')
  await app.open('/pagesLearn/pages/openClassList/openClass/openClassShare/openClassShare', {
    classesId: course.id,
    scheduleId,
  })
  await expect(app.top.getByRole('heading', { name })).toBeVisible()
}

const watch = (app: App) => app.top.getByRole('button', { name: '立即观看' }).click()

test('a shared lesson plays in its own plan class', async ({ app }) => {
  await openShared(app, '静脉输液与输血')
  await app.text('课程资源').click()
  await expect(app.text('静脉输液与输血讲义')).toBeVisible()
  await watch(app)
  const { id, course } = lessonNamed('静脉输液与输血')
  // The shared link carried no plan class, so the page must have found `planclassesId` itself.
  // `\w+` accepts any player page, and the `&` after the id keeps lesson 12 from matching 123.
  await expect(app.page).toHaveURL(
    new RegExp(`activity_\\w+\\?scheduleId=${id}&.*planclassesId=${course.planId}`),
  )
})

test('without trials left, only the free lesson opens', async ({ app }) => {
  await openShared(app, '心血管用药')
  await watch(app)
  // The refusal must come first: it proves that the trials are used up before the free lesson is
  // tried.
  await app.told('剩余体验次数为0')
  await app.text('课程安排').click()
  await app.text('一张图记住抗生素').click()
  await expect(app.page).toHaveURL(new RegExp(`scheduleId=${lessonNamed('一张图记住抗生素').id}`))
})

test('a lesson opens while the number of trials is still loading', async ({ app }) => {
  // Held back before the page opens, this answer can't arrive until `release` runs. The address is
  // checked before that, which shows that watching doesn't wait for it.
  const release = await app.hold(globel.getClassesInfo)
  await openShared(app, '小儿肺炎')
  await watch(app)
  await expect(app.page).toHaveURL(new RegExp(`scheduleId=${lessonNamed('小儿肺炎').id}`))
  release()
})

test("links in a class's introduction dial, copy a mailbox, open the app's pages, or open web pages without the learner's data", async ({
  app,
}) => {
  const teacher = `/pagesLearn/pages/teacherDetails/teacherDetails?id=${id('teacherzhixing', 1)}`
  // Each kind of link comes in the spellings to be handled: the phone number plain and
  // percent-encoded, the teacher's page as a bare path and as a full address of the app.
  const remark = `<a href="javascript:alert(1)">领奖</a> <a href="https://localhost:1/?a=1&b=2">考试大纲</a>
    <a href="tel://（010）61234567">咨询电话</a> <a href="tel:%EF%BC%88010%EF%BC%8961234567">招生电话</a>
    <a href="mailto:hr%40school.example?subject=%E5%BA%94%E8%81%98">简历投递</a> <a href="#_ftn1">[1]</a>
    <a href="${teacher}">主讲老师</a> <a href="${app.address}/#${teacher}">老师的课</a>`
  // The web link at the end points to a port where the connection is refused, so that fault is
  // announced beforehand. Only the frame's address matters, not its content.
  app.expectedFaults.push(/ERR_CONNECTION_REFUSED/)
  await app.answer({
    path: withId(globel.getClassesById, lessonNamed('心血管用药').course.id),
    data: { remark },
  })
  await openShared(app, '心血管用药')
  // Both spellings must lead to the same dialog. Cancelling closes it, so that the next link can
  // be clicked.
  for (const phone of ['咨询电话', '招生电话']) {
    await app.text(phone).click()
    await app.page
      .getByRole('dialog', { name: '拨打 （010）61234567' })
      .getByRole('button', { name: '取消' })
      .click()
  }
  // Without this permission the test couldn't read back what the page has copied.
  await app.page.context().grantPermissions(['clipboard-read'])
  await app.text('简历投递').click()
  await app.told('邮箱地址已复制')
  // `%40` has become `@`, and everything from the question mark on, here the subject, is left out.
  expect(await app.page.evaluate(() => navigator.clipboard.readText())).toBe('hr@school.example')
  await app.text('[1]').click()
  // Going back at the end of each round returns to the introduction, where the next link is.
  for (const link of ['主讲老师', '老师的课']) {
    await app.text(link).click()
    await expect(app.top.getByRole('heading', { name: '苏听澜' }).first()).toBeVisible()
    await app.back()
  }
  await app.text('领奖').click()
  await app.text('考试大纲').click()
  await expect(app.top.getByRole('heading', { name: 'localhost:1' })).toBeVisible()
  // The frame's address must equal the link to the letter, so any parameter added about the
  // learner would fail here.
  await expect(app.top.locator('iframe')).toHaveAttribute('src', 'https://localhost:1/?a=1&b=2')
})
