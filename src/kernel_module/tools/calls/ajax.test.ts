// @vitest-environment happy-dom
import browserConsole from 'node:console'
import { createPinia, setActivePinia } from 'pinia'
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { ref, watch } from 'vue'
import { navigateBack, navigateTo, reLaunch, topPage } from '@/phone/pages'
import { hideToast, screen } from '@/phone/screen'
import { createPlatform } from '../../../../demo/server'
import { getAction, postAction, postJson, underOverlay } from '../../api/api'
import { globel } from '../../api/globel'
import { sendPhoneCode, webResign } from '../../api/login'
import { appInfo, resetOrg, setOrgCode } from '../../common/appInfo'
import { config } from '../../common/config'
import { $store } from '../../store'
import { $ajax } from './ajax'
import { Failure } from '../failure'
import { provideSession } from './session'

// Replaces navigation by a reactive stack of routes, so that tests can open pages, go back and
// read `topPage` without a router. Vue is imported inside the factory because `vi.mock` is hoisted
// above the file's imports. `slice(1)` drops the leading slash: '/pages/login/login' is opened,
// 'pages/login/login' is compared.
vi.mock('@/phone/pages', async (original) => {
  const { computed, shallowReactive } = await import('vue')
  const pages = shallowReactive<{ route: string }[]>([])
  const page = ({ route = '' }) => ({ route: route.slice(1) })
  return {
    ...(await original<object>()),
    openPages: pages,
    topPage: computed(() => pages.at(-1)),
    navigateTo: (to: { route: string }) => pages.push(page(to)),
    navigateBack: () => pages.pop(),
    reLaunch: (to: { route: string }) => pages.splice(0, pages.length, page(to)),
  }
})
vi.mock('@/phone/push', () => ({ getClientId: () => 'this-phone' }))

const platform = createPlatform({ onError: () => {} })
// These routes answer in ways that don't fit the usual envelope: HTML with an error status, HTML
// with status 200, plain bytes, a body marked by `state`, and a success without `data`.
platform.get('/odd/proxy', (_, reply) => reply.code(502).type('text/html').send('<h1>Bad Gateway</h1>'))
platform.get('/odd/page', (_, reply) => reply.type('text/html').send('<h1>Welcome</h1>'))
platform.get('/odd/file', () => Buffer.alloc(100_000))
platform.get('/odd/state', () => ({ state: 1, code: 0, sum: 5 }))
platform.get('/odd/state/text', () => ({ state: '1', code: 0, sum: 5 }))
platform.get('/odd/bare', () => ({ code: 1 }))

const LEARNER = '13800000001'
/**
 * Two paths that stand for ordinary requests. A test needs both when its requests must get
 * different answers; both normally return a list.
 */
const ANY = globel.getMatNavigation
const OTHER = globel.getAstrictModuleList

interface Arrived {
  method: string
  path: string
  query: Record<string, string>
  headers: Record<string, string>
  body: Record<string, string>
}

/**
 * Sets the answer that the server gives for a path. With `times: 1` only the first request gets it
 * and a repeat succeeds; without `times` it stays until the server is reset before the next test.
 * `delay` is in milliseconds, and `drop` gives no response at all.
 */
const force = (payload: object) => platform.inject({ method: 'PUT', url: '/demo/answers', payload })
/**
 * Reads what really reached the server, so the headers and bodies are those that were sent, not
 * those that a caller passed.
 */
const arrived = async (path: string) =>
  (await platform.inject('/demo/requests')).json<Arrived[]>().filter((request) => request.path === path)
const forgetArrived = () => platform.inject({ method: 'DELETE', url: '/demo/requests' })
/**
 * Visitors get their session from the same endpoint as learners, so this counts silent logins too.
 */
const logins = () => arrived(globel.LOGIN)
const signIn = () => $store.user.LoginVrd({ telphone: LEARNER, pass: '123456' })
/** Returns the failure's kind and text, such as "refused 名额已满". */
const reasonOf = (call: Promise<unknown>) =>
  call.then(
    () => 'no failure',
    (reason: unknown) => (reason instanceof Failure ? `${reason.kind} ${reason.message}`.trim() : reason),
  )

/**
 * Collects everything that is logged, for the last test. Errors are kept by their stack, since
 * `JSON.stringify` turns an Error into '{}' and would hide its message.
 */
const written: string[] = []
for (const level of ['info', 'warn', 'error', 'log', 'debug'] as const) {
  vi.spyOn(console, level).mockImplementation((...texts) => {
    written.push(texts.map((text) => (text instanceof Error ? text.stack : JSON.stringify(text))).join(' '))
  })
}

// happy-dom logs every failed request to its own console.
vi.spyOn(browserConsole, 'error').mockImplementation(() => {})

/** Records each time the loading overlay shows or hides. */
const overlay = ref<string[]>([])
// With `sync`, the watcher runs on every change. The default would merge changes within one tick,
// and a short flicker of the overlay would go unnoticed.
watch(
  () => screen.loading?.title,
  (title) => overlay.value.push(title ?? 'gone'),
  { flush: 'sync' },
)
/**
 * The overlay hides a moment after the last request ends, so its end has to be waited for.
 */
const overlayGone = () => vi.waitFor(() => expect(screen.loading).toBeUndefined())

beforeAll(async () => {
  config.base_url = await platform.listen()
})
afterAll(() => platform.close())

// The order matters. Storage is emptied before the new Pinia reads it, and the new store is handed
// to the requests, which would otherwise use the session of the test before. The server is reset
// before the login, and its record is emptied afterwards, so that a test finds only its own
// requests there.
beforeEach(async () => {
  localStorage.clear()
  resetOrg()
  setActivePinia(createPinia())
  provideSession($store.user)
  await platform.inject({ method: 'POST', url: '/demo/reset' })
  await signIn()
  await forgetArrived()
})
// Toasts and dialogs live in `screen`, outside Pinia, and would carry over into the next test.
afterEach(() => {
  hideToast()
  screen.modals.length = 0
})

test('the loading overlay shows once for overlapping requests, and hides after the last one', async () => {
  // An overlay from before the test may still be about to hide, and its 'gone' would spoil the
  // record.
  await overlayGone()
  overlay.value = []
  await force({ path: ANY, delay: 100 })
  await force({ path: OTHER, drop: true, delay: 500 })
  const calls = [underOverlay(getAction(ANY)), reasonOf(underOverlay(getAction(OTHER))), getAction(ANY)]
  await Promise.race(calls)
  // The first answer comes after about 100 ms and the dropped one after 500. At about 450 ms the
  // hiding delay of the first has long passed, so an overlay that didn't count the second request
  // would be gone by now.
  await new Promise((resolve) => setTimeout(resolve, 350))
  expect(overlay.value).toEqual(['加载中'])

  await Promise.all(calls)
  await overlayGone()
  expect(overlay.value).toEqual(['加载中', 'gone'])
})

// Each row gives the answer, the failure that the caller gets and the toast. The gateway's own
// words make a failure "refused", even with status 500, while a 503 without words is "unanswered".
// The 504 stays "unanswered" although it has a text: that comes from a proxy and isn't shown.
// Without a reason the message is empty, and only the toast falls back to a general text.
test.each([
  ['a refusal', { code: 0, msg: '名额已满' }, 'refused 名额已满', '名额已满'],
  ['a refusal without a reason', { code: 7 }, 'refused', '加载错误'],
  ['a refusal by status', { status: 403 }, 'refused 服务器错误:403', '服务器错误:403'],
  ['a server error with a reason', { status: 500, msg: '系统维护中' }, 'refused 系统维护中', '系统维护中'],
  ['a server error without a reason', { status: 503 }, 'unanswered 服务器错误:503', '服务器错误:503'],
  [
    "a proxy's timeout",
    { status: 504, msg: 'upstream timed out' },
    'unanswered 服务器错误:504',
    '服务器错误:504',
  ],
  ['a missing response', { drop: true }, 'unanswered 服务器错误', '数据请求超时'],
])('%s reaches the caller and the user', async (_, answer, reason, toast) => {
  await force({ path: ANY, ...answer })
  expect([await reasonOf(getAction(ANY)), screen.toast?.title]).toEqual([reason, toast])
})

test('responses without the usual envelope are read correctly', async () => {
  expect(await reasonOf(getAction('/odd/proxy'))).toBe('unanswered 服务器错误:502')
  // Status 200 isn't enough: a body that is no envelope must not pass as data.
  expect([await reasonOf(getAction('/odd/page')), screen.toast?.title]).toEqual(['unanswered', '加载错误'])
  // With `state` 1, as a number or as text, the caller gets the whole body, although `code` 0
  // alone would be a refusal.
  expect(await getAction('/odd/state')).toMatchObject({ sum: 5 })
  expect(await getAction('/odd/state/text')).toMatchObject({ sum: 5 })
})

test('a success without data resolves to null', async () => {
  expect(await getAction('/odd/bare')).toBeNull()
})

describe('an expired session', () => {
  const route = () => topPage.value?.route
  const confirm = () => screen.modals.shift()?.answer({ confirm: true, cancel: false })

  // Starts on an ordinary page, because no dialog appears while the login page is on top.
  beforeEach(() => reLaunch({ route: '/pages/lesson' }))

  /** Confirms the dialog, which opens the login page. */
  async function askedAgain() {
    await vi.waitFor(() => expect(screen.modals).toHaveLength(1))
    confirm()
    await vi.waitFor(() => expect(route()).toBe('pages/login/login'))
  }

  test('prompts for a new login once, and then repeats all requests that were refused', async () => {
    // Two requests go to each path and two refusals are set for each, so every first attempt fails
    // and every repeat succeeds.
    await force({ path: ANY, status: 401, times: 2 })
    // The delay lets these refusals arrive when the login page is already open. They must join the
    // waiting requests instead of opening a second dialog.
    await force({ path: OTHER, code: -9, delay: 400, times: 2 })
    const calls = Promise.all([ANY, ANY, OTHER, OTHER].map((path) => underOverlay(getAction(path))))
    await vi.waitFor(() => expect(screen.modals).toHaveLength(1))
    expect(screen.modals[0].options.content).toBe('登录已失效，请重新登录')
    await askedAgain()
    // Waits beyond the 400 ms of the late refusals before checking that nothing new has appeared.
    await new Promise((resolve) => setTimeout(resolve, 500))
    // No overlay covers the login form, and there is no second dialog.
    expect([screen.loading, screen.modals, screen.toast]).toEqual([undefined, [], undefined])

    await signIn()
    navigateBack()
    expect((await calls).every(Array.isArray)).toBe(true)
    expect([route(), $store.user.hasLogin]).toEqual(['pages/lesson', true])
  })

  test('is not suspected again right after the new login, but later it is', async () => {
    const msg = '请重新登录'
    // Without `times`, the repeat after the login is refused as well. A second dialog would then
    // send the user round in circles, so this refusal has to reach the caller as an ordinary one,
    // with a toast.
    await force({ path: ANY, code: -9, msg })
    const call = reasonOf(getAction(ANY))
    await askedAgain()
    await signIn()
    navigateBack()
    // The page may also load again by itself.
    expect([await call, await reasonOf(getAction(ANY))]).toEqual([`refused ${msg}`, `refused ${msg}`])
    expect([screen.toast?.title, screen.modals]).toEqual([msg, []])

    // Moves the clock on by two minutes without waiting. The same refusal counts as an expired
    // session again, and going back without a login ends the request.
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 120_000)
    const later = reasonOf(getAction(ANY))
    await askedAgain()
    navigateBack()
    expect(await later).toBe('ended')
    clock.mockRestore()
  })

  test("shows the gateway's reason, if it gives one", async () => {
    await force({ path: ANY, code: -9, msg: '您的账号在另一台设备上登录', times: 1 })
    const call = getAction(ANY)
    await vi.waitFor(() => expect(screen.modals[0]?.options.content).toBe('您的账号在另一台设备上登录'))
    await askedAgain()
    await signIn()
    navigateBack()
    expect(await call).toBeInstanceOf(Array)
  })

  // Waiting requests belong to the user who made them. They must not be repeated in the session of
  // another user, nor stay pending when nobody signs in.
  test.each([
    ['another user signs in', () => $store.user.LoginVrd({ telphone: '13800000002', pass: '123456' })],
    ['the user goes back', () => navigateBack()],
  ])('drops its requests when %s', async (_, goOn) => {
    await force({ path: ANY, status: 401, times: 1 })
    const call = reasonOf(getAction(ANY))
    await askedAgain()
    await goOn()
    // After a login as another user the login page is still open; in the other case the user has
    // left it already.
    if (route() === 'pages/login/login') navigateBack()
    expect(await call).toBe('ended')
    expect($store.user.userInfo.telphone).not.toBe(LEARNER)
  })

  test('shows no dialog while the user is signing in already', async () => {
    // The user is at the form already, so the request just ends instead of waiting for a dialog.
    reLaunch({ route: '/pages/login/login' })
    await force({ path: ANY, status: 401, times: 1 })
    expect(await reasonOf(getAction(ANY))).toBe('ended')
    expect(screen.modals).toEqual([])
  })

  test('shows the dialog although there is an older login page further down', async () => {
    // Only the top page counts: the login page below it is no sign that the user is signing in.
    reLaunch({ route: '/pages/login/login' })
    navigateTo({ route: '/pages/lesson' })
    await force({ path: ANY, status: 401, times: 1 })
    const call = reasonOf(getAction(ANY))
    await askedAgain()
    navigateBack()
    expect(await call).toBe('ended')
  })

  // Visitors have nothing to sign in with, so a new session is fetched for them. Both refused
  // requests share one login, and state such as the chosen template survives it.
  test('of a visitor is replaced silently, but only once in a while', async () => {
    await $store.user.FedLogOut()
    await forgetArrived()
    $store.course.setTemplateId('17')
    await force({ path: ANY, status: 401, msg: '未授权', times: 2 })
    const answers = await Promise.all([getAction(ANY), getAction(ANY)])
    expect(answers.every(Array.isArray)).toBe(true)
    expect([await logins(), screen.modals, screen.toast]).toEqual([[expect.anything()], [], undefined])
    expect($store.course.templateId).toBe('17')

    // This refusal comes soon after the silent login and has no limit. The count of logins stays
    // at one: trying again each time could go on without end, so the caller gets the refusal.
    await force({ path: ANY, status: 401, msg: '未授权' })
    expect([await reasonOf(getAction(ANY)), await logins()]).toEqual(['refused 未授权', [expect.anything()]])
  })

  test('shows no message to a learner who has signed out meanwhile', async () => {
    await force({ path: ANY, status: 401, delay: 300, times: 1 })
    const late = reasonOf(getAction(ANY))
    // Gives the request time to leave with the learner's token. Its refusal arrives about 250 ms
    // later, when that session is no longer the current one, and concerns nobody.
    await new Promise((resolve) => setTimeout(resolve, 50))
    await $store.user.FedLogOut()
    expect([await late, screen.toast]).toEqual(['ended', undefined])
  })

  // Neither request carries a token, so a 401 says nothing about the session: it is a plain
  // refusal with its own text, and the learner stays signed in.
  test('is not the cause of a 401 for a request without a token', async () => {
    await force({ path: globel.sendPhoneCode, status: 401, msg: '发送太频繁' })
    expect(await reasonOf(sendPhoneCode({ mobile: LEARNER }))).toBe('refused 发送太频繁')
    await force({ path: globel.LOGIN, status: 401, msg: '密码错误' })
    expect(await reasonOf(signIn())).toBe('refused 密码错误')
    expect(screen.toast?.title).toBe('密码错误')
    expect($store.user.hasLogin).toBe(true)
  })
})

test('requests that find no session start one, together', async () => {
  // An empty record removes the token, so both requests have to wait for a new session before they
  // are sent.
  $store.user.SET_USERIFNO({})
  await Promise.all([getAction(ANY), getAction(OTHER)])
  expect(await logins()).toHaveLength(1)
  const [{ headers }] = await arrived(OTHER)
  expect([headers.authorization, headers.oid]).toEqual([
    `Bearer ${$store.user.userInfo.access_token}`,
    appInfo.orgInfo.id,
  ])
})

test('a visitor who got no session while offline gets one with the next request', async () => {
  $store.user.SET_USERIFNO({})
  // Only the first login is dropped. The failed attempt must not be remembered, or all later
  // requests would fail with it.
  await force({ path: globel.LOGIN, drop: true, times: 1 })
  expect(await reasonOf(getAction(ANY))).toBe('unanswered 服务器错误')
  expect(await getAction(ANY)).toBeInstanceOf(Array)
})

test("a refused login with status 200 doesn't sign in", async () => {
  // The refusal stands only in the body. If the status alone decided, the current learner would be
  // replaced by an empty record.
  const wrong = $store.user.LoginVrd({ telphone: '13800000002', pass: 'wrong' })
  expect([await reasonOf(wrong), screen.toast?.title]).toEqual([
    'refused 手机号或密码错误',
    '手机号或密码错误',
  ])
  expect($store.user.userInfo.telphone).toBe(LEARNER)
})

test("lists are sent as URL fields, escaped, and the caller's object stays unchanged", async () => {
  // As a form, `ids` moves to the URL as '3,a&b=c', `none` is left out because it is empty, and
  // `current` stays in the body as '1'. Unescaped, the '&' would split the list and add a field
  // `b`. As JSON, the object arrives as it is.
  const data = { current: 1, ids: [3, 'a&b=c'], none: [] }
  // The second round would show it if the first had removed the lists from the caller's object.
  for (let time = 0; time < 2; time++) await postAction(`${globel.insertBak}?p=1`, data)
  await postJson(globel.insertBak, data)
  expect(data.ids).toHaveLength(2)
  const sent = (await arrived(globel.insertBak)).map(({ query, body }) => ({ query, body }))
  const asForm = { query: { p: '1', ids: '3,a&b=c' }, body: { current: '1' } }
  expect(sent).toEqual([asForm, asForm, { query: {}, body: data }])
})

test('the token is sent to the gateway only, and never with `withoutToken`', async () => {
  // Both names lead to the same server, so the request arrives and can be inspected, but its
  // address doesn't start with `base_url` and must not get the token.
  const elsewhere = config.base_url.replace('127.0.0.1', 'localhost')
  // An address among the data doesn't make the request a foreign one: the token is still sent.
  await getAction(ANY, { from: 'https://elsewhere.test' })
  await getAction(elsewhere + ANY)
  await postAction(ANY, { mark: 1 }, { withoutToken: true, header: { 'x-mark': 'own' } })
  await postJson(ANY, {}, { withoutToken: true })
  const sent = (await arrived(ANY)).map(({ headers, body }) => [headers.authorization, headers.istoken, body])
  expect(sent).toEqual([
    [`Bearer ${$store.user.userInfo.access_token}`, undefined, {}],
    [undefined, undefined, {}],
    [undefined, undefined, { mark: '1' }],
    [undefined, undefined, {}],
  ])
})

describe('the organisation', () => {
  test('is looked up once for requests that start together, and sent with each of them', async () => {
    setOrgCode('chenghu')
    // Keeps the lookup open while the other requests start, so that they have to share it.
    await force({ path: globel.getOrgInfoH5, delay: 50 })
    await Promise.all([getAction(ANY), getAction(OTHER), getAction(ANY)])
    const sent = [...(await arrived(ANY)), ...(await arrived(OTHER))]
    expect(sent.map(({ headers }) => headers.ocode)).toEqual(['chenghu', 'chenghu', 'chenghu'])
    expect(new Set(sent.map(({ headers }) => headers.oid))).toEqual(new Set([appInfo.orgInfo.id]))
    expect(await arrived(globel.getOrgInfoH5)).toHaveLength(1)
  })

  test('is never sent with the id of another one, even if the code changes during the lookup, and back', async () => {
    setOrgCode('chenghu')
    await force({ path: globel.getOrgInfoH5, delay: 300 })
    const call = getAction(ANY)
    // Each round waits until a lookup has arrived and then changes the code: to 'luxi' during the
    // first, back to 'chenghu' during the second. Both answers are outdated when they come, so the
    // request must go out with the code and id that belong together at the end.
    for (const [asked, code] of ['luxi', 'chenghu'].entries()) {
      await vi.waitFor(async () => expect(await arrived(globel.getOrgInfoH5)).toHaveLength(asked + 1))
      setOrgCode(code)
    }
    await call
    const [{ headers }] = await arrived(ANY)
    expect([headers.ocode, headers.oid]).toEqual(['chenghu', appInfo.orgInfo.id])
    expect($store.user.orgInfo.oname).toBe('澄湖公考书院')
  })

  test("that can't be looked up stops the requests with one message", async () => {
    setOrgCode('chenghu')
    await force({ path: globel.getOrgInfoH5, code: 0, msg: '机构不存在' })
    expect(await Promise.all([getAction(ANY), getAction(ANY)].map(reasonOf))).toEqual([
      'refused 机构不存在',
      'refused 机构不存在',
    ])
    // The requests themselves never left, and the failed lookup was made once for both.
    expect([await arrived(ANY), await arrived(globel.getOrgInfoH5)]).toEqual([[], [expect.anything()]])
  })

  test("that can't be looked up shows a message, unless only silent requests need it", async () => {
    setOrgCode('chenghu')
    await force({ path: globel.getOrgInfoH5, drop: true })
    const silently = () => reasonOf(getAction(ANY, {}, { isSilent: true }))
    await silently()
    expect(screen.toast).toBeUndefined()
    // The silent request comes first, yet the toast must appear, because the other one needs the
    // same lookup and its user should hear of the failure.
    await Promise.all([silently(), reasonOf(getAction(OTHER))])
    expect(screen.toast?.title).toBe('数据请求超时')
    hideToast()
    // The earlier toast must have no effect on a later lookup that only a silent request needs.
    await silently()
    expect(screen.toast).toBeUndefined()
  })
})

describe('files', () => {
  const file = new File(['x'.repeat(200_000)], '作业.jpg', { type: 'image/jpeg' })
  const upload = (more = {}) => $ajax.upload({ url: globel.upload, name: 'file', files: [{ file }], ...more })

  test('report their progress', async () => {
    const steps: number[] = []
    const onProgress = ({ progress }: { progress: number }) => steps.push(progress)
    await $ajax.downOss({ url: `${config.base_url}/odd/file`, onProgress })
    expect(steps.at(-1)).toBe(100)
    await upload()
    const [{ headers }] = await arrived(globel.upload)
    // Uploads carry `token` and `stuId` instead of the Authorization header. Header names arrive
    // in lower case, hence `stuid`.
    expect([headers.token, headers.stuid]).toEqual([$store.user.userInfo.token, $store.user.userInfo.id])
  })

  test('can be cancelled, without a toast or an overlay that stays', async () => {
    // The long delays keep both transfers open, so that the abort after 50 ms meets them on their
    // way.
    await force({ path: globel.upload, delay: 5000 })
    await force({ path: '/cdn/', delay: 5000 })
    const control = new AbortController()
    const { signal } = control
    const transfers = [upload({ signal }), $ajax.downOss({ url: `${config.base_url}/cdn/a.pdf`, signal })]
    setTimeout(() => control.abort(), 50)
    expect(await Promise.all(transfers.map(reasonOf))).toEqual(['ended', 'ended'])
    await overlayGone()
    expect(screen.toast).toBeUndefined()
  })

  test('show their progress, and can be cancelled there', async () => {
    const shown: number[] = []
    // Skips 0 and undefined, the latter being the value once the transfer has left the screen.
    watch(
      () => screen.transfers[0]?.progress,
      (progress) => progress && shown.push(progress),
      { flush: 'sync' },
    )
    await upload()
    expect(shown.at(-1)).toBe(100)
    await force({ path: '/cdn/', delay: 5000 })
    const file = $ajax.downOss({ url: `${config.base_url}/cdn/a.pdf` })
    // Nothing is awaited after the start, so the transfer has to be listed, and ready to be
    // cancelled, at once.
    screen.transfers[0].cancel()
    expect([await reasonOf(file), screen.toast, screen.transfers]).toEqual(['ended', undefined, []])
  })

  test('are refused by status like any other request', async () => {
    await force({ path: globel.upload, status: 413 })
    expect(await reasonOf(upload())).toBe('refused 服务器错误:413')
    await force({ path: '/cdn/', status: 404 })
    expect(await reasonOf($ajax.getOss({ url: `${config.base_url}/cdn/a.json` }))).toBe(
      'refused 服务器错误:404',
    )
    expect($store.user.hasLogin).toBe(true)
  })
})

test('no log contains a password, code, token or signature, neither after a success nor after a failure', async () => {
  written.length = 0
  // The values share the prefix 'my-', so that a single pattern finds them all.
  const secrets = { pass: 'my-password', code: 'my-code', token: 'my-token', signature: 'my-signature' }
  const registration = { nickName: '林', telphone: '13800000077', ...secrets }
  for (const answer of [{}, { code: 0, msg: 'no' }, { status: 500 }, { drop: true }]) {
    await force({ path: globel.webResign, ...answer })
    await force({ path: ANY, ...answer })
    await reasonOf(webResign(registration))
    await reasonOf(postAction(ANY, secrets))
    // Here the secrets hide in the address and in a JSON string, where hiding fields by name in an
    // object wouldn't reach them.
    await reasonOf(getAction(`${ANY}?token=my-token`, { data: JSON.stringify(secrets) }))
  }
  // A real login adds the password '123456', a new access token and the encoded client credential
  // to what must not show up.
  await signIn()
  await $store.user.GetUserInfo()
  // Without any logs the next check would pass and prove nothing.
  expect(written.length).toBeGreaterThan(10)
  const { access_token } = $store.user.userInfo
  expect(written.join('\n')).not.toMatch(
    new RegExp(`my-|123456|${access_token}|${btoa(config.clientCredential)}`),
  )
})
