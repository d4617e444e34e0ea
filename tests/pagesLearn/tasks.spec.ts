/** Unfinished tasks, and the reports on finished ones. */
import { moment } from '../../demo/school/time'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'
import { lesson } from '../support/lesson'

const ids = { planclassesId: lesson.course.planId, classesId: lesson.course.id, scheduleId: lesson.id }

const EXAM = '/pagesLearn/pages/openClassList/openClass/chapterResourceList/resDetail/exam'
const REPORT = '/pagesLearn/pages/report/learnReport'
const TASKS = '/pagesLearn/pages/unFinish/unFinish'

/**
 * `exact` applies to string names only; Playwright ignores it for a regular expression, which can
 * therefore match part of a label.
 */
const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name, exact: true })
/**
 * A title may appear in several cards, of which the topmost is taken.
 */
const card = (app: App, title: string) => app.top.getByRole('article').filter({ hasText: title }).first()

test.beforeEach(({ app }) => app.startAs('learner'))

test('a failed report can be reloaded, and leads to homework that can be repeated and reviewed @important', async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /schedule\/report/)
  // Only the first request fails. The good answer is registered after the failure has been seen,
  // so that reloading is what fetches it.
  await app.answer({ path: globel.getScheduleReport, status: 500, times: 1 })
  await app.open(REPORT, ids)
  await expect(button(app, '重新加载')).toBeVisible()
  // A report that failed to load must not pass for a lesson that the learner missed.
  await expect(app.text('未出勤')).toHaveCount(0)
  await app.answer({ path: globel.getScheduleReport, data: { rightRate: 85.5, rank: 3 }, times: 1 })
  await button(app, '重新加载').click()
  await expect(app.text('85.5')).toBeVisible()
  // The text keeps the exact rate while the chart's label rounds it: 85.5 becomes 86%.
  await expect(app.top.getByRole('img', { name: '我的正确率86%' })).toBeVisible()

  await button(app, '查看详情 >').click()
  await expect(card(app, '未完成作业：0份').getByRole('button', { name: '查看未完成' })).toBeDisabled()
  await card(app, lesson.course.name).getByRole('button', { name: '查看已完成' }).click()
  await card(app, '课后巩固').getByRole('button', { name: '查看' }).click()
  // A locator is looked up anew at each use, so this one serves the reading, the repetition and
  // the review, though the exam page is opened afresh in between.
  const firstOption = app.at(EXAM).getByRole('radio').first()
  // Waiting for some checked answer shows that the old answers have loaded; only then does it mean
  // something that the first option isn't among them. The check after the repetition relies on
  // this difference.
  await expect(app.at(EXAM).getByRole('radio', { checked: true }).first()).toBeVisible()
  await expect(firstOption).not.toBeChecked()
  await button(app, '返回').click()
  await card(app, '课后巩固').getByRole('button', { name: '重做' }).click()
  await firstOption.click()
  await button(app, '提交').click()
  await app.page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(app.text('正确答案')).toBeVisible()
  // Takes the first recorded submission. `redoExam` marks it as a repetition, and `toMatchObject`
  // leaves its other fields unchecked.
  const [{ body }] = await app.requests(globel.receiveExam)
  expect(body).toMatchObject({ redoExam: '1', planclassesId: ids.planclassesId, classesId: ids.classesId })

  await button(app, '返回').click()
  await card(app, '课后巩固').getByRole('button', { name: '查看' }).click()
  await expect(app.at(EXAM).getByText('正确答案').first()).toBeVisible()
  // The review must show the repeated answer, not the earlier one, and offer nothing to submit.
  await expect(firstOption).toBeChecked()
  await expect(button(app, '提交')).toHaveCount(0)
})

// The stack grows to list, exam, list, exam. The lower exam has the first option chosen, the upper
// one hands in the second, and the lower one must then show what was handed in.
test('an older open copy of repeated homework shows the answers that were handed in', async ({ app }) => {
  const repeat = () => card(app, '课后巩固').getByRole('button', { name: '重做' }).click()
  const query = { ...ids, type: '1' }
  await app.open('/pagesLearn/pages/homework/homeworks', query)
  await repeat()
  await app.top.getByRole('radio').first().click()
  // `push` keeps the pages opened so far underneath, which `back` steps later return to.
  await app.push('/pagesLearn/pages/homework/homeworks', query)
  await repeat()
  await app.top.getByRole('radio').nth(1).click()
  await button(app, '提交').click()
  await app.page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(app.text('正确答案')).toBeVisible()

  // The first step leaves the upper exam for its list, the second leaves that list for the older
  // exam.
  await button(app, '返回').click()
  await button(app, '返回').click()
  await expect(app.text('正确答案')).toBeVisible()
  await expect(app.top.getByRole('radio').nth(1)).toBeChecked()
  // A single submission shows that the older copy took over the result without sending its own
  // choice.
  expect(await app.requests(globel.receiveExam)).toHaveLength(1)
})

test('homework that was done on another phone opens to read, leaves the open ones, and can be repeated afresh', async ({
  app,
}) => {
  // Takes the phone as a parameter, so that both phones open the same first piece of homework.
  const openFirst = async (phone: App) => {
    await phone.open('/pagesLearn/pages/homework/homeworks', { ...ids, type: '0' })
    await phone.top.locator('.row-card').first().click()
  }
  await openFirst(app)
  // These options have to be read while the exam is on top; they later open the same homework
  // without going through the list.
  const homework = await app.openOptions()
  // This answer is chosen but not handed in. It must not turn up when the homework is repeated
  // later.
  await app.top.getByRole('radio').nth(2).click()
  await button(app, '返回').click()
  // Counted before the other phone hands in, as the base for expecting one card fewer.
  const count = await app.top.locator('.row-card').count()

  const other = await app.friend()
  // `beforeEach` signs in only the first phone, so the second needs its own start as the same
  // learner.
  await other.startAs('learner')
  await openFirst(other)
  await other.top.getByRole('radio').first().click()
  await button(other, '提交').click()
  await other.page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(other.text('当前测验排名')).toBeVisible()

  // The list was loaded before the other phone handed in and still has the card, which now has to
  // open with the correct answers.
  await app.top.locator('.row-card').first().click()
  await expect(app.text('正确答案')).toBeVisible()
  await app.back()
  await expect(app.top.locator('.row-card')).toHaveCount(count - 1)
  const repeat = async () => {
    await app.open('/pagesLearn/pages/homework/homeworks', { ...ids, type: '1' })
    await button(app, '重做').first().click()
    // Waiting for an option ensures that the exam has loaded; without it, the check for no chosen
    // answers could pass on an empty page.
    await expect(app.at(EXAM).getByRole('radio').first()).toBeVisible()
  }
  await repeat()
  await expect(app.top.getByRole('radio', { checked: true })).toHaveCount(0)

  // Reading the homework doesn't end the repetition.
  await app.top.getByRole('radio').nth(1).click()
  await app.open(EXAM, homework)
  await expect(app.text('正确答案')).toBeVisible()
  // The repetition hasn't been handed in, so starting it again must bring back the second option
  // chosen before.
  await repeat()
  await expect(app.top.getByRole('radio').nth(1)).toBeChecked()
})

test('homework is listed for each lesson, even if several have the same exam', async ({ app }) => {
  await app.page.route(`**${globel.getWorkExamList}`, async (route) => {
    const isFirst = new URLSearchParams(route.request().postData()!).get('page') === '1'
    const homework = (at: number) => ({ id: `${at}`, title: `第${at}份作业`, scheduleId: `${at}`, url: '/a' })
    // Page one holds ids 1 to 20, each with a lesson of the same number. Any later page repeats
    // exam 1 for lesson 21, which a list that tells entries apart by exam id alone would drop.
    const data = isFirst
      ? Array.from({ length: 20 }, (_, at) => homework(at + 1))
      : [{ ...homework(1), title: '又一份作业', scheduleId: '21' }]
    await route.fulfill({ json: { code: 1, data } })
  })
  await app.open('/pagesLearn/pages/homework/homeworks', { ...ids, type: '0' })
  await app.readTo(app.text('又一份作业'))
})

test('the task centre loads more days at its end, and leads to lessons and their exams', async ({ app }) => {
  await app.open(TASKS, { planclassesId: ids.planclassesId })
  const days = app.top.getByRole('heading', { level: 2 })
  await expect(days).toHaveCount(9)
  const shown = await days.allTextContents()
  // Days run from the latest to the earliest. `toSorted` works on a copy, so `shown` keeps the
  // order of the page for the comparison.
  expect(shown).toEqual(shown.toSorted().toReversed())
  await app.text('上拉显示更多').scrollIntoViewIfNeeded()
  // `count` reads the page just once, so it is polled until more days have been added.
  await expect.poll(() => days.count()).toBeGreaterThan(9)
  // The further days come into view without a second request for the list.
  expect(await app.requests(globel.unfinishedTaskList)).toHaveLength(1)

  const first = app.top.getByRole('article').first()
  await first.getByRole('button', { name: /课程学习/ }).click()
  // The tasks have to be out of sight first, so that the options read next belong to the page that
  // was opened.
  await expect(app.at(TASKS)).toBeHidden()
  expect(await app.openOptions()).toMatchObject({ planclassesId: ids.planclassesId })
  await app.back()

  await first.getByRole('button', { name: /课后作业/ }).click()
  await button(app, /课后巩固/).click()
  await expect(app.at(EXAM).getByRole('radio').first()).toBeVisible()
})

test('a classroom lesson among the open tasks leads to its sign-in, and back to the tasks', async ({
  app,
}) => {
  // Ten minutes into the lesson, which starts at 19:30, signing in is possible. The clock must be
  // set before the page loads.
  await app.setTime(moment(2, '19:40'))
  await app.open(TASKS)
  await card(app, '静脉留置针')
    .getByRole('button', { name: /课程学习/ })
    .click()
  await button(app, '签到').click()
  await expect(app.text('静脉留置针讲义')).toBeVisible()
  // One step back has to reach the tasks, so the sign-in must not leave a page of its own in
  // between.
  await app.back()
  await expect(app.at(TASKS)).toBeVisible()
})
