/** What the phone apps do with their plugins. Nobody can run them here, so the tests simulate the plugins. */
import { $mRoutesConfig } from '../src/kernel_module/common/routes'
import { expect, globel, test, type App } from './support/app'
import { inPhoneApp } from './support/phoneApp'
import { productNamed } from './support/school'
import { play, speak, withMicrophone } from './support/voice'

const { CONFIRMORDER, DISTRIBUTION, MESSAGE, ShopDetails, shopSuccess } = $mRoutesConfig
const product = productNamed('护考真题会员')

/**
 * The two plugins report the same event in different shapes. Android adds a code, while iOS sends
 * only a message with other wording, so a check for either one alone would miss the other.
 */
const CANCELLED = {
  android: { code: '-2', message: 'User cancelled' },
  ios: { message: 'User cancelled the WeChat operation.' },
}

test.use(withMicrophone)

type Phone = Awaited<ReturnType<typeof inPhoneApp>>
/**
 * Without exact, a name would also match buttons that merely contain it.
 */
const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })

async function order(app: App) {
  await app.startAs('learner2')
  await app.open(CONFIRMORDER, { id: product.id, name: '1', discountPrice: '268' })
  await app.top.getByRole('checkbox').click()
  await button(app, '立即支付').click()
}

/** Orders, and signs in with WeChat if the learner has never done so. Returns a function that takes the money. */
async function orderInWechat(app: App, phone: Phone) {
  // The wait begins before the order is placed, since the answer could otherwise arrive unnoticed.
  // It contains the address at which the school is told that the money has come.
  const answer = app.page.waitForResponse(`**${globel.getWeChatPay}`)
  await order(app)
  const { notifyUrl } = (await (await answer).json()).data
  await phone.untilAsked('sendPaymentRequest')
  // The money is taken only when a test calls this function. Each test thus decides whether
  // payment comes before WeChat's answer, after it or not at all.
  return () => app.page.request.get(notifyUrl)
}

for (const platform of ['android', 'ios'] as const) {
  test(`a learner pays with WeChat on ${platform}`, async ({ app }) => {
    const phone = await inPhoneApp(app, { platform, has: ['CapacitorWechat'] })
    const takeMoney = await orderInWechat(app, phone)
    const [given] = await phone.askedFor('sendPaymentRequest')
    // The plugin refuses numbers.
    expect(given).toEqual({
      partnerId: '1900000109',
      prepayId: expect.stringMatching(/^wx/),
      nonceStr: expect.stringMatching(/./),
      timeStamp: expect.stringMatching(/^\d{10}$/),
      package: 'Sign=WXPay',
      sign: 'demonstration',
    })
    // The school has the money before WeChat returns, so the order is already paid when the app
    // comes back.
    await takeMoney()
    await phone.comeBack('sendPaymentRequest', {})
    await expect(app.text('您已成功购买')).toBeVisible()
  })

  test(`"cancelled" on ${platform} means that the payment failed, unless the school has it`, async ({
    app,
  }) => {
    const phone = await inPhoneApp(app, { platform, has: ['CapacitorWechat'] })
    const takeMoney = await orderInWechat(app, phone)
    await phone.comeBack('sendPaymentRequest', { error: CANCELLED[platform] })
    await app.told('支付失败')
    await button(app, '立即支付').click()
    // The 2 matters: the plugin was already asked in the first round, and waiting for just one
    // request would end at once.
    await phone.untilAsked('sendPaymentRequest', 2)
    await takeMoney()
    // The plugin gives the same answer as in the first round. Only the money has changed, so the
    // app has to believe the school and not the word "cancelled".
    await phone.comeBack('sendPaymentRequest', { error: CANCELLED[platform] })
    await expect(app.text('您已成功购买')).toBeVisible()
    expect(await app.page.evaluate(() => window.toasts.said)).not.toContain('支付失败')
  })

  test(`a contact card that ${platform} shows doesn't count as saved`, async ({ app }) => {
    const phone = await inPhoneApp(app, { platform, has: ['FileViewer'] })
    await app.startAs('learner')
    await app.answer({ path: globel.getOrgCardItems, data: [{ id: 'card', itemType: 'BizCard' }] })
    await app.open()
    await button(app, '存入手机通讯录').click()
    await phone.untilAsked('openDocumentFromLocalPath')
    // The viewer returns without saying whether the learner saved the card, so the app may not
    // claim it.
    await phone.comeBack('openDocumentFromLocalPath', {})
    // Leaves time for a wrong message to appear before the list of toasts is checked for being
    // empty.
    await app.page.waitForTimeout(500)
    expect(await app.page.evaluate(() => window.toasts.said)).toEqual([])
  })
}

test('a payment that a newer one replaces is not taken for cancelled', async ({ app }) => {
  const phone = await inPhoneApp(app, { has: ['CapacitorWechat'] })
  const takeMoney = await orderInWechat(app, phone)
  // Coming back without a result leaves the plugin's call open. The app can't know how the payment
  // ended and must say so instead of reporting a failure.
  await phone.comeBack('sendPaymentRequest')
  await app.told('还没有看到结果')
  await button(app, '立即支付').click()
  await app.page.getByRole('button', { name: '继续付款' }).click()
  await phone.untilAsked('sendPaymentRequest', 2)
  // Before the app says that a payment was cancelled, it asks the school, for up to 3 s.
  await app.page.waitForTimeout(4000)
  expect(await app.page.evaluate(() => window.toasts.said)).not.toContain('支付失败')
  await takeMoney()
  await phone.comeBack('sendPaymentRequest')
  await expect(app.text('您已成功购买')).toBeVisible()
})

test('without WeChat, the app says so and orders nothing', async ({ app }) => {
  // The plugin is there but WeChat itself isn't installed, so finding the plugin isn't enough for
  // the app to go on.
  await inPhoneApp(app, { has: ['CapacitorWechat'], hasWechat: false })
  await order(app)
  await app.told('请先安装微信，才能付款')
  // The check for WeChat has to come before the order, or the learner would be left with one that
  // can't be paid.
  expect(await app.requests(globel.getWeChatPay)).toEqual([])
})

test("if WeChat doesn't answer the sign-in, the learner can try again", async ({ app }) => {
  const phone = await inPhoneApp(app, { has: ['CapacitorWechat'] })
  // A new account has never signed in with WeChat, so the app must ask for that before it orders.
  await app.startAsNew('15500000001')
  await app.open(DISTRIBUTION, { id: productNamed('七步洗手公开课').id })
  await button(app, '激活课程').click()
  await phone.untilAsked('auth')
  await phone.comeBack('auth')
  await app.told('微信授权失败，请重试')
  expect(await app.requests(globel.getWeChatPay)).toEqual([])
  await button(app, '激活课程').click()
  await phone.untilAsked('auth', 2)
  // On iPhones, WeChat returns for a moment to check the universal link. The learner then reads its question.
  await phone.cover(false)
  await phone.cover(true)
  // The sign-in has to survive both the short return and the slow learner. The code that arrives
  // after 4 s must still lead to exactly one order.
  await app.page.waitForTimeout(4000)
  await phone.comeBack('auth', { value: { code: 'once' } })
  await expect.poll(() => app.requests(globel.getWeChatPay)).toHaveLength(1)
})

/**
 * Ends once the school has the buyer's wish. The tests that use it differ only in what the app
 * does next, depending on whether the phone can open a customer service chat.
 */
const joinGroupChat = async (app: App) => {
  await app.startAs('learner')
  await app.open(shopSuccess, { id: product.id, wxAddGroup: '1' })
  await button(app, '去回复').click()
  await expect
    .poll(() => app.requests(globel.addMessageOfProduct))
    .toMatchObject([{ body: { id: product.id, code: '6' } }])
}

for (const platform of ['android', 'ios'] as const)
  test(`on ${platform}, a buyer asks for the group chat also without a customer service chat`, async ({
    app,
  }) => {
    await inPhoneApp(app, { platform })
    await joinGroupChat(app)
    await app.told('已发送入群申请')
  })

test('a customer service chat opens for the buyer who asks for the group chat', async ({ app }) => {
  const phone = await inPhoneApp(app, { has: ['Shell'] })
  await joinGroupChat(app)
  expect(await phone.askedFor('openCustomerService')).toHaveLength(1)
  await phone.comeBack('openCustomerService', {})
  await app.page.waitForTimeout(500)
  // The opened chat takes the place of the toast, so the buyer must not get both.
  expect(await app.page.evaluate(() => window.toasts.said)).not.toContain('已发送入群申请')
})

test('a page is shared as a link that opens it in the web app', async ({ app }) => {
  const phone = await inPhoneApp(app, { has: ['Share'] })
  await app.startAs('learner')
  await app.open(DISTRIBUTION, { id: product.id })
  await app.top.locator('.cu-bar').getByRole('button', { name: '分享' }).click()
  // Everything besides the link is collected in others and compared as a whole. An additional
  // field would therefore make the test fail.
  const { url, ...others } = (await phone.untilAsked('share')) as { url: string }
  // With a text, iPhones wouldn't offer WeChat.
  expect(others).toEqual({ title: expect.stringContaining(product.name), dialogTitle: '分享' })

  const friend = await app.friend()
  await friend.startAs('learner2')
  // The friend opens the link in an ordinary browser without any plugins. The address must lead to
  // the page and carry the product's id.
  await friend.page.goto(url)
  await expect(friend.at(DISTRIBUTION)).toBeVisible()
  expect(await friend.openOptions()).toMatchObject({ id: product.id })
})

test("a poster is shared as a file, and a closed share sheet doesn't count as sharing", async ({ app }) => {
  const phone = await inPhoneApp(app, { has: ['Share'] })
  // Posters don't ask for a name that the phone can't get.
  await app.startAsNew('15500000000')
  await app.open(ShopDetails, { id: productNamed('护考全程系统班').id })
  await app.top.locator('footer').getByRole('button', { name: '分享' }).click()
  await button(app, '分享到微信').click()
  await button(app, '分享给好友').click()
  const given = await phone.untilAsked('share')
  // The comparison is exact: the sheet gets a file and its title, but no link.
  expect(given).toEqual({ dialogTitle: '分享', files: [expect.stringMatching(/picture\.jpg$/)] })
  // Closing the sheet arrives as an error of the plugin. It must be reported as a failure and
  // leave the button usable for another try.
  await phone.comeBack('share', { error: { message: 'Share canceled' } })
  await app.told('分享失败')
  await button(app, '分享给好友').click()
  await phone.untilAsked('share', 2)
  await phone.comeBack('share', {})
  await app.told('分享成功')
})

test('a recording is uploaded as mp3 and can be played', async ({ app }) => {
  await inPhoneApp(app)
  await app.startAs('staff')
  await app.open(MESSAGE)
  const { url, type } = await speak(app)
  expect([url.slice(-4), type]).toEqual(['.mp3', 'audio/mpeg'])
  // The ending and the type could also be attached to a file in another format. Playing it shows
  // that the content is really sound.
  expect(await play(app, url)).toBeGreaterThan(2)
})

test('an iPhone asks about notifications after the login, and not only about the number on the icon', async ({
  app,
}) => {
  const phone = await inPhoneApp(app, { has: ['Badge', 'PushNotifications', 'SecureStorage'] })
  /** The calls that make an iPhone ask, if it hasn't asked before. */
  const asking = () =>
    app.page.evaluate(() =>
      window.phone.asked
        .map(([method]) => method)
        .filter((method) => ['requestPermissions', 'set'].includes(method)),
    )
  await app.open($mRoutesConfig.LOGIN)
  await app.signIn()
  // Comparing the whole list also rules out that the number was set before the question about
  // notifications was asked.
  await expect.poll(asking).toEqual(['requestPermissions'])
  // The app also sets the number when the learner leaves it.
  await phone.cover(true)
  await expect.poll(asking).toEqual(['requestPermissions', 'set'])
})

test('a tap on a notification that starts the app opens its page', async ({ app }) => {
  // The query is a JSON string inside the payload, which is a JSON string too. The app has to
  // parse twice before it has the product's id.
  const payload = JSON.stringify({ route: DISTRIBUTION, query: JSON.stringify({ id: product.id }) })
  const pushNotificationActionPerformed = { notification: { data: { payload } } }
  // The tap happened before the app was running, so the event is kept until the app starts to
  // listen for it.
  await inPhoneApp(app, { has: ['PushNotifications'], kept: { pushNotificationActionPerformed } })
  await app.startAs('learner')
  await app.open()
  await expect(app.at(DISTRIBUTION)).toBeVisible()
  // The page was opened by a notification and not from another page. Going back must still lead to
  // the home page.
  await app.back()
  await expect(app.at($mRoutesConfig.PAGE_HOME)).toBeVisible()
})

test('an iPhone opens the settings of the app', async ({ app, context }) => {
  // Denies the location: it isn't listed.
  await context.grantPermissions(['notifications'])
  await inPhoneApp(app)
  await app.startAs('learner')
  await app.open($mRoutesConfig.TODAYSCHEDULELIST)
  await app.text('心肺复苏实操').click()
  // The wait has to start before the tap. The request for the settings is the only trace that the
  // browser shows of leaving the app.
  const settings = app.page.waitForRequest('app-settings:')
  await button(app, '去设置').click()
  await settings
})
