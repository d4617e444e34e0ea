/** After an exam: estimating its score, and looking it up once it is published. */
import { id } from '../../demo/school/ids'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { type App, expect, globel, test, withId } from '../support/app'

const {
  ANSWERESTIMATE,
  ANSWERINDEX,
  ANSWERLIST,
  DISCOUNMORE,
  ESTIMATEDETAIL,
  FINDDETAIL,
  FINDINDEX,
  FINDLIST,
} = $mRoutesConfig

/** There is one exam a year, and last year's scores are published. */
const exam = (yearsAgo: number) => new RegExp(`^${new Date().getFullYear() - yearsAgo} 年护士`)

const ID_NUMBER = '33010619990816002X'

/**
 * Without exact, a string matches part of a name, so labels with more text around them are found
 * too.
 */
const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name })

test('a score lookup is booked once, and the identity number is sent nowhere else', async ({ app }) => {
  const logged: string[] = []
  // Listening starts before the login, so the messages of the whole visit are searched at the end.
  app.page.on('console', (message) => logged.push(message.text()))
  await app.startAs('learner')
  await app.open(DISCOUNMORE)
  await button(app, '成绩查询').click()
  await button(app, exam(0)).click()
  await expect(app.at(FINDINDEX).getByText('12860')).toBeVisible()
  await button(app, '立即预约').click()

  // The region dialog has a button with the same name, so this one is looked up inside the form.
  const book = app.top.locator('form').getByRole('button', { name: '确定' })
  // The form is still empty here, and the missing region is what the learner must be told about
  // first.
  await book.click()
  await expect(app.text('请选择省市')).toBeVisible()
  await button(app, /您报考的省市/).click()
  // Nothing is turned before confirming, so the dialog's preselected region is taken. The request
  // below shows it: 浙江省 and 杭州市.
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await app.top.getByLabel('姓名').fill('林知夏')
  // slice(1) drops the first of 18 characters. The 17 that are left must be refused before
  // anything is booked.
  await app.top.getByLabel('身份证号码').fill(ID_NUMBER.slice(1))
  await book.click()
  await expect(app.text('请填写正确的身份证号码')).toBeVisible()
  await app.top.getByLabel('身份证号码').fill(ID_NUMBER)
  await book.click()

  await expect(app.at(FINDDETAIL).getByText('预约成功')).toBeVisible()
  await button(app, /成绩查询 - 入口/).click()
  await app.told('查分入口暂未开启')
  // Going back skips the form and the page before it.
  await app.back()
  await app.at(FINDLIST).waitFor()
  const [{ body }] = await app.requests(globel.bookScoreLookup)
  expect(body).toMatchObject({ province: '浙江省', city: '杭州市', stuIdNumber: ID_NUMBER })

  // The booking itself must carry the number, so it is the one request left out of the search.
  const others = (await app.requests('/')).filter(({ path }) => path !== globel.bookScoreLookup)
  // Both storages and the history entry outlive the form, so a number kept there would show up in
  // this text.
  const kept = await app.page.evaluate(() => JSON.stringify([localStorage, sessionStorage, history.state]))
  // Everything is joined into one string, so the number is found at any depth: in a request's
  // body, a console message or a stored value.
  expect(JSON.stringify([others, logged, kept])).not.toContain(ID_NUMBER)
})

test("the booking form stays open if the backend doesn't say whether the learner has booked", async ({
  app,
}) => {
  const id = '1'
  // The answer lacks isAppointed, which the next test sets to 1 or 0. The page must not take the
  // missing field for a booking.
  await app.answer({ path: withId(globel.getScoreLookup, id), data: { id, name: '护士资格考试' } })
  await app.startAs('learner')
  await app.open($mRoutesConfig.FINDFORM, { id })
  await expect(app.text('护士资格考试')).toBeVisible()
  // The name above proves that the answer has been used. After this wait, a redirect based on it
  // would have shown.
  await app.settled()
  await expect(app.at($mRoutesConfig.FINDFORM)).toBeVisible()
})

test('published scores can be read, and a learner without a booking is invited to book', async ({ app }) => {
  await app.startAs('learner')
  await app.open(FINDLIST)
  await button(app, exam(1)).click()
  await button(app, '查询成绩').click()
  await button(app, /成绩查询 - 入口/).click()
  // A list of patterns also fixes the number of rows: the heading and two subjects, each with a
  // score from 300 to 399.
  await expect(app.top.getByRole('row')).toHaveText([/科目名称/, /专业实务\s*3\d\d/, /实践能力\s*3\d\d/])
  await app.back()

  // After going back, the exam's own page is on top again, and its id is taken from there for the
  // prepared answers.
  const { id } = (await app.openOptions())!
  // The name contains an ampersand on purpose. Put into a link without encoding, it would end the
  // parameter early.
  const lookup = { id, name: '护士&护师', isStart: 1, isScore: 1 }
  const path = withId(globel.getScoreLookup, id)
  // isStart comes after the spread, so its 0 replaces the 1 from lookup: booked, but the entrance
  // is not open yet.
  await app.answer({ path, data: { ...lookup, isAppointed: 1, isStart: 0 } })
  await app.open()
  await app.open(FINDDETAIL, { id })
  await expect(app.text(/查分入口即将开启/)).toBeVisible()
  await app.answer({ path, data: { ...lookup, isAppointed: 1 } })
  await button(app, '护士&护师成绩查询 - 入口').click()
  await app.at($mRoutesConfig.FINDINQUIRE).waitFor()
  await app.back()
  const link = await app.share()
  // Only the part after the question mark is parsed. Had the ampersand not been encoded, the name
  // would read 护士 here.
  expect(new URLSearchParams(link.split('?')[1]).get('name')).toBe('护士&护师')

  // The answer changes before the friend opens the link. The same link must then lead a learner
  // without a booking to the page that offers one.
  await app.answer({ path, data: { ...lookup, isAppointed: 0 } })
  const friend = await app.friend()
  await friend.startAs('learner2')
  await friend.open(`/${link}`)
  await expect(friend.at(FINDINDEX).getByRole('button', { name: '立即预约' })).toBeVisible()
})

test('an exam is estimated question by question, and the result fits the marks', async ({ app }) => {
  await app.startAs('learner')
  await app.open(DISCOUNMORE)
  await button(app, '在线估分').click()
  await button(app, exam(0)).click()
  await button(app, '开始估分').click()
  await app.at(ANSWERESTIMATE).waitFor()
  // The characters around the number keep questions apart: 第1题 is not a part of 第13题. The locator
  // is looked up anew at each use, so it still works after a reload.
  const question = (at: number) =>
    app.top.locator('article').filter({ has: app.page.getByRole('heading', { name: `第${at}题` }) })
  // A case question has several parts with the same buttons. part counts from 0 and can be left
  // out for a question with one part.
  const mark = (at: number, name: string, part = 0) =>
    question(at).getByRole('button', { name }).nth(part).click()

  await mark(1, '答对了')
  await mark(2, '答对了')
  // The last mark counts.
  await mark(2, '答错了')
  await mark(3, '不是我的题')
  await app.top.getByRole('tab', { name: '判断题' }).click()
  await expect(app.top.getByRole('heading', { name: '判断题' })).toBeInViewport()

  await app.top.getByRole('tab', { name: '实践能力' }).click()
  await app.top.getByRole('tab', { name: '病例分析题' }).click()
  await mark(13, '答对了', 0)
  // Index 7 is the eighth part. With the first part marked above, question 13 adds 2 to the second
  // subject's total.
  await mark(13, '答对了', 7)
  await app.top.getByRole('tab', { name: '专业实务' }).click()
  // Looking into the live room keeps the marks.
  await button(app, /逐题讲解/).click()
  await app.at($mRoutesConfig.OPENCLASS).waitFor()
  await button(app, '返回').click()
  await app.at(ANSWERESTIMATE).waitFor()
  await app.settled()
  await expect(question(2).getByRole('button', { name: '答错了', pressed: true })).toBeVisible()
  // So does a restart of the app.
  await app.page.reload()
  await expect(question(2).getByRole('button', { name: '答错了', pressed: true })).toBeVisible()
  await button(app, '查看总分').click()

  const sheet = app.at(ESTIMATEDETAIL).locator('dl')
  // Question 1 counts, question 2 ended as wrong and question 3 was set aside, so the total is 1.
  // The s flag lets the dots run across line breaks.
  await expect(sheet.nth(0)).toContainText(/单选题\s*1.*判断题\s*0.*总题数\s*1/s)
  await expect(sheet.nth(1)).toContainText(/单选题\s*0.*病例分析题\s*2.*总题数\s*2/s)
  const [{ body }] = await app.requests(globel.addEstimateSubjectRecord)
  // The subjects are taken by position, skipping the second. The third was never opened, and its
  // entry must lack the list of questions altogether, not carry an empty one.
  const [practice, , notOpened] = Object.values(body) as { estimateSubjectQuesionVos?: object[] }[]
  expect(practice.estimateSubjectQuesionVos).toHaveLength(4)
  expect(notOpened).not.toHaveProperty('estimateSubjectQuesionVos')

  // Meanwhile, the school has corrected its answers.
  await app.page.route('**/cdn/data/estimation/*', async (route) => {
    // The real paper is fetched and only its answers are rewritten, so all else stays as the page
    // knows it. \w+ also covers answers of several letters.
    const response = await route.fetch()
    const paper = await response.text()
    await route.fulfill({ response, body: paper.replaceAll(/"userAnswer":"\w+"/g, '"userAnswer":"E"') })
  })
  await button(app, '再次估分').click()
  await app.at(ANSWERESTIMATE).waitFor()
  // The new answer proves that the paper was loaded again. Only then does it mean something that
  // no button is pressed.
  await expect(question(1)).toContainText('【正确答案】E')
  await expect(app.top.getByRole('button', { pressed: true })).toHaveCount(0)
})

test('marks made after a look at the result are still there after watching the lecture', async ({ app }) => {
  await app.startAs('learner')
  await app.open(DISCOUNMORE)
  await button(app, '在线估分').click()
  await button(app, exam(0)).click()
  await button(app, '开始估分').click()
  // The locator is evaluated at each use, so the same name serves for the count before the lecture
  // and after it.
  const pressed = app.top.getByRole('button', { name: '答对了', pressed: true })
  await button(app, '答对了').nth(0).click()
  await button(app, '查看总分').click()
  await app.at(ESTIMATEDETAIL).waitFor()
  await app.back()
  // This mark is made after the result was shown. If only the state at that moment were kept, the
  // final count would be 1 instead of 2.
  await button(app, '答对了').nth(1).click()
  await expect(pressed).toHaveCount(2)

  await button(app, /逐题讲解/).click()
  await app.top.getByRole('button', { name: '学习', exact: true }).click()
  await expect(app.top.locator('video')).toBeVisible()
  await app.back()
  await app.at($mRoutesConfig.OPENCLASS).waitFor()
  await button(app, '返回').click()
  await app.at(ANSWERESTIMATE).waitFor()
  await app.settled()
  await expect(pressed).toHaveCount(2)
})

test('one subject can be estimated after the other, even if the phone closes the app in between', async ({
  app,
}) => {
  // It takes the app as a parameter because two windows use it. Waiting for the pressed state
  // makes sure that the mark was taken before the test moves on.
  const markFirst = async (on: App) => {
    await button(on, '答对了').first().click()
    await expect(button(on, '答对了').first()).toHaveAttribute('aria-pressed', 'true')
  }
  await app.startAs('learner')
  await app.open(ANSWERLIST)
  await button(app, exam(0)).click()
  await button(app, '开始估分').click()
  await markFirst(app)
  // The estimate page is on top now, so these are its parameters. The second window needs them to
  // open the same exam.
  const { options } = (await app.openPages()).at(-1)!
  await button(app, '查看总分').click()
  await app.at(ESTIMATEDETAIL).waitFor()
  await button(app, '返回').click()
  await expect(button(app, '答对了').first()).toHaveAttribute('aria-pressed', 'true')

  const later = await app.otherWindow()
  // The first window leaves without going back through its pages. Whatever the second one shows of
  // its marks must have been stored before.
  await app.page.goto('about:blank')
  await later.open(ANSWERESTIMATE, options)
  await later.top.getByRole('tab', { name: '实践能力' }).click()
  await markFirst(later)
  await button(later, '查看总分').click()
  const totals = later.at(ESTIMATEDETAIL).locator('.total')
  // The first 1 was marked in the closed window, the second just now, and the third subject has no
  // marks.
  await expect(totals).toHaveText([/总题数\s*1/, /总题数\s*1/, /总题数\s*0/])

  // The school removes the second subject's questions: their marks no longer count, although that subject isn't open.
  const questions = `**/cdn/data/estimation/${id('estimationSubject', 2)}`
  await later.page.route(questions, (route) => route.fulfill({ json: { list: [] } }))
  // After a reload, only the page on top is in memory.
  await later.page.reload()
  await later.back()
  await later.at(ANSWERESTIMATE).waitFor()
  await button(later, '查看总分').click()
  // Only the second total falls, from 1 to 0. The first subject keeps its mark through the reload.
  await expect(totals).toHaveText([/总题数\s*1/, /总题数\s*0/, /总题数\s*0/])

  await later.page.reload()
  await button(later, '再次估分').click()
  await later.at(ANSWERESTIMATE).waitFor()
  // The new attempt starts after another reload, so the old marks must be gone from storage as
  // well as from memory.
  await expect(button(later, '答对了').first()).toHaveAttribute('aria-pressed', 'false')
})

test('a countdown runs until the answers are published; then the same button opens them', async ({ app }) => {
  await app.startAs('learner')
  await app.open(ANSWERLIST)
  await button(app, /初级护师/).click()
  await app.at(ANSWERINDEX).waitFor()
  await app.settled()
  // Requests made while opening the exam are dropped, so the count below covers just the visit to
  // the countdown and the way back.
  await app.forgetRequests()
  await button(app, '开始估分').click()
  // Either 11 or 12 minutes may be left, which allows for the time the pages took to load.
  await expect(app.top.locator('.countdown')).toHaveText(/00时1[12]分\d\d秒/)
  await button(app, '返回').click()
  await app.at(ANSWERINDEX).waitFor()
  await app.settled()
  expect(await app.requests(globel.getEstimate)).toHaveLength(1)

  // The demo's clock moves 20 minutes ahead, past the 12 that the countdown showed at most, so the
  // answers are out by the next tap.
  const later = new Date(Date.now() + 20 * 60_000).toISOString()
  await app.page.request.put(`${app.address}/demo/clock`, { data: { time: later } })
  await button(app, '开始估分').click()
  await app.at(ANSWERESTIMATE).waitFor()
})
