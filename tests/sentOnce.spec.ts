/**
 * Whatever is sent arrives once, and its sender reads how it went: where it was refused, where its answer was lost,
 * where the line was gone for a while, and where the app closed before there was an answer.
 */
import { existsSync, readdirSync } from 'node:fs'
import dayjs from 'dayjs'
import { $mRoutesConfig } from '../src/kernel_module/common/routes'
import { callOf, expect, globel, STATUS_LINE, test, type App } from './support/app'
import type { Sent } from './support/sent'

const told = readdirSync('tests').filter((folder) => existsSync(`tests/${folder}/sent.ts`))
const table: Record<string, Sent> = Object.assign(
  {},
  ...(await Promise.all(told.map((folder) => import(`./${folder}/sent.ts`)))).map(({ sent }) => sent),
)

const REFUSAL = '系统繁忙，请稍后再试'
const NOT_KNOWN = '没有收到结果'
const ARRIVED_EARLIER = '上次填写的内容已经提交成功'

/** What stands on the screen, and what toasts have said. */
const readable = (app: App) =>
  app.page.evaluate(() => {
    const shown = [...document.querySelectorAll<HTMLElement>('.page:not([inert]), .van-popup')]
    const texts = shown.filter((element) => element.checkVisibility()).map(({ innerText }) => innerText)
    return [...texts, ...window.toasts.said].join('\n')
  })

async function seen(app: App, what: Sent['reads']) {
  if (typeof what === 'function') await what(app)
  else await expect.poll(() => readable(app), { timeout: 30_000 }).toMatch(what)
}

async function begin(app: App, { as = 'learner', open, fill, reads }: Sent) {
  await app.startAs(as)
  await open(app)
  await fill?.(app)
  if (typeof reads !== 'function') expect(await readable(app)).not.toMatch(reads)
}

const send = (app: App, { send }: Sent) =>
  typeof send === 'string'
    ? app.page.getByRole('button', { name: send, exact: true }).filter({ visible: true }).last().click()
    : send(app)

const arrived = async (app: App, { path }: Sent) =>
  (await app.requests(path)).filter(({ isDone }) => isDone).length

const written = (app: App) =>
  app.top
    .locator('input, textarea')
    .evaluateAll((fields) => (fields as HTMLInputElement[]).map(({ value }) => value).filter(Boolean))

const trials: Record<string, (app: App, sent: Sent) => Promise<unknown>> = {
  'can be sent again after a refusal, and is looked for as soon as a line that was gone is back': async (
    app,
    sent,
  ) => {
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
    await app.loseAnswer(sent.path, () => context.setOffline(true))
    await send(app, sent)
    if (sent.isQuiet) await app.settled()
    else await seen(app, sent.readsWhenLost ?? NOT_KNOWN)
    await context.setOffline(false)
    if (sent.readsWhenLost) return
    await seen(app, sent.reads)
    expect(await readable(app)).not.toMatch(NOT_KNOWN)
  },
  'goes on as after a success when its answer is lost': async (app, sent) => {
    await app.loseAnswer(sent.path)
    await send(app, sent)
    await seen(app, sent.readsWhenLost ?? sent.reads)
  },
  'is there, and told of, when the app closed before the answer': async (app, sent) => {
    const texts = await written(app)
    await app.page.reload()
    await app.settled()
    await sent.reopen?.(app)
    if (sent.isPrivate || !texts.length) await sent.fill?.(app)
    else await expect.poll(() => written(app)).toEqual(texts)
    const release = await app.hold(sent.path)
    await send(app, sent)
    await expect.poll(() => arrived(app, sent)).toBe(1)
    await app.page.reload()
    release()
    await seen(app, sent.readsAgain ?? ARRIVED_EARLIER)
  },
}

for (const [what, sent] of Object.entries(table)) {
  for (const [how, run] of Object.entries(trials)) {
    test(`${what} ${how}`, async ({ app }) => {
      await begin(app, sent)
      await run(app, sent)
      await app.settled()
      expect(await arrived(app, sent), 'the school has done it once').toBe(1)
    })
  }
}

const RENEWED = dayjs().add(1, 'month').add(1, 'month').format('有效期至YYYY-MM-DD')

async function payForMembership(app: App) {
  await app.top.getByRole('button', { name: '马上开通' }).click()
  const sheet = app.page.getByRole('button', { name: '支付成功' })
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
    await app.forgetRequests()
  },
  send: payForMembership,
  path: '/pay/notify/:id',
  reads: RENEWED,
}

/** What nobody wants to have sent twice, and the call that finds out about it. */
const dear: [what: string, sent: Sent, look: string][] = [
  ['a payment', renewal, globel.getOrdersByUserId],
  ['a payout', table['a payout'], globel.getWithdrawalPage],
  ['a paper', table['the answers to a test'], globel.everyDayExamScoreReport],
  ['a message', table['a message to the class'], globel.groupMessageList],
]
const TRY_AGAIN = /请再试一次|消息没有发出/

/** How often the school has done it, and what happens on the way. */
const troubles: [
  how: string,
  times: number,
  happen: (app: App, sent: Sent, look: string) => Promise<void>,
][] = [
  [
    'is waited for on a slow platform',
    1,
    async (app, sent) => {
      const arrive = await app.delay(sent.path)
      await send(app, sent)
      await app.page.waitForTimeout(2000)
      await arrive()
      await seen(app, sent.reads)
      expect(await readable(app)).not.toMatch(TRY_AGAIN)
    },
  ],
  [
    'is looked for once more before it is sent again',
    1,
    async (app, sent) => {
      const arrive = await app.delay(sent.path)
      await send(app, sent)
      await seen(app, TRY_AGAIN)
      await arrive()
      await send(app, sent)
      await seen(app, sent.reads)
    },
  ],
  [
    'is there though a proxy has answered in its own words',
    1,
    async (app, sent) => {
      app.expectedFaults.push(STATUS_LINE, /→ 50\d/)
      await app.page.route(
        callOf(sent.path),
        async (route) => {
          await route.fetch()
          await route.fulfill({ status: 504, json: { message: 'upstream timed out' } })
        },
        { times: 1 },
      )
      await send(app, sent)
      await seen(app, sent.reads)
    },
  ],
  [
    'is not said to be there where nobody knows what was there before',
    0,
    async (app, sent, look) => {
      app.expectedFaults.push(/→ 200, code 0/)
      await app.answer({ path: look, msg: REFUSAL, times: 1 })
      await app.delay(sent.path)
      await send(app, sent)
      await seen(app, /可能已经提交成功|请再试一次|消息没有发出/)
      if (typeof sent.reads !== 'function') expect(await readable(app)).not.toMatch(sent.reads)
    },
  ],
]

for (const [what, sent, look] of dear) {
  for (const [how, times, happen] of troubles) {
    test(`${what} ${how}`, async ({ app }) => {
      await begin(app, sent)
      await happen(app, sent, look)
      await app.settled()
      expect(await arrived(app, sent)).toBe(times)
    })
  }
}

test('a message that came late is not sent again after the app was closed', async ({ app }) => {
  const sent = table['a message to the class']
  await begin(app, sent)
  const arrive = await app.delay(sent.path)
  await send(app, sent)
  await seen(app, TRY_AGAIN)
  await arrive()
  await app.page.reload()
  await send(app, sent)
  await seen(app, sent.reads)
  await app.settled()
  expect(await arrived(app, sent)).toBe(1)
})

for (const what of ['a check-in', 'a sign-in to a classroom lesson', 'a course code'])
  test(`${what} that is found on a slow line leads nobody away from another page`, async ({ app }) => {
    const sent = table[what]
    await begin(app, sent)
    const loseAnswer = await app.hold(sent.path)
    await send(app, sent)
    await expect.poll(() => arrived(app, sent)).toBe(1)
    const release = await app.hold('/b/', 99)
    await app.page.reload()
    loseAnswer()
    await app.goto('BOOKPROTOCOL')
    await app.at($mRoutesConfig.BOOKPROTOCOL).waitFor()
    release()
    await app.settled()
    await expect(app.at($mRoutesConfig.BOOKPROTOCOL)).toBeVisible()
  })
