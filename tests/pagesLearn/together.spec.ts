/** A change on one page shows on all others, even after the phone's own "back". */
import { expect, test, type App } from '../support/app'
import { lessonNamed } from '../support/school'

const TASKS = '/pagesLearn/pages/unFinish/unFinish'
const WORKS = '/pagesLearn/pages/unFinish/unFinishWork'
const RANKING = '/pagesLearn/pages/openClassList/openClass/chapterResourceList/resDetail/examRank/examRank'
const CLASS = '/pagesLearn/pages/openClassList/openClass/openClass'
const PLAYER = '/pagesLearn/pages/openClassList/openClass/activity_ali/activity_ali'

const TIMETABLE = '/pagesLearn/pages/index/courseTimetable/courseTimetable'

const lesson = lessonNamed('静脉输液与输血')
const ids = { planclassesId: lesson.course.planId, classesId: lesson.course.id }

const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name, exact: true })

test.beforeEach(({ app }) => app.startAs('learner'))

test('a lesson disappears from the tasks once its exercises are handed in', async ({ app }) => {
  await app.open(TASKS, { planclassesId: ids.planclassesId })
  // Bound to the tasks page and looked up anew each time, so it still works after coming back and
  // can show at the end that the task is gone.
  const task = app.at(TASKS).getByRole('article').filter({ hasText: lesson.name })
  // The task has two parts, and only when both are handed in may it disappear. Each round goes
  // from the tasks to the list of work, the exam and the ranking.
  for (const work of [/课中练习/, /课后作业/]) {
    await task.getByRole('button', { name: work }).click()
    await app
      .at(WORKS)
      .getByRole('button', { name: /共\d+题/ })
      .click()
    await app.top.getByRole('radio').first().click()
    await button(app, '提交').click()
    await app.page.getByRole('button', { name: '确定', exact: true }).click()
    await app.at(RANKING).waitFor()
    // One step back from the ranking must reach the list of work, not the finished exam.
    await app.back()
    // Each step back waits for its page to arrive; otherwise the next one could start too early
    // and leave the wrong page.
    await app.at(WORKS).waitFor()
    await app.back()
    await app.at(TASKS).waitFor()
  }
  await expect(task).toHaveCount(0)
})

test('a class shows which lesson was watched last, and which are rated', async ({ app }) => {
  await app.open(CLASS, ids)
  const rate = button(app, '评价')
  await rate.click()
  // A rating is accepted here without any text.
  await app.page.getByRole('button', { name: '确认', exact: true }).click()
  // The button must vanish on the open page, without loading it again.
  await expect(rate).toHaveCount(0)

  await button(app, '学习').click()
  // The video only has to exist, not play. Waiting for it makes sure that the player has opened
  // before the learner leaves.
  await expect(app.at(PLAYER).locator('video')).toBeAttached()
  await app.back()
  await expect(app.at(CLASS).getByText(`上次看到：${lesson.name}`)).toBeVisible()
})

test("a daily test done on the school's web page counts as done in the timetable", async ({ app }) => {
  await app.open(TIMETABLE)
  await button(app, '去完成').click()
  const web = app.top.frameLocator('iframe')
  const questions = web.getByRole('article')
  // `all` takes the questions present at that moment without waiting, so the full ten must be
  // there before the loop.
  await expect(questions).toHaveCount(10)
  for (const question of await questions.all()) await question.getByRole('button').first().click()
  // Going back before the web page reports every question answered could leave the test
  // unfinished.
  await expect(web.getByRole('status')).toHaveText(/全部答完/)
  await app.back()
  // The timetable was open underneath the whole time and must show the change without being
  // reopened.
  await expect(app.at(TIMETABLE).getByText('已完成')).toBeVisible()
})
