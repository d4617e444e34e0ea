/*
 * Drives the app's share sheets and the posters that they lead to, from the choice of a way to
 * share up to the picture that is handed out. Many tests start on the sharing page of the
 * development section, where a tap on a name opens a sheet. Trouble is provoked by refusing or
 * holding a backend answer or by aborting picture requests; this has to be set up before the tap
 * that needs the answer or the picture. Tests that provoke faults list them in expectedFaults.
 * What left the app is read back from window.handedOut in the page.
 */
import { id } from '../demo/school/ids'
import { $mRoutesConfig } from '../src/kernel_module/common/routes'
import { expect, globel, STATUS_LINE, test, type App } from './support/app'
import { lessonQuery } from './support/lesson'
import { storageTest } from './support/storage'

const poster = (app: App) => app.page.getByRole('dialog', { name: '海报' })
/**
 * The name also matches as a part of a longer one: '分享' finds '分享到微信' as well. '分享朋友圈' on a poster
 * and '分享到朋友圈' on a sheet don't match each other.
 */
const choice = (app: App, name: string) => app.page.getByRole('button', { name })

/**
 * Stops at the open sheet, so that a test can still prepare answers or routes before its choice
 * requests the poster.
 */
async function openPop(app: App, name: string) {
  await app.startAs('learner')
  await app.open('/development/sharing')
  await app.text(name).click()
}

/** What went to WeChat or to the album, with the width of each picture. */
const handedOut = (app: App) =>
  app.page.evaluate(() =>
    Promise.all(
      (window.handedOut ?? []).map(async ({ scene, picture }) => {
        // decode() rejects for a broken picture, so the test fails instead of comparing a useless
        // width. An image outside the document reports its natural width.
        const image = new Image()
        image.src = picture
        await image.decode()
        return [scene, image.width] as const
      }),
    ),
  )

test('every share dialog leads to its poster, and closing the poster leads back to the page', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open('/development/sharing')
  const pops = {
    examSharePop: '海报图片',
    FormSharePop: '分享到微信',
    punchSharePop: '分享到微信',
    liveRoomSharePop: '分享到朋友圈',
    ebookSharePop: '分享到微信',
    cardSharePop: '分享到微信',
    orgDynamicSharePop: '分享到微信',
    punchPoster: '分享到微信',
    articlePoster: '分享到微信',
    puzzlePoster: '分享到微信',
  }
  // All names are on one page, so each round has to end there. The name is passed to the
  // expectations to show which dialog failed.
  for (const [name, way] of Object.entries(pops)) {
    await app.text(name).click()
    await choice(app, way).click()
    await expect(poster(app).getByRole('img'), name).toBeVisible()
    // The next sheet has the same buttons.
    await expect(choice(app, way)).toBeHidden()
    await app.back()
    await expect(poster(app), name).toBeHidden()
  }
})

test('a poster stays open if sharing to WeChat fails, and can be shared again', async ({ app }) => {
  await openPop(app, 'ebookSharePop')
  await choice(app, '分享到微信').click()
  const share = poster(app).getByRole('button', { name: '分享给好友' })
  await share.click()
  await expect(app.page.getByRole('button', { name: '发送', exact: true })).toBeVisible()
  // Going back without sending makes the share fail. The poster has to survive this, because the
  // same button is clicked again below.
  await app.back()
  await app.told('分享失败')

  await share.click()
  await app.page.getByRole('button', { name: '发送', exact: true }).click()
  await app.told('分享成功')
  // Only the successful attempt closes the poster. The picture was handed over in both attempts,
  // hence two equal entries below.
  await expect(poster(app)).toBeHidden()
  // 80% of the page's width, at the screen's resolution.
  expect(await handedOut(app)).toEqual([
    ['WXSceneSession', 624],
    ['WXSceneSession', 624],
  ])
})

test('after a refused QR code, the choices stay open; one that fails to load can be reloaded', async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /ERR_FAILED/, /getWechatMiniQrcodeUrl → 200, code 0/)
  await openPop(app, 'punchSharePop')
  // The refusal holds for one request, so the next tap gets a normal answer and reaches the second
  // kind of failure.
  await app.answer({ path: globel.getWechatMiniQrcodeUrl, code: 0, msg: '今天的分享次数已用完', times: 1 })
  await choice(app, '分享到朋友圈').click()
  await app.told('今天的分享次数已用完')

  // Now the address of the code arrives, but its picture can't be loaded. The route must be gone
  // before the tap on reload, or that would fail too.
  await app.page.route('**/cdn/qrcode/*', (route) => route.abort())
  await choice(app, '分享到朋友圈').click()
  const reload = poster(app).getByRole('button', { name: '重新加载' })
  await reload.waitFor()
  await app.page.unroute('**/cdn/qrcode/*')
  await reload.click()
  await expect(poster(app).getByRole('button', { name: '分享朋友圈' })).toBeVisible()
})

test('"back" cancels a poster that is being made, and the choices stay open', async ({ app }) => {
  await openPop(app, 'ebookSharePop')
  const release = await app.hold(globel.getWechatMiniQrcodeUrl)
  await choice(app, '分享到微信').click()
  await app.told('海报生成中')
  await app.back()
  await expect(app.toast('海报生成中')).toBeHidden()
  // The answer arrives after the cancellation. Waiting until the app has settled gives a late
  // poster the chance to appear; without that, the check below would pass too early.
  release()
  await app.settled()
  await expect(poster(app)).toBeHidden()
  await choice(app, '分享到微信').click()
  await expect(poster(app).getByRole('img')).toBeVisible()
})

test('the poster for partners opens without a choice, and can be requested again after a refusal', async ({
  app,
}) => {
  app.expectedFaults.push(/getWechatMiniQrcodeUrl → 200, code 0/)
  await app.startAs('learner')
  await app.open($mRoutesConfig.DISTRIBUTIONLIST)
  await app.page.getByRole('dialog', { name: '活动' }).getByRole('button', { name: '关闭' }).click()
  await app.answer({ path: globel.getWechatMiniQrcodeUrl, code: 0, msg: '今天的分享次数已用完', times: 1 })
  await choice(app, '推广海报').click()
  await app.told('今天的分享次数已用完')
  await choice(app, '推广海报').click()
  await expect(app.page.getByRole('img', { name: '分享海报' })).toBeVisible()
})

test('a poster whose cover fails to load can be reloaded or closed', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /ERR_FAILED/)
  await openPop(app, 'orgDynamicSharePop')
  await app.page.route('**/img/article/*', (route) => route.abort())
  await choice(app, '分享到微信').click()
  await poster(app).getByRole('button', { name: '关闭' }).click()
  await expect(poster(app)).toBeHidden()

  // The route is still in force, so this poster fails as well, but now it is reloaded instead of
  // closed.
  await app.text('orgDynamicSharePop').click()
  await choice(app, '分享到微信').click()
  const reload = poster(app).getByRole('button', { name: '重新加载' })
  await reload.waitFor()
  await app.page.unroute('**/img/article/*')
  await reload.click()
  await expect(poster(app).getByRole('img')).toBeVisible()
})

storageTest('a cover that the page has just shown can be drawn on a poster', async ({ app, storage }) => {
  app.expectedFaults.push(STATUS_LINE, /blocked by CORS policy/)
  await app.startAs('learner')
  const cover = `${storage}/cdn/data/img/live/cover.png`
  await app.answer({ path: globel.getDirectBroadcastingRoom, data: { id: '1', title: '直播间', cover } })
  // The wait is registered before the page opens, or the request could finish unnoticed. The
  // poster must ask for the cover only after the page has loaded it for display, since that order
  // is what is tested.
  const shown = app.page.waitForEvent('requestfinished', (request) => request.url() === cover)
  await app.open($mRoutesConfig.LIVEROOMDETAIL, { id: id('liveRoomzhixing', 1) })
  await shown
  await app.top.locator('.cu-bar').getByRole('button', { name: '分享' }).click()
  await choice(app, '分享到朋友圈').click()
  await expect(poster(app).getByRole('button', { name: '保存图片' })).toBeVisible()
})

test("a missing photo or a logo that never loads doesn't hold up a poster", async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE)
  await openPop(app, 'articlePoster')
  await app.page.route('**/img/portrait/*', (route) => route.fulfill({ status: 404 }))
  // A handler that does nothing leaves the request pending. Unlike the 404 above, it brings no
  // error, so the poster appears only if the app doesn't insist on the logo.
  await app.page.route('**/img/logo/*', () => {})
  await choice(app, '分享到微信').click()
  await expect(poster(app).getByRole('img')).toBeVisible({ timeout: 10_000 })
  await poster(app).getByRole('button', { name: '分享给好友' }).click()
  await app.page.getByRole('button', { name: '发送', exact: true }).click()
  await app.told('分享成功')
})

test("a live room's poster can be saved once the app may use the album", async ({ app }) => {
  await openPop(app, 'liveRoomSharePop')
  await choice(app, '分享到朋友圈').click()
  const save = poster(app).getByRole('button', { name: '保存图片' })
  await save.click()
  await app.page.getByRole('button', { name: '不允许' }).click()
  await expect(app.page.getByText(/需要保存图片或视频的权限/)).toBeVisible()
  await app.page.getByRole('button', { name: '确定' }).click()
  await app.page.getByRole('switch', { name: '保存到相册' }).click()
  await choice(app, '完成').click()
  // The poster must still be open after the refusal and the visit to the settings. The single
  // entry below shows that the refused attempt put nothing into the album.
  await save.click()
  await app.told('保存成功')
  expect(await handedOut(app)).toEqual([['album', 546]])
})

test('on a small phone, the buttons stay visible and in place for every poster', async ({ app }) => {
  await app.page.setViewportSize({ width: 360, height: 640 })
  await openPop(app, 'positionSharePop')
  await choice(app, '分享到朋友圈').click()
  const share = choice(app, '分享朋友圈')
  const picture = app.page.getByRole('img', { name: '分享海报' })
  await expect(share).toBeInViewport({ ratio: 1 })
  const place = await share.boundingBox()
  const first = await picture.getAttribute('src')

  await app.page.getByRole('tab', { name: '职位图' }).click()
  // The position is compared only after the picture has changed; before that, the check would pass
  // without testing anything.
  await expect(picture).not.toHaveAttribute('src', first!)
  expect(await share.boundingBox()).toEqual(place)
})

test('a poster is filled down to its last row of pixels', async ({ app }) => {
  await app.startAs('learner')
  await app.open($mRoutesConfig.CLASSTIMETABLE, { planclassesId: lessonQuery.planclassesId })
  await choice(app, '分享').click()
  await choice(app, '分享到朋友圈').click()
  const darkest = await app.page
    .getByRole('img', { name: '分享海报' })
    .evaluate((image: HTMLImageElement) => {
      const { naturalWidth: width, naturalHeight: height } = image
      // The canvas is one row high, and the picture is shifted up until its last row lands there.
      // With a height of 1000, it is drawn at y = -999, so row 999 falls on row 0.
      const context = new OffscreenCanvas(width, 1).getContext('2d')!
      context.drawImage(image, 0, 1 - height)
      // The minimum covers red, green, blue and alpha. One dark or transparent pixel is enough to
      // pull it below the limit.
      return Math.min(...context.getImageData(0, 0, width, 1).data)
    })
  expect(darkest).toBeGreaterThan(245)
})

test('a timetable that is shared before its week has loaded shows the lessons', async ({ app }) => {
  await app.startAs('learner')
  await app.open($mRoutesConfig.CLASSTIMETABLE, { planclassesId: lessonQuery.planclassesId })
  const poster = app.page.getByRole('img', { name: '分享海报' })
  const heightOf = async () => {
    await choice(app, '分享').click()
    await choice(app, '分享到朋友圈').click()
    const height = await poster.evaluate((image: HTMLImageElement) => image.naturalHeight)
    await choice(app, '取消').click()
    // The old picture must be gone, or the next call could measure it again.
    await expect(poster).toHaveCount(0)
    return height
  }
  await app.settled()
  const complete = await heightOf()
  // The hold must be in place before the reload requests the schedule. The poster has to reach its
  // full height while that answer is still held back.
  const release = await app.hold(globel.planclassesScheduleList)
  await app.page.reload()
  expect(await heightOf()).toBe(complete)
  release()
})

test('another picture is offered only if there is one', async ({ app }) => {
  await openPop(app, 'marketingSharePop')
  await choice(app, '分享到朋友圈').click()
  await expect(choice(app, '换一张')).toBeVisible()
  await choice(app, '取消').click()
  // The next sheet has the same buttons.
  await expect(choice(app, '分享到朋友圈')).toBeHidden()

  await app.text('indexMarketingPop').click()
  await choice(app, '分享到朋友圈').click()
  // Waiting for the poster's own button gives the next check its meaning, because '换一张' is also
  // hidden while no poster is open.
  await expect(choice(app, '分享朋友圈')).toBeVisible()
  await expect(choice(app, '换一张')).toBeHidden()
})
