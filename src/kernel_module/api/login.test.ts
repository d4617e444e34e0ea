// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { isNative } from '@/phone/device'
import { getClientId } from '@/phone/push'
import { appInfo, resetOrg } from '../common/appInfo'
import { $ajax } from '../tools/calls/ajax'
import { Failure } from '../tools/failure'
import { provideSession, type Session } from '../tools/calls/session'
import {
  getSystemVersion,
  getTabBar,
  loginByAnonymous,
  loginByWexin,
  loginVrd,
  setOpenId,
  webResign,
} from './login'

// Keeps the rest of the module and replaces only `isNative`, which says "browser" unless a test
// changes it.
vi.mock('@/phone/device', async (original) => ({
  ...(await original<object>()),
  isNative: vi.fn(() => false),
}))
vi.mock('@/phone/push', () => ({ getClientId: vi.fn(() => 'phone-1') }))

provideSession({ switch_loading() {} } as unknown as Session)

const post = vi.spyOn($ajax, 'post')
const get = vi.spyOn($ajax, 'get')
/**
 * Reads the latest post. The JSON round trip drops undefined fields, as sending them would, and
 * throws if nothing was posted since the mock was last cleared.
 */
const sentFields = () => JSON.parse(JSON.stringify(post.mock.lastCall?.[0].data)) as Record<string, unknown>

beforeEach(() => {
  // A successful login leaves its organisation in `appInfo`, which would otherwise carry over into
  // the next test.
  resetOrg()
  post.mockReset().mockResolvedValue({ access_token: 'x' })
  get.mockReset()
})

const phone = { os: 'android', brand: '', clientId: 'phone-1' }
const appId = appInfo.appId

// The inputs hold traps. In the first row `licenseCode` beats `ocode`, so `orgCode` is "north".
// The empty `pass` in the second selects the SMS grant. In the third, `recommendId`, `regType` 0
// and `logout` must not be sent. In the last, the caller's `grant_type` is overridden.
test.each<[string, () => Promise<unknown>, object]>([
  [
    'a password',
    () => loginVrd({ telphone: '138', pass: 'p', smsCode: '1', licenseCode: 'north', ocode: 'south' }),
    {
      username: '138',
      password: 'p',
      code: '1',
      grant_type: 'stu_app_password',
      appId,
      ...phone,
      orgCode: 'north',
    },
  ],
  [
    'a verification code',
    () => loginVrd({ telphone: '138', pass: '', smsCode: '1234' }),
    { mobile: '138', code: '1234', grant_type: 'stu_app_sms', ...phone },
  ],
  [
    'WeChat, without empty fields',
    () => loginByWexin({ telphone: '138', licenseCode: 'north', recommendId: '', regType: 0, logout: '1' }),
    { telphone: '138', licenseCode: 'north', ocode: 'north', appId, grant_type: 'stu_mp' },
  ],
  [
    'a visitor',
    () => loginByAnonymous({ grant_type: 'stu_mp', from: 'link' }),
    { grant_type: 'stu_app_anonymous', from: 'link' },
  ],
])('a login by %s sends the fields of its grant type', async (_, login, fields) => {
  await login()
  expect(sentFields()).toEqual(fields)
})

test("in the phone app, a login waits up to 1.2 s for the push service's client id; in a browser it doesn't wait", async () => {
  vi.useFakeTimers()
  vi.mocked(getClientId).mockReturnValue('')
  const login = () => loginVrd({ telphone: '138', smsCode: '1234' })
  void login()
  // Advancing by 0 ms runs the pending promise callbacks without letting time pass, so a post seen
  // now didn't wait for a timer.
  await vi.advanceTimersByTimeAsync(0)
  expect(sentFields().clientId).toBe('')

  // Clears the recorded calls but keeps the resolved value, so the check below sees only the
  // second login.
  post.mockClear()
  vi.mocked(isNative).mockReturnValue(true)
  void login()
  await vi.advanceTimersByTimeAsync(1100)
  expect(post).not.toHaveBeenCalled()
  // 1100 + 100 ms reaches the limit of 1200, after which the login goes out with an empty client
  // id.
  await vi.advanceTimersByTimeAsync(100)
  expect(sentFields().clientId).toBe('')
  // `beforeEach` resets only `post` and `get`, so these mocks and the timers have to be put back
  // here for the later tests.
  vi.mocked(isNative).mockReturnValue(false)
  vi.mocked(getClientId).mockReturnValue('phone-1')
  vi.useRealTimers()
})

test('only a successful login switches the app to its organisation', async () => {
  // Applies to one call. The second login gets the token response from `beforeEach`.
  post.mockRejectedValueOnce(new Failure('refused', '密码错误'))
  await loginVrd({ telphone: '138', pass: 'p', orgCode: 'north' }).catch(() => {})
  expect(appInfo.orgCode).toBe('')
  await loginVrd({ telphone: '138', pass: 'p', orgCode: 'north' })
  expect(appInfo.orgCode).toBe('north')
})

test('the tab names and the open id are empty if their requests fail', async () => {
  get.mockRejectedValue(new Failure('unanswered'))
  post.mockRejectedValue(new Failure('unanswered'))
  expect([await getTabBar(), await setOpenId({ code: 'once' })]).toEqual([[], ''])
})

// The response may be a flag in several spellings or the new account itself. The texts "0" and "N"
// are truthy but must count as no.
test.each([
  [true, [true, 1, '1', 'Y', { id: '17' }]],
  [false, [false, 0, '0', 'N', '', null]],
])('whether an account was made is %s for the responses %j', async (isMade, answers) => {
  for (const answer of answers) {
    // Queues one response for each pass, which the next `webResign` uses up.
    vi.spyOn($ajax, 'postJson').mockResolvedValueOnce(answer)
    // The answer serves as the failure message, since the whole list runs within one test.
    expect(await webResign({ nickName: '林', telphone: '138', pass: 'p', code: '1' }), `${answer}`).toBe(
      isMade,
    )
  }
})

// `toBe` compares without conversion, so a version sent as text has to stay text.
test.each([
  [{ version: 10062 }, 10062],
  [10062, 10062],
  ['10062', '10062'],
])('the version is read from the response %j', async (answer, version) => {
  get.mockResolvedValue(answer)
  expect(await getSystemVersion()).toBe(version)
})
