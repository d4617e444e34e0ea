/*
 * Plays live rooms and checks what belongs to the current one: its video, its comments, and the
 * products that pop up while it runs. `openRoom` enters from the job list, and a swipe then
 * replaces the room within the same page. Two tests supply their own products through `product`,
 * to control when these arrive and when they are due.
 */
import { id } from '../../demo/school/ids'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'

const PAGE = '/pagesJob/pages/liveRoomDetail/liveRoomDetail'
const HOME = '/pages/pageHome/pageHome'

/**
 * The name doubles as `relationId`, so products in one list need different names to count as
 * different.
 */
const product = (name: string, launchTime: number) => ({
  relationType: '2001',
  innerType: '2004',
  relationId: name,
  name,
  launchTime,
})

const swipeUp = (app: App) => app.drag({ x: 200, y: 570 }, { x: 200, y: 70 })
/**
 * Limited to the live room's own page, so it also works while another page covers it. `evaluate`
 * needs exactly one video there.
 */
const isPlaying = (app: App) =>
  app.page
    .locator(`[data-route="${PAGE.slice(1)}"] video`)
    .evaluate((video: HTMLVideoElement) => !video.paused)

async function openRoom(app: App) {
  await app.startAs('learner')
  await app.open(HOME, { index: 'job', type: 'live' })
  await app.text('护士长带你看病房').click()
  await app.at(PAGE).waitFor()
}

test("a live room's products appear at their time and open their pages, and a swipe opens the next room", async ({
  app,
}) => {
  await openRoom(app)
  await expect.poll(() => isPlaying(app)).toBe(true)
  await expect(app.text('应届生可以直接进病房吗？')).toBeVisible()
  const popOver = app.top.locator('aside')
  await expect(popOver).toContainText('内科高频考点限时购')

  await popOver.getByRole('button').click()
  await expect
    .poll(async () => (await app.openPages()).at(-1))
    .toMatchObject({
      options: { isBackToLastPage: 'true' },
    })
  expect(await isPlaying(app)).toBe(false)
  await app.back()
  // The home page and the room remain; going back from the product must not leave an extra page
  // behind.
  await expect(app.page.locator('.page')).toHaveCount(2)
  await expect.poll(() => isPlaying(app)).toBe(true)

  await app.top.getByRole('button', { name: '商品' }).click()
  await expect(app.page.getByRole('dialog', { name: '商品' })).toContainText('内科高频考点限时购')
  await app.back()

  const comments = (await app.top.getByRole('list', { name: '评论' }).boundingBox())!
  // The swipe begins on the comments, 20 px above their lower edge, so a drag that starts on this
  // list has to change the room as well.
  const thumb = { x: comments.x + 60, y: comments.y + comments.height - 20 }
  await app.drag(thumb, { ...thumb, y: thumb.y - 500 })
  await expect(app.text('现场改三份护理简历')).toBeVisible()
  // The old product has to go before the next room's own one appears, so the order of these checks
  // matters.
  await expect(popOver).toHaveCount(0)
  await expect(app.text('应届生可以直接进病房吗？')).toHaveCount(0)
  await expect(popOver).toContainText('护考 30 天冲刺营')
})

test("late responses for a room that was left don't appear in the next one", async ({ app }) => {
  // Holds back just the first list of products for 2.5 seconds. Its product is due at 0, so it
  // would show at once if it got into the next room.
  const late = { path: globel.getRelationList, data: [product('旧课', 0)], delay: 2500, times: 1 }
  await app.answer(late)
  await openRoom(app)
  await expect(app.at(PAGE).getByText('护士长带你看病房')).toBeVisible()
  // Swiping before this request is sent would hand the delayed answer to the second room instead.
  await expect.poll(async () => (await app.requests(globel.getRelationList)).length).toBe(1)
  await swipeUp(app)
  await expect(app.top.locator('aside')).toContainText('护考 30 天冲刺营')
  // Waits for the late response to arrive; before that, the absence of 旧课 would prove nothing.
  await app.settled()
  await app.top.getByRole('button', { name: '商品' }).click()
  const list = app.page.getByRole('dialog', { name: '商品' })
  await expect(list).toContainText('护考 30 天冲刺营')
  await expect(list).not.toContainText('旧课')
})

test('a room resumes where it was left, and closes even if its last request fails', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /outDirectBroadcastingRoom → 500/)
  // Without `times`, the failure isn't limited to one request, so leaving the room has to work
  // without a successful answer.
  await app.answer({ path: globel.outDirectBroadcastingRoom, status: 500 })
  await app.answer({
    path: globel.getRelationList,
    data: [product('早就上架的课', 2), product('以后上架的课', 600)],
  })
  await openRoom(app)
  const video = app.top.locator('video')
  const place = () => video.evaluate((element: HTMLVideoElement) => element.currentTime)
  // On a busy machine, the video is slower than the clock.
  await expect.poll(place, { timeout: 20_000 }).toBeGreaterThan(4)
  await app.top.getByRole('button', { name: '返回' }).click()
  await expect(app.at(HOME)).toBeVisible()

  await app.text('护士长带你看病房').click()
  await app.at(PAGE).waitFor()
  await expect.poll(place).toBeGreaterThan(4)
  await app.top.getByRole('button', { name: '商品' }).click()
  const list = app.page.getByRole('dialog', { name: '商品' })
  // The room was left after more than 4 seconds. The product due at 2 is therefore on sale and the
  // one due at 600 is not, and the one already on sale doesn't pop up again.
  await expect(list).toContainText('早就上架的课')
  await expect(list).not.toContainText('以后上架的课')
  await expect(app.top.locator('aside')).toHaveCount(0)
})

test('a swipe leads from a shared room to the listed ones', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'job', type: 'live' })
  await app.text('护士长带你看病房').waitFor()
  // Opens a room by its id, as a shared link would, and not from the list. The swipe at the end
  // has to continue with the listed rooms.
  await app.goto('LIVEROOMDETAIL', { id: id('liveRoomzhixing', 14) })
  await expect(app.text('第一份工作怎么选城市')).toBeVisible()
  await app.top.getByRole('textbox', { name: '评论' }).fill('夜班多吗？')
  await app.top.getByRole('button', { name: '发送' }).click()
  await expect(app.top.getByRole('list', { name: '评论' })).toContainText('我：夜班多吗？')
  await expect(app.text('主播看不到你的评论')).toBeInViewport()
  await swipeUp(app)
  await expect(app.text('护士长带你看病房')).toBeVisible()
})
