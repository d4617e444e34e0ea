/** From the learning tab to a plan class, with its subjects, classes and teachers. */
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'

const HOME = '/pages/pageHome/pageHome'
const PLAN = '/pagesLearn/pages/planclasses/index'
const PLAYER = '/pagesLearn/pages/openClassList/openClass/activity_ali/activity_ali'
const CLASS = '/pagesLearn/pages/openClassList/openClass/openClass'

/**
 * Exact, because by default a name also matches as a part of longer ones.
 */
const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })
const subject = (app: App, name: string) => app.top.getByRole('tab', { name })

/**
 * Ends when the subjects are there. Tests may then rely on the learner being in this plan class,
 * with the learning tab below it.
 */
async function enterPlanClass(app: App) {
  await app.startAs('learner')
  await app.open(HOME, { index: 'learn' })
  await app.top.getByRole('button', { name: '护士资格全程班' }).first().click()
  await expect(subject(app, '基础护理学')).toBeVisible()
}

test('going back from a class restores each page as it was left', async ({ app }) => {
  await enterPlanClass(app)
  await button(app, '选择所属科目').click()
  // A part of the name is enough for the search, and the button with the full name then chooses
  // the subject.
  await app.top.getByPlaceholder('搜索科目').fill('内科')
  await button(app, '内科护理学').click()
  await expect(subject(app, '内科护理学')).toHaveAttribute('aria-selected', 'true')
  // This subject's countdown differs from the 96 days shown on entering, so the number proves that
  // the choice took effect.
  await expect(app.text('距离考试还有97天')).toBeVisible()

  await button(app, '考点树').click()
  await app.told('科目未开通此功能')
  // Takes the group away for one request, so that later ones get the school's normal answer again.
  await app.answer({ path: globel.getGroupId, data: null, times: 1 })
  await button(app, '班级群').click()
  await app.told('班级群还没有开通')

  // An offset that the page wouldn't have by itself, to be compared after going back.
  await app.scrollTo(150)
  await button(app, '循环与呼吸系统专题').click()
  await expect(app.at(CLASS).getByText('总课次：6节')).toBeVisible()

  // The header's back button reloads the page below.
  await button(app, '返回').click()
  await expect(app.at(PLAN)).toBeVisible()
  // The reload could still reset the subject or the position after the page appears, so the checks
  // wait for it to end.
  await app.settled()
  await expect(subject(app, '内科护理学')).toHaveAttribute('aria-selected', 'true')
  expect(await app.scrollTop()).toBe(150)

  await button(app, '每周一测').click()
  // Reads the subject ids that were passed to the page now on top. The outer array and `[ids]`
  // cancel each other out, leaving the list of ids.
  const [ids] = await app.page.evaluate(() => [history.state.pages.at(-1).options.subjectIdList.split(',')])
  // A set drops repetitions: `a,b,a` has three ids but a set of two, and would fail.
  expect(new Set(ids).size, 'each subject once').toBe(ids.length)
  await app.back()
  await button(app, '返回').click()
  await expect(app.at(HOME).getByText('我的班级')).toBeVisible()
})

test('a plan class shows its standard entries if the school has switched on none of the optional ones', async ({
  app,
}) => {
  // Has to be in place before the page opens and asks for its entries.
  await app.answer({ path: globel.getShowTitleIconFlag, data: null })
  await enterPlanClass(app)
  // Attached rather than visible, so the entry counts even where it can't be seen without
  // scrolling.
  await expect(button(app, '任务中心')).toBeAttached()
  await expect(button(app, '考点树')).toHaveCount(0)
})

test('the list of public classes opens with those of the chosen board', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'learn' })
  await subject(app, '教师资格').click()
  // Limits the search to the active board, as the button's name alone doesn't say which board it
  // belongs to.
  await app.top.locator('.active').getByRole('button', { name: '全部课程' }).click()
  await expect(subject(app, '教师资格')).toHaveAttribute('aria-selected', 'true')
  await expect(app.text('面试自我介绍现场改稿')).toBeVisible()
  // This class belongs to another board. It appears below once all are chosen, which shows that it
  // was filtered out here and isn't just missing.
  await expect(app.text('夜班护士的三餐怎么吃')).toHaveCount(0)
  await subject(app, '全部').click()
  await expect(app.text('夜班护士的三餐怎么吃')).toBeVisible()
})

test("a late exam countdown of another subject doesn't replace the current one", async ({ app }) => {
  await enterPlanClass(app)
  await expect(app.text('距离考试还有96天')).toBeVisible()
  // The answer for the next subject is 5 days, a number that can't be mistaken for the 96 of the
  // others. It is held back until the learner has moved on.
  await app.answer({ path: globel.getExamCountdown, data: 5, times: 1 })
  const release = await app.hold(globel.getExamCountdown)
  // Created before the request goes out, so that the late answer can be awaited after its release.
  const late = app.nextAnswer(globel.getExamCountdown)
  await subject(app, '内科护理学').click()
  // While the answer is held, the old subject's number must not stand under the new subject.
  await expect(app.text('距离考试还有')).toBeHidden()
  await subject(app, '拓展与体验').click()
  await expect(app.text('距离考试还有96天')).toBeVisible()
  release()
  // From here on the late answer has arrived. If the page took it over, it would show 5 days
  // instead of 96.
  await late
  await expect(app.text('距离考试还有96天')).toBeVisible()
})

test('an expired class stays closed, and a new course code extends it', async ({ app }) => {
  await enterPlanClass(app)
  await subject(app, '内科护理学').click()
  await button(app, '去年冲刺回放').click()
  await app.told('该课程已过期')
  await button(app, '中医护理（课程码）').click()
  // The dialog is searched in the whole document, not just in the top page.
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(app.at('/pagesSystem/pages/user/coursecode')).toBeVisible()
})

test('opening another plan class makes it the current one, and going back restores the first', async ({
  app,
}) => {
  await enterPlanClass(app)
  // Reads the stored plan class anew on each call, because the test compares it at three points:
  // on entering, after opening another one, and after going back.
  const planOf = () =>
    app.page.evaluate(() => JSON.parse(localStorage.getItem('curPlanclasses')!) as { planclassesId: string })
  const { planclassesId } = await planOf()
  // Swaps the last character of the id for 2 to get the school's other plan class: `plan1` would
  // become `plan2`.
  await app.goto('PLANCLASSES', {
    planclassesId: `${planclassesId.slice(0, -1)}2`,
    planclassesName: '周末班',
  })
  await expect(subject(app, '现场急救')).toBeVisible()
  expect(await planOf()).toMatchObject({ planclassesName: '周末班' })
  await app.back()
  // The first page has to be back before the storage is read, since returning to it is what
  // restores the entry.
  await expect(subject(app, '基础护理学')).toBeVisible()
  // Compares the id alone and ignores the other stored fields.
  expect(await planOf()).toMatchObject({ planclassesId })
})

test('a class leads to its teacher, whose reviews go on loading after an error', async ({ app }) => {
  // The failed request for reviews below is intended.
  app.expectedFaults.push(STATUS_LINE, /→ 500/)
  await enterPlanClass(app)
  await button(app, '基础护理学精讲').click()
  await app.at(CLASS).getByRole('button', { name: '顾行舟' }).click()
  await expect(app.text('三级医院护理部工作八年')).toBeVisible()
  await expect(app.page).toHaveTitle(/^顾行舟 - /)

  await app.top.getByRole('tab', { name: '评价' }).click()
  await expect(app.text('共有23条评论')).toBeVisible()
  const comments = app.top.locator('.teaching-comment')
  // Ten of the 23 reviews are loaded at first, so the others depend on further requests.
  await expect(comments).toHaveCount(10)
  // Set up after the first ten have arrived, so it is the next request, caused by scrolling to the
  // last review, that fails.
  await app.answer({ path: globel.getTeachingComment, status: 500, times: 1 })
  await comments.last().scrollIntoViewIfNeeded()
  await button(app, '加载失败，点击重试').click()
  // Reads through the whole list. A total of 23 shows that the retry neither skipped a page nor
  // added one twice.
  expect(await app.readAll(comments)).toHaveLength(23)
})

test("a day's material opens in the reader, and going back keeps the chosen day and subject", async ({
  app,
}) => {
  await enterPlanClass(app)
  await button(app, '预习').click()
  await button(app, '展开').click()
  await button(app, '全部科目').click()
  await app.top.getByRole('dialog').getByRole('button', { name: '基础护理学' }).click()
  await expect(app.text('护理操作实训')).toBeVisible()
  await button(app, '静脉输液与输血讲义').click()
  await expect(app.at('/pagesSystem/pages/user/guidelines')).toBeVisible()

  await app.back()
  // The button to fold up again shows that the page is still unfolded, as the learner left it.
  await expect(button(app, '收起')).toBeVisible()
  await expect(app.text('静脉输液与输血讲义')).toBeVisible()
  // This class belongs to another subject, so its absence shows that the chosen subject still
  // applies.
  await expect(app.text('循环与呼吸系统专题')).toBeHidden()
})

test("past classes can be played, also by a tap on the teacher's picture", async ({ app }) => {
  await enterPlanClass(app)
  await button(app, '往期课程').click()
  const course = app.top.locator('.class-list-card').filter({ hasText: '护理学导论' })
  await expect(course).toBeVisible()
  // The forced click below skips Playwright's own checks, among them that the element has stopped
  // moving, so the page has to come to rest first.
  await app.settled()
  // The picture lets taps through to the card: force the click.
  await course.locator('.class-list-teacher .app-picture').click({ force: true })
  // Finds the class by the number before its title, so the test doesn't depend on the title
  // itself.
  await app.top.getByRole('button', { name: '2. ' }).click()
  await expect(app.at(PLAYER)).toBeVisible()
})
