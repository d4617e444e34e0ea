/**
 * Submits everything that the app can submit while responses get lost, the connection breaks or the app closes. It must
 * arrive once, and the user must read what became of it.
 */
import { existsSync, readdirSync } from 'node:fs'
import dayjs from 'dayjs'
import { $mRoutesConfig } from '../src/kernel_module/common/routes'
import { callOf, expect, globel, STATUS_LINE, test, type App } from './support/app'
import type { Sent } from './support/sent'

/**
 * A folder takes part as soon as it has a sent.ts, without being listed here.
 */
const told = readdirSync('tests').filter((folder) => existsSync(`tests/${folder}/sent.ts`))
/**
 * The files are loaded with a top-level await, because the loops below need the whole table to
 * register their tests. If two folders used the same key, the later one would win.
 */
const table: Record<string, Sent> = Object.assign(
  {},
  ...(await Promise.all(told.map((folder) => import(`./${folder}/sent.ts`)))).map(({ sent }) => sent),
)

const REFUSAL = '系统繁忙，请稍后再试'
const NOT_KNOWN = '没有收到结果'
const ARRIVED_EARLIER = '上次填写的内容已经提交成功'

/** The text on the screen and of past toasts. */
const readable = (app: App) =>
  app.page.evaluate(() => {
    // Pages under the current one are inert and don't count. Toasts are taken from the page's own
    // record, since they may have vanished before the text is read.
    const shown = [...document.querySelectorAll<HTMLElement>('.page:not([inert]), .van-popup')]
    const texts = shown.filter((element) => element.checkVisibility()).map(({ innerText }) => innerText)
    return [...texts, ...window.toasts.said].join('\n')
  })

/**
 * A string or a pattern is looked for in the readable text, again and again for up to 30 seconds;
 * a function does its own waiting.
 */
async function seen(app: App, what: Sent['reads']) {
  if (typeof what === 'function') await what(app)
  else await expect.poll(() => readable(app), { timeout: 30_000 }).toMatch(what)
}

async function begin(app: App, { as = 'learner', open, fill, reads }: Sent) {
  await app.startAs(as)
  await open(app)
  await fill?.(app)
  // If the success text were there before sending, seen would pass without any success. A function
  // can't be checked in this way.
  if (typeof reads !== 'function') expect(await readable(app)).not.toMatch(reads)
}

/**
 * Of several visible buttons with this name, the last one in the document is clicked.
 */
const send = (app: App, { send }: Sent) =>
  typeof send === 'string'
    ? app.page.getByRole('button', { name: send, exact: true }).filter({ visible: true }).last().click()
    : send(app)

/**
 * Counts requests that the backend has completed, whether or not the response reached the app. A
 * refused one must not count: the first trial gets a refusal and still ends with 1.
 */
const arrived = async (app: App, { path }: Sent) =>
  (await app.requests(path)).filter(({ isDone }) => isDone).length

/**
 * Empty fields are dropped, so an empty list means that the form has no text that could be
 * restored.
 */
const written = (app: App) =>
  app.top
    .locator('input, textarea')
    .evaluateAll((fields) => (fields as HTMLInputElement[]).map(({ value }) => value).filter(Boolean))

/**
 * The keys complete the titles of the tests. No trial checks the final count itself; the loop
 * below does that after each one.
 */
const trials: Record<string, (app: App, sent: Sent) => Promise<unknown>> = {
  'can be sent again after a refusal, and arrives once although the connection breaks': async (app, sent) => {
    const context = app.page.context()
    app.expectedFaults.push(
      /→ 200, code 0/,
      /ERR_INTERNET_DISCONNECTED/,
      /→ no answer/,
      /imported module|preload CSS/,
    )
    await app.answer({ path: sent.path, msg: REFUSAL, times: 1 })
    await send(app, sent)
    await seen(app, sent.readsWhenRefused ?? REFUSAL)
    // The connection breaks at the moment when the answer gets lost, so the app can't ask at once
    // what became of it.
    await app.loseAnswer(sent.path, () => context.setOffline(true))
    await send(app, sent)
    if (sent.isQuiet) await app.settled()
    else await seen(app, sent.readsWhenLost ?? NOT_KNOWN)
    // There is no further tap from here on: once it is online again, the app has to find the
    // result by itself.
    await context.setOffline(false)
    if (sent.readsWhenLost) return
    await seen(app, sent.reads)
    expect(await readable(app)).not.toMatch(NOT_KNOWN)
  },
  "isn't sent twice when its response is lost": async (app, sent) => {
    await app.loseAnswer(sent.path)
    await send(app, sent)
    await seen(app, sent.readsWhenLost ?? sent.reads)
  },
  "isn't sent twice when the app closes before the response": async (app, sent) => {
    const texts = await written(app)
    await app.page.reload()
    await app.settled()
    await sent.reopen?.(app)
    // What was written must be back after the reload. Private entries and forms without text are
    // filled in again instead.
    if (sent.isPrivate || !texts.length) await sent.fill?.(app)
    else await expect.poll(() => written(app)).toEqual(texts)
    const release = await app.hold(sent.path)
    await send(app, sent)
    // Reloading before the backend has processed the request could cancel it. The answer is
    // released only after the reload, when the page that waited for it is gone.
    await expect.poll(() => arrived(app, sent)).toBe(1)
    await app.page.reload()
    release()
    await seen(app, sent.readsAgain ?? ARRIVED_EARLIER)
  },
}

// Every submission goes through every trial, so a new entry in the table brings three tests.
for (const [what, sent] of Object.entries(table)) {
  for (const [how, run] of Object.entries(trials)) {
    test(`${what} ${how}`, async ({ app }) => {
      await begin(app, sent)
      await run(app, sent)
      await app.settled()
      expect(await arrived(app, sent), 'the backend has processed it once').toBe(1)
    })
  }
}

/**
 * The months are added one by one, as for a purchase followed by a renewal. From 31 January of a
 * common year this gives 28 February and then 28 March, while adding two months at once would give
 * 31 March.
 */
const RENEWED = dayjs().add(1, 'month').add(1, 'month').format('有效期至YYYY-MM-DD')

async function payForMembership(app: App) {
  await app.top.getByRole('button', { name: '马上开通' }).click()
  const sheet = app.page.getByRole('button', { name: '支付成功' })
  // The sheet doesn't have to appear: the renewed date may show up instead. first() avoids an
  // error if both are there.
  await sheet.or(app.text(RENEWED)).first().waitFor()
  if (await sheet.isVisible()) await sheet.click()
}

const renewal: Sent = {
  as: 'learner2',
  async open(app) {
    await app.open($mRoutesConfig.MEMBEROPEN)
    await payForMembership(app)
    await app.top.getByRole('button', { name: '续费会员' }).click()
    await app.text('有效期至').waitFor()
    // Opening already includes a first purchase. Without forgetting its requests, the renewal
    // would be counted as the second arrival.
    await app.forgetRequests()
  },
  send: payForMembership,
  path: '/pay/notify/:id',
  reads: RENEWED,
}

interface Costly {
  what: string
  sent: Sent
  /** the list in which the app looks for it */
  list: string
  /** what the user reads if a second tap finds that the first attempt has arrived */
  readsWhenFound: Sent['reads']
}

/** Submissions that cost the user something if they are lost or sent twice. */
const costly: Costly[] = [
  {
    what: 'a payment',
    sent: renewal,
    list: globel.getOrdersByUserId,
    readsWhenFound: '您已购买成功',
  },
  {
    what: 'a payout',
    sent: table['a payout'],
    list: globel.getWithdrawalPage,
    readsWhenFound: '上次的提现已经成功',
  },
  {
    what: 'an exam paper',
    sent: table['an exam paper'],
    list: globel.everyDayExamScoreReport,
    readsWhenFound: table['an exam paper'].reads,
  },
  {
    what: 'a message',
    sent: table['a message to the class'],
    list: globel.groupMessageList,
    readsWhenFound: table['a message to the class'].reads,
  },
  {
    what: 'a course code',
    sent: table['a course code'],
    list: globel.getStuPlanClasses,
    readsWhenFound: '课程码激活成功',
  },
]
const NO_RESULT = /还没有看到结果/

interface Trouble {
  how: string
  /** how often the backend processes it */
  times: number
  happen: (app: App, costly: Costly) => Promise<void>
}

const troubles: Trouble[] = [
  {
    how: 'is sent even if the list that the app checks first fails to load',
    times: 1,
    async happen(app, { what, sent, list }) {
      app.expectedFaults.push(STATUS_LINE, /→ 500/)
      await app.answer({ path: list, status: 500 })
      // Holding the answer lets the test see that the submission has arrived even though the list
      // failed, before the app can react to its success.
      const release = await app.hold(sent.path)
      await send(app, sent)
      await expect.poll(() => arrived(app, sent)).toBe(1)
      // The report that follows the exam reads the same list.
      if (what === 'an exam paper') await app.answerNormally()
      release()
      await seen(app, sent.reads)
      expect(await readable(app)).not.toMatch(/尚未提交|服务器错误/)
    },
  },
  {
    how: 'is confirmed although the backend is slow',
    times: 1,
    async happen(app, { sent }) {
      // Here the request itself is held back: the backend gets it only when arrive is called, two
      // seconds after the tap.
      const arrive = await app.delay(sent.path)
      await send(app, sent)
      await app.page.waitForTimeout(2000)
      await arrive()
      await seen(app, sent.reads)
      expect(await readable(app)).not.toMatch(NO_RESULT)
    },
  },
  {
    how: "isn't sent again by a second tap if the first attempt arrived late",
    times: 1,
    async happen(app, { sent, readsWhenFound }) {
      const arrive = await app.delay(sent.path)
      await send(app, sent)
      await seen(app, NO_RESULT)
      await arrive()
      // The first attempt is now in the list, so this tap has to find it there instead of sending
      // a second one.
      await send(app, sent)
      await seen(app, readsWhenFound)
    },
  },
  {
    how: 'counts as done if a proxy answers 504 but the backend has it',
    times: 1,
    async happen(app, { sent }) {
      app.expectedFaults.push(STATUS_LINE, /→ 50\d/)
      await app.page.route(
        callOf(sent.path),
        async (route) => {
          // The backend really processes the request, but its answer is dropped and replaced by
          // the 504.
          await route.fetch()
          await route.fulfill({ status: 504, json: { message: 'upstream timed out' } })
        },
        { times: 1 },
      )
      await send(app, sent)
      await seen(app, sent.reads)
    },
  },
  {
    how: "isn't reported as done if it gets lost and the list to compare with never loaded",
    times: 0,
    async happen(app, { sent, list }) {
      app.expectedFaults.push(/→ 200, code 0/)
      await app.answer({ path: list, msg: REFUSAL, times: 1 })
      // The function that would let the request through is ignored on purpose, so nothing arrives
      // and the expected count is 0.
      await app.delay(sent.path)
      await send(app, sent)
      await seen(app, /可能已经提交成功|还没有看到结果/)
      if (typeof sent.reads !== 'function') expect(await readable(app)).not.toMatch(sent.reads)
    },
  },
]

// Five submissions with five troubles each, less the two combinations skipped below, make 23
// tests.
for (const one of costly) {
  for (const { how, times, happen } of troubles) {
    // The unit tests cover these two: the app looks for a lost payout for a whole minute, and for a lost payment until it
    // finds it, often before the second tap.
    if (['a payout', 'a payment'].includes(one.what) && how.includes('second tap')) continue
    test(`${one.what} ${how}`, async ({ app }) => {
      await begin(app, one.sent)
      await happen(app, one)
      await app.settled()
      expect(await arrived(app, one.sent)).toBe(times)
    })
  }
}

for (const what of ['a daily check-in', 'a check-in for a classroom lesson', 'a course code'])
  test(`${what} that succeeds late doesn't lead the user away from another page`, async ({ app }) => {
    const sent = table[what]
    await begin(app, sent)
    const loseAnswer = await app.hold(sent.path)
    await send(app, sent)
    await expect.poll(() => arrived(app, sent)).toBe(1)
    // After the reload, requests under this path are held, so the app can't learn of the success
    // before the user has moved to another page.
    const release = await app.hold('/b/', 99)
    await app.page.reload()
    loseAnswer()
    await app.goto('BOOKPROTOCOL')
    await app.at($mRoutesConfig.BOOKPROTOCOL).waitFor()
    release()
    await app.settled()
    await expect(app.at($mRoutesConfig.BOOKPROTOCOL)).toBeVisible()
  })

/** The session ends when the app sends this. The user signs in again. */
async function sendInEndedSession(app: App, sent: Sent, path = sent.path) {
  // The path can differ from the one that is counted in the end: a purchase is refused when the
  // order is made, long before the payment is reported.
  await app.answer({ path, code: -9, msg: '登录已失效', times: 1 })
  // The login page stays open while this loads.
  await app.answer({ path: globel.getMatNavigation, delay: 1500 })
  await send(app, sent)
  await app.page.getByRole('dialog').filter({ hasText: '登录已失效' }).getByRole('button').click()
  await app.signIn(sent.as === 'learner2' ? 'learner2' : '13800000001')
  await expect(app.at($mRoutesConfig.LOGIN)).toBeHidden()
}

for (const what of [
  'a new address',
  'a new training entry in the résumé',
  'a competency test for a job',
  'a daily check-in',
])
  test(`${what} that was sent when the session ended leads on after the login`, async ({ app }) => {
    const sent = table[what]
    await begin(app, sent)
    await sendInEndedSession(app, sent)
    await seen(app, sent.reads)
    await app.settled()
    // There was no second tap, so the app itself has repeated the submission after the login. The
    // refused attempt isn't counted.
    expect(await arrived(app, sent)).toBe(1)
  })

test('a purchase that was begun when the session ended goes on after the login', async ({ app }) => {
  await begin(app, renewal)
  // payForMembership would wait for the payment sheet, which can't open before the login. So only
  // the button is tapped here, and the sheet has to come up by itself afterwards.
  const again = { ...renewal, send: '马上开通' }
  await sendInEndedSession(app, again, globel.getWeChatPay)
  await app.page.getByRole('button', { name: '支付成功' }).click()
  await seen(app, renewal.reads)
})
