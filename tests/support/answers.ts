/** Ways in which the gateway answers that a page must live with. */
import type { Page } from '@playwright/test'

type Change = (key: string, value: unknown) => unknown

/** Every call of the gateway but the session's own. */
const GATEWAY = /localhost:\d+\/(?!auth|cdn|assets|demo)\w+\//

/** Schools give their classes and lessons names like this one, and teachers have titles. */
const LONG = '·二〇二六年秋季学期强化提高与考前冲刺（含实训与直播答疑）专题'

/** Whatever people type may be this. Where it is no formatted text, it stands there as it was typed. */
const MARKUP = '<img src="data:," onerror="hasRun = true">&lt;'

const isName = /(name|title)$/i
/** By people; kinds and addresses are not. */
const isWritten = (key: string, value: unknown): value is string =>
  typeof value === 'string' &&
  /\p{Script=Han}/u.test(value) &&
  !/^([[{]|https?:)/.test(value) &&
  !/type$/i.test(key)

/** Names as long as they get, and markup in everything that somebody has written. */
export const oddTexts: Change = (key, value) =>
  isWritten(key, value) ? value + (isName.test(key) ? LONG : '') + MARKUP : value

/** The gateway has nothing to answer. */
export const noData: Change = (key, value) => (key === 'data' ? null : value)

/** An answer that has its rows, but no list or record in any of them. */
export const noDetails: Change = (key, value) =>
  /^(data|records|\d*)$/.test(key) || typeof value !== 'object' ? value : null

/** `change` sees every field of every answer. */
export const changeAnswers = (page: Page, change: Change) =>
  page.route(GATEWAY, async (route) => {
    const response = await route.fetch()
    const body = await response.text()
    const isJson = response.headers()['content-type']?.includes('json')
    await route.fulfill({ response, body: isJson ? JSON.stringify(JSON.parse(body, change)) : body })
  })

export const refuseAll = (page: Page) =>
  page.route(GATEWAY, (route) => route.fulfill({ json: { code: 0, msg: '系统繁忙，请稍后再试' } }))

/** Holds every call back; handed back is what lets them all go. */
export async function holdAll(page: Page): Promise<() => void> {
  let release!: () => void
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route(GATEWAY, async (route) => {
    await released
    await route.continue()
  })
  return release
}

/** What markup in the answers has done to the page: it ran, became part of the page, or was changed on the way. */
export const harmDone = (page: Page) =>
  page.evaluate(() => {
    // In a document of its own a copy loads nothing: a stream's address is good for one video.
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
