// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import { globel } from '../../src/kernel_module/api/globel'
import { createPlatform } from '../server'
import { copiesIn } from './chats/copies'
import { lessonsOf, planOfProduct, studyOf } from './classes'
import { productsOf } from './products'
import { personNamed, School } from './school'

/**
 * All tests here share one platform, so orders and payouts from one test would still be there in
 * the next without the reset before each.
 */
const platform = createPlatform()

beforeEach(() => platform.inject({ method: 'POST', url: '/demo/reset' }))

/** Signs in, and returns a function that sends requests as this user. */
async function as(telphone: string) {
  // This path goes through the login handler like a real client, and the token at the top level of
  // the answer then identifies the user in each later call.
  const answer = await platform.inject({
    method: 'POST',
    url: '/auth/oauth/token',
    payload: { grant_type: 'stu_app_sms', mobile: telphone, code: '123456' },
  })
  const headers = { authorization: `Bearer ${answer.json().access_token}` }
  // With a payload the request is a POST, otherwise a GET. The returned function passes on `data`
  // alone, so a refused call gives null instead of throwing.
  return async (url: string, payload?: object) => {
    const called = await platform.inject({ method: payload ? 'POST' : 'GET', url, headers, payload })
    return called.json().data
  }
}

/**
 * This school is separate from the platform's and doesn't see its orders. The tests send its ids
 * and phone numbers to the platform, so both must be built with the same records.
 */
const [org] = new School().orgs
const product = productsOf(org).find(({ soldAs, price }) => soldAs === 'distribution' && price > 0)!
const sharer = personNamed(org, '沈泽川')

test('after a payment, the buyer has the classes and the referrer the commission', async () => {
  const buyer = await as('15500000001')
  const friend = await as(sharer.telphone)
  const classes = async () => (await buyer('/b/classes/wxapp/home/getStuPlanClassesList')).planClasses
  const earned = async () =>
    Number((await friend('/b/marketing/wxapp/accountStatement/accountStatementSum')).canWithdrawMoney)
  // The referrer may already have earned something, so the test compares the difference and not
  // the total.
  const before = await earned()
  expect(await classes()).toEqual([])

  const order = await buyer('/b/marketing/pay/getWeChatPay', { productId: product.id, shareStuId: sharer.id })
  expect(await classes(), 'ordered, not paid').toEqual([])
  // The payment is confirmed twice on purpose: the second notice must add neither another class
  // nor another commission. `inject` needs no host, so the path of the URL is enough.
  for (let times = 0; times < 2; times++) await platform.inject(new URL(order.notifyUrl).pathname)

  expect(await classes()).toMatchObject([{ planclassesName: product.name }])
  // The commission is 15 percent, rounded to a whole number: a price of 199 gives 29.85, so 30.
  expect((await earned()) - before).toBe(Math.round(product.price * 0.15))
})

test('a learner who has just joined a class has attended none of its past lessons', async () => {
  const learner = await as(sharer.telphone)
  // There is no `shareStuId` here, so this is a purchase without a referrer.
  const order = await learner('/b/marketing/pay/getWeChatPay', { productId: product.id })
  await platform.inject(new URL(order.notifyUrl).pathname)
  const planclassesId = planOfProduct(org, product)!.id
  const figures = await learner(`${globel.getPlanclassesStatistics}?planclassesId=${planclassesId}`)
  expect(figures).toMatchObject({ watchDurationSeconds: 0, watchScheduleNum: 0, examUseSeconds: 0 })
})

test('a learner can withdraw no more than their balance, and the wallet always adds up', async () => {
  const learner = await as(sharer.telphone)
  const account = async () => {
    const { canWithdrawal, accruingAmount, inCashWithdrawal } = await learner(
      '/b/marketing/wxapp/account/getDistributionAcount',
    )
    const { withdrawMoney } = await learner('/b/marketing/wxapp/accountStatement/accountStatementSum')
    // The order must match the names that the test gives these values: `canWithdrawal` is read as
    // the total earned, and `accruingAmount` as the balance.
    return [canWithdrawal, accruingAmount, inCashWithdrawal, withdrawMoney].map(Number)
  }
  const [earned, balance, onItsWay, paidOut] = await account()
  expect(balance + onItsWay + paidOut).toBeCloseTo(earned)

  // Only 10.3 may go through. With a balance of 100, the requests for 100.01 and -5 are refused,
  // 10.3 leaves 89.7, and the last request for 100 is then too much.
  const payouts = [`${balance + 0.01}`, '-5', '10.3', `${balance}`]
  // The requests run one after another, because the last one depends on the balance that 10.3
  // leaves.
  for (const money of payouts) await learner('/b/marketing/wxapp/stuDrawDetail/payToStudent', { money })
  // The payout moves money from the balance to the amount on its way, while the totals earned and
  // paid out stay as they were. `toFixed` removes floating-point remainders before the exact
  // comparison.
  expect(await account()).toEqual([earned, Number((balance - 10.3).toFixed(2)), onItsWay + 10.3, paidOut])
})

test('every product that opens an existing class names one that exists', () => {
  for (const org of new School().orgs) {
    const lost = productsOf(org).filter((product) => product.opens && !planOfProduct(org, product))
    // Comparing names instead of a count makes a failure show which products are affected.
    expect(lost.map(({ name }) => name)).toEqual([])
  }
})

test('all lessons take place between the first and the last day of their plan class', () => {
  for (const { plans } of new School().orgs.map(studyOf))
    for (const { name, startDate, endDate, subjects } of plans)
      for (const { slot } of lessonsOf(subjects)) {
        // Dates written as year, month and day sort as text in the order of time, so plain string
        // comparison works below.
        const date = slot().startTime.slice(0, 10)
        expect(date >= startDate && date <= endDate, `${name}: ${date}`).toBe(true)
      }
})

test("the made-up messages in a lesson's chat are never by the learner who reads them", () => {
  const school = new School()
  const [org] = school.orgs
  const newcomer = school.user('15500000003', org)
  const { lessons, plans } = studyOf(org)
  const lesson = [...lessons.values()][0]
  const members = plans.find(({ id }) => id === lesson.course.planId)!.members
  // With the newcomer as the only member, choosing writers from the class would pick the very
  // person who reads the chat.
  members.clear()
  members.add(newcomer)
  const names = new Set(copiesIn(school, lesson.id).map(({ fromId }) => fromId))
  // Without this check, an empty chat would pass the next one.
  expect(names.size).toBeGreaterThan(5)
  expect(names).not.toContain(newcomer.id)
})

test('a mini-program code opens the page that it was made for', async () => {
  // Both values are already encoded and must come back unchanged. The title contains "%" and "&",
  // which become "%25" and "%26", so decoding once too often would show.
  const target = {
    route: encodeURIComponent('/pages/a'),
    query: encodeURIComponent('{"title":"100% & 1"}'),
    licenseCode: 'luxi',
  }
  const sharer = await as('13800000001')
  const { qrcodeUrl } = await sharer('/org/getWechatMiniQrcodeUrl', target)
  // The share id is the image's file name without ".png".
  const shareId = /([^/]+)\.png$/.exec(qrcodeUrl)![1]
  const visitor = await as('15500000002')
  expect(await visitor('/org/getWechatMiniShareInfo', { shareId })).toMatchObject(target)
})

test('a new user has no check-ins', async () => {
  const newcomer = await as('15500000009')
  // An empty array in `toMatchObject` matches just an empty array, so a single check-in would fail
  // this.
  expect(await newcomer(globel.getAchievement)).toMatchObject({ records: [] })
})
