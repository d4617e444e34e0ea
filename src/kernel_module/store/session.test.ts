// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { forgetPassword, keepPassword, readPassword } from '@/phone/secure'
import { getStorage, getStored, setStorage } from '@/phone/storage'
import { teacherId } from '../../../demo/school/people'
import { platform } from '../../../tests/support/platform'
import { getAction, postAction } from '../api/api'
import { globel } from '../api/globel'
import { appInfo, resetOrg } from '../common/appInfo'
import { REG_TYPE } from '../common/baseInfo'
import { $ajax } from '../tools/calls/ajax'
import { log } from '../tools/log'
import { kindOf } from '../tools/failure'
import { provideSession } from '../tools/calls/session'
import { consultantOf } from '../utils/share/sharer'
import { flag } from '../utils/util'
import { $store } from './index'
import { useSubscribeSubjectStore } from './modules/subscribeSubject'
import { renewLearner } from './renewal'
import { onSessionEnd } from './sessionEnd'

// The app talks to the demo backend directly, without a network.
vi.mock('@/phone/http', async (original) =>
  (await import('../../../tests/support/platform')).answering(await original()),
)
// Keep the window from reloading when another one has changed the session.
vi.mock('@/phone/appFiles', async (original) => ({
  ...(await original()),
  // `followOtherWindow` reloads once this promise resolves. As it never settles, the function
  // still returns true, but `location.reload` isn't reached.
  isOutdated: () => new Promise(() => {}),
}))
vi.mock('@/phone/push', () => ({ getClientId: () => 'this-phone' }))
vi.mock('@/phone/wechat', () => ({ wechatLogin: async () => 'one-time-code' }))
vi.mock('../lib/track', () => ({ saLogin: () => {} }))
// Without a factory, Vitest replaces the module's functions with spies, which lets the logout test
// look at `log.warn`.
vi.mock('../tools/log')

/**
 * Logins of learners and of visitors both go here and differ in `grant_type`, so a failure forced
 * on this path hits either kind.
 */
const TOKEN_ENDPOINT = '/auth/oauth/token'
const LEARNER = '13800000001'
const OTHER = '13800000002'
const STAFF = '13800000009'

/**
 * Tells the demo backend how to answer a path: with an HTTP `status`, a `code` and `msg`, some
 * `data`, or after a `delay`. With `times: 1`, the request after that gets the normal answer
 * again, so a test can fail once and then succeed.
 */
const force = (answer: object) => platform.inject({ method: 'PUT', url: '/demo/answers', payload: answer })

interface Arrived {
  path: string
  headers: Record<string, string>
  body: Record<string, string>
}
/**
 * Lists the requests that the backend has recorded for exactly this path. Where a test has asked
 * for the same path before, it needs `at(-1)` to get its own request.
 */
async function arrived(path: string): Promise<Arrived[]> {
  const answer = await platform.inject('/demo/requests')
  return answer.json<Arrived[]>().filter((request) => request.path === path)
}

const signIn = (telphone = LEARNER) => $store.user.LoginVrd({ telphone, pass: '123456' })
/**
 * The whole storage as one string, so that a search finds a trace under whatever key it was
 * written, and two snapshots can be compared.
 */
const stored = () => JSON.stringify({ ...localStorage })

// The order matters: persistent fields read the storage once, when their store is created, so the
// storage must be empty before the new Pinia gets its stores. `appInfo` and the kept password live
// outside Pinia and need their own reset.
beforeEach(async () => {
  localStorage.clear()
  await forgetPassword(LEARNER)
  resetOrg()
  await platform.inject({ method: 'POST', url: '/demo/reset' })
  setActivePinia(createPinia())
  provideSession($store.user)
})

/**
 * What must hold after the login. `password` is the one kept for LEARNER, '' if there is none.
 * `remembered` is compared with `loginUserInfo`; left out, it becomes {}, which `toMatchObject`
 * accepts for any object.
 */
interface Expected {
  ocode: string
  loginType: string
  password: string
  remembered?: object
}

test.each<[string, () => Promise<unknown>, Expected]>([
  ['password', () => signIn(), { ocode: 'zhixing', loginType: '', password: '123456' }],
  [
    'verification code',
    async () => {
      // Gives the login something to remove: after signing in with a code, the row expects '' and
      // not this old password.
      await keepPassword(LEARNER, 'an old one')
      await $store.user.LoginVrd({ telphone: LEARNER, smsCode: '123456' })
    },
    { ocode: 'zhixing', loginType: '', password: '' },
  ],
  [
    'stored password, for a link into another school',
    async () => {
      // `AutoLogin` gets no password here, so this login has to keep one first. The second login
      // then uses it for 'chenghu'.
      await signIn()
      await $store.user.AutoLogin({ ocode: 'chenghu', recommendId: '7' })
    },
    {
      ocode: 'chenghu',
      loginType: '',
      password: '123456',
      remembered: { ocode: 'chenghu', recommendId: '7' },
    },
  ],
  [
    'choice of another school',
    async () => {
      await signIn()
      await $store.user.ChooseOrg({ licenseCode: 'chenghu' })
    },
    { ocode: 'chenghu', loginType: '', password: '123456' },
  ],
  [
    'WeChat',
    () => $store.user.LoginByWexin({ telphone: LEARNER }),
    { ocode: 'zhixing', loginType: 'weixin', password: '' },
  ],
  [
    'WeChat, for a choice of another school',
    async () => {
      await $store.user.LoginByWexin({ telphone: LEARNER })
      await $store.user.weixinChooseOrg('chenghu')
    },
    { ocode: 'chenghu', loginType: 'weixin', password: '' },
  ],
  [
    'WeChat, for a link into another school',
    async () => {
      // The link below names just the school and the way in. The phone number must be known from
      // this first login.
      await $store.user.LoginByWexin({ telphone: LEARNER })
      await $store.user.weixinAutoLogin({ licenseCode: 'luxi', regType: '2001' })
    },
    { ocode: 'luxi', loginType: 'weixin', password: '', remembered: { ocode: 'luxi', regType: '2001' } },
  ],
])('login by %s', async (_way, logIn, { ocode, loginType, password, remembered = {} }) => {
  await logIn()

  expect($store.user.hasLogin).toBe(true)
  expect($store.user).toMatchObject({
    loginType,
    userInfo: { telphone: LEARNER, ocode },
    loginUserInfo: remembered,
  })
  expect($store.user.userInfo.token).toBe($store.user.userInfo.access_token)
  // The organisation's data have loaded, and the next request names it.
  expect($store.user.orgInfo).toMatchObject({ oid: $store.user.userInfo.oid })
  expect($store.user.tabBar).not.toEqual([])
  expect($store.user.astrictModuleList).not.toEqual([])
  // The answer doesn't matter, just the headers of the recorded request, so a failure is
  // swallowed.
  await getAction('/org/anything').catch(() => {})
  const [{ headers }] = await arrived('/org/anything')
  expect(headers).toMatchObject({ ocode, authorization: `Bearer ${$store.user.userInfo.access_token}` })

  expect(await readPassword(LEARNER)).toBe(password)
  // '123456' is the password in some rows and the code in another, so one search covers both.
  // `readPassword` may return it, but it must not stand in `localStorage` as plain text.
  expect(stored()).not.toContain('123456')
  expect(stored()).not.toContain('smsCode')
})

test('a failed automatic login keeps the current session', async () => {
  await signIn()
  // Forced after the first login, so that `AutoLogin` has a session to lose. `ocode` must stay
  // 'zhixing' although 'chenghu' was asked for.
  await force({ path: TOKEN_ENDPOINT, status: 500 })
  await expect($store.user.AutoLogin({ ocode: 'chenghu' })).rejects.toThrow('服务器错误:500')
  expect($store.user).toMatchObject({ hasLogin: true, userInfo: { telphone: LEARNER, ocode: 'zhixing' } })
})

test('a changed password replaces the stored one, and signs in again', async () => {
  // A login by code keeps no password, so `renewPassword` has nothing to replace and must not
  // start to keep one.
  await $store.user.LoginVrd({ telphone: LEARNER, smsCode: '123456' })
  await $store.user.renewPassword('another')
  expect(await readPassword(LEARNER), 'no password is stored yet').toBe('')

  await signIn()
  // The backend now refuses the old password. `AutoLogin` below therefore succeeds only if
  // `renewPassword` has replaced the kept one.
  await postAction(globel.MODIFYPASS, { pass: 'another' })
  await $store.user.renewPassword('another')
  await $store.user.AutoLogin()
  expect($store.user.hasLogin).toBe(true)
})

test('a refused login changes nothing', async () => {
  await $store.user.loginByAnonymous()
  // The visitor's id shows that the same session goes on: a new visitor's login after the refusal
  // would be a change, too.
  const { id } = $store.user.userInfo
  await expect($store.user.LoginVrd({ telphone: LEARNER, pass: 'wrong' })).rejects.toThrow('手机号或密码错误')
  expect($store.user.userInfo).toMatchObject({ id, anonymous: flag(true) })
  expect(await readPassword(LEARNER)).toBe('')
})

test("a login and a switch of school succeed even if the school's data can't be loaded", async () => {
  await force({ path: '/b/material/wxapp/', status: 500 })
  await signIn()
  // `switchCard` awaits `loadOrganisation` after it has changed the user. If that rejected, the
  // caller would see a failure although the switch had happened.
  await $store.user.switchCard({ oid: $store.user.userInfo.busOptions![1].oid })
  expect($store.user).toMatchObject({ hasLogin: true, userInfo: { ocode: 'chenghu' }, orgInfo: {} })
})

test("a login doesn't wait for long if the school's data are slow", async () => {
  // Just `setTimeout` is faked. The school's data would take 30 s, but the clock moves on by
  // little more than 3 s, so `await login` ends only if the login stops waiting for them by then.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await force({ path: '/b/material/wxapp/', delay: 30_000 })
  const login = signIn()
  // Moving the clock before the login has got this far could miss a timer that isn't set yet.
  await vi.waitFor(() => expect($store.user.hasLogin).toBe(true))
  await vi.advanceTimersByTimeAsync(3000)
  await login
  vi.useRealTimers()
})

test('a refused switch of school changes nothing', async () => {
  await signIn()
  $store.user.SET_CUR_TEACHERINFO({ teacherName: '苏老师' })
  const before = stored()
  // A refusal arrives as `code: 0` with a message. `inSession` then rejects before `switchCard`
  // reaches `entry.changeSchool`, so the storage must be the same, character for character.
  await force({ path: '/auth/stu/user/changeOrg', code: 0, msg: '您还不是该机构的学员' })
  await expect($store.user.switchCard({ oid: 'elsewhere' })).rejects.toThrow('您还不是该机构的学员')
  expect(stored()).toBe(before)
})

test("a link into another school, opened in a school's own build, doesn't mix the two", async () => {
  Object.assign(appInfo, { isCustomize: true, defaultCode: 'zhixing', orgCode: 'zhixing' })
  // Returns the school's code and id as the backend received them. They must belong together:
  // 'luxi' with the id of another school would mix the two.
  const namedSchools = async () => {
    await getAction('/org/anything').catch(() => {})
    const { headers } = (await arrived('/org/anything')).at(-1)!
    return [headers.ocode, headers.oid]
  }
  await $store.user.LoginVrd({ telphone: LEARNER, pass: '123456', orgCode: 'zhixing', licenseCode: 'luxi' })
  const { oid } = $store.user.userInfo
  expect(await namedSchools()).toEqual(['luxi', oid])

  // After a restart, the app belongs to its own school, but the session still to the other one.
  resetOrg()
  // The storage isn't cleared here, so the new stores start from the stored session. `appInfo` is
  // back at 'zhixing', which means that 'luxi' has to come from the user's record.
  setActivePinia(createPinia())
  provideSession($store.user)
  expect($store.user.hasLogin).toBe(true)
  expect(await namedSchools()).toEqual(['luxi', oid])

  await $store.user.FedLogOut()
  expect((await namedSchools())[0]).toBe('zhixing')
  // `resetOrg` goes back to `defaultCode` but doesn't empty it, so later tests would still run as
  // this school's build without this line.
  Object.assign(appInfo, { isCustomize: false, defaultCode: '', orgCode: '' })
})

test('a switch of school keeps the token if the response has none, and turns a teacher into a learner', async () => {
  await signIn()
  const { id, access_token } = $store.user.userInfo
  $store.user.SET_currentIdentity('2')
  // The forced record has no token. `withKnown` must fill it in from the current user, and both
  // token fields must agree, as after a login.
  await force({
    path: '/auth/stu/user/changeOrg',
    data: { id, oid: '9', ocode: 'chenghu', telphone: LEARNER },
  })
  await $store.user.switchCard({ oid: '9' })
  expect($store.user).toMatchObject({
    currentIdentity: '0',
    userInfo: { oid: '9', access_token, token: access_token },
  })
})

/**
 * The switch of school and the background renewal share this path, so one forced answer serves
 * tests of both.
 */
const CHANGE = '/auth/stu/user/changeOrg'

test.each<[string, string, () => Promise<unknown>]>([
  ['a reload of the stored session', CHANGE, renewLearner],
  ["a reload of the user's record", '/student/getCurStu', () => $store.user.GetUserInfo()],
  ['a switch to the same school', CHANGE, () => $store.user.switchCard({ oid: $store.user.userInfo.oid! })],
])('%s keeps what the response lacks', async (_what, path, load) => {
  await signIn(STAFF)
  // Set by hand because the forced answers below don't contain it: a reload that replaced the
  // record instead of merging it would lose this field.
  $store.user.userInfo.shareStuId = '7'
  const known = { ...$store.user.userInfo }
  // Three ways to lack a phone number: JSON drops `undefined`, so the field is missing; the others
  // arrive as null and ''. An empty `handleUserId`, in contrast, is a real value, and replaces the
  // known consultant.
  for (const telphone of [undefined, null, '']) {
    await force({ path, data: { id: known.id, ocode: 'zhixing', handleUserId: '', telphone } })
    await load()
    expect($store.user.userInfo).toEqual({ ...known, handleUserId: '' })
    expect($store.user.loginUserInfo.telphone).toBe(STAFF)
    // A learner may edit their profile now, or buy something.
    $store.user.SET_USERIFNO({ ...$store.user.userInfo, nickName: '' })
    expect($store.user).toMatchObject({ hasLogin: true, userInfo: { nickName: '' } })
    // Restores the full record, including the consultant, so that the next round has to take the
    // consultant away again.
    $store.user.SET_USERIFNO(known)
  }
})

test("after a restart, the learner still has the consultant whose card they've taken", async () => {
  await $store.user.LoginByWexin({ telphone: LEARNER })
  const cardOwner = teacherId('zhixing', 1)
  // Makes sure that the learner starts with another consultant; otherwise, the last check would
  // pass without the card having any effect.
  expect(consultantOf()).not.toBe(cardOwner)
  $store.user.SET_CUR_TEACHERINFO({ teacherName: '苏老师' })
  const card = { licenseCode: 'zhixing', regType: REG_TYPE.card, handleUserId: cardOwner }
  await $store.user.weixinAutoLogin(card)
  expect($store.user.teacherInfo).toEqual({})
  // The renewal sends an empty `handleUserId`, so the backend isn't asked to attach anyone. The
  // card's owner must still be the consultant in its answer.
  await renewLearner()
  expect(consultantOf()).toBe(cardOwner)
})

// JSON drops an undefined `teacher`, so the first answer doesn't mention the role and '2' stays.
// An explicit false turns it into '0'.
test.each([
  ['stays one if the response lacks the role', undefined, '2'],
  ['becomes a learner if the school says so', false, '0'],
])('after a restart, a teacher %s', async (_what, teacher, identity) => {
  await signIn(STAFF)
  $store.user.SET_currentIdentity('2')
  await force({ path: CHANGE, data: { id: $store.user.userInfo.id, teacher } })
  await renewLearner()
  expect($store.user.currentIdentity).toBe(identity)
})

// Unlike a reload, a new login doesn't keep the old role: a missing, null or false `teacher` all
// give identity '0'.
test.each([undefined, null, false])(
  'a teacher who signs in again with %o as their role is a learner',
  async (teacher) => {
    await signIn(STAFF)
    $store.user.SET_currentIdentity('2')
    const user = { ...$store.user.userInfo, teacher }
    // Replaces the response to the next POST, the token request of the login below; later ones go
    // to the demo backend again.
    vi.spyOn($ajax, 'post').mockResolvedValueOnce({ access_token: 'new', user, student: user })
    await signIn(STAFF)
    expect($store.user.userInfo.teacher).toBeFalsy()
    expect($store.user.currentIdentity).toBe('0')
  },
)

test('another school keeps the account, but nothing of the old school', async () => {
  await signIn()
  // Adds fields that belong to the old school, so that the loop at the end can tell whether they
  // were dropped.
  Object.assign($store.user.userInfo, { teacher: true, shareStuId: '7' })
  const { id, nickName, access_token, busOptions } = $store.user.userInfo
  const { oid, ocode } = busOptions![1]
  // With an empty answer, `oid` and `ocode` can only come from the entry that `switchCard` finds
  // in `busOptions`.
  await force({ path: CHANGE, data: {} })
  await $store.user.switchCard({ oid })
  expect($store.user.hasLogin).toBe(true)
  expect($store.user.userInfo).toMatchObject({ id, nickName, access_token, busOptions, oid, ocode, sid: '' })
  for (const field of ['handleUserId', 'studentHandleUserId', 'teacher', 'shareStuId', 'stuId'])
    expect($store.user.userInfo).not.toHaveProperty(field)
})

test.each([
  ['the learner', async () => {}],
  ['a visitor', () => $store.user.loginByAnonymous()],
])('a link signs the learner in without a phone number in the response, after %s', async (_who, before) => {
  await $store.user.LoginByWexin({ telphone: LEARNER })
  // Read before `before()` runs, because a visitor's login replaces the user's record.
  const { id, oid, ocode } = $store.user.userInfo
  await before()
  const answer = { access_token: 'new', student: { id, oid, ocode, telphone: '' } }
  vi.spyOn($ajax, 'post').mockResolvedValueOnce(answer)
  await $store.user.weixinAutoLogin({ licenseCode: ocode })
  expect($store.user).toMatchObject({ hasLogin: true, userInfo: { telphone: LEARNER, access_token: 'new' } })
  // In the second row, the record before the link is the visitor's. Filling gaps from it would
  // give the learner the visitor's nickname.
  expect($store.user.userInfo.nickName).not.toBe('游客')
})

test('requests name the new school after the gateway has moved the user there', async () => {
  await signIn()
  const { id, oid } = $store.user.userInfo
  // This record names the school as `licenseCode` and the phone as `mobile`, where others have
  // `ocode` and `telphone`. The next request must name 'luxi' all the same.
  await force({ path: '/student/getCurStu', data: { id, oid, licenseCode: 'luxi', mobile: LEARNER } })
  await $store.user.GetUserInfo()
  await getAction('/org/anything').catch(() => {})
  const [{ headers }] = await arrived('/org/anything')
  expect([headers.ocode, headers.oid]).toEqual(['luxi', appInfo.orgInfo.id])
})

// None of these has an id. {} and [] are truthy objects, so a plain check for a value would let
// them replace the record.
test.each([null, {}, []])("%o as a user record doesn't replace the known one", async (data) => {
  await signIn()
  const { userInfo } = $store.user
  await force({ path: '/student/getCurStu', data })
  await force({ path: '/auth/stu/user/changeOrg', data })
  expect(await $store.user.GetUserInfo()).toEqual(userInfo)
  expect(await $store.user.switchCard({ oid: userInfo.oid! })).toEqual(userInfo)
  expect($store.user.hasLogin).toBe(true)
})

// The visitor chose template '17' at 'zhixing'. It stays for a login to that school, and falls
// back to 0 for 'chenghu'. The notice stays in both cases, and the teacher in neither.
test.each([
  ['the same school', 'zhixing', '17'],
  ['another school', 'chenghu', 0],
])('a visitor who signs in to %s keeps what is still useful', async (_which, licenseCode, templateId) => {
  await $store.user.loginByAnonymous()
  $store.course.setTemplateId('17')
  $store.user.SET_CUR_TEACHERINFO({ teacherName: '苏老师' })
  $store.notification.PUSH_UNREAD_NOTICE_LIST({ title: '今晚公开课', content: '', payload: {} })
  await $store.user.LoginVrd({ telphone: LEARNER, pass: '123456', licenseCode })
  expect($store.course.templateId).toBe(templateId)
  expect($store.user.teacherInfo).toEqual({})
  expect($store.notification.unReadNoticeList).toHaveLength(1)

  await $store.user.FedLogOut()
  expect([$store.course.templateId, $store.notification.unReadNoticeList]).toEqual([0, []])
})

/** Stores typical data of a learner. */
function leaveTraces() {
  $store.user.SET_currentIdentity('2')
  $store.user.SET_CUR_PLANCLASS({ planclassesId: '17', planclassesName: '护士资格冲刺班' })
  $store.user.SET_MEMBERINFO_TYPE({ state: flag(true) })
  $store.user.SET_STUDYVIP_TYPE({ state: flag(true) })
  $store.user.SET_IM_LOGIN(true)
  $store.course.setSearchId(5)
  useSubscribeSubjectStore().setExamPlanclassesId('17')
  $store.notification.PUSH_UNREAD_NOTICE_LIST({ title: '林知夏，作业已批改', content: '', payload: {} })
  // Written straight to the storage, not through a store, so resetting the stores alone would
  // leave it there.
  setStorage('allConversation', [{ name: '护士资格冲刺班' }])
}

test("a logout removes all personal data from the phone's storage and the stores", async () => {
  await signIn()
  leaveTraces()
  $store.root.setAgreement('1')
  // A listener that fails must not stop the logout; the failure shows up as a logged warning
  // instead.
  const endMessaging = vi.fn().mockRejectedValue(new Error('the messaging service is gone'))
  const stopListening = onSessionEnd(endMessaging)
  // Read now, because the logout replaces the record with a visitor's, and the search below needs
  // the learner's own values.
  const { stuName, id } = $store.user.userInfo

  await Promise.all([$store.user.FedLogOut(), $store.user.FedLogOut()])
  // Otherwise, this failing listener would also run when a session ends in a later test.
  stopListening()

  for (const trace of [stuName!, id!, LEARNER, '护士', '作业']) expect(stored()).not.toContain(trace)
  expect($store.user).toMatchObject({
    hasLogin: false,
    imHasLogin: false,
    currentIdentity: '0',
    userInfo: { anonymous: flag(true) },
    curPlanclasses: {},
    memberInfo: {},
  })
  expect([$store.course.searchId, useSubscribeSubjectStore().examPlanclassesId]).toEqual([0, ''])
  expect(await readPassword(LEARNER)).toBe('')
  // The agreement belongs to the phone and not to the learner, so it outlives the logout.
  expect(getStorage('agreement')).toBe('1')
  expect(endMessaging).toHaveBeenCalled()
  expect(log.warn).toHaveBeenCalled()
  // Both callers shared one logout and one visitor's login.
  expect(
    (await arrived(TOKEN_ENDPOINT)).filter(({ body }) => body.grant_type === 'stu_app_anonymous'),
  ).toHaveLength(1)
})

test('a logout signs out even while offline', async () => {
  await signIn()
  // `FedLogOut` clears the session and resets the school before it asks for a visitor's login.
  // When that last step fails, it rejects, but the user is already signed out.
  await force({ path: TOKEN_ENDPOINT, status: 500 })
  await expect($store.user.FedLogOut()).rejects.toThrow('服务器错误:500')
  expect($store.user).toMatchObject({ hasLogin: false, userInfo: {} })
  expect(appInfo.orgCode).toBe(appInfo.defaultCode)
  expect(stored()).not.toContain(LEARNER)
})

test('a new user finds no data of the previous one', async () => {
  await signIn()
  leaveTraces()
  // There is no logout in between: the login itself has to notice that the user is a different
  // one, and remove the data and the password of the first.
  await signIn(OTHER)
  expect($store.user).toMatchObject({ userInfo: { telphone: OTHER }, curPlanclasses: {}, imHasLogin: false })
  expect(await readPassword(LEARNER)).toBe('')
  expect(stored()).not.toContain('护士')
})

test("a visitor's session between two logins keeps the data for an automatic login", async () => {
  await $store.user.LoginByWexin({ telphone: LEARNER })
  // Fails the next login once; the visitor's login and the second attempt then get normal answers.
  await force({ path: TOKEN_ENDPOINT, status: 500, times: 1 })
  await expect($store.user.weixinAutoLogin({ licenseCode: 'luxi' })).rejects.toThrow('服务器错误:500')
  expect($store.user).toMatchObject({ hasLogin: true, userInfo: { telphone: LEARNER } })
  await $store.user.loginByAnonymous()
  expect($store.user).toMatchObject({
    hasLogin: false,
    userInfo: { anonymous: flag(true) },
    loginType: 'weixin',
  })
  // Names just the school, so the phone number must have outlasted the visitor's session.
  // `FedLogOut` differs: it empties `loginUserInfo` and `loginType` itself.
  await $store.user.weixinAutoLogin({ licenseCode: 'luxi' })
  expect($store.user.userInfo).toMatchObject({ telphone: LEARNER, ocode: 'luxi' })
})

test("a response after the logout doesn't bring the user back", async () => {
  await signIn()
  await force({ path: '/student/getCurStu', delay: 50 })
  // The delay lets the logout overtake this request. `catch` is attached at once, because the
  // rejection may come while the logout is still awaited.
  const late = $store.user.GetUserInfo().catch((reason: unknown) => reason)
  await $store.user.FedLogOut()
  expect(kindOf(await late)).toBe('ended')
  expect($store.user.hasLogin).toBe(false)
})

test("an order requires the user's WeChat id", async () => {
  await signIn()
  // A failed request, a record without the id, and a list must all end in the same message.
  // `times: 1` leaves the normal answer for the successful call below.
  for (const answer of [{ status: 500 }, { data: {} }, { data: [] }]) {
    await force({ path: '/org/modifyWeixinUserInfo', ...answer, times: 1 })
    await expect($store.user.modifyWeixinUserInfo()).rejects.toThrow('微信授权失败，请重试')
  }
  expect($store.user.userInfo.openId).toBeFalsy()
  await $store.user.modifyWeixinUserInfo()
  expect($store.user.userInfo.openId).toMatch(/^openid-/)
  expect($store.user.loginUserInfo.openId).toBe($store.user.userInfo.openId)
})

test.each<[string, () => Promise<unknown>]>([
  ['a new nickname', async () => $store.user.SET_USERIFNO({ ...$store.user.userInfo, nickName: '山有木兮' })],
  ['a new WeChat id', () => $store.user.modifyWeixinUserInfo()],
  ["a reload of the user's record", () => $store.user.GetUserInfo()],
  ['another school', () => $store.user.switchCard({ oid: $store.user.userInfo.busOptions![1].oid })],
])("%s doesn't replace a user who has signed in in another window", async (_what, change) => {
  await signIn()
  // The school is the same, so the id alone tells the two users apart.
  const other = { id: 'other', oid: $store.user.userInfo.oid, telphone: OTHER }
  // Does what another window would do: the storage changes while this window's store still holds
  // LEARNER. The change must then end with 'ended' and leave the other user's record as it is.
  setStorage('userInfo', other)
  expect(await change().catch(kindOf)).toBe('ended')
  expect(getStored('userInfo', {})).toEqual(other)
})
