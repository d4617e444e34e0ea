/** The learner's timetable and its lessons. */
import dayjs from 'dayjs'
import { day, moment } from '../../demo/school/time'
import { flag, pack } from '../../src/kernel_module/utils/util'
import { expect, globel, STATUS_LINE, test, type App, withId } from '../support/app'
import { chooseDay, dayButton } from '../support/calendar'
import { lessonNamed } from '../support/school'

const TIMETABLE = '/pagesLearn/pages/index/courseTimetable/courseTimetable'

/**
 * Builds an answer of the timetable with one evening class. Ids are just positions, so the first
 * lesson of every such answer has id 0 and two answers differ only by the names given.
 */
const lessonsNamed = (...names: string[]) => ({
  scheduleList: [
    {
      planclassesName: '晚课班',
      scheduleVOList: names.map((scheduleName, at) => ({
        scheduleId: `${at}`,
        scheduleName,
        scheduleTime: '19:30-21:00',
        isOnLine: flag(true),
      })),
    },
  ],
})

const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name, exact: true })

test.beforeEach(async ({ app }) => {
  await app.startAs('learner')
})

test('a lesson of another day can be opened and rated, and its day stays chosen', async ({ app }) => {
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  await app.text('课程表').click()
  await expect(app.text('静脉输液与输血')).toBeVisible()

  await chooseDay(app, day(2), '下一周')
  await app.text('给药护理：三查八对').click()
  await expect(app.text('直播课')).toBeVisible()
  await button(app, '评价').click()
  await button(app, '案例生动').click()
  await app.page.getByPlaceholder('写下你想对这堂课的想法吧').fill('口诀好记')
  await button(app, '确认提交').click()
  await app.told('提交成功')
  const [{ body }] = await app.requests(globel.addTeachingComment)
  // The id is checked by its shape alone: nine digits in a row are enough.
  expect(body).toMatchObject({ content: '口诀好记', scheduleId: expect.stringMatching(/\d{9}/) })

  await button(app, '返回').click()
  await expect(app.text('给药护理：三查八对')).toBeVisible()
  // Coming back must not reset the calendar to today.
  await expect(dayButton(app, day(2))).toHaveAttribute('aria-pressed', 'true')
})

test('of two evaluations of a lesson, one that gets lost keeps its text, and one that arrives counts', async ({
  app,
}) => {
  // Opens the form, fills it and confirms. It expects the form to be closed, so the last attempt
  // below presses only the confirm button.
  const write = async (text: string) => {
    await button(app, '评价').click()
    await app.page.getByPlaceholder('写下你想对这堂课的想法吧').fill(text)
    await button(app, '确认提交').click()
  }
  await app.open(TIMETABLE)
  await app.text('静脉输液与输血').click()
  await write('口诀好记')
  await app.told('提交成功')

  await app.delay(globel.addTeachingComment)
  await write('更正：第二张图标错了血管')
  // With the answer delayed, the page reports that no result has come yet, and the form stays open
  // with its text.
  await app.told('还没有看到结果')
  await expect(app.page.getByPlaceholder('写下你想对这堂课的想法吧')).toHaveValue('更正：第二张图标错了血管')

  await app.loseAnswer(globel.addTeachingComment)
  // The text is still in the form, so confirming again sends it without retyping.
  await button(app, '确认提交').click()
  await app.told('提交成功')
  expect(await app.requests(globel.addTeachingComment)).toHaveLength(2)
})

test('late lessons of a day that is no longer chosen are ignored', async ({ app }) => {
  await app.open(TIMETABLE)
  await expect(app.text('静脉输液与输血')).toBeVisible()
  // Moves to a week whose days haven't been chosen yet, so that each click below picks a new day.
  await button(app, '下一周').click()

  const days = app.top.locator('.calendar-day')
  await app.answer({ path: globel.getTimeTableList, data: lessonsNamed('迟到的课'), delay: 1500, times: 1 })
  // Must be set up before the click, or the answer could pass unnoticed. Awaiting it later puts
  // the last checks after the late lessons have arrived.
  const late = app.nextAnswer(globel.getTimeTableList)
  await days.nth(0).click()
  // One request comes from opening the page and one from the click. Waiting for the second makes
  // sure that it has taken the slow answer before the next one is registered.
  await expect.poll(() => app.requests(globel.getTimeTableList)).toHaveLength(2)
  await app.answer({ path: globel.getTimeTableList, data: lessonsNamed('当天的课'), times: 1 })
  await days.nth(1).click()
  await expect(app.text('当天的课')).toBeVisible()
  await late
  // Checked again, since the late answer could have replaced the list only by now.
  await expect(app.text('当天的课')).toBeVisible()
  await expect(app.text('迟到的课')).toHaveCount(0)
})

test('days keep their dots while other months are shown', async ({ app }) => {
  await app.open(TIMETABLE)
  const dots = app.top.locator('.calendar-day-dot')
  await dots.first().waitFor()
  // A week may span two months, whose dots load one after the other.
  await app.settled()
  // Counted only once loading has settled; a count taken at the first dot might miss those of a
  // second month.
  const ofThisWeek = await dots.count()

  await button(app, '展开').click()
  for (const months of [1, 2]) {
    const month = dayjs().startOf('month').add(months, 'month').format('YYYY-MM')
    // The wait starts before the click so that a quick answer isn't missed, and it is tied to the
    // month in the request: from May, first June, then July.
    const days = app.page.waitForResponse((answer) => answer.url().includes(`localDate=${month}`))
    await button(app, '下个月').click()
    await days
  }
  await button(app, '收起').click()
  // Back in the week view, the dots must be neither lost nor replaced by those of the months
  // loaded since.
  await expect(dots).toHaveCount(ofThisWeek)
})

test('a lesson opens under its own name, even with special characters', async ({ app }) => {
  // Put into an address as they are, `%`, `&` and `#` would break its decoding or cut the name
  // short.
  const name = '100%掌握 & 复习 #1'
  await app.answer({ path: globel.getTimeTableList, data: lessonsNamed(name) })
  // The details are empty, so the name and the time on the page can't come from them.
  await app.answer({ path: `${globel.courseDetail}/`, data: [] })
  await app.open(TIMETABLE)
  await app.text(name).click()
  await expect(app.top.getByRole('heading', { name })).toBeVisible()
  // A reload drops whatever the page held in memory, so the name has to survive in some other way.
  await app.page.reload()
  await expect(app.top.getByRole('heading', { name })).toBeVisible()
  // The day depends on when the test runs, so only its form is checked, together with the fixed
  // hours.
  await expect(app.text(/\d\d月\d\d日\s+19:30-21:00/)).toBeVisible()
})

test("an app that has been open since yesterday shows today's lessons", async ({ app }) => {
  await app.setTime(moment(0, '21:30'))
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  await app.text('课程表').click()
  await expect(dayButton(app, day(0))).toHaveAttribute('aria-pressed', 'true')
  await app.back()
  await app.text('今日直播').click()
  await app.settled()
  // Forgets the requests made so far, so that the one counted at the end can only come from
  // returning to the page.
  await app.forgetRequests()
  await app.goto('COURSETIMETABLE')
  // Changes the time without running the page's timers. The new day is therefore noticed on coming
  // back, not by a timer that fired.
  await app.page.clock.setSystemTime(moment(1, '07:00'))
  await app.back()
  await expect.poll(() => app.requests(globel.getLive)).toHaveLength(1)
})

test("a class's timetable that has been open since last week shows the new week", async ({ app }) => {
  // Lists the first day of each week requested so far, in order. It is a function so that it can
  // be polled.
  const weeks = async () =>
    (await app.requests(globel.planclassesScheduleList)).map(({ query }) => query.beginDate)
  await app.setTime(moment(0, '21:30'))
  await app.open('/pagesLearn/pages/classTimeTable/classTimeTable', { planclassesId: 'any' })
  await app.settled()
  const [first] = await weeks()
  await app.goto('COURSETIMETABLE')
  await app.page.clock.setSystemTime(moment(7, '07:00'))
  await app.back()
  // Exactly two weeks must have been requested: if the first began on the 6th, the second begins
  // on the 13th.
  await expect.poll(weeks).toEqual([first, dayjs(first).add(7, 'day').format('YYYY-MM-DD')])
})

test('a lesson turns live on the open page, without requests in between', async ({ app }) => {
  await app.setTime(moment(0, '19:20'))
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  await app.text('今日直播').click()
  const lesson = button(app, /烫伤与烧伤/)
  await expect(lesson).toContainText('未开始')
  await app.forgetRequests()
  // Nine minutes take the page from 19:20 to 19:29, just short of the start, and it must not have
  // asked the server in that time.
  await app.page.clock.fastForward(9 * 60_000)
  expect(await app.requests(globel.getLive)).toHaveLength(0)

  // Fast-forwarding moves only the page's clock. The demo server has its own, which must reach
  // 19:30 before it can report the lesson as live.
  await app.page.request.put(`${app.address}/demo/clock`, { data: { time: moment(0, '19:30') } })
  app.expectedFaults.push(STATUS_LINE, /getLive → 500/)
  await app.answer({ path: globel.getLive, status: 500, times: 1 })
  const failed = app.nextAnswer(globel.getLive)
  // Seventy seconds carry the page past 19:30, where it asks for the first time and gets the
  // prepared failure.
  await app.page.clock.fastForward(70_000)
  await failed
  // Ten more seconds are enough for another attempt, which succeeds.
  await app.page.clock.fastForward(10_000)
  await expect(lesson).toContainText('直播中')
  // The failed request and its repetition, nothing more.
  expect(await app.requests(globel.getLive)).toHaveLength(2)
  // The failure in the background must not have been announced to the learner.
  expect(await app.page.evaluate(() => window.toasts.said)).toEqual([])
})

test('a lesson in a classroom is called that on every page, and offers no recording', async ({ app }) => {
  await app.setTime(moment(2, '22:00'))
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  await app.text('今日直播').click()
  // The locator looks at whichever page is on top, so it finds the lesson both among today's
  // lessons and in the timetable.
  const lesson = button(app, /静脉留置针/)
  // Both lessons are over at 22:00, but only the live one offers a replay; the one in the
  // classroom just says that it has ended.
  await expect(lesson).toContainText(/面授课.*已结束/)
  await expect(button(app, /给药护理/)).toContainText(/直播课.*看回放/)
  await app.back()
  await app.text('课程表').click()
  await expect(lesson).toContainText('面授课')
  await lesson.click()
  await expect(app.text('面授课')).toBeVisible()
})

test("a notice's link that only names a classroom lesson leads to its sign-in", async ({ app }) => {
  const { id: scheduleId, name: scheduleName, course } = lessonNamed('静脉留置针')
  await app.setTime(moment(2, '19:40'))
  // The link carries ids and a name, but neither the hours nor the kind of lesson. The page has to
  // find these itself, which the last two checks confirm.
  await app.open('/pagesLearn/pages/index/courseTimetable/courseDetail', {
    data: String(pack({ scheduleId, scheduleName, classesId: course.id, planclassesId: course.planId })),
  })
  await button(app, /^课程/).click()
  await expect(button(app, '签到')).toBeVisible()
  await app.back()
  await expect(app.text('面授课')).toBeVisible()
  await expect(app.text(/19:30-21:00/)).toBeVisible()
})

test('a learner who comes early to a classroom can sign in there once the lesson starts', async ({ app }) => {
  const { id } = lessonNamed('静脉留置针')
  // Two minutes before the start, the page opens but signing in is still disabled.
  await app.setTime(moment(2, '19:28'))
  await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
  await button(app, /静脉留置针/).click()
  await expect(app.text('静脉留置针讲义')).toBeVisible()
  await expect(button(app, '上课后可在此签到')).toBeDisabled()

  // The phone's clock is ahead of the school's.
  const early = app.nextAnswer(withId(globel.getSchedule, id))
  // The phone's clock passes 19:30 while the school's stays at 19:28. The page asks the school
  // again, and the button must stay disabled.
  await app.page.clock.fastForward(130_000)
  // Only after this answer does the disabled button show that the school's time decides.
  await early
  await expect(button(app, '上课后可在此签到')).toBeDisabled()
  await app.page.request.put(`${app.address}/demo/clock`, { data: { time: moment(2, '19:30') } })
  await app.page.clock.fastForward(10_000)
  // Two steps bear the same label, hence the two clicks; the single request counted below shows
  // that just one of them signs in.
  await button(app, '签到').click()
  await button(app, '签到').click()
  await expect(app.text('静脉留置针讲义')).toBeVisible()
  await expect(button(app, '签到')).toHaveCount(0)
  expect(await app.requests(globel.receiveQrcodeSign)).toHaveLength(1)
  await app.back()
  await expect(button(app, /静脉留置针/)).toBeVisible()
})

test.describe('on a phone abroad', () => {
  test.use({ timezoneId: 'Europe/London' })

  test("the timetable opens on the school's day, not on the phone's", async ({ app }) => {
    // The early hour matters: six in the morning in China is still the evening before in London,
    // so the phone's own date would choose the wrong day.
    await app.setTime(moment(0, '06:00'))
    await app.open(TIMETABLE)
    await expect(dayButton(app, day(0))).toHaveAttribute('aria-pressed', 'true')
  })
})
