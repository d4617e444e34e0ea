/** Videos and dialogs of a page that another page or tab covers. */
import type { Locator } from '@playwright/test'
import { $mRoutesConfig } from '../src/kernel_module/common/routes'
import { expect, globel, test, type App } from './support/app'
import { lesson, subject } from './support/lesson'
import { productNamed } from './support/school'

const HOME = '/pages/pageHome/pageHome'
const PRODUCT = '/pagesCourse/pages/shopDetails/shopDetails'
const film = productNamed('易混知识点辨析')
const OF_CHENGHU = '13800000136'

/**
 * Reads the state once and doesn't wait. Used directly, it demands that the video has already
 * stopped; where playback may still be starting, it has to be polled.
 */
const isPaused = (video: Locator) => video.evaluate((one: HTMLVideoElement) => one.paused)
/**
 * `play` returns a promise that resolves once playback has begun, and `evaluate` waits for it. The
 * video is therefore running before the test covers it.
 */
const play = (video: Locator) => video.evaluate((one: HTMLVideoElement) => one.play())

test('a video in a formatted text pauses when another tab or page opens', async ({ app }) => {
  const orgInfoText = '<p>书院一日</p><video src="/cdn/data/news/1.mp4" controls></video>'
  // The altered answer must be in place before the app starts, or the home page could load the
  // school's usual text, without a video.
  await app.answer({ path: globel.getOrgNameAndLabel, data: { orgInfoText } })
  await app.startAs(OF_CHENGHU)
  await app.open()
  const video = app.page.locator('.rich-text video')
  await app.readTo(video)
  await play(video)
  await app.tab('学习').click()
  expect(await isPaused(video)).toBe(true)
  await app.tab('首页').click()
  // Going to the other tab has paused the video, so it is started again. Otherwise the check after
  // opening the page would pass without that page having done anything.
  await play(video)
  await app.goto('MUSICLIST', { title: '随身听' })
  expect(await isPaused(video)).toBe(true)
})

test("a product's video pauses when another page opens, and is still there afterwards", async ({ app }) => {
  await app.startAs('learner')
  await app.open(PRODUCT, { id: film.id })
  await app.top.getByRole('button', { name: '开始播放' }).click()
  const video = app.page.locator('.film-layer video')
  // Playback starts some time after the tap, so the state is polled. Without this wait, a video
  // that hadn't started yet would count as paused further down.
  await expect.poll(() => isPaused(video)).toBe(false)
  await app.push(HOME)
  expect(await isPaused(video)).toBe(true)
  await app.back()
  await expect(video).toBeVisible()
})

/**
 * Pairs the end of a test's name with the steps that bring up the dialog. The steps stop there and
 * leave the question unanswered.
 */
const asked: [what: string, ask: (app: App) => Promise<void>][] = [
  [
    'where to share a page',
    async (app) => {
      await app.open('/pagesSystem/pages/doubleTweleve/doubleTweleve')
      await app.top.getByRole('button', { name: '分享', exact: true }).click()
    },
  ],
  [
    'whether to call the school',
    async (app) => {
      await app.open($mRoutesConfig.officialWebsite)
      const call = app.top.getByRole('button', { name: '拨打电话' })
      // The button is further down the page and has to be scrolled to first.
      await app.readTo(call)
      await call.click()
    },
  ],
  [
    'whether to sign out',
    async (app) => {
      await app.open(HOME, { index: 'user' })
      await app.text('退出登录').click()
    },
  ],
]

for (const [what, ask] of asked) {
  test(`the dialog that asks ${what} closes when another page opens`, async ({ app }) => {
    await app.startAs('learner')
    await ask(app)
    const question = app.page.getByRole('dialog')
    // Makes sure that the dialog did open; the check that it is hidden would also pass if it had
    // never appeared.
    await expect(question).toBeVisible()
    await app.goto('MUSICLIST', { title: '随身听' })
    await expect(question).toBeHidden()
    // The new page must be usable as well: a closed dialog that left the page behind it blocked
    // would fail here.
    await expect(app.top.getByRole('button', { name: '返回' })).toBeEnabled()
  })
}

test('a page that reloads keeps what the learner has chosen, typed and folded', async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  /** Reloads the page, as after a payment that the school confirms late. */
  const reload = async () => {
    // Covering the page and coming back is what makes it reload. Each part below follows the same
    // order: make a choice, cover the page, return, and compare.
    await app.goto('HELPCENTRE')
    await app.top.getByRole('button', { name: '返回' }).click()
    await app.settled()
  }

  await app.goto('MEMBERSERVE')
  // The locator outlives the reload because it is resolved at each use, so the check afterwards
  // looks at the newly rendered control.
  const plan = app.top.getByRole('radio', { name: '月度' })
  await plan.click()
  await reload()
  await expect(plan).toBeChecked()

  await app.goto('ANSWERNEWEST', { type: 'NEW' })
  const search = app.top.getByRole('searchbox')
  await search.fill('静脉')
  await reload()
  await expect(search).toHaveValue('静脉')

  await app.goto('TESTTREE', { subjectId: subject.id, planclassesId: lesson.course.planId })
  const point = app.top.locator('.tree-know').first()
  await point.click()
  await reload()
  // The tap has folded the first branch, so after the reload it must still be closed instead of
  // unfolding again.
  await expect(point).toHaveAttribute('aria-expanded', 'false')
})
