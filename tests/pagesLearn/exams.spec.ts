/** Tests and exams, from their lists to the report. */
import { type App, expect, globel, STATUS_LINE, test } from '../support/app'
import { handIn, openTest, question } from './openTest'

const HOME = '/pages/pageHome/pageHome'
const WEEKLY = '/pagesLearn/pages/practiceInWeekMonth/practiceInWeekMonth'
const REPORT = '/pagesLearn/pages/achievementReport/achievementReport'

/**
 * Searches the top page only. Pages below it stay open and can hold buttons with the same name.
 */
const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name })
/**
 * Dialogs can be stacked, and the last one is the newest. The locator is evaluated again at each
 * use, so it follows when a dialog opens or closes.
 */
const dialog = (app: App) => app.page.getByRole('dialog').last()
const handIns = (app: App) => app.requests(globel.commitExam)

test('a weekly test is answered and handed in, and its list then shows the points and the test as done @important', async ({
  app,
}) => {
  await openTest(app, '周 基础护理学')
  await question(app).getByRole('radio').first().click()
  await button(app, '下一题').click()
  await expect(app.text('2/10')).toBeVisible()
  await question(app).getByRole('radio').last().click()
  await handIn(app)
  await button(app, '召唤小伙伴一起来打卡').click()
  await expect(dialog(app).getByRole('button', { name: '海报图片' })).toBeVisible()
  await dialog(app).getByRole('button', { name: '关闭' }).click()

  await button(app, '返回').click()
  const points = app.at(WEEKLY).locator('.bubble')
  await expect(points).toContainText('+10')
  const title = await app.at(WEEKLY).getByRole('heading', { name: '每周一测' }).boundingBox()
  // Compares the top edge of the bubble with the bottom edge of the title. With a title at y 100
  // and a height of 24, the bubble must start at 124 or lower.
  expect((await points.boundingBox())!.y, 'below the title').toBeGreaterThanOrEqual(title!.y + title!.height)
  const card = button(app, /周 基础护理学/).first()
  await expect(card.getByAltText('已完成')).toBeVisible()

  // The same card now leads to the finished test, which shows explanations and offers no way to
  // hand it in again.
  await card.click()
  await expect(question(app).getByText('答案解析')).toBeVisible()
  await expect(button(app, '交卷')).toBeHidden()
  await button(app, '返回').click()
  await expect(card).toBeVisible()
  await expect(app.at(WEEKLY).locator('.bubble'), 'shown once').toBeHidden()
})

test('an exam continues after a restart, and is handed in once when its time runs out', async ({ app }) => {
  // The fake clock must be in place before the exam opens, so that its countdown runs on it.
  await app.page.clock.install()
  await openTest(app, '一分钟快答')
  await question(app).getByRole('radio').first().click()
  // These 40 seconds must still count after the reload. Another 11 make 51, which is past the
  // point where ten of 60 seconds remain. A countdown that began again would be at 11, and no
  // warning would come.
  await app.page.clock.runFor(40_000)

  await app.page.reload()
  await expect(question(app).getByRole('radio').first()).toBeChecked()
  // The gateway is slow, and the clock keeps running.
  await app.answer({ path: globel.commitExam, delay: 1500, times: 1 })
  // Starts waiting before the clock moves, because the message could be gone by the time the clock
  // has stopped.
  const warning = app.told('10秒后将自动交卷')
  await app.page.clock.runFor(11_000)
  await warning
  // Brings the total to 66 seconds, past the end. The countdown goes on while the delayed hand-in
  // is under way, and must not send a second one.
  await app.page.clock.runFor(15_000)
  await expect(app.at(REPORT)).toBeVisible()
  expect(await handIns(app)).toHaveLength(1)
})

test('an exam that is open in two windows is handed in once, with the answers of both', async ({ app }) => {
  await openTest(app, '周 基础护理学')
  await question(app).getByRole('radio').first().click()
  const other = await app.otherWindow()
  // The same address opens the same exam, and the answer given in the first window must already be
  // there.
  await other.page.goto(app.page.url())
  await expect(question(other).getByRole('radio').first()).toBeChecked()
  await button(other, '下一题').click()
  await expect(other.text('2/10')).toBeVisible()
  await question(other).getByRole('radio').last().click()

  // Changes question 1 from the first option to the last, after the other window has answered
  // question 2. If either window wrote back its own old copy of all answers, one of the two
  // expected "D" values would be lost.
  await question(app).getByRole('radio').last().click()
  await handIn(app)
  await expect(app.at(REPORT)).toBeVisible()
  const [{ body }] = await handIns(app)
  const [first, second] = body.answers as { userAnswer: string }[]
  expect([first.userAnswer, second.userAnswer]).toEqual(['D', 'D'])
  // The other window didn't hand anything in, yet it must leave the finished exam as well.
  await expect(other.at(REPORT)).toBeVisible()
})

/** Opens the homework of a nursing lesson. */
async function openHomework(app: App) {
  await app.startAs('learner')
  await app.open(HOME, { index: 'learn' })
  await button(app, /护士资格全程班/)
    .first()
    .click()
  await button(app, '基础护理学精讲').click()
  await button(app, /课后巩固/)
    .last()
    .click()
}

async function handInHomework(app: App) {
  await button(app, '提交').click()
  await dialog(app).getByRole('button', { name: '确定' }).click()
}

// Each row gives the name, how to open the exercise, how to hand it in, the request to count and a
// text that appears on the result page.
for (const [what, open, submit, path, result] of [
  ['a test', (app: App) => openTest(app, '周 基础护理学'), handIn, globel.commitExam, '召唤小伙伴'],
  ['homework', openHomework, handInHomework, globel.receiveExam, '当前测验排名'],
] as const)
  test(`${what} that is still open on another phone doesn't replace the finished one`, async ({ app }) => {
    await open(app)
    // The first phone opened its copy before this one hands in, so it can't know yet that the
    // exercise is finished.
    const other = await app.friend()
    await open(other)
    await question(other).getByRole('radio').first().click()
    await submit(other)
    await expect(other.text(result)).toBeVisible()

    // Nothing has been answered on this phone. Sending its copy would replace the answered
    // exercise with a blank one, so it must arrive at the result with the count still at one.
    await submit(app)
    await expect(app.text(result)).toBeVisible()
    expect(await app.requests(path)).toHaveLength(1)
  })

test("homework is handed in although the learner has a result for another lesson's homework with the same exam", async ({
  app,
}) => {
  await openHomework(app)
  // A ranking with a row for the learner looks like a finished exercise. The test sets it after
  // the homework has opened, so it is in force at the hand-in, which must still send its request.
  const list = [{ me: 'Y', rank: 1, useTime: 60, rightNum: 3 }]
  await app.answer({ path: globel.getExamRank, data: { list } })
  await handInHomework(app)
  await expect(app.text('当前测验排名')).toBeVisible()
  expect(await app.requests(globel.receiveExam)).toHaveLength(1)
})

test('a test that is still open below is over once the learner has done it after tapping a notification', async ({
  app,
}) => {
  await openTest(app, '周 基础护理学')
  // The second page from the top is the list from which the test was opened. Its options are
  // passed on, so the notification leads to the same list.
  const { options } = (await app.openPages()).at(-2)!
  await question(app).getByRole('radio').first().click()
  const payload = { route: WEEKLY, query: JSON.stringify(options) }
  const notice = { title: '本周测试还没有交卷', payload }
  // The page receives the notification as a custom event. Tapping it puts a second list, and then
  // a second copy of the test, above the first: list, test, list, test.
  await app.page.evaluate((detail) => void dispatchEvent(new CustomEvent('demo-push', { detail })), notice)
  await app.page.getByText(notice.title).click()
  await button(app, /周 基础护理学/)
    .first()
    .click()
  // The upper copy must start with the answer given in the lower one.
  await expect(question(app).getByRole('radio').first()).toBeChecked()
  await question(app).getByRole('radio').last().click()
  await handIn(app)
  await expect(app.at(REPORT)).toBeVisible()

  // Going back uncovers the stack step by step: the second list with its points, then the report
  // where the first copy of the test was, then the first list. One hand-in has to settle both
  // copies.
  await button(app, '返回').click()
  await expect(app.at(WEEKLY).locator('.bubble')).toContainText('+10')
  await button(app, '返回').click()
  await expect(app.at(REPORT), 'in place of the first copy').toBeVisible()
  await button(app, '返回').click()
  await button(app, /周 基础护理学/)
    .first()
    .click()
  await expect(question(app).getByText('答案解析')).toBeVisible()
  expect(await handIns(app)).toHaveLength(1)
})

test('a learner whose phone is full is warned until answers can be stored again', async ({ app }) => {
  await openTest(app, '周 基础护理学')
  const warning = app.text('手机存储已满')
  // Replaces the method on the prototype, so writes to any web storage fail as they do when it is
  // full. The saved function goes back in place through makeRoom, which hangs on window so that a
  // later evaluate call can reach it.
  await app.page.evaluate(() => {
    const write = localStorage.setItem
    Storage.prototype.setItem = () => {
      throw new DOMException('full', 'QuotaExceededError')
    }
    Object.assign(window, { makeRoom: () => (Storage.prototype.setItem = write) })
  })
  // No question is answered here or after room is made, so the warning has to come and go without
  // any action by the learner.
  await expect(warning).toBeVisible()
  await app.page.evaluate('makeRoom()')
  await expect(warning).toBeHidden()
})

test('text that is still being typed when the time runs out counts', async ({ app }) => {
  // Passes on the real exam with two changes: only its questions with blanks remain, and the time
  // limit is 1. The route has to exist before the exam is fetched.
  await app.page.route('**/cdn/data/exam/**', async (route) => {
    const response = await route.fetch()
    const exam = await response.json()
    const list = exam.list.filter(({ type }: { type: string }) => type === '4')
    await route.fulfill({ response, json: { ...exam, list, testTime: 1 } })
  })
  await app.page.clock.install()
  await openTest(app, '综合案例')
  await question(app).getByLabel('1：').fill('120')
  await question(app).getByLabel('2：').click()
  const keyboard = await app.page.context().newCDPSession(app.page)
  // Leaves "30" in the state of an unfinished input-method composition, with the caret behind it.
  // Using fill would complete the text and miss the case.
  await keyboard.send('Input.imeSetComposition', { text: '30', selectionStart: 2, selectionEnd: 2 })
  await app.settled()
  await app.page.clock.runFor(62_000)
  // The clock has stopped by now, but the request it triggered may still be on its way, so the
  // count is polled.
  await expect.poll(async () => (await handIns(app)).length).toBe(1)
  const [{ body }] = await handIns(app)
  // The question is right only with 120 and 30 together, so this mark proves that the unfinished
  // text was included.
  expect(body.answers).toMatchObject([{ isRight: 'Y' }])
})

test('the last answer is stored, however quickly the learner leaves', async ({ app }) => {
  const openCase = async () => {
    // Question 5 is reached through the answer sheet, both before leaving and after returning.
    await question(app).getByText('查看答题卡').click()
    await dialog(app).getByRole('button', { name: '第5题' }).click()
  }
  const answer = question(app).getByRole('radio', { name: '半坐卧位' })
  await openTest(app, '综合案例')
  await openCase()
  await answer.click()
  // Goes back right after the tap, without waiting. An answer that is saved with a delay would be
  // lost if leaving the page dropped the pending save.
  await app.back()
  await button(app, /综合案例/)
    .first()
    .click()
  await openCase()
  await expect(answer).toBeChecked()
})

test('a learner who opens another page while handing in finds the report on returning', async ({ app }) => {
  await openTest(app, '周 基础护理学')
  // The hold has to be set before handing in. The answer then stays back until release is called,
  // while the learner is on another page.
  const release = await app.hold(globel.commitExam)
  await handIn(app)
  await app.goto('ANSWEMYPAGE')
  release()
  // Lets the released answer be processed while the exam is still covered. The report must then be
  // waiting when the learner returns, without having appeared over the other page.
  await app.settled()
  await app.back()
  await expect(app.at(REPORT)).toBeVisible()
})

test('a failed hand-in can be repeated without losing answers', async ({ app }) => {
  await openTest(app, '周 基础护理学')
  await question(app).getByRole('radio').first().click()
  // Refuses one hand-in only, so the repeated one reaches the normal gateway.
  await app.answer({ path: globel.commitExam, code: 0, msg: '服务器忙', times: 1 })
  app.expectedFaults.push(/commit\/exam → 200, code 0/)
  await handIn(app)
  await app.told('服务器忙')
  await dialog(app).getByRole('button', { name: '直接提交' }).click()
  await expect(app.at(REPORT)).toBeVisible()
  const bodies = (await handIns(app)).map(({ body }) => body.answers)
  expect(bodies).toHaveLength(2)
  // Both requests must carry the same answers. A failure that cleared or changed them would show
  // up here.
  expect(bodies[0]).toEqual(bodies[1])
})

test('an exam whose stored answers fail to load can be read, but not answered again', async ({ app }) => {
  // The missing document affects only the stored answers. The exam itself still loads, so the
  // questions and explanations can be shown.
  await app.answer({ path: '/cdn/data/answer/', status: 404 })
  app.expectedFaults.push(STATUS_LINE, /no document/)
  await openTest(app, '周 基础护理学')
  await handIn(app)
  await button(app, '返回').click()
  await button(app, /周 基础护理学/)
    .first()
    .click()
  await app.told('答题记录加载失败')
  await expect(question(app).getByText('答案解析')).toBeVisible()
  // Without its answers the exam could look untouched. It must still count as finished, or the
  // learner could overwrite the result.
  await expect(button(app, '交卷')).toBeHidden()
})

async function dragToTop(app: App, letter: string) {
  const handle = question(app).getByRole('button', { name: `拖动 ${letter}` })
  const { x, y } = (await handle.boundingBox())!
  const first = (await question(app).locator('.drag-sort').boundingBox())!
  // Grips the handle a little inside its corner and moves straight up to 20 pixels below the top
  // of the list, which lies in the first row. A handle at y 300 in a list starting at y 100 is
  // dragged from 325 to 120.
  await app.drag({ x: x + 20, y: y + 25 }, { x: x + 20, y: first.y + 20 })
}

async function choose(app: App, field: RegExp, option: string | RegExp) {
  await question(app).getByRole('button', { name: field }).click()
  await dialog(app).getByRole('button', { name: option }).click()
}

async function writeLine(app: App, at: number, group: string, account: string) {
  // Fills one line of a bookkeeping entry. The group is chosen before the account, and the amount
  // is fixed at 120, so two lines written this way balance.
  await question(app).locator('.entry-line').nth(at).click()
  await dialog(app)
    .getByRole('button', { name: /选择科目大类/ })
    .click()
  await dialog(app).getByRole('button', { name: group }).click()
  await dialog(app)
    .getByRole('button', { name: /选择科目子类/ })
    .click()
  await dialog(app).getByRole('button', { name: account }).click()
  await dialog(app).getByPlaceholder('请输入金额').fill('120')
  await dialog(app).getByRole('button', { name: '确定' }).click()
}

test('questions of every type are answered, handed in and reviewed', async ({ app }) => {
  const next = () => button(app, '下一题').click()
  const shows = (type: string) => expect(question(app).locator('.question-head')).toContainText(type)
  await openTest(app, '综合案例')
  await shows('单选题')
  await question(app)
    .getByRole('radio', { name: /36.0～37.0/ })
    .click()
  await next()
  await shows('多选题')
  // The options are ticked out of order on purpose: the expected mark is still "Y", so the order
  // of ticking must not matter.
  for (const option of ['D.', 'A.', 'B.']) await question(app).getByRole('checkbox', { name: option }).click()
  await next()
  await shows('判断题')
  await question(app).getByRole('radio', { name: '错误' }).click()
  await next()
  await shows('填空题')
  // Blanks that were only looked at count as unanswered.
  await question(app).getByText('查看答题卡').click()
  await dialog(app).getByRole('button', { name: '第4题', exact: true }).click()
  await question(app).getByLabel('1：').fill('120')
  await question(app).getByLabel('2：').fill('30')
  await next()
  await shows('综合题')
  // Answers one part of the case and leaves another open, which makes this the one wrong question
  // in the marks below.
  await question(app).getByRole('radio', { name: '半坐卧位' }).click()
  await next()
  await shows('排序题')
  // Each drag goes to the top, so the letters end up in reverse order of dragging: B, E, C, A,
  // followed by whatever was not moved.
  for (const letter of ['A', 'C', 'E', 'B']) await dragToTop(app, letter)
  await next()
  await shows('配对题')
  await choose(app, /与 A 配对/, /半坐卧位/)
  await choose(app, /与 B 配对/, /中凹卧位/)
  await choose(app, /与 C 配对/, /头低足高位/)
  await next()
  await shows('分录题')
  await writeLine(app, 0, '损益类', '管理费用')
  await writeLine(app, 1, '资产类', '库存现金')
  await handIn(app)
  await expect(app.at(REPORT)).toBeVisible()

  const [{ body }] = await handIns(app)
  // Joins the marks in question order, so a failure shows at a glance which question was judged
  // differently. The "N" in fifth place is the case with the open part.
  const marks = (body.answers as { isRight: string }[]).map(({ isRight }) => isRight).join('')
  expect(marks, 'only the comprehensive question is wrong: one part has no answer').toBe('YYYYNYYY')

  await button(app, '返回').click()
  await button(app, /综合案例/)
    .first()
    .click()
  await question(app).getByText('查看答题卡').click()
  await expect(dialog(app).getByRole('button', { name: '第5题，错误' })).toBeVisible()
  await dialog(app).getByRole('button', { name: '第8题，正确' }).click()
  await expect(question(app).getByText('借/损益类/6602-管理费用')).toBeVisible()
})

test("an answer in the learner's own words doesn't make a case wrong, and shows neither a tick nor a cross", async ({
  app,
}) => {
  // Reduces the exam to one case with two parts: a choice that can be marked, and a free text that
  // can't.
  await app.page.route('**/cdn/data/exam/**', async (route) => {
    const response = await route.fetch()
    const exam = await response.json()
    const wholeCase = exam.list.find(({ type }: { type: string }) => type === '5')
    const list = wholeCase.list.filter(({ subType }: { subType: number }) => [5, 9].includes(subType))
    await route.fulfill({ response, json: { ...exam, list: [{ ...wholeCase, list }] } })
  })
  await openTest(app, '综合案例')
  await question(app).getByRole('radio', { name: '半坐卧位' }).click()
  await question(app).getByLabel('答案').fill('可以看出心脏功能好不好')
  await handIn(app)
  // The free text must not lower the score, so the correct choice alone gives 100%.
  await expect(app.at(REPORT)).toContainText('100%')

  await button(app, '返回').click()
  await button(app, /综合案例/)
    .first()
    .click()
  const parts = question(app).locator('.question-part')
  await expect(parts.first().getByAltText('回答正确')).toBeVisible()
  await expect(parts.last()).toContainText('参考答案了解心功能和利尿效果')
  // The explanation of the free text has no image at all, which rules out both the tick and the
  // cross.
  await expect(parts.last().locator('.answer-panel img')).toHaveCount(0)
  await question(app).getByText('查看答题卡').click()
  await expect(dialog(app).getByRole('button', { name: '第1题，正确' })).toBeVisible()
})

test('long answers can be read completely in sorting and matching questions', async ({ app }) => {
  // Combines a long Latin name with few places to break and running Chinese text, so a row is
  // tested for both width and height.
  const long = 'Pseudomonas-aeruginosa-'.repeat(3) + '先评估，再操作，边操作边观察。'.repeat(6)
  await app.page.route('**/cdn/data/exam/**', async (route) => {
    const response = await route.fetch()
    const exam = await response.json()
    const list = exam.list.filter(({ type }: { type: string }) => ['6', '7'].includes(type))
    for (const question of list)
      for (const item of [question.list[1], question.list2?.[1]]) if (item) item.content = long
    await route.fulfill({ response, json: { ...exam, list } })
  })
  await openTest(app, '综合案例')
  const rows = question(app).locator('.drag-sort li')
  // Collects the rows whose content is larger than their box in either direction. An empty list
  // means that no text is cut off.
  const cut = () =>
    rows.evaluateAll((rows) =>
      rows.filter((row) => row.scrollHeight > row.clientHeight || row.scrollWidth > row.clientWidth),
    )
  expect(await cut()).toEqual([])
  const heights = await rows.evaluateAll((rows) => rows.map((row) => row.getBoundingClientRect().height))
  // The long text went into the second item, yet the first row must be tall as well: all rows
  // share the height of the tallest.
  expect(heights[0]).toBeGreaterThan(100)
  expect(new Set(heights).size).toBe(1)
  // Moving C to the top must push A from first to second place, also with rows this tall.
  await dragToTop(app, 'C')
  await expect(question(app).getByRole('button', { name: '拖动 C，现在第 1 位' })).toBeVisible()
  await expect(question(app).getByRole('button', { name: '拖动 A，现在第 2 位' })).toBeVisible()

  await button(app, '下一题').click()
  await choose(app, /与 A 配对/, /Pseudomonas/)
  const fits = () => question(app).evaluate((page) => page.scrollWidth <= page.clientWidth)
  expect(await fits()).toBe(true)
})

test('a question appears together with its text, even on a first visit', async ({ app }) => {
  // Holds back the script that the text depends on by one second, as on a slow first visit.
  await app.page.route(/assets\/sanitizer-/, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000))
    await route.continue()
  })
  await openTest(app, '周 基础护理学')
  // Reads the text once, without retrying. A question that appeared first and got its text later
  // would be caught empty.
  expect(await question(app).locator('.rich-text').innerText()).toMatch(/\S/)
})

test('homework continues where it was left, can be handed in early, and is read-only afterwards', async ({
  app,
}) => {
  await openHomework(app)
  await question(app).getByRole('radio').first().click()
  await button(app, '返回').click()
  await button(app, /课后巩固/)
    .last()
    .click()
  await expect(question(app).getByRole('radio').first()).toBeChecked()
  // There is no "next" button. A tap on the visible edge of the next question opens it.
  await app.page.mouse.click(app.page.viewportSize()!.width - 6, 400)
  await expect(app.text('2/10')).toBeVisible()
  // Question 2 is open and most questions are unanswered, but the homework must still be accepted.
  await handInHomework(app)
  await expect(app.text('当前测验排名')).toBeVisible()

  await button(app, '返回').click()
  await button(app, /课后巩固/)
    .last()
    .click()
  await expect(question(app).getByText('答案解析')).toBeVisible()
  await button(app, '排名').click()
  await expect(app.text('当前测验排名')).toBeVisible()
})

test('the topic tree opens the lesson of a topic, if there is one', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'learn' })
  await button(app, /护士资格全程班/)
    .first()
    .click()
  await button(app, '考点树').click()

  // The topic appears in two chapters.
  const point = button(app, '护理程序：从评估到评价')
  await expect(point).toHaveCount(2)
  await point.first().click()
  // Both places show the same topic, so folding it in the first chapter must fold it in the second
  // one too.
  for (const at of [0, 1]) await expect(point.nth(at)).toHaveAttribute('aria-expanded', 'false')

  const learn = (name: string) =>
    app.top.getByRole('article').filter({ hasText: name }).first().getByRole('button', { name: '去学习' })
  // A topic without a lesson gives a message and stays on the tree, so the next topic can be
  // tapped directly.
  await learn('护理信息化').click()
  await app.told('未绑定课次')
  // A learner who cancels a slow request can go on at once.
  const release = await app.hold(globel.getScheduleDOT)
  // The request for the lesson hangs until release, and going back gives it up.
  await learn('无菌技术操作要点').click()
  await app.back()
  // The request is still held at this point. The short timeout makes the test fail quickly if the
  // page stays blocked until the answer arrives.
  await button(app, '考点树').click({ timeout: 5000 })
  // The late answer to the abandoned request arrives now, and must not get in the way of the
  // second attempt.
  release()
  await learn('无菌技术操作要点').click()
  await expect(app.at('/pagesLearn/pages/openClassList/openClass/activity_ali/activity_ali')).toBeVisible()
  // Its exercises need the plan class, too.
  await button(app, '资源').click()
  await button(app, /课后巩固/).click()
  await expect(question(app)).toBeVisible()
})
