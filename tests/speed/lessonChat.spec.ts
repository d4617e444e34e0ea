/*
 * Compares what a new chat message costs in a lesson with 100 earlier messages and in one with
 * 1000. Two learners watch the same lesson at the same time, and each message is posted once for
 * both. The work of each phone is divided by the number of messages, and only the ratio of the two
 * results is limited.
 */
import { type Account, type App, expect, globel, test } from '../support/app'
import { lessonNamed } from '../support/school'
import { workOf } from './work'

const PLAYER = '/pagesLearn/pages/openClassList/openClass/activity_ali/activity_ali'
const { id: scheduleId, activityId, course } = lessonNamed('静脉输液与输血')

const MESSAGES = 100
/** Milliseconds between two messages: a large class answers. */
const PAUSE = 50

/**
 * The index is passed as seconds, and Date.UTC carries over what exceeds 59: the message at index
 * 999 gets 2026-09-01 19:46:39. Month 8 is September.
 */
const history = (count: number) =>
  Array.from({ length: count }, (_, at) => ({
    id: `${at + 1}`,
    fromId: `${at % 50}`,
    fromName: `学员${at % 50}`,
    sysType: 1,
    messBody: '老师，滴速怎么换算成每小时毫升数？'.repeat(1 + (at % 3)),
    sendTime: new Date(Date.UTC(2026, 8, 1, 19, 30, at)).toISOString().replace('T', ' ').slice(0, 19),
  }))

/** Opens the lesson with so many messages in its chat. */
async function watch(app: App, account: Account, count: number) {
  await app.answer({ path: globel.getScheduleMessageList, data: history(count) })
  await app.startAs(account)
  await app.open(PLAYER, { scheduleId, activityId, classesId: course.id, planclassesId: course.planId })
  await app.top.getByPlaceholder('一起参与互动吧').waitFor()
  await expect(app.top.getByText('老师，滴速').last()).toBeVisible()
  // Loading the history must be finished here, or its work would count as that of the new
  // messages.
  await app.settled()
  return workOf(app)
}

test('a message in a busy lesson costs the same, however many are in its chat', async ({ app }) => {
  const other = await app.friend()
  // Both phones get the same messages at the same time, so a busy machine slows both down.
  const phones = [await watch(app, 'learner', 100), await watch(other, 'learner2', 1000)]
  const read = () => Promise.all(phones.map((workDone) => workDone()))
  const before = await read()
  for (let at = 1; at <= MESSAGES; at++) {
    const data = { from: 'classmate', to: scheduleId, content: `扣${at}`, sysType: 1 }
    await app.page.request.post(`${app.address}/demo/messages`, { data })
    await app.page.waitForTimeout(PAUSE)
  }
  // Both phones must have shown the last message before the work is read again.
  for (const { top } of [app, other])
    await expect(top.getByText(`扣${MESSAGES}`, { exact: true })).toBeInViewport()
  const after = await read()
  const [few, many] = after.map((work, phone) => (work - before[phone]) / MESSAGES)
  // With 4 ms and 5 ms a message, this gives 1.25 and passes.
  const times = Number((many / few).toFixed(2))
  console.log(
    `${few.toFixed(1)} ms a message with 100, ${many.toFixed(1)} with 1000: ${times} times (at most 1.3)`,
  )
  expect(times).toBeLessThanOrEqual(1.3)
})
