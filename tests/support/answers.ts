/** Unusual responses of the gateway that every page must cope with. */
import type { Page } from '@playwright/test'

type Change = (key: string, value: unknown) => unknown

/** All requests to the gateway, except those of the session. */
const GATEWAY = /localhost:\d+\/(?!auth|cdn|assets|demo)\w+\//

/** Schools give their classes and lessons names this long, and teachers have titles. */
const LONG = '·二〇二六年秋季学期强化提高与考前冲刺（含实训与直播答疑）专题'

/** Users may type this anywhere. Outside of formatted texts, the app must show it as typed. */
const MARKUP = '<img src="data:," onerror="hasRun = true">&lt;'

const isName = /(name|title)$/i
/** Written by people, unlike types and URLs. */
const isWritten = (key: string, value: unknown): value is string =>
  typeof value === 'string' &&
  /\p{Script=Han}/u.test(value) &&
  !/^([[{]|https?:)/.test(value) &&
  !/type$/i.test(key)

/** Very long names, and markup in everything that people write. */
export const oddTexts: Change = (key, value) =>
  isWritten(key, value) ? value + (isName.test(key) ? LONG : '') + MARKUP : value

/** The gateway has no data to return. */
export const noData: Change = (key, value) => (key === 'data' ? null : value)

/** Rows without any nested list or object. */
export const noDetails: Change = (key, value) =>
  /^(data|records|\d*)$/.test(key) || typeof value !== 'object' ? value : null

/** Runs `change` on every field of every response. */
export const changeAnswers = (page: Page, change: Change) =>
  page.route(GATEWAY, async (route) => {
    const response = await route.fetch()
    const body = await response.text()
    const isJson = response.headers()['content-type']?.includes('json')
    await route.fulfill({ response, body: isJson ? JSON.stringify(JSON.parse(body, change)) : body })
  })

export const refuseAll = (page: Page) =>
  page.route(GATEWAY, (route) => route.fulfill({ json: { code: 0, msg: '系统繁忙，请稍后再试' } }))

/** Holds back every request until the returned function is called. */
export async function holdAll(page: Page): Promise<() => void> {
  let release!: () => void
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route(GATEWAY, async (route) => {
    await released
    await route.continue()
  })
  return release
}

/** What markup in the responses has done to the page: a script ran, an element was added, or the text was altered. */
export const harmDone = (page: Page) =>
  page.evaluate(() => {
    // A copy in a separate document loads nothing: the URL of a stream works for one video only.
    const pages = document.implementation.createHTMLDocument().importNode(document.body, true)
    pages.querySelectorAll('.rich-text, script, style').forEach((element) => element.remove())
    const text = pages.textContent
    return [
      ...('hasRun' in window ? ['a script ran'] : []),
      ...Array.from(
        pages.querySelectorAll('img[src="data:,"]'),
        ({ parentElement }) => parentElement!.outerHTML,
      ),
      ...(text.match(/.{0,40}(?<!">)&lt;|.{0,40}true">(?=[^&\s]).{9}|.{0,40}&amp;/g) ?? []),
    ]
  })
