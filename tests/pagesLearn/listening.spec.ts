/** Audio lessons, and materials to prepare for a class. */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'
import { storageTest } from '../support/storage'

/**
 * Exact matching keeps '播放' from also finding a button whose longer name contains it. Playwright
 * ignores the flag when the name is a RegExp.
 */
const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name, exact: true })

async function enterPlanClass(app: App) {
  await app.startAs('learner')
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  await app.top.getByRole('button', { name: '护士资格全程班' }).first().click()
  await app.at('/pagesLearn/pages/planclasses/index').waitFor()
  await expect(app.top.getByRole('tab', { name: '基础护理学' })).toBeVisible()
}

test('an audio lesson pauses while its text is open, and plays item after item, even offline', async ({
  app,
}) => {
  await enterPlanClass(app)
  await button(app, '音频课').click()
  await app.top.getByRole('button', { name: '基础护理学精讲' }).click()
  await expect(button(app, '暂停')).toBeVisible()
  await button(app, '1x 速率').click()
  await button(app, '前进15秒').click()
  const time = () => app.top.locator('time').first().textContent()
  // A jump made at 00:01 shows 00:16, which fits. Plain playback would need 15 seconds to get
  // there.
  await expect.poll(time).toMatch(/00:1[5-9]/)

  await button(app, '文稿').click()
  await expect(app.text('大家好，我是顾行舟')).toBeVisible()
  // A lesson still playing would offer 暂停 instead, so this tap also proves that opening the text
  // paused it.
  await button(app, '播放').click()
  await button(app, '暂停').click()
  await button(app, '返回').click()
  await expect(button(app, '暂停')).toBeVisible()
  // Read once, not polled: a lesson that had started over at 00:03 would otherwise pass as soon as
  // it reached 00:10.
  expect(await time()).not.toMatch(/00:0\d/)

  await button(app, '列表').click()
  const sheet = app.page.getByRole('dialog', { name: '顺序播放' })
  const download = sheet.getByRole('button', { name: '下载 医院环境与病床单位' })
  // Status 200 and an audio type around an HTML page: only the content tells that this download
  // has to fail.
  const loginPage = { contentType: 'audio/mpeg', body: '<h1>请登录酒店网络</h1>' }
  await app.page.route(/\/audio\//, (route) => route.fulfill(loginPage))
  await download.click()
  await app.told('下载失败')
  await app.page.unroute(/\/audio\//)
  await download.click()
  await app.told('下载成功')
  await sheet.getByRole('button', { name: '关闭' }).click()

  // From here on, no audio can be loaded: the next item must start from the phone.
  await app.answer({ path: '/cdn/data/audio/', drop: true })
  app.expectedFaults.push(/ERR_/)
  await button(app, '前进15秒').click()
  // The lesson has to end by itself after the jump, so the title gets 20 seconds.
  await expect(app.top.locator('.music-stage p')).toHaveText('医院环境与病床单位', { timeout: 20_000 })
  await expect(button(app, '暂停')).toBeVisible()
  // Starting at 00:02 rules out an item that shows 00:00 and never plays.
  await expect.poll(time).toMatch(/00:0[2-9]/)
  // Only the item before this one was downloaded, so this one can't load until requests are
  // answered again.
  await button(app, '下一节').click()
  await app.told('音频加载失败')
  await app.answerNormally()
  await button(app, '播放').click()
  await expect.poll(time).toMatch(/00:0[2-9]/)
})

storageTest('an audio lesson can be downloaded while it plays', async ({ app, storage }) => {
  app.expectedFaults.push(STATUS_LINE, /blocked by CORS policy/)
  const audio = `${storage}/cdn/data/audio/lesson.mp3`
  const list = [{ id: '1', audio, name: '静脉输液', knowName: '静脉输液', type: 1 }]
  await app.startAs('learner')
  await app.answer({ path: globel.getAudioByClasses, data: { state: 1, list } })
  await app.open($mRoutesConfig.MUSIC, { id: '1' })
  // Playback must have begun before the download, or the test would miss the case it is named
  // after.
  await button(app, '暂停').waitFor()
  await button(app, '列表').click()
  await app.page.getByRole('button', { name: '下载 静脉输液' }).click()
  await app.told('下载成功')
})

test('the lessons to prepare, from today on, lead to their materials', async ({ app }) => {
  await enterPlanClass(app)
  await app.goto('PREVIEW')
  // An array has to match in number and order, so a heading for an earlier day would fail here.
  await expect(app.top.getByRole('heading')).toHaveText(['预习', '今天', '明天', '更多'])
  await app.top.getByRole('button', { name: '静脉输液与输血' }).click()
  await expect(button(app, '静脉输液与输血讲义')).toBeVisible()
})
