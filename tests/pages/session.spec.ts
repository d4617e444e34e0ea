/*
 * Takes the app through signing in and out, registration, password resets, shared links and
 * expired logins, then checks the page reached, the requests sent and the contents of
 * `localStorage`. `signInToTwoSchools` builds on `sendLogin` and stops at the choice of a school,
 * while `leaveBefore` goes back during a pending request. Windows from `otherWindow` share the
 * stored session, so a change in one has to reach the other. Failures are set before the step that
 * runs into them, and `answerNormally` lifts them before the next login.
 */
import type { Locator } from '@playwright/test'
import { type App, expect, globel, STATUS_LINE, test } from '../support/app'
import { productNamed } from '../support/school'

const HOME = '/pages/pageHome/pageHome'
const LOGIN = '/pages/login/login'
const HELPED = '/pagesCourse/pages/friendsHelp/friendsHelp'
const GUARDED = '/pagesLearn/pages/publicClass/publicClass'

/**
 * Each character here breaks a URL that is put together carelessly: `&`, `=`, `?`, `#` and `+`
 * have a meaning of their own. Decoding twice fails as well, since `%掌` is no valid escape and
 * `%E4` is just the start of a longer UTF-8 character.
 */
const query = { title: '100%掌握 & "重点"=1? #1+1 %E4', id: '7' }

/** Submits the open login page for a learner of two schools. */
async function sendLogin(app: App): Promise<Locator> {
  // Expects the login page to be open. It returns right after the tap without waiting for the
  // response, so callers can choose a school or go back in the meantime.
  const login = app.at(LOGIN)
  await login.getByPlaceholder('请输入手机号').fill('13800000001')
  await login.getByPlaceholder('请输入密码').fill('123456')
  await login.getByRole('checkbox').check()
  await login.getByRole('button', { name: '登录', exact: true }).click()
  return login
}

/** Signs in up to the choice of the school. */
async function signInToTwoSchools(app: App): Promise<Locator> {
  await app.startAs('visitor')
  await app.open(LOGIN)
  return sendLogin(app)
}

/** Leaves the top page before its request to `path` gets a response. */
async function leaveBefore(app: App, path: string, send: () => Promise<unknown>): Promise<void> {
  // Forgetting earlier requests lets the poll below expect exactly one.
  await app.forgetRequests()
  // Must come before `send`, or the response could arrive before the page is left.
  const release = await app.hold(path)
  await send()
  // The request has to be on its way before going back. Otherwise the test might leave the page
  // before anything was sent.
  await expect.poll(async () => (await app.requests(path)).length).toBe(1)
  await app.back()
  // Which page is underneath depends on the caller: the product or the home page. The response is
  // released once that page shows.
  await expect(app.at(HELPED).or(app.at(HOME))).toBeVisible()
  release()
}

test('a visitor signs in by SMS code and reaches the requested page with its query parameters unchanged', async ({
  app,
}) => {
  await app.startAs('visitor')
  await app.open()
  // This page requires a learner, so a visitor lands on the login page, which has to remember the
  // page and its parameters.
  await app.goto('PUBLICCLASS', query)
  const login = app.at(LOGIN)
  await login.getByText('验证码登录').click()
  // The number is typed with spaces, and the code has to be sent to the number without them.
  await login.getByPlaceholder('请输入手机号').fill('138 0000 0002')
  await login.getByRole('checkbox').check()
  await login.getByRole('button', { name: '发送短信验证码' }).click()
  await expect(login.getByText('验证码已发送至 +86 13800000002')).toBeVisible()

  // The sixth digit submits the form.
  await login.getByLabel('验证码').pressSequentially('999999')
  await expect(login.getByText('验证码错误或已过期')).toBeVisible()
  app.expectedFaults.push(/oauth\/token → 200, code 0/)

  // Pastes the whole text message. The six digits of the code have to be found in it, and the 5 of
  // the five minutes must not be mixed in.
  await login.getByLabel('验证码').fill('【知行岭】验证码 123456，5 分钟内有效')
  await expect(app.at(GUARDED)).toBeVisible()
  expect(await app.openOptions()).toEqual(query)
})

test('a code that arrives after its form was left can still be entered', async ({ app }) => {
  await app.startAs('visitor')
  await app.open(LOGIN)
  const login = app.at(LOGIN)
  const number = login.getByPlaceholder('请输入手机号')
  const send = login.getByRole('button', { name: '发送短信验证码' })
  const numbersAsked = async () => (await app.requests(globel.sendPhoneCode)).map(({ body }) => body.mobile)
  await login.getByText('验证码登录').click()
  await login.getByRole('checkbox').check()
  await number.fill('13800000002')
  await send.click()
  // Goes back right after asking for a code, without waiting for the response.
  await login.getByRole('button', { name: '返回' }).click()
  // The same number doesn't ask for a second code but leads to the field for the first one, so one
  // request is recorded.
  await send.click()
  await expect(login.getByLabel('验证码')).toBeVisible()
  expect(await numbersAsked()).toEqual(['13800000002'])

  await login.getByRole('button', { name: '返回' }).click()
  await number.fill('13800000003')
  // A different number does need a new code, which adds a second request.
  await send.click()
  await expect(login.getByText('验证码已发送至 +86 13800000003')).toBeVisible()
  expect(await numbersAsked()).toEqual(['13800000002', '13800000003'])
})

test('a category that a visitor has chosen is still chosen after signing in', async ({ app }) => {
  await app.startAs('visitor')
  await app.open(HOME, { index: 'course' })
  // The locator is evaluated anew at each use, so the same one finds the tab again after signing
  // in.
  const chosen = app.top.getByRole('tab', { name: '护士资格' })
  await chosen.click()
  await app.top.getByRole('button', { name: '学习', exact: true }).click()
  await app.signIn('learner2')
  await expect(app.text('我的班级')).toBeVisible()
  await app.top.getByRole('button', { name: '课程', exact: true }).click()
  await expect(chosen).toHaveAttribute('aria-selected', 'true')
})

test('a learner of two schools chooses one, and every later request names it @important', async ({ app }) => {
  const login = await signInToTwoSchools(app)
  await login.getByRole('button', { name: '澄湖书院' }).click()
  await expect(app.at(HOME)).toBeVisible()

  await app.forgetRequests()
  await app.goto('PUBLICCLASS')
  // Waits for at least one request, as there would be no header to compare before.
  await expect.poll(async () => (await app.requests('/b/')).length).toBeGreaterThan(0)
  const schools = (await app.requests('/b/')).map(({ headers }) => headers.ocode)
  // A set with a single entry means that every recorded request named the same school, the chosen
  // one.
  expect(new Set(schools)).toEqual(new Set(['chenghu']))
})

test('a visitor who taps feedback gets the form of the school they sign in to', async ({ app }) => {
  await app.startAs('visitor')
  await app.open(HOME, { index: 'user' })
  await app.settled()
  await app.top.getByRole('button', { name: '意见反馈' }).click()
  const login = await sendLogin(app)
  await login.getByRole('button', { name: '澄湖书院' }).click()
  // The visitor's school has its own feedback form, this one has none.
  await expect(app.at('/pagesSystem/pages/user/feedback')).toBeVisible()
})

test("a product that a visitor tapped doesn't open in another school", async ({ app }) => {
  const { id } = productNamed('护理英语晨读营')
  await app.startAs('visitor')
  await app.open(HELPED, { id })
  // The order also needs a login, so the login page lies above a product of the visitor's school.
  await app.goto('CONFIRMORDER', { id })
  const login = await sendLogin(app)
  await login.getByRole('button', { name: '澄湖书院' }).click()
  await expect(app.at(HOME)).toBeVisible()
  // With one page left, the product below the login page is gone as well, and going back can't
  // reach it.
  expect(await app.openPages()).toHaveLength(1)
})

test('after signing out, the next learner finds no data of the previous one', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'user' })
  await expect(app.text('晚风有信')).toBeVisible()
  await app.text('退出登录').click()
  // Signing out requests a new session for a visitor through the same path as a login. The hold
  // has to be there before '确定' is tapped.
  const release = await app.hold(globel.LOGIN)
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.text('晚风有信')).toBeHidden()

  // On a slow connection, the visitor's session arrives while the next learner is already signing in.
  await app.goto('PUBLICCLASS')
  await app.at(LOGIN).waitFor()
  release()
  await app.settled()
  await app.signIn('learner2')
  await expect(app.at(GUARDED)).toBeVisible()
  await app.open(HOME, { index: 'user' })
  await expect(app.text('早起的阿泽')).toBeVisible()
  // Spreading copies the stored entries into a plain object, so one string holds all keys and
  // values to search.
  const stored = await app.page.evaluate(() => JSON.stringify({ ...localStorage }))
  for (const trace of ['晚风有信', '林知夏', '13800000001']) expect(stored).not.toContain(trace)
})

test('signing in or out in one browser window applies to the other one, too', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'user' })
  const other = await app.otherWindow()
  // Keeps the other window's renewal of its session pending while this window signs out.
  const renew = await other.hold(globel.changeOrg)
  await other.open(HOME, { index: 'user' })
  await expect(other.text('晚风有信')).toBeVisible()

  await app.text('退出登录').click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.text('晚风有信')).toBeHidden()
  await app.settled()
  // The late renewal belongs to the learner who has just signed out. It must not bring that
  // session back.
  renew()
  await expect(other.text('立即登录')).toBeVisible()

  await other.goto('PUBLICCLASS')
  await other.signIn('learner2')
  await expect(other.at(GUARDED)).toBeVisible()
  await app.open(HOME, { index: 'user' })
  // The browser takes a moment to show one window what another one has stored.
  await expect(async () => {
    // Tells the page that its visibility has changed, so that it looks at the stored session
    // again. The short timeout below lets `toPass` repeat this until the change has arrived.
    await app.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await expect(app.text('早起的阿泽')).toBeVisible({ timeout: 1000 })
  }).toPass()
})

test("a nickname saved in one window doesn't sign out the new learner of another window", async ({ app }) => {
  const NICKNAME = '/pagesSystem/pages/user/nickname'
  await app.startAs('learner')
  // Starts listening before the page opens. The renewal at the start has to be over before the
  // other window signs in, so that it can't interfere with the new session.
  const isRenewed = app.nextAnswer(globel.changeOrg)
  await app.open(NICKNAME)
  await isRenewed
  await app.settled()
  const other = await app.otherWindow()
  await other.signOut()
  await other.signIn('learner2')
  await expect(other.at(HOME)).toBeVisible()

  const name = app.top.getByPlaceholder('不超过10个字')
  await name.fill('山有木兮')
  await app.top.getByRole('button', { name: '确认修改' }).click()
  // The field shows the nickname of the new learner instead of the one just typed: this window has
  // taken over the other session.
  await expect(name).toHaveValue('早起的阿泽')
  // After a reload, the other window depends on what is stored, which would reveal an overwritten
  // session.
  await other.page.reload()
  await other.open(HOME, { index: 'user' })
  await expect(other.text('早起的阿泽')).toBeVisible()
})

test('after signing out in another window, the page stays open while offline', async ({ app }) => {
  app.expectedFaults.push(/ERR_INTERNET_DISCONNECTED/)
  await app.startAs('learner')
  const isRenewed = app.nextAnswer(globel.changeOrg)
  await app.open(HOME, { index: 'user' })
  await isRenewed
  await app.settled()
  const other = await app.otherWindow()
  await other.signOut()
  await other.settled()
  const lookAgain = () => app.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

  await app.page.context().setOffline(true)
  // Registered before the page looks again, so the failed request can't be missed. It proves that
  // the page has really asked while offline.
  const isAsked = app.page.waitForEvent('requestfailed')
  await lookAgain()
  await isAsked
  await expect(app.text('晚风有信')).toBeVisible()

  await app.page.context().setOffline(false)
  // The same check succeeds once online, and the page then changes to a visitor's.
  await lookAgain()
  await expect(app.text('立即登录')).toBeVisible()
})

test('pages below the login page reload for the learner who signs in there', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HOME, { index: 'learn' })
  await expect(app.text('护士资格全程班')).toBeVisible()
  const ofTheFirst = app.page.locator('[data-of-the-first]')
  // Marks the element of the open page. A page that stays in place keeps the mark, while one that
  // is built again loses it.
  await app.top.locator('.page-scroll > *').evaluate((page) => page.setAttribute('data-of-the-first', ''))
  await app.goto('PUBLICCLASS')
  // Opening another page on top leaves the home page in place, so a missing mark later on is due
  // to the login.
  await expect(ofTheFirst).toHaveCount(1)

  // Makes all requests under this path report an expired login through the code in the body, with
  // no HTTP error.
  await app.answer({ path: '/b/', code: -9, msg: '登录已失效，请重新登录' })
  await app.goto('CONTACTUS')
  await app.goto('PUBLICCLASS')
  await app.page.getByRole('button', { name: '确定' }).click()
  await app.answerNormally()
  await app.signIn('learner2')
  await expect(app.at(HOME)).toBeVisible()
  await expect(ofTheFirst).toHaveCount(0)
  // The contact page was open below the login page and has to be still there after signing in.
  await app.back()
  await expect(app.text('联系我们')).toBeVisible()
})

test("a learner who doesn't choose a school is neither signed in nor stored", async ({ app }) => {
  const login = await signInToTwoSchools(app)
  await login.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
  const stored = () => app.page.evaluate(() => JSON.stringify({ ...localStorage }))
  // Polled because the stored data is removed some time after the dialog closes.
  await expect.poll(stored).not.toContain('13800000001')

  // The same applies after closing the app instead.
  await login.getByRole('button', { name: '登录', exact: true }).click()
  await expect(login.getByRole('button', { name: '知行岭' })).toBeVisible()
  // While the choice is open, the number is stored. This makes sure that the reload below has
  // something to remove.
  expect(await stored()).toContain('13800000001')
  await app.page.reload()
  await expect.poll(stored).not.toContain('13800000001')
})

test('a new learner registers, resets the forgotten password and signs in with the new one', async ({
  app,
}) => {
  await app.startAs('visitor')
  await app.open()
  await app.goto('PUBLICCLASS', query)
  await app.at(LOGIN).getByText('马上注册').click()

  const form = app.at('/pagesSystem/pages/register/userRegist')
  const send = form.getByRole('button', { name: '立即注册' })
  await form.getByLabel('注册码', { exact: true }).fill('zhixing')
  // The first invalid field shows its error and gets the focus. Enter then leads to the next field.
  await send.click()
  await expect(form.getByText('昵称不能为空')).toBeInViewport()
  await expect(form.getByLabel('昵称')).toBeFocused()
  // Typing goes to whichever field has the focus, so each entry also proves that Enter has moved
  // on to the next field.
  await app.page.keyboard.type('小满')
  await app.page.keyboard.press('Enter')
  await app.page.keyboard.type('+86 196 0000 0042')
  await app.page.keyboard.press('Enter')
  await app.page.keyboard.type('spring#1')
  // Differs from the first password in its last character, which has to stop the form until it is
  // corrected.
  await form.getByLabel('确认密码').fill('spring#2')
  await form.getByLabel('获取验证码').fill('123456')
  await form.getByRole('checkbox').check()
  await send.click()
  await expect(form.getByText('两次密码不一致')).toBeVisible()
  await form.getByLabel('确认密码').fill('spring#1')
  await send.click()
  await app.told('注册成功')

  // The login form is filled in already.
  const login = app.at(LOGIN)
  await expect(login.getByPlaceholder('请输入手机号')).toHaveValue('19600000042')
  await expect(login.getByPlaceholder('请输入密码')).toHaveValue('spring#1')
  await expect(login.getByRole('checkbox')).toBeChecked()

  await login.getByText('忘记密码？').click()
  const reset = app.at('/pagesSystem/pages/register/resetPasswords')
  // The number is carried over from the login form and isn't typed again. It has lost its prefix
  // and spaces on the way.
  await expect(reset.getByPlaceholder('请输入手机号')).toHaveValue('19600000042')
  await reset.getByText('获取验证码').click()
  await expect(reset.getByText(/\d+s后重新验证/)).toBeVisible()
  await reset.getByPlaceholder('请输入验证码').fill('123456')
  await reset.getByRole('button', { name: '下一步' }).click()
  const confirm = app.at('/pagesSystem/pages/register/resetPasswordsConfirm')
  await confirm.getByPlaceholder('请输入密码').fill('summer#1')
  await confirm.getByRole('button', { name: '完成并登录' }).click()

  // The login page still knows which page was requested at first.
  await expect(login.getByPlaceholder('请输入密码')).toHaveValue('summer#1')
  await login.getByPlaceholder('请输入密码').press('Enter')
  await expect(app.at(GUARDED)).toBeVisible()
  // The parameters have to survive the registration and the reset, both of which were opened from
  // the login page.
  expect(await app.openOptions()).toEqual(query)
})

test('after going back during a login, the page is updated for the learner', async ({ app }) => {
  await app.startAs('visitor')
  await app.open(HELPED, { id: productNamed('护理英语晨读营').id })
  await expect(app.top.getByRole('button', { name: '好友助力' })).toBeVisible()
  await app.goto('PUBLICCLASS')
  // The login completes after its page has been left, so the product page has to notice the new
  // learner by itself.
  await leaveBefore(app, globel.LOGIN, () => sendLogin(app))
  // The visitor saw '好友助力' here. The different button shows that the page has loaded again for the
  // learner.
  await expect(app.at(HELPED).getByRole('button', { name: '助力详情' })).toBeVisible()
})

test('going back during a registration leaves the user on that page', async ({ app }) => {
  await app.startAs('visitor')
  await app.open(HOME)
  await app.goto('REGISTE')
  const form = app.at('/pagesSystem/pages/register/userRegist')
  await form.getByLabel('注册码', { exact: true }).fill('zhixing')
  await form.getByLabel('昵称').fill('小满')
  await form.getByLabel('手机号').fill('19600000043')
  await form.getByLabel('设置密码').fill('spring#1')
  await form.getByLabel('确认密码').fill('spring#1')
  await form.getByLabel('获取验证码').fill('123456')
  await form.getByRole('checkbox').check()
  // The account is still created, and the message appears, but the late response must not open
  // another page.
  await leaveBefore(app, globel.webResign, () => form.getByRole('button', { name: '立即注册' }).click())
  await app.told('注册成功')
  await expect(app.at(HOME)).toBeVisible()
})

test("a wrong code from a text message doesn't lead to a new password", async ({ app }) => {
  await app.startAs('visitor')
  await app.open(LOGIN)
  await app.at(LOGIN).getByText('忘记密码？').click()
  const reset = app.at('/pagesSystem/pages/register/resetPasswords')
  await reset.getByPlaceholder('请输入手机号').fill('13800000002')
  // Any code but the accepted one will do, and the user has to stay on this page with an error.
  await reset.getByPlaceholder('请输入验证码').fill('654321')
  await reset.getByRole('button', { name: '下一步' }).click()
  await expect(reset.getByText('验证码错误或过期，请重发验证码')).toBeVisible()
})

test('a phone number verified for a new password is in no URL, and is verified again after a reload', async ({
  app,
}) => {
  const PROOF = '/pagesSystem/pages/register/resetPasswords'
  const NEW_PASSWORD = '/pagesSystem/pages/register/resetPasswordsConfirm'
  await app.startAs('visitor')
  await app.open(LOGIN)
  await app.at(LOGIN).getByText('忘记密码？').click()
  await app.at(PROOF).getByPlaceholder('请输入手机号').fill('13800000002')
  await app.at(PROOF).getByPlaceholder('请输入验证码').fill('123456')
  await app.at(PROOF).getByRole('button', { name: '下一步' }).click()
  await expect(app.at(NEW_PASSWORD)).toBeVisible()
  // The `$` rejects anything behind the route, such as a query with the phone number.
  await expect(app.page).toHaveURL(new RegExp(`${NEW_PASSWORD}$`))

  await app.page.reload()
  // The reload loses the verification, so the earlier page has to come back with an empty field
  // for the code.
  await expect(app.at(PROOF).getByPlaceholder('请输入验证码')).toHaveValue('')
  // The login page and the page for the phone number remain. The one for the new password isn't
  // left in between.
  await expect.poll(async () => (await app.openPages()).length).toBe(2)
})

test('an enquiry reaches the school, and the page closes by itself', async ({ app }) => {
  await app.startAs('learner2')
  await app.open()
  await app.goto('CONTACTUS')
  const form = app.at('/pagesSystem/pages/register/contactUs')
  await form.getByPlaceholder('请输入姓名').fill('沈泽川')
  await form.getByPlaceholder('请输入手机号').fill('16600000001')
  await form.getByPlaceholder('想要咨询内容').fill('周末班什么时候开课？')
  await form.getByRole('button', { name: '提交' }).click()
  await app.told('提交成功')
  await expect(app.at(HOME)).toBeVisible()
  const [{ body }] = await app.requests(globel.consultingInformation)
  // Compares the whole body, so an additional field with a value would fail the test as well.
  expect(body).toEqual({ contactName: '沈泽川', contactTel: '16600000001', content: '周末班什么时候开课？' })
})

/**
 * Both values are encoded on their own, so that the `&`, `?` and `#` inside them can't be taken
 * for parts of the link. The query travels as one JSON text.
 */
const link = {
  route: encodeURIComponent('/pagesBase/pages/agreement/userAgreement'),
  query: encodeURIComponent(JSON.stringify(query)),
  licenseCode: 'luxi',
  recommendId: '5',
}

test('a shared link opens a school that is new to the learner', async ({ app }) => {
  await app.startAs('visitor')
  await app.open('/pages/share/share', link)
  await app.signIn('learner2')
  await expect(app.at('/pagesBase/pages/agreement/userAgreement')).toBeVisible()
  expect(await app.openOptions()).toEqual(query)
  // No page is below one that a link has opened, so its header offers the home page. The page opened from it can go
  // back.
  await app.goto('userAgreement')
  await app.top.getByRole('button', { name: '返回' }).click()
  await app.top.getByRole('button', { name: '首页' }).click()
  await expect(app.at(HOME)).toBeVisible()
  // The last request has to name the school of the link, not the one the visitor started with.
  expect((await app.requests('/b/')).at(-1)!.headers.ocode).toBe('luxi')
})

test('signing in for a shared link also closes an earlier login page', async ({ app }) => {
  await app.startAs('visitor')
  await app.open(HOME)
  await app.goto('PUBLICCLASS')
  await app.at(LOGIN).waitFor()
  await app.push('/pages/share/share', link)
  // Two login pages are open for a moment. Waiting for the link's school on the top one makes sure
  // that the learner doesn't sign in on the older one.
  await expect.poll(async () => (await app.openPages()).at(-1)?.options.licenseCode).toBe('luxi')
  await app.signIn('learner2')
  await expect(app.at('/pagesBase/pages/agreement/userAgreement')).toBeVisible()
  // One step back reaches the home page, so neither of the login pages is left in between.
  await app.back()
  await expect(app.at(HOME)).toBeVisible()
})

test('a shared link signs in a WeChat user with the same account, and credits the visit', async ({ app }) => {
  await app.startAs('learner')
  // Runs before the app's own scripts at each load and relies on the user that `startAs` has
  // stored. The inner quotes in '"weixin"' are needed because the value is stored as JSON.
  await app.page.addInitScript(() => {
    localStorage.setItem('loginUserInfo', localStorage.getItem('userInfo')!)
    localStorage.setItem('loginType', '"weixin"')
  })
  await app.open('/pages/share/share', { ...link, regType: '1002', telphone: '13800000002' })
  await expect(app.at('/pagesBase/pages/agreement/userAgreement')).toBeVisible()
  // The page gets the parameters of the link and one more that marks it as shared.
  expect(await app.openOptions()).toEqual({ ...query, share: 'true' })
  const [{ body, headers }] = await app.requests(globel.buryingPoint)
  // Checks the credit and its header together: the visit has to count for the school of the link.
  expect([body, headers.ocode]).toEqual([{ licenseCode: 'luxi', recommendId: '5', regType: '1002' }, 'luxi'])
  // The link contains a different phone number. The login has to use the stored learner's own,
  // ending in 01.
  expect((await app.requests(globel.LOGIN)).at(-1)!.body.telphone).toBe('13800000001')
})

test("a link into another school says so, and the learner's classes there are two taps away", async ({
  app,
}) => {
  await app.startAs('learner2')
  const isRenewed = app.nextAnswer(globel.changeOrg)
  await app.open(HOME)
  // The renewal at the start names the learner's previous school, so it has to be over before the
  // link switches to another one.
  await isRenewed
  await app.push('/pages/share/share', link)
  await expect(app.at('/pagesBase/pages/agreement/userAgreement')).toBeVisible()
  await app.told('已进入鹿溪学院，可在帮助中心切换机构')

  await app.open(HOME, { index: 'learn' })
  await app.top.getByRole('button', { name: '切换机构' }).click()
  await app.page.getByRole('dialog').getByRole('button', { name: '知行岭' }).click()
  await expect(app.text('我的班级')).toBeVisible()
  // The dialog has to close by itself after the choice, with the learning tab still selected below
  // it.
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
  await expect(app.tab('学习')).toHaveAttribute('aria-current', 'page')
})

test('an expired mini-program code leads to the home page', async ({ app }) => {
  // An unknown code is answered with HTTP 200 and an error in the body, which is expected here.
  app.expectedFaults.push(/getWechatMiniShareInfo → 200, code 0/)
  await app.startAs('visitor')
  await app.open('/pages/share/share', { scene: 'long-gone' })
  await expect(app.at(HOME)).toBeVisible()
})

test('a QR code that failed to load can be tried again, and still credits the learner who shared it', async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /getWechatMiniShareInfo → 502/)
  await app.startAs('visitor')
  // Fails once, so that '重新加载' gets the information about the code.
  await app.answer({ path: globel.getWechatMiniShareInfo, status: 502, times: 1 })
  await app.open('/pages/share/share', { scene: 'luxi' })
  await app.top.getByRole('button', { name: '重新加载' }).click()
  await expect(app.at(LOGIN)).toBeVisible()
  // The value of `recommendId` comes from the backend. It matters that it is still there after the
  // failed attempt.
  expect(await app.openOptions()).toMatchObject({ licenseCode: 'luxi', recommendId: expect.any(String) })
})

test("going back while a shared link signs in doesn't lead to the login page", async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /token → 502/)
  await app.startAs('learner')
  await app.page.addInitScript(() => {
    localStorage.setItem('loginUserInfo', localStorage.getItem('userInfo')!)
    localStorage.setItem('loginType', '"weixin"')
  })
  await app.open(HOME, { index: 'user' })
  // Combined with the hold in `leaveBefore`, the login fails after the user has already gone back.
  await app.answer({ path: globel.LOGIN, status: 502, times: 1 })
  await leaveBefore(app, globel.LOGIN, () => app.push('/pages/share/share', link))
  await app.told('服务器错误')
  await app.settled()
  // `openPages` returns routes without the leading slash. The single entry shows that the failed
  // login hasn't opened a login page.
  expect((await app.openPages()).map(({ route }) => `/${route}`)).toEqual([HOME])
})

test('a stored session starts without a login', async ({ app }) => {
  await app.startAs('learner')
  // Drops what preparing the session may have requested, so the list at the end covers the start
  // of the app alone.
  await app.forgetRequests()
  await app.open(HOME, { index: 'user' })
  await expect(app.text('晚风有信')).toBeVisible()
  expect(await app.requests(globel.LOGIN)).toEqual([])
})

test('a stored session is updated at the next start: schools, consultant, membership and tab names', async ({
  app,
}) => {
  await app.startAs('learner2')
  await app.open(HOME)
  // The first start has to finish with the old data, so that the changes below can only be noticed
  // at the next one.
  await app.settled()

  // On another phone, the learner joins a school and gets a new consultant through a business card.
  const other = await app.friend()
  await other.open('/pages/share/share', { ...link, licenseCode: 'luxi' })
  await other.signIn('learner2')
  await expect(other.at('/pagesBase/pages/agreement/userAgreement')).toBeVisible()
  const card = { grant_type: 'stu_app_sms', mobile: '13800000002', code: '123456', regType: '1201' }
  // Sends the login of the business card directly to the backend, so this browser doesn't learn of
  // the new consultant. The 77 has to turn up again in the shared link at the end.
  await app.page.request.post(app.address + globel.LOGIN, {
    form: { ...card, orgCode: 'zhixing', handleUserId: '77' },
  })

  await app.answer({
    path: globel.getMatNavigation,
    data: [{ navigationType: 'job', navigationName: '就业' }],
  })
  // Forgetting right before the reload limits the check of the membership to requests of the new
  // start.
  await app.forgetRequests()
  await app.page.reload()
  await expect(app.top.getByRole('button', { name: '就业', exact: true })).toBeVisible()
  // Two requests are expected, one with type 10 and one without a type. Sorting puts `undefined`
  // last, so the order of their arrival doesn't matter.
  await expect
    .poll(async () => (await app.requests(globel.getMemberInfo)).map(({ query }) => query.type).sort())
    .toEqual(['10', undefined])
  await app.goto('HELPCENTRE')
  await app.top.getByRole('button', { name: '切换机构' }).click()
  await expect(app.page.getByRole('dialog').getByRole('button', { name: '鹿溪学院' })).toBeVisible()
  await app.open('/pagesCourse/pages/puzzlePiece/puzzlePieceRegiments', {
    activityId: productNamed('内科&外科双科拼团').id,
  })
  // The `&` on both sides makes sure that the whole value is 77 and not the start of a longer
  // number.
  expect(await app.share()).toContain('&handleUserId=77&')
})

test('a former teacher finds their classes at the next start', async ({ app }) => {
  await app.startAs('learner')
  await app.page.addInitScript(() => {
    // Blank pages have no host, and reading `localStorage` there throws. The script also runs for
    // them.
    if (location.host) localStorage.setItem('currentIdentity', '"2"')
  })
  await app.open(HOME, { index: 'learn' })
  await expect(app.text('护士资格全程班')).toBeVisible()
})

test('an expired login is asked for once, and the learner returns to the same page', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /→ 401/)
  await app.startAs('learner')
  // Every request for classes fails, not just the first, so several could ask for the login at the
  // same time.
  await app.answer({ path: '/b/classes/', status: 401 })
  await app.open(HOME, { index: 'learn' })
  const question = app.page.getByRole('dialog').filter({ hasText: '提醒' })
  // The check needs exactly one matching dialog and fails if a second one is open.
  await expect(question).toHaveText(/登录已失效，请重新登录/)
  await question.getByRole('button', { name: '确定' }).click()
  await app.answerNormally()

  // The app still knows the phone number, and which of the two schools was open.
  const login = app.at(LOGIN)
  // The field may show the number in groups, so the spaces are optional.
  await expect(login.getByPlaceholder('请输入手机号')).toHaveValue(/138 ?0000 ?0001/)
  await login.getByPlaceholder('请输入密码').fill('123456')
  await login.getByRole('checkbox').check()
  await login.getByRole('button', { name: '登录', exact: true }).click()
  // The learner belongs to two schools but isn't asked for one this time.
  await expect(app.text('护士资格全程班')).toBeVisible()
  await expect(question).toHaveCount(0)
  expect(await app.openPages()).toHaveLength(1)
})

test("an expired login isn't asked for if another window has renewed it", async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /→ 401/)
  await app.startAs('learner2')
  const isRenewed = app.nextAnswer(globel.changeOrg)
  await app.open()
  // A renewal that arrives later could replace the token written below.
  await isRenewed
  // A token for the same learner and school that differs from the one in use, so the headers show
  // which of the two was sent.
  const token = Buffer.from('demo:13800000002:zhixing:another').toString('base64url')
  // Changes the stored user without telling the page, which still works with its earlier token.
  await app.page.evaluate((access_token) => {
    const user = JSON.parse(localStorage.getItem('userInfo')!)
    localStorage.setItem('userInfo', JSON.stringify({ ...user, access_token }))
  }, token)
  // Refuses one request. The app then has to find the newer token in the storage and repeat the
  // request with it.
  await app.answer({ path: '/b/classes/', status: 401, times: 1 })
  await app.goto('PUBLICCLASS')
  await expect
    .poll(async () => (await app.requests('/b/classes/')).at(-1)?.headers.authorization)
    .toContain(token)
  // A question could still open after the repeated request, so its absence is checked at the end.
  await app.settled()
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
})

test('a push notification tapped while the login has expired opens after signing in', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /→ 401/)
  await app.startAs('learner2')
  await app.open()
  // An earlier login page is open further down.
  await app.goto('LOGIN', { logout: '1' })
  await app.answer({ path: '/b/classes/', status: 401 })
  await app.goto('PUBLICCLASS')
  await app.page.getByRole('button', { name: '确定' }).click()
  await app.at(LOGIN).waitFor()
  // Lifted before the notification is tapped, so that the page it opens and the new login get
  // normal answers.
  await app.answerNormally()
  const payload = { route: '/pagesLearn/pages/answer/answer' }
  const notice = { title: '老师回答了你的提问', content: '点击查看', payload }
  // Takes the place of a push message from the system. `void` drops the result, as nothing has to
  // be returned from the page.
  await app.page.evaluate((detail) => void dispatchEvent(new CustomEvent('demo-push', { detail })), notice)
  await app.page.getByText(notice.title).click()
  await app.signIn('learner2')
  await expect(app.at(payload.route)).toBeVisible()
  // The page that had asked for the login is still below the one from the notification, and no
  // login page lies between them.
  await app.back()
  await expect(app.at(GUARDED)).toBeVisible()
})

test("a learner who doesn't sign in again continues as a visitor", async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /→ 401/)
  await app.startAs('learner')
  await app.open()
  await app.answer({ path: '/b/classes/', status: 401 })
  await app.goto('PUBLICCLASS')
  await app.page.getByRole('button', { name: '确定' }).click()
  // The pages of the visitor load again after going back, so the failure has to be gone by then.
  await app.answerNormally()
  await app.at(LOGIN).getByRole('button', { name: '返回' }).click()
  await expect(app.at(HOME)).toBeVisible()
  // The page that required the login is closed together with the login page. Left open, it would
  // ask the visitor again.
  expect(await app.openPages()).toHaveLength(1)
  await app.top.getByRole('button', { name: '我的', exact: true }).click()
  await expect(app.text('立即登录')).toBeVisible()
})
