/** Consultants' business cards: consultants edit them, and learners see them on the start page and keep them. */
import { readFile } from 'node:fs/promises'
import { teachersOf } from '../../demo/school/teachers'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'
import { org } from '../support/lesson'
import { play, record, speak, withMicrophone } from '../support/voice'

const { MESSAGE: EDITOR, DISCOUNMORE: FUNCTIONS } = $mRoutesConfig
const [consultant] = teachersOf(org)

const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })
/**
 * Finds a module by its exact heading, so that the same words in the text of another module don't
 * count.
 */
const module = (app: App, title: string) =>
  app.top.locator('.home-module').filter({ has: app.page.getByRole('heading', { name: title, exact: true }) })

// Applies to every test in the file, including those that don't record anything.
test.use(withMicrophone)

test("a consultant's new name, photo and voice appear on everybody's start page", async ({ app }) => {
  await app.startAs('staff')
  await app.open()
  await expect(module(app, '你的学习顾问')).toContainText(consultant.name)
  // Puts this page below the editor. Saving returns to it, and "back" from there leads to the
  // start page.
  await app.goto('DISCOUNMORE')
  await app.goto('MESSAGE')
  await app.top.getByLabel('教师姓名').fill('苏听澜老师')
  await expect(app.top.getByLabel('导师标签')).toHaveValue(consultant.labelList)

  await app.top.getByRole('button', { name: '更换头像' }).click()
  // After this confirmation, the form has no photo. "完成" asks for one, and the next tap on the
  // same button opens the file chooser directly.
  await app.page.getByRole('button', { name: '确定', exact: true }).click()
  await button(app, '完成').click()
  await expect(app.text('请上传头像')).toBeVisible()
  const choosePhoto = async (buffer: Buffer) => {
    // Starts waiting before the tap, as the chooser opens at once.
    const chooser = app.page.waitForEvent('filechooser')
    await app.top.getByRole('button', { name: '更换头像' }).click()
    await (await chooser).setFiles({ name: '新照片.png', mimeType: 'image/png', buffer })
  }
  // Three photos follow: a file that isn't a picture, a picture whose uploaded address doesn't
  // load, and one that works. The prepared upload answer is used once, so the third goes through
  // normally.
  await choosePhoto(Buffer.from('no picture'))
  await app.told('文件不是可识别的图片，没有添加')
  // A part of the screen serves as a real picture, so no image file is needed.
  const picture = await app.page.screenshot({ clip: { x: 0, y: 0, width: 200, height: 200 } })
  app.expectedFaults.push(STATUS_LINE)
  await app.answer({ path: globel.upload, data: { url: '/cdn/upload/missing.png' }, times: 1 })
  await choosePhoto(picture)
  await app.told('照片无法显示')
  await choosePhoto(picture)
  await app.told('上传成功')

  const { url, type, content } = await speak(app)
  expect([url.slice(-4), type]).toEqual(['.mp3', 'audio/mpeg'])
  // The header of an MPEG frame with 32 kbit/s, 16 kHz and one channel.
  expect(content.toString('hex', 0, 4)).toBe('fff348c4')

  await button(app, '完成').click()
  await app.told('发布成功')
  const [saved] = await app.requests(globel.updateOwnCard)
  // The form shows the introduction as plain text. If it wasn't edited, it keeps its formatting.
  const untouched = { intro: expect.stringContaining('</section>'), virtualLikeCount: 0 }
  // The recording's length of 2 is what the start page later shows as 2''.
  expect(saved.body).toMatchObject({ ...untouched, resourcesDate: 2 })
  await app.at(FUNCTIONS).waitFor()
  await app.back()
  await expect(module(app, '你的学习顾问')).toContainText('苏听澜老师')

  const learner = await app.friend()
  await learner.startAs('learner')
  await learner.open()
  const card = module(learner, '你的学习顾问')
  await expect(card).toContainText('苏听澜老师')
  // The address shows that the learner sees the uploaded photo and not the former one.
  await expect(card.locator('img[src*="/cdn/upload/"]')).toBeVisible()
  await learner.scrollTo(10)
  const voice = module(learner, '听老师说').getByRole('button', { name: '播放语音' })
  await voice.scrollIntoViewIfNeeded()
  await expect(voice).toContainText("2''")
  expect(await play(learner, url)).toBeGreaterThan(2)
})

test("a consultant's introduction reaches the learners as it was typed, and the form shows it again", async ({
  app,
}) => {
  // Contains what HTML would change: a "<" before a number, a tag, an entity, a line break and
  // wide spaces at the start of lines. All of it has to arrive as plain characters.
  const typed = '　　分数<60也别怕，>60的再冲一把！\n　　<b>加粗</b>不需要，&amp;也不需要。'
  const introduction = app.top.getByLabel('导师简介')
  await app.startAs('staff')
  // Earlier versions stored the text without escaping it.
  await app.answer({ path: globel.getOwnCard, data: { intro: '分数<60也别怕，>60的再冲一把' }, times: 1 })
  await app.open(EDITOR)
  await expect(introduction).toHaveValue('分数<60也别怕，>60的再冲一把')

  // The prepared answer was used up by the first visit, so the reload gets the stored card.
  await app.page.reload()
  // Waits for text with a line break inside. It also makes sure that the card has loaded before
  // the field is filled.
  await expect(introduction).toHaveValue(/\S\n\S/)
  await introduction.fill(typed)
  // The answer to this save gets lost, and the page still has to report success. Opening the
  // editor again then shows whether the text was stored.
  await app.loseAnswer(globel.updateOwnCard)
  await button(app, '完成').click()
  await app.told('发布成功')

  await app.open(EDITOR)
  await expect(introduction).toHaveValue(typed)
  // Empty lines before and after the text have to disappear, since the learner's page is compared
  // with the text without them.
  await introduction.fill(`\n${typed}\n\n`)
  await button(app, '完成').click()
  await app.told('发布成功')

  const learner = await app.friend()
  await learner.startAs('learner')
  await learner.open()
  await learner.scrollTo(10)
  await expect.poll(() => module(learner, '听老师说').locator('.rich-text').innerText()).toBe(typed)
})

test('a card that is saved right after speaking has the new voice', async ({ app }) => {
  // Holds back the mp3 converter for four seconds, so that "完成" is tapped before the voice is
  // ready. The saved card must have the mp3 all the same.
  await app.page.route(/mp3Worker/, async (route) => {
    await app.page.waitForTimeout(4000)
    await route.continue()
  })
  await app.startAs('staff')
  await app.open(EDITOR)
  await record(app)
  await button(app, '完成').click()
  await app.told('发布成功')
  const [{ body }] = await app.requests(globel.updateOwnCard)
  expect(body).toMatchObject({ resources: expect.stringMatching(/\.mp3$/), resourcesDate: 2 })
})

test("a recording is uploaded as it is if the phone can't convert it to mp3", async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE)
  await app.page.route(/mp3Worker/, (route) => route.abort())
  await app.startAs('staff')
  await app.open(EDITOR)
  const { url, type } = await speak(app)
  // The format depends on the browser that records, so both are accepted.
  expect(type).toMatch(/^audio\/(mp4|webm)/)
  expect(await play(app, url)).toBeGreaterThan(2)
})

test('a voice on the start page stops when the learner opens another tab', async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  await app.scrollTo(10)
  const voices = module(app, '听老师说')
  await voices.getByRole('button', { name: '播放语音' }).click()
  // Makes sure that the voice is playing before the tab changes. Otherwise, there would be nothing
  // to stop.
  await voices.getByRole('button', { name: '停止播放语音' }).waitFor()
  await app.top.getByRole('navigation', { name: '主导航' }).getByText('学习').click()
  // The start page stays in the document while hidden. Searching by label still finds its buttons,
  // whereas searching by role would leave out hidden ones.
  await expect(app.top.getByLabel('播放语音', { exact: true }).first()).toBeAttached()
  await expect(app.top.getByLabel('停止播放语音')).toHaveCount(0)
})

/** Opens a learner's start page with the consultant's card on it. */
async function openCard(app: App) {
  // The prepared card has to be in place before the start page opens, because that is when the
  // page asks for its items.
  await app.startAs('learner')
  const item = { id: 'card', itemType: 'BizCard', title: '我的名片', userId: consultant.id }
  await app.answer({ path: globel.getOrgCardItems, data: [item] })
  await app.open()
  return module(app, '我的名片')
}

test('a like works although its code failed to load at the first tap', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /Failed to fetch dynamically imported module/)
  const code = /assets\/sending-.*\.js/
  await app.page.route(code, (route) => route.abort('connectionreset'))
  // Each call waits for one more failed request for this code, so it has to be called before the
  // step that causes the request.
  const missed = () => app.page.waitForEvent('requestfailed', (request) => code.test(request.url()))
  // The page already tries to load the code in advance, while it opens. That first failure is
  // awaited separately, so that it isn't taken for the one caused by the tap.
  const preload = missed()
  const card = await openCard(app)
  const like = card.getByRole('button', { name: '点赞', exact: true })
  await preload
  const tapped = missed()
  await like.click()
  await tapped
  // The code can load from here on. The second tap has to request it again instead of reusing the
  // failure.
  await app.page.unroute(code)
  await like.click()
  await expect(card.getByLabel('已点赞')).toBeVisible()
})

test('a card can be liked and saved to the contacts, and shows the way to the consultant', async ({
  app,
}) => {
  const card = await openCard(app)
  // Reads the number before the tap: "128人点赞" has to become "129人点赞". Without a number in the
  // text, this is NaN and the check below fails.
  const likes = Number(/(\d+)人点赞/.exec(await card.innerText())?.[1])
  await card.getByRole('button', { name: '点赞', exact: true }).click()
  await expect(card).toContainText(`${likes + 1}人点赞`)

  const download = app.page.waitForEvent('download')
  await card.getByRole('button', { name: '存入手机通讯录' }).click()
  // path() waits until the download has finished, so the file is complete when it is read.
  const contact = await readFile(await (await download).path(), 'utf8')
  expect(contact).toContain(`FN:${consultant.name}\r\nTEL;TYPE=CELL:${consultant.mobile}`)
  await app.told('保存成功')

  await card.getByRole('button', { name: '我的地址' }).click()
  await expect(app.page.getByText('打开地图')).toBeVisible()
  await app.page.getByText('取消').click()

  // The start page's link assigns new visitors to the consultant on the page.
  const link = new URLSearchParams((await app.share()).split('?')[1])
  expect([link.get('regType'), link.get('handleUserId')]).toEqual(['1201', consultant.id])
})

/** A card signs the learner in with the login that the phone remembers. */
const rememberLogin = () => {
  // Runs before the page's own scripts on every load. It copies the login once one is stored,
  // which is why the tests below reload the page, and it never replaces a login that is already
  // remembered.
  const user = localStorage.getItem('userInfo')
  if (user && !localStorage.getItem('loginUserInfo')) localStorage.setItem('loginUserInfo', user)
}

test('a card in the card holder leads the learner to its school and its consultant', async ({ app }) => {
  await app.page.addInitScript(rememberLogin)
  await app.startAs('learner2')
  await app.open(FUNCTIONS)
  await app.page.reload()
  await button(app, '名片夹').click()
  const cards = app.top.locator('.kept-card')

  // The page shares the card that was passed on last, for that card's school.
  await expect(button(app, '分享')).toBeHidden()
  await cards.filter({ hasText: '澄湖公考书院' }).first().getByRole('button', { name: '转发名片' }).click()
  await app.page.getByText('分享到微信').waitFor()
  // Closes the sheet for sharing, so that the page itself is shared next, with the card that was
  // just passed on.
  await app.back()
  const link = new URLSearchParams((await app.share()).split('?')[1])
  expect([link.get('licenseCode'), link.get('regType')]).toEqual(['chenghu', '1201'])

  // The deleted card is recognized by its text, so the first two cards must differ.
  const first = await cards.first().innerText()
  await cards.first().getByRole('button', { name: '删除名片' }).click()
  await app.page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(cards.first()).not.toHaveText(first)

  // Either card will do, whichever comes first in the holder, as the deletion above may have
  // removed one.
  await cards
    .filter({ hasText: '陶青禾' })
    .or(cards.filter({ hasText: '林叙白' }))
    .first()
    .getByText('手机号')
    .click()
  await expect(app.at($mRoutesConfig.PAGE_HOME)).toBeVisible()
  await expect(app.top.locator('.home-module').first()).toContainText(/陶青禾|林叙白/)
})

test('a learner who leaves the card holder before a card has opened stays in their school', async ({
  app,
}) => {
  await app.page.addInitScript(rememberLogin)
  await app.startAs('learner2')
  await app.open($mRoutesConfig.PAGE_HOME, { index: 'user' })
  await app.page.reload()
  await app.goto('VISITINGCARD')
  // Holds back the login that a tap on a card starts, so that the learner can leave before it is
  // done.
  const release = await app.hold(globel.LOGIN)
  await app.top.locator('.kept-card').filter({ hasText: '澄湖公考书院' }).first().getByText('手机号').click()
  await app.back()
  await app.goto('FEEDBACK')
  await app.at($mRoutesConfig.FEEDBACK).waitFor()
  // The login is answered only now, with another page open. It must neither lead away from that
  // page nor change the school.
  release()
  await app.settled()
  await expect(app.at($mRoutesConfig.FEEDBACK)).toBeVisible()
  await app.back()
  await app.settled()
  // Going back makes the start page send requests again. The last one shows which school the app
  // now uses.
  expect((await app.requests('/b/')).at(-1)!.headers.ocode).toBe('zhixing')
})
