// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import { createPlatform } from './server'
import { studyOf } from './school/classes'
import { School } from './school/school'
import { moment, stateOfSlot } from './school/time'

/**
 * Collects what would otherwise go to the console, so that a test can check that nothing failed.
 */
const errors: Error[] = []
const platform = createPlatform({ onError: (error) => errors.push(error) })

beforeEach(() => platform.inject({ method: 'POST', url: '/demo/reset' }))

const signIn = async (fields: Record<string, string>) => {
  // Sends a form, unlike the JSON logins of other tests. A successful answer has the token at the
  // top level, while a refusal has the usual `code`, `msg` and `data`.
  const answer = await platform.inject({
    method: 'POST',
    url: '/auth/oauth/token',
    headers: { 'content-type': 'application/x-www-form-urlencoded;charset=UTF-8' },
    payload: new URLSearchParams(fields).toString(),
  })
  return answer.json()
}
const currentUser = async (token: string) => {
  const answer = await platform.inject({
    method: 'POST',
    url: '/student/getCurStu',
    headers: { authorization: `Bearer ${token}` },
  })
  return { status: answer.statusCode, ...answer.json() }
}

test('every gateway file loads, and no two files answer the same request', async () => {
  // Gateway files are loaded in the `onReady` hook, so `errors` is complete only after this.
  await platform.ready()
  expect(errors).toEqual([])
})

test('a session survives a reset, and a wrong token is refused', async () => {
  const { access_token } = await signIn({ grant_type: 'stu_app_sms', mobile: '13800000001', code: '123456' })
  await platform.inject({ method: 'POST', url: '/demo/reset' })
  // The reset has replaced the school, so the old token must lead to the same person in the new
  // one.
  expect((await currentUser(access_token)).data.telphone).toBe('13800000001')
  expect((await currentUser('nonsense')).status).toBe(401)
})

test('a refused login gives the reason and no token', async () => {
  const answer = await signIn({ grant_type: 'stu_app_password', username: '13800000001', password: 'wrong' })
  expect(answer).toEqual({ code: 0, msg: '手机号或密码错误', data: null })
})

test('a forced response applies to the requested number of calls, or until it is deleted', async () => {
  const path = '/b/org/version/getAppVersion'
  // Without a method, `inject` sends a GET.
  const call = async (url = path) => {
    const answer = await platform.inject({ url })
    return [answer.statusCode, answer.json().code]
  }
  const force = (payload: object) => platform.inject({ method: 'PUT', url: '/demo/answers', payload })

  // `times: 1` covers just the first call, and the second one reaches the real handler.
  await force({ path, status: 500, times: 1 })
  expect([await call(), await call()]).toEqual([
    [500, undefined],
    [200, 1],
  ])
  // This path ends with a slash and applies to the paths below it. Without `times` it stays until
  // the DELETE, and without `status` the answer is sent with 200.
  await force({ path: '/b/org/version/', code: -9, msg: '登录已过期' })
  expect(await call()).toEqual([200, -9])
  await platform.inject({ method: 'DELETE', url: '/demo/answers' })
  expect(await call()).toEqual([200, 1])
})

test('a request for an unknown path gets an error with its name, and is listed under /demo/unknown', async () => {
  const answer = await platform.inject({ method: 'POST', url: '/b/nobody/wrote/this' })
  expect([answer.statusCode, answer.json().msg]).toEqual([
    404,
    '演示平台没有这个接口: POST /b/nobody/wrote/this',
  ])
  expect((await platform.inject('/demo/unknown')).json()).toEqual(['POST /b/nobody/wrote/this'])
})

test("after moving the clock to tomorrow, today's lesson is over", async () => {
  // Looks for a lesson in progress at the real time. Its id is then used on the platform, whose
  // own school has the same lessons.
  const [lesson] = [...studyOf(new School().orgs[0]).lessons.values()].filter(
    ({ slot }) => stateOfSlot(slot()) === 1,
  )
  const state = async () =>
    (await platform.inject(`/b/classes/wxapp/schedule/${lesson.id}`)).json().data.state
  expect(await state()).toBe(1)
  // `moment` counts from the real date, so this is noon tomorrow, after any slot that ends today.
  // The lesson's own times don't move with the clock.
  await platform.inject({ method: 'PUT', url: '/demo/clock', payload: { time: moment(1, '12:00') } })
  expect(await state()).toBe(2)
  await platform.inject({ method: 'DELETE', url: '/demo/clock' })
  expect(await state()).toBe(1)
})

test('a web page on another origin can call the gateway, but not control the demo', async () => {
  // The `host` header decides which origin counts as the demo's own, so the port here must match
  // the one in `own`.
  const call = async (method: 'GET' | 'POST', url: string, origin: string) =>
    (await platform.inject({ method, url, headers: { host: 'localhost:5180', origin } })).statusCode
  const [own, foreign] = ['http://localhost:5180', 'https://example.com']

  expect(await call('POST', '/demo/reset', own)).toBe(200)
  // "%64" is an encoded "d", so the second path reaches the same route as the first. A check of
  // the raw URL would miss it.
  for (const [method, url] of [
    ['POST', '/demo/reset'],
    ['POST', '/%64emo/reset'],
    ['GET', '/demo/requests'],
    ['GET', '/demo/connections'],
  ] as const)
    expect(await call(method, url, foreign), url).toBe(403)
  // The gateway itself stays open to other origins, as the phone apps need it.
  expect(await call('GET', '/b/org/version/getAppVersion', foreign)).toBe(200)
})
