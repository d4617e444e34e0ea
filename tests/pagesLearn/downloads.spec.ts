/*
 * Plays a learner who downloads recorded lessons and watches them without a network, in a browser
 * run against the demo school. The tests take their lessons from the demo data, start a download
 * through the shared helpers, and read progress from the list page before they go offline or open
 * the player. The order matters: a test waits for 已下载 before it cuts the network, because an
 * unfinished file couldn't be played from storage. Later tests change one condition each: the
 * stored files, the quota, the school, the account or the number of windows.
 */
import { studyOf } from '../../demo/school/classes'
import { stateOfSlot } from '../../demo/school/time'
import { expect, globel, test, withId } from '../support/app'
import { org } from '../support/lesson'
import { download, goOffline, LIST, PLAYER, remove, watch } from './lessonDownloads'

const HOME = '/pages/pageHome/pageHome'
const OVER = 2

const lessons = [...studyOf(org).lessons.values()]
/**
 * The three roles depend on position among the lessons that pass the filter, and the filter
 * doesn't check the kind of recording. Reordering the demo lessons can therefore give the stream
 * test a plain file. With fewer than three matches, the last names are undefined.
 */
const [recorded, another, streamed] = lessons.filter(
  (lesson) => lesson.hasVideo && stateOfSlot(lesson.slot()) === OVER,
)

test('a download can be paused and continued, watched offline and deleted', async ({ app }) => {
  const { id: scheduleId, course } = recorded
  await app.startAs('learner')
  await app.open(HOME, { index: 'user' })
  await expect(app.text('离线课程')).toBeHidden()

  const parts: (string | undefined)[] = []
  // Listening starts before the download, so the first request is recorded too. A request without
  // a Range header adds undefined.
  app.page.on('request', (request) => {
    if (request.url().includes('/download/')) parts.push(request.headers().range)
  })
  await download(app, recorded)
  const list = app.at(LIST)
  // Matches 7% or 42% but not 0%, so some data has arrived before the pause and the continued
  // request has to start beyond byte zero.
  await expect(list.getByText(/[1-9]\d?%/)).toBeVisible()
  await list.getByRole('button', { name: '暂停下载' }).click()
  await expect(list.getByText('已暂停')).toBeVisible()
  await list.getByRole('button', { name: '开始下载' }).click()
  await expect(list.getByText('已下载')).toBeVisible()
  // Exactly two requests are allowed: the first for the whole file, the second open-ended from a
  // later byte. "bytes=4096-" would pass, while "bytes=0-" would mean starting over.
  expect(parts).toEqual([undefined, expect.stringMatching(/^bytes=[1-9]\d*-$/)])

  const check = withId(globel.checkSchedule, course.id, scheduleId)
  await app.answer({ path: check, code: 0, msg: '课程已过期', times: 1 })
  app.expectedFaults.push(/schedule\/check.* code 0/)
  await list.getByRole('button', { name: recorded.name }).click()
  await expect(app.at(PLAYER).getByText('课程已过期')).toBeVisible()
  await app.back()

  const video = app.at(PLAYER).locator('video')
  const place = () => video.evaluate((element: HTMLVideoElement) => element.currentTime)
  // The check now hangs for 30 seconds. A position beyond 0.5 shows that playback doesn't wait for
  // its answer, as long as the poll gives up sooner.
  await app.answer({ path: check, delay: 30_000, times: 1 })
  await list.getByRole('button', { name: recorded.name }).click()
  await expect.poll(place).toBeGreaterThan(0.5)
  await app.back()

  await goOffline(app)
  await list.getByRole('button', { name: recorded.name }).click()
  await expect.poll(place).toBeGreaterThan(2)
  await expect(app.toast(/超时|服务器/)).toBeHidden()
  // The lesson also remembers its place after another page has covered it.
  await app.goto('HELPCENTRE')
  await app.at(PLAYER).waitFor({ state: 'hidden' })
  await app.back()
  await video.evaluate((element: HTMLVideoElement) => void (element.currentTime = 10))
  await expect.poll(place).toBeGreaterThan(11)
  await app.back()
  await list.getByRole('button', { name: recorded.name }).click()
  await expect.poll(place).toBeGreaterThan(2)
  // The poll above also succeeds when playback starts from zero, just after second 2. This single
  // read tells the cases apart: a remembered place is already beyond 10.
  expect(await place()).toBeGreaterThan(10)
  await app.back()
  await app.back()
  await app.back()

  await app.text('离线课程').click()
  await remove(app, recorded)
  await expect(list.getByText('还没有离线课程')).toBeVisible()
  // The match must be exact, because the message 还没有离线课程 contains the same words.
  await expect(app.page.getByText('离线课程', { exact: true })).toHaveCount(0)
})

test('a lesson whose recording is a stream can be downloaded, and watched offline', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME)
  await download(app, streamed)
  const list = app.at(LIST)
  await expect(list.getByText('已下载')).toBeVisible()
  await goOffline(app)
  await watch(app, streamed)
})

test('a download whose file the browser has deleted is streamed', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME)
  await download(app, recorded)
  const list = app.at(LIST)
  await expect(list.getByText('已下载')).toBeVisible()
  // Empties the store with the file contents and leaves the rest of the database alone, so the
  // list still offers the lesson. The promise resolves once the clearing has succeeded.
  await app.page.evaluate(
    () =>
      new Promise((resolve) => {
        const opening = indexedDB.open('Disc')
        opening.onsuccess = () => {
          const files = opening.result.transaction('FileStorage', 'readwrite').objectStore('FileStorage')
          files.clear().onsuccess = resolve
        }
      }),
  )
  await watch(app, recorded)
  await app.back()
  await expect(list).toBeVisible()
})

for (const [kind, lesson, room] of [
  ['file', recorded, 500_000],
  ['stream', streamed, 1],
] as const) {
  test(`a browser without room for a ${kind} says so, and stores it once there is room`, async ({ app }) => {
    await app.startAs('learner')
    await app.open(HOME)
    const browser = await app.page.context().newCDPSession(app.page)
    // Called without a size, the command lifts the override and the browser's normal quota applies
    // again.
    const allow = (quotaSize?: number) =>
      browser.send('Storage.overrideQuotaForOrigin', { origin: app.address, quotaSize })
    await allow(room)
    await download(app, lesson)
    const list = app.at(LIST)
    await expect(list.getByText('手机空间不足，清理后点击继续')).toBeVisible()
    await allow()
    await list.getByRole('button', { name: '开始下载' }).click()
    await expect(list.getByText('已下载')).toBeVisible()
    await goOffline(app)
    await watch(app, lesson)
  })
}

test('a download plays while the learner is signed in to their other school', async ({ app }) => {
  // The other school knows neither the lesson's counters nor its material.
  app.expectedFaults.push(/code 0/)
  await app.startAs('learner')
  await app.open(HOME)
  await download(app, recorded)
  await expect(app.at(LIST).getByText('已下载')).toBeVisible()
  await app.goto('HELPCENTRE')
  await app.top.getByRole('button', { name: '切换机构' }).click()
  await app.page.getByRole('dialog').getByRole('button', { name: '澄湖书院' }).click()
  // The home page of the new school has to be ready and quiet first, or its loading could mix with
  // the navigation that follows.
  await app.at(HOME).waitFor()
  await app.settled()
  await app.open(HOME, { index: 'user' })
  await app.text('离线课程').click()
  await watch(app, recorded)
})

test('after one of two learners on a phone has deleted a download, the other one still has it', async ({
  app,
}) => {
  const list = app.at(LIST)
  await app.startAs('learner')
  await app.open(HOME)
  await download(app, recorded)
  await expect(list.getByText('已下载')).toBeVisible()
  await app.signOut()
  await app.signIn('learner2')
  await app.at(HOME).waitFor()
  await download(app, recorded)
  await expect(list.getByText('已下载')).toBeVisible()
  await remove(app, recorded)
  await expect(list.getByText('还没有离线课程')).toBeVisible()

  await app.signOut()
  // Without a name this signs in the first learner again, whose entry must have survived the
  // removal by learner2.
  await app.signIn()
  await app.at(HOME).waitFor()
  await app.goto('OFFLINEVIDEOLIST', { classesId: recorded.course.id })
  await expect(list.getByText('已下载')).toBeVisible()
})

test('downloads from two browser windows are listed in both', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'user' })
  const other = await app.otherWindow()
  await other.open(HOME, { index: 'user' })
  // The second window is fully loaded before either download starts, so both lists have to pick up
  // what the other window adds.
  await other.settled()
  await download(app, recorded)
  await expect(app.at(LIST).getByText('已下载')).toHaveCount(1)
  await download(other, another)
  await expect(other.at(LIST).getByText('已下载')).toHaveCount(2)
  await expect(app.at(LIST).getByRole('button', { name: another.name })).toBeVisible()
})
