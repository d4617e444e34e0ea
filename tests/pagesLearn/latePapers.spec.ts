/** Exams whose time runs out while they can't be handed in. */
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'
import { lessonNamed } from '../support/school'
import { handIn, openTest, question } from './openTest'

const REPORT = '/pagesLearn/pages/achievementReport/achievementReport'
const WAITING = '时间到，网络恢复后自动交卷'
/**
 * Two seconds more than the test's minute, so that a single run of the clock surely passes the
 * end. The paper itself must still report 60 seconds, not 62.
 */
const MINUTE = 62_000

/**
 * A paper counts once it has arrived, even if its answer got lost on the way back: after
 * loseAnswer, the tests still expect one entry. Papers from a friend's phone count as well.
 */
const handIns = (app: App) => app.requests(globel.commitExam)
const tryNow = (app: App) => app.top.getByRole('button', { name: '立即交卷' })

/** Opens a one-minute test and answers its first question. */
async function answerOne(app: App) {
  app.expectedFaults.push(STATUS_LINE, /ERR_/, /→ no answer/)
  // The clock must be in place before the test opens, because the countdown begins there and has
  // to follow runFor.
  await app.page.clock.install()
  await openTest(app, '一分钟快答')
  await question(app).getByRole('radio').first().click()
  await app.settled()
}

test('an offline paper is locked, and handed in by itself once online', async ({ app }) => {
  await answerOne(app)
  await app.page.context().setOffline(true)
  await app.page.clock.runFor(MINUTE)
  await expect(app.text(WAITING)).toBeVisible()
  await expect(app.top.getByRole('button', { name: '交卷', exact: true })).toBeHidden()
  const other = question(app).getByRole('radio').last()
  // A locked option may not accept a click, and Playwright would keep waiting for it. One second
  // is enough here, and the outcome is ignored, because the next line checks what matters.
  await other.click({ timeout: 1000 }).catch(() => {})
  await expect(other).not.toBeChecked()
  await tryNow(app).click()
  await expect(tryNow(app)).toBeEnabled()

  await app.page.context().setOffline(false)
  await expect(app.at(REPORT)).toBeVisible()
  const sent = await handIns(app)
  expect(sent).toHaveLength(1)
  expect(sent[0].body).toMatchObject({ useTime: 60 })
})

test("a paper is handed in although the app can't check for an earlier one", async ({ app }) => {
  app.expectedFaults.push(/→ 500/)
  await answerOne(app)
  await app.answer({ path: globel.everyDayExamScoreReport, status: 500 })
  await app.page.clock.runFor(MINUTE)
  await expect(app.at(REPORT)).toBeVisible()
  expect(await handIns(app)).toHaveLength(1)
})

test("a paper whose response was lost is found at the next start, and isn't sent again", async ({ app }) => {
  await answerOne(app)
  await app.loseAnswer(globel.commitExam)
  // The app can't check for the paper either.
  await app.page.route(`**${globel.everyDayExamScoreReport}*`, async (route) => {
    // The check works until the paper has arrived. From then on it fails, so the app can't learn
    // that the backend already has the paper and has to keep it waiting.
    if ((await handIns(app)).length) await route.abort()
    else await route.continue()
  })
  await app.page.clock.runFor(MINUTE)
  await expect(app.text(WAITING)).toBeVisible()

  await app.page.unrouteAll()
  // Leaving for an empty page ends the running app, while its local storage remains. The next open
  // is therefore a real start, and it goes to a page other than the test's, so the waiting paper
  // has to be found from there.
  await app.page.goto('about:blank')
  await app.open('/pagesBase/pages/agreement/userAgreement')
  await app.told('试卷已提交')
  expect(await handIns(app)).toHaveLength(1)
})

test('a paper that is being handed in when its time runs out arrives once', async ({ app }) => {
  await answerOne(app)
  // The paper arrives, but as its answer gets lost, the phone goes offline. When the time runs
  // out, the app holds a paper whose fate it doesn't know, and must settle that before sending
  // anything again.
  await app.loseAnswer(globel.commitExam, () => app.page.context().setOffline(true))
  await handIn(app)
  await app.page.getByRole('button', { name: '知道了' }).click()
  await app.page.clock.runFor(MINUTE)
  await expect(app.text(WAITING)).toBeVisible()
  await expect(app.page.getByRole('button', { name: '直接提交' })).toBeHidden()

  await app.page.context().setOffline(false)
  await expect(app.at(REPORT)).toBeVisible()
  expect(await handIns(app)).toHaveLength(1)
})

test("a half-finished paper doesn't replace the one handed in on another phone", async ({ app }) => {
  await answerOne(app)
  const other = await app.friend()
  await openTest(other, '一分钟快答')
  await handIn(other)
  await expect(other.at(REPORT)).toBeVisible()
  await app.page.clock.runFor(MINUTE)
  await expect(app.at(REPORT)).toBeVisible()
  expect(await handIns(app)).toHaveLength(1)
})

/**
 * Both ways end with the paper handed in and the learner off the test's page. The tests made from
 * them share their checks: the list must open the finished paper, and another minute must not send
 * it again.
 */
const leavingEarly = {
  'when its time is over': async (app: App) => {
    await app.page.context().setOffline(true)
    await app.page.clock.runFor(MINUTE)
    await expect(app.text(WAITING)).toBeVisible()
    await app.back()
    await app.page.context().setOffline(false)
    await app.told('试卷已提交')
  },
  'by a tap': async (app: App) => {
    await app.answer({ path: globel.commitExam, delay: 2000 })
    // Starts listening before the tap, since an answer that came earlier than the listener would
    // be missed. It is awaited last, so that the steps back happen during the two seconds of
    // delay.
    const answer = app.nextAnswer(globel.commitExam)
    await handIn(app)
    await app.back()
    await expect(app.page.getByRole('button', { name: '直接提交' })).toBeHidden()
    await app.back()
    await answer
  },
}

for (const [way, handInAndLeave] of Object.entries(leavingEarly)) {
  test(`a paper handed in ${way} marks its test as done, even if the learner has left the page`, async ({
    app,
  }) => {
    await answerOne(app)
    await handInAndLeave(app)
    await app.settled()

    await app.top.getByRole('button', { name: /一分钟快答/ }).click()
    await expect(question(app).getByRole('radio').first()).toBeChecked()
    await app.page.clock.runFor(MINUTE)
    await app.settled()
    expect(await handIns(app)).toHaveLength(1)
  })
}

test('a test done on another phone opens its report instead of an empty paper', async ({ app }) => {
  await openTest(app, '一分钟快答')
  await app.back()
  const other = await app.friend()
  await openTest(other, '一分钟快答')
  await handIn(other)
  await expect(other.at(REPORT)).toBeVisible()

  // The list on this phone was loaded before that.
  await app.top.getByRole('button', { name: /一分钟快答/ }).click()
  await expect(app.at(REPORT)).toBeVisible()
})

test('a second attempt is handed in when its time runs out, and an open confirmation closes', async ({
  app,
}) => {
  const lesson = lessonNamed('静脉输液与输血')
  const [exercise] = lesson.resources.filter(({ resType }) => resType === 'exam')
  await app.page.route('**/cdn/data/exam/**', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, json: { ...(await response.json()), testTime: 1 } })
  })
  await app.page.route('**/nothing-yet.o', (route) => route.fulfill({ json: {} }))
  // The first attempt enters the ranking while the second one is in progress.
  let isRanked = false
  await app.page.route(`**${globel.getExamRank}*`, async (route) => {
    const response = await route.fetch()
    const answer = await response.json()
    // The learner's own entry appears only once the second attempt is open and its confirmation
    // shows. A result in the ranking is then no proof that the paper in progress has been handed
    // in.
    if (isRanked) answer.data.list.push({ me: 'Y', useTime: 20, rightNum: 1 })
    await route.fulfill({ response, json: answer })
  })
  await app.page.clock.install()
  await app.startAs('learner')
  await app.open('/pagesLearn/pages/openClassList/openClass/chapterResourceList/resDetail/exam', {
    planclassesId: lesson.course.planId,
    classesId: lesson.course.id,
    scheduleId: lesson.id,
    id: exercise.id,
    stuAnswerUrl: encodeURIComponent(`${app.address}/cdn/nothing-yet.o`),
  })
  await app.top.getByRole('button', { name: '提交', exact: true }).click()
  const asked = app.page.getByText('确定要提交答案？')
  await expect(asked).toBeVisible()
  await app.settled()
  isRanked = true
  // Move the clock in steps: within a single run of a minute, the hand-in would time out.
  await expect(async () => {
    await app.page.clock.runFor(5000)
    await expect(app.text('当前测验排名')).toBeVisible({ timeout: 300 })
  }).toPass()
  await expect(asked).toBeHidden()
  expect(await app.requests(globel.receiveExam)).toHaveLength(1)
})

test('a waiting paper is handed in once its own learner signs in again, not in the session of another', async ({
  app,
}) => {
  await answerOne(app)
  await app.page.route(/Exam/, (route) => route.abort())
  await app.page.clock.runFor(MINUTE)
  await expect(app.text(WAITING)).toBeVisible()
  await app.signOut()
  // With the routes gone, nothing in the test holds back a hand-in during the other learner's
  // session. Only because of that does the count of 0 after two more minutes mean something.
  await app.page.unrouteAll()
  await app.signIn('learner2')
  await app.page.clock.runFor(2 * MINUTE)
  await app.signOut()
  expect(await handIns(app)).toHaveLength(0)

  await app.signIn()
  await app.told('试卷已提交')
  expect(await handIns(app)).toHaveLength(1)
})

test('a refused paper shows the reason, and is only sent again by a tap', async ({ app }) => {
  app.expectedFaults.push(/code 0/)
  await answerOne(app)
  // Just the first hand-in is refused, because of times: 1. If the app repeated it by itself
  // during the next 310 seconds (5 × 62), that would show up as a second request.
  await app.answer({ path: globel.commitExam, code: 0, msg: '本场考试已关闭', times: 1 })
  await app.page.clock.runFor(MINUTE)
  await app.page.getByRole('dialog', { name: '试卷没有提交' }).getByRole('button', { name: '知道了' }).click()
  await app.page.clock.runFor(5 * MINUTE)
  expect(await handIns(app)).toHaveLength(1)

  await app.page.reload()
  await expect(app.text('试卷没有提交：本场考试已关闭')).toBeVisible()
  expect(await handIns(app)).toHaveLength(1)
  await tryNow(app).click()
  await expect(app.at(REPORT)).toBeVisible()
})
