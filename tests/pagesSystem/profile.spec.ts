/** Changes to the learner's own profile, and where they appear. */
import { expect, globel, test, type App } from '../support/app'

const TAB = '/pages/pageHome/pageHome'
const INFO = '/pagesSystem/pages/user/info'
const CROP = '/pagesSystem/pages/user/upload/upload'
const EDITOR = '/pagesSystem/pages/user/editAvatar'

const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })
/**
 * A row's accessible name holds its label and its present value, as in '地区 浙江省杭州市西湖区', so the
 * match is on part of the name. An exact match like the one in button would find no row once it
 * has a value.
 */
const row = (app: App, name: string) => app.top.getByRole('button', { name }).first()

async function choosePicture(app: App, open: () => Promise<void>) {
  // The wait starts before the tap and isn't awaited yet. Started after it, the wait could miss a
  // chooser that opens at once.
  const chooser = app.page.waitForEvent('filechooser')
  await open()
  // A piece of the screen serves as the photo. At 300 by 200 it isn't square, so the crop has real
  // work to do.
  const picture = await app.page.screenshot({ clip: { x: 0, y: 0, width: 300, height: 200 } })
  await (await chooser).setFiles({ name: '自拍.png', mimeType: 'image/png', buffer: picture })
}

test('a new photo, name and password apply at once, after a restart and at the next login', async ({
  app,
}) => {
  // The login with the wrong password, near the end, is answered with HTTP status 200 but code 0.
  app.expectedFaults.push(/oauth.token . 200, code 0/)
  await app.startAs('learner')
  await app.open(TAB, { index: 'user' })
  const photo = app.top.locator('.user-head img')
  const before = await photo.getAttribute('src')
  await row(app, '个人中心').click()

  await row(app, '头像').click()
  await choosePicture(app, () => app.page.getByText('图片', { exact: true }).click())
  await expect(button(app, '确定')).toBeEnabled()
  // The drag goes 75 pixels to the left at the same height. However the picture was moved, the
  // upload must keep its fixed size, which is checked below.
  await app.drag({ x: 195, y: 400 }, { x: 120, y: 400 })
  await button(app, '确定').click()
  await app.told('上传成功')
  await app.at(INFO).waitFor()

  await row(app, '昵称').click()
  await app.top.getByPlaceholder('不超过10个字').fill('山有木兮')
  // An impatient second tap, while the toast for the first one is visible.
  await button(app, '确认修改').click()
  await app.told('成功')
  // The second tap sends nothing. On a slow machine, the page has closed by now, and there is nothing to tap.
  const again = app.top.locator('.form-buttons button')
  // dispatchEvent skips Playwright's checks for a visible, enabled and uncovered button, so the
  // toast can't hold the tap back. The time limit keeps a button that has gone from stalling the
  // test.
  await again.dispatchEvent('click', undefined, { timeout: 500 }).catch(() => {})
  await expect(app.at(INFO).getByText('山有木兮')).toBeVisible()
  // This count is taken after the new nickname has shown up, when both taps are over.
  expect(await app.requests(globel.MODIFYUSERINFO)).toHaveLength(1)

  await row(app, '修改密码').click()
  await app.top.getByLabel('新的密码：').fill('spring-2027')
  // Two different entries must leave the button disabled. Only the corrected one lets the form be
  // sent.
  await app.top.getByLabel('确认密码：').fill('spring-2026')
  await expect(button(app, '确认修改')).toBeDisabled()
  await app.top.getByLabel('确认密码：').fill('spring-2027')
  await button(app, '确认修改').click()
  await app.at(INFO).waitFor()

  await app.open(TAB, { index: 'user' })
  // A reload drops whatever the pages hold in memory, so the name and photo seen next can't be
  // leftovers of the edit.
  await app.page.reload()
  await expect(app.text('山有木兮')).toBeVisible()
  await expect(photo).not.toHaveAttribute('src', before!)
  // This function runs in the browser and gets the img element itself. decode rejects if the
  // picture can't be loaded, which fails the test instead of reporting a size of 0 by 0.
  const size = await photo.evaluate(async ({ src }: HTMLImageElement) => {
    const image = new Image()
    // The uploaded photo. The page loads a smaller copy.
    image.src = src.replace(/\?.*/, '')
    await image.decode()
    return [image.naturalWidth, image.naturalHeight]
  })
  // A picture of 300 by 200 went in and a square one comes out, so the crop sets the size, not the
  // source.
  expect(size).toEqual([295, 295])

  await button(app, '退出登录').click()
  await app.page.getByRole('button', { name: '确定', exact: true }).click()
  await app.open('/pages/login/login')
  await app.top.getByRole('checkbox').check()
  await app.top.getByPlaceholder('请输入手机号').fill('13800000001')
  await app.top.getByPlaceholder('请输入密码').fill('123456')
  await button(app, '登录').click()
  // The first attempt must fail before the new password is tried. Otherwise a login that accepts
  // anything would pass.
  await expect(app.text('手机号或密码错误')).toBeVisible()
  await app.top.getByPlaceholder('请输入密码').fill('spring-2027')
  await button(app, '登录').click()
  await app.page.getByRole('button', { name: '知行岭' }).click()
  await app.at(TAB).waitFor()
})

test("going back before the response has arrived doesn't close another page", async ({ app }) => {
  await app.startAs('learner')
  await app.open(INFO)
  await row(app, '昵称').click()
  // The response is held before the form is sent; held later, it might already have arrived. The
  // order is hold, send, go back, release.
  const release = await app.hold(globel.MODIFYUSERINFO)
  await app.top.getByPlaceholder('不超过10个字').fill('山有木兮')
  await button(app, '确认修改').click()
  await app.back()
  await app.at(INFO).waitFor()
  release()
  await expect(app.at(INFO).getByText('山有木兮')).toBeVisible()
  await app.told('成功')
  // A late step back would happen around the time of the toast. Waiting until it has gone makes
  // the last check meaningful, as the page would be closed by then.
  await expect(app.toast('成功')).toBeHidden()
  await expect(app.at(INFO)).toBeVisible()
})

test("a picture that is gone after a restart isn't sent, and another one can be chosen", async ({ app }) => {
  app.expectedFaults.push(/ERR_FILE_NOT_FOUND/)
  await app.startAs('learner')
  // A blob address is valid only as long as the document that made it. This one was never made, so
  // loading it fails as it does after a restart.
  await app.open(CROP, { src: `blob:${app.address}/gone` })
  await expect(app.text('没有可以裁剪的图片，请重新选择')).toBeVisible()
  await expect(button(app, '确定')).toBeDisabled()
  await button(app, '重新选择').click()
  await choosePicture(app, () => app.page.getByText('从相册选择').click())
  await expect(button(app, '确定')).toBeEnabled()
})

test("another province clears the old city, and the profile can't be saved before it has loaded", async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open(TAB, { index: 'user' })
  // The profile is held before the tap that opens the editor, so the editor is first seen without
  // data.
  const release = await app.hold(globel.getStudentById)
  await app.top.locator('.user-head').click()
  await app.at(EDITOR).waitFor()
  // A count of zero also holds while no editor is open, hence the wait for the page just before.
  // The button must be absent, not merely disabled.
  await expect(button(app, '完成')).toHaveCount(0)
  release()
  await row(app, '地区 浙江省杭州市西湖区').click()

  // The region is out of sight, at the end of the wheel.
  await app.page.locator('.van-picker-column').first().getByText('澳门特别行政区').dispatchEvent('click')
  await app.settled()
  await app.page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(row(app, '地区 澳门特别行政区')).toBeVisible()
  await button(app, '完成').click()
  await app.at(TAB).waitFor()
  const [{ body }] = await app.requests(globel.changeMsg)
  // Extra fields are ignored, but the listed ones must be there. City and county have to be sent
  // as empty strings: left out, they would fail this check, as would the old 杭州市 and 西湖区.
  expect(body).toMatchObject({
    nickName: '晚风有信',
    birthday: '1999-08-16',
    sex: 1,
    provinceName: '澳门特别行政区',
    city: '',
    cityName: '',
    county: '',
    countyName: '',
  })
})
