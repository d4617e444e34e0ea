/** What a release does differently from the demo build, which all other end-to-end tests use. */
import { readdirSync, readFileSync } from 'node:fs'
import { signatureOf } from '../demo/live/room'
import { groupIdOf } from '../demo/school/chats'
import { id } from '../demo/school/ids'
import { teacherId } from '../demo/school/people'
import { $mRoutesConfig } from '../src/kernel_module/common/routes'
import { openedWith as punchPages } from './pagesPunch/openedWith'
import { said } from './support/chats'
import { inPhoneApp } from './support/phoneApp'
import { type App, expect, globel, test } from './support/release'
import { lessonNamed, playerQuery, productNamed } from './support/school'

/**
 * noteDrawnTexts fills this list inside the page, and the tests read it through evaluate.
 */
declare global {
  interface Window {
    /** texts on pictures */
    drawn: string[]
  }
}

// One worker builds the release for all of these tests.
test.describe.configure({ mode: 'default' })

test('a learner signs in and finds the tabs that the brand has chosen', async ({ app }) => {
  await app.open('/pages/login/login')
  await app.signIn()
  await expect(app.tabs).toHaveText(['首页', '学习', '我的'])
})

/** The files that the release was built from. */
const sourcesOf = (appFolder: string) =>
  readdirSync(`${appFolder}-maps/assets`).flatMap(
    (map) => JSON.parse(readFileSync(`${appFolder}-maps/assets/${map}`, 'utf8')).sources as string[],
  )

test("a release contains neither the demo's stand-ins for a phone nor the development pages", ({
  appFolder,
}) => {
  const sources = sourcesOf(appFolder)
  // The one file that must be there proves that the sources were really read. With an empty list,
  // the second check would pass for nothing.
  expect(sources.filter((file) => file.endsWith('src/phone/reachWechat.ts'))).toHaveLength(1)
  // The lookahead lets standIns/index through, while any other file directly in standIns/ is
  // caught.
  expect(
    sources.filter((file) => /standIns\/(?!index)|messaging\/demonstration|src\/development/.test(file)),
  ).toEqual([])
})

test('a release lists the licence of every package that it contains', ({ appFolder }) => {
  const licences = readFileSync(`${appFolder}/licences.md`, 'utf8')
  const packages = sourcesOf(appFolder).flatMap(
    (file) => /.*node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(file)?.[1] ?? [],
  )
  // Guards against an empty list, with which the next check would pass.
  expect(packages).toContain('@breezystack/lamejs')
  // The space and hyphen after the name end it, so the heading of a package called a-b doesn't
  // count for a package called a.
  expect(packages.filter((name) => !licences.includes(`## ${name} - `))).toEqual([])
})

test('files that the school has stored with http:// addresses load over HTTPS', async ({ app }) => {
  // Only the https address is answered here, while the page below asks for the http one. The
  // header is needed because the file comes from another origin than the page.
  await app.page.route('https://files.example/exam.json', (route) =>
    route.fulfill({ body: '第一题', headers: { 'access-control-allow-origin': '*' } }),
  )
  await app.open()
  const text = () => fetch('http://files.example/exam.json').then((answer) => answer.text())
  expect(await app.page.evaluate(text)).toBe('第一题')
})

/**
 * An init script runs before the scripts of each page that is loaded later, so this has to be
 * called before the app opens. The real user agent is kept and only extended.
 */
const inWechat = (app: App) =>
  app.page.addInitScript(() =>
    Object.defineProperty(navigator, 'userAgent', { value: `${navigator.userAgent} MicroMessenger/8.0` }),
  )

/**
 * Each entry prepares a place with open, and cannot is how the app's message has to begin there.
 * Both browsers speak of the web version, the phone app of itself.
 */
const places = {
  'a browser': { open: async () => {}, cannot: '网页版不能' },
  "WeChat's own browser": { open: inWechat, cannot: '网页版不能' },
  'a phone app without WeChat and the address of the web app': { open: inPhoneApp, cannot: '本应用暂不能' },
}

const share = (app: App) => app.top.locator('.cu-bar').getByRole('button', { name: '分享' }).click()
/**
 * String() copes with requests without an event: these become 'undefined', which doesn't contain
 * 'share'.
 */
const shares = async (app: App) =>
  (await app.requests(globel.insertBak)).filter(({ body }) => String(body.event).includes('share'))

for (const [place, { open, cannot }] of Object.entries(places))
  test(`${place} says that it can't share or order, and does neither`, async ({ app }) => {
    await open(app)
    await app.startAs('learner')
    await app.open($mRoutesConfig.DISTRIBUTION, { id: productNamed('七步洗手公开课').id })
    await share(app)
    await app.told(`${cannot}分享页面`)
    await app.top.getByRole('button', { name: '激活课程' }).click()
    await app.told(`${cannot}下单`)
    // The messages alone don't prove that nothing was sent, so the requests for an order and the
    // records of sharing must both be empty.
    expect(await app.requests(globel.getWeChatPay)).toEqual([])
    expect(await shares(app)).toEqual([])
  })

/** Opens a poster as a learner without a name, and taps the button below it. */
async function openPoster(app: App, name = '保存图片') {
  await app.startAsNew('15500000000')
  await app.open($mRoutesConfig.ShopDetails, { id: productNamed('护考全程系统班').id })
  await app.top.locator('footer').getByRole('button', { name: '分享' }).click()
  await app.top.getByRole('button', { name: '分享到微信' }).click()
  await app.top.getByRole('button', { name }).click()
}

/** Simulates a browser's share sheet, which only opens shortly after a tap. */
function addShareSheet() {
  // This function runs inside the page and can't use anything from the test's scope. The list
  // belongs to the document, so a reload between two shares would empty it.
  const shared: unknown[] = []
  // Files are reduced to their sizes, because File objects don't survive the way from the page to
  // the test. A link without files gets an empty list.
  const describe = ({ files = [], ...link }: ShareData) => ({ ...link, files: files.map(({ size }) => size) })
  Object.assign(navigator, {
    canShare: () => true,
    async share(data: ShareData) {
      // The activation expires a short while after a tap. An app that first spends too long on
      // making the picture fails here, as it would in a browser.
      if (!navigator.userActivation.isActive) throw new DOMException('no tap', 'NotAllowedError')
      shared.push(describe(data))
    },
  })
  Object.assign(window, { shared })
}

test('a browser with a share sheet shares posters as files and pages as links', async ({ app }) => {
  await app.page.addInitScript(addShareSheet)
  await openPoster(app, '分享给好友')
  await app.told('分享成功')
  await app.open($mRoutesConfig.DISTRIBUTION, { id: productNamed('七步洗手公开课').id })
  await share(app)
  const shared = () => app.page.evaluate(() => (window as unknown as { shared: object[] }).shared)
  // Sharing goes on after the tap has returned, so the list is polled. The poster comes first and
  // the page second.
  await expect.poll(shared).toHaveLength(2)
  const [poster, page] = await shared()
  expect(poster).toEqual({ files: [expect.any(Number)] })
  expect(page).toMatchObject({ url: expect.stringMatching(/#\/pages\/share\/share\?route=/), files: [] })
})

test('without WeChat, a learner without a name can save a poster', async ({ app }) => {
  // The wait starts before the tap, so that a quick download isn't missed.
  const download = app.page.waitForEvent('download')
  await openPoster(app)
  expect((await download).suggestedFilename()).toMatch(/\.jpeg$/)
  await app.told('保存成功')
})

/** Notes all texts that the app draws. */
function noteDrawnTexts() {
  // The original method is kept and still called, so the poster is drawn as usual while its texts
  // are noted.
  const { fillText } = CanvasRenderingContext2D.prototype
  window.drawn = []
  CanvasRenderingContext2D.prototype.fillText = function (...given) {
    window.drawn.push(given[0])
    return fillText.apply(this, given)
  }
}

// Each row holds a title, the name that the backend returns, and the labels that may be drawn. The
// spaces in the label are compared too.
for (const [title, stuName, labels] of [
  ["a poster shows the learner's real name if they have no nickname", '程知夏', [' 来自 程知夏   推荐']],
  ['a poster of a learner without any name has no label for it', '', []],
] as const)
  test(title, async ({ app }) => {
    await app.page.addInitScript(noteDrawnTexts)
    await app.startAsNew('15500000000')
    await app.answer({ path: globel.changeOrg, data: { stuName } })
    // The wait is registered before the page opens and awaited before the poster is made.
    // Otherwise the poster could be drawn before the app knows the name.
    const isRenewed = app.nextAnswer(globel.changeOrg)
    await app.open($mRoutesConfig.PRACTICEDETAIL)
    await isRenewed
    await app.top.getByRole('button', { name: '分享日签' }).click()
    await app.page.getByRole('button', { name: '海报图片' }).click()
    await app.page.getByRole('dialog', { name: '海报' }).getByRole('img').waitFor()
    const drawn = await app.page.evaluate(() => window.drawn)
    // Filtering by '推荐' also finds a label with a gap where the name should be, so the empty list
    // proves that the whole label is left out.
    expect(drawn.filter((text) => text.includes('推荐'))).toEqual(labels)
  })

test('a saved poster counts as shared', async ({ app }) => {
  const theme = '/pagesPunch/pages/punchDetail/punchDetail'
  await app.startAs('learner')
  await app.open(theme, punchPages[theme])
  await app.top.getByRole('button', { name: '邀请好友' }).click()
  await app.top.getByRole('button', { name: '分享到微信' }).click()
  await app.top.getByRole('button', { name: '保存图片' }).click()
  await app.told('保存成功')
  // The record may follow the toast, so it is polled. Exactly one is expected: saving counts as
  // sharing, but not twice.
  await expect.poll(() => shares(app)).toHaveLength(1)
})

test("without the video vendor's settings, its live lessons say that they aren't ready", async ({ app }) => {
  await app.startAs('learner')
  // The backend does supply a channel and a title, so these aren't what the lesson lacks.
  await app.answer({ path: globel.checkActivity, data: { channelId: '1', scheduleName: '直播课' } })
  await app.open($mRoutesConfig.ACTIVITY_PLV_APP, { scheduleId: '1' })
  await expect(app.text('直播还没有准备好')).toBeVisible()
})

test("in WeChat's own browser, a long press saves the poster, and no toast claims that it is saved", async ({
  app,
}) => {
  // The user agent must be changed before openPoster loads the app.
  await inWechat(app)
  await openPoster(app)
  await app.told('长按图片即可保存或发送')
  await expect(app.page.locator('.van-image-preview img[src^="data:image/jpeg"]')).toBeVisible()
  // Any toast would fail this, not only one about saving.
  expect(await app.page.evaluate(() => window.toasts.said)).toEqual([])
})

test("teachers have their chats on a start page, and learners don't", async ({ app }) => {
  const tabs = app.tabs
  const homeId = async () => (await app.openPages())[0].id
  /** The home page restarts a moment later. */
  async function become(identity: '老师' | '学员') {
    // The id is taken before the switch. Once it differs, the home page has restarted, and the
    // tabs that are read next belong to the new identity.
    const before = await homeId()
    await app.top.getByRole('button', { name: `切换为${identity}` }).click()
    await expect.poll(homeId).not.toBe(before)
  }
  await app.open('/pages/login/login')
  await app.signIn('staff')
  await tabs.filter({ hasText: '我的' }).click()
  await become('老师')
  await expect(tabs).toHaveText(['首页', '课程', '学习', '我的'])
  await tabs.first().click()
  await expect(app.top.getByRole('tab', { name: '班级群' })).toBeVisible()

  await tabs.last().click()
  await become('学员')
  await expect(tabs).toHaveText(['首页', '学习', '我的'])
  // Requests to this path without a user name are skipped, so the body belongs to the login with a
  // password form.
  const [{ body }] = (await app.requests(globel.LOGIN)).filter(({ body }) => body.username)
  expect(body.clientId, 'a browser has no push token').toBe('')
})

/**
 * Works only after the login: without a stored user, JSON.parse returns null and reading the id
 * throws.
 */
const ownId = ({ page }: App) =>
  page.evaluate(() => JSON.parse(localStorage.getItem('userInfo')!).id as string)

test("a chat signs in to the hosted messaging service, whose library isn't loaded before", async ({
  app,
  messagingService,
}) => {
  // The bodies are kept as promises, because the listener can't wait for them. hasLibrary waits
  // for those collected so far.
  const scripts: Promise<string>[] = []
  app.page.on('response', (response) => {
    if (response.request().resourceType() === 'script') scripts.push(response.text())
  })
  const hasLibrary = async () =>
    (await Promise.all(scripts)).some((code) => code.includes('TencentCloudChat'))

  let log = ''
  app.page.on('console', (message) => (log += message.text()))

  await app.startAs('learner')
  await app.open()
  await app.settled()
  // The search has to find nothing here and something after the chat has opened. The second result
  // proves that the searched name does occur in the library.
  expect(await hasLibrary()).toBe(false)

  await app.goto('CLASSCHAT', { groupID: groupIdOf(id('planzhixing', 1)), chatType: 'GROUP' })
  const learner = await ownId(app)
  await expect.poll(() => messagingService.heard.join()).toContain(`"usersig":"${signatureOf(learner)}"`)
  expect(messagingService.heard[0]).toContain('"sdkappid":10001')
  expect(await hasLibrary()).toBe(true)
  // The console is recorded from before the start, so the id and the signature must not have been
  // logged at any step, although the service has received the signature.
  expect(log).not.toContain(learner)
  expect(log).not.toContain(signatureOf(learner))
})

test("learners chat through the hosted service's own library, also after a lost response and an ended session", async ({
  app,
  messagingService,
}) => {
  const group = groupIdOf(id('planzhixing', 1))
  await app.startAs('learner')
  await app.open($mRoutesConfig.CLASSCHAT, { groupID: group, chatType: 'GROUP' })
  await expect(said(app, '听完记得预习')).toHaveCount(1)
  await app.top.getByRole('textbox', { name: '消息' }).waitFor()
  // What people write in a class chat, the gateway sends in this form.
  const msgBody = { MsgType: 'TIMTextElem', MsgContent: { Text: '明天带听诊器' } }
  messagingService.deliver(group, teacherId('zhixing', 0), JSON.stringify({ msgBody }))
  await expect(said(app, '明天带听诊器')).toHaveCount(1)

  // In a lesson's chat, phones write to each other.
  const lesson = playerQuery(lessonNamed('静脉输液与输血'))
  const other = await app.friend()
  await other.startAs('learner2')
  // Both phones must be in the lesson before anyone writes, since exchange expects each text on
  // both.
  for (const phone of [app, other]) await phone.open($mRoutesConfig.ACTIVITY_ALI, lesson)
  const field = ({ top }: App) => top.getByPlaceholder('一起参与互动吧')
  async function exchange(from: App, text: string) {
    await field(from).fill(text)
    await from.page.keyboard.press('Enter')
    // Exactly one copy on each phone: the sender must not show its own message a second time when
    // the service delivers it.
    for (const { top } of [app, other])
      await expect(top.getByRole('log').getByText(text, { exact: true })).toHaveCount(1)
  }
  await exchange(app, '老师好')
  // Once the phone has joined, its messages wait for no other request.
  await expect(async () => {
    // The number of frames so far makes each attempt's text unique. With 40 frames heard, the text
    // is '第 40 题怎么做'; a repeated text would break the count of one in exchange.
    const before = messagingService.heard.length
    await exchange(app, `第 ${before} 题怎么做`)
    expect(messagingService.heard.slice(before).join()).not.toContain('get_group')
  }).toPass()

  // The phone finds the message, although a busy class has written hundreds since, and doesn't send it again.
  const before = messagingService.heard.length
  messagingService.losesResponse = true
  await field(app).fill('请再讲一遍')
  await app.page.keyboard.press('Enter')
  // The other phone shows the message, so the service has it, while the sender still waits for the
  // lost response.
  await expect(other.top.getByRole('log').getByText('请再讲一遍')).toBeVisible()
  const reply = JSON.stringify({ sysType: 1, messBody: '好' })
  for (let at = 0; at < 200; at++) messagingService.deliver(lesson.scheduleId, teacherId('zhixing', 0), reply)
  await expect(app.top.getByText('发送中')).toHaveCount(0, { timeout: 40_000 })
  // The text must not return to the field, where it would invite the learner to send it again.
  await expect(field(app)).toHaveValue('')
  const sent = messagingService.heard.slice(before).filter((frame) => frame.includes('请再讲一遍'))
  expect(sent).toHaveLength(1)

  // The session ends from the service's side. After the switch back, a message from the other
  // phone must reach this one again.
  messagingService.endSession(await ownId(app))
  await app.top.getByRole('button', { name: '点此切换回来' }).click()
  await exchange(other, '听得到吗')
})
