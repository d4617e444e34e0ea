/** What a journey needs: a platform of its own, a phone, and the certainty that nothing went wrong unseen. */
import { existsSync, readFileSync } from 'node:fs'
import {
  test as base,
  type BrowserContext,
  type ConsoleMessage,
  expect,
  type Locator,
  type Page,
  type Request,
  type Route,
} from '@playwright/test'
import { chosenBrand, demoFolder } from '../../brands/chosen'
import type { ForcedAnswer } from '../../demo/lib/answers'
import { appFiles } from '../../demo/lib/appFiles'
import { fits, patternOf } from '../../demo/lib/patterns'
import { createPlatform } from '../../demo/server'
import { globel } from '../../src/kernel_module/api/globel'
import { withId } from '../../src/kernel_module/api/path'
import type { $mRouter } from '../../src/kernel_module/common/router'
import { $mRoutesConfig, type RouteKey } from '../../src/kernel_module/common/routes'
import type { PageEntry } from '../../src/phone/pages/history'
import { watchForSecrets } from './secrets'

/** Journeys name the gateway's calls as the app does. */
export { expect, globel, withId }

/** A number stands for anybody else of the school. */
export type Account = 'learner' | 'learner2' | 'staff' | 'visitor' | `1${number}`

const PHONES: Partial<Record<Account, string>> = {
  learner: '13800000001',
  learner2: '13800000002',
  staff: '13800000009',
}
const phoneOf = (account: Account) => PHONES[account] ?? account

interface Arrived {
  method: string
  path: string
  query: Record<string, string>
  headers: Record<string, string>
  body: Record<string, unknown>
  /** The school has done what was asked for. */
  isDone?: boolean
}

/** Neither covered nor on its way out. */
const SHOWN = '.page:not([inert])'
const MOVING = '.page-stack.moving'

declare global {
  interface Window {
    /** what toasts have said, the oldest first, and what one says now */
    toasts: { said: string[]; now: string }
  }
}

/** Runs in the page: a toast stands for two seconds, which a busy machine may spend elsewhere. */
function noteToasts() {
  const toasts = (window.toasts = { said: [] as string[], now: '' })
  new MutationObserver(() => {
    const toast = document.querySelector<HTMLElement>('.van-toast:not([style*="display: none"])')
    const now = toast?.innerText ?? ''
    if (now && now !== toasts.now) toasts.said.push(now)
    toasts.now = now
  }).observe(document, { childList: true, subtree: true, characterData: true, attributeFilter: ['style'] })
}

/** Whether an address is that of a call of this path. */
export function callOf(path: string): (url: URL) => boolean {
  const wanted = patternOf(path)
  return ({ pathname, searchParams }) => fits(wanted, pathname, Object.fromEntries(searchParams))
}

export class App {
  /** Faults that a journey causes on purpose. */
  readonly expectedFaults: RegExp[] = []
  private readonly friends: BrowserContext[] = []
  private readonly onTheirWay = new Set<Request>()

  constructor(
    readonly page: Page,
    readonly address: string,
  ) {
    void page.addInitScript(noteToasts)
    // Touches come to nothing while pages move. The browser's own check sees that only outside of frames.
    void page.addLocatorHandler(page.locator(MOVING), async () => {})
    page.on('request', (request) => {
      // Nobody hears any more of what a page was waiting for that has been left.
      if (request.isNavigationRequest() && !request.frame().parentFrame()) this.onTheirWay.clear()
      // Sound and film come as they are played.
      if (request.resourceType() !== 'media') this.onTheirWay.add(request)
    })
    // A picture that is taken off the page while it comes has an answer, but never finishes.
    for (const end of ['requestfinished', 'requestfailed'] as const)
      page.on(end as 'requestfailed', (request) => this.onTheirWay.delete(request))
  }

  /** Somebody else's phone, on the same platform, for as long as the journey. */
  async friend(): Promise<App> {
    const phone = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true }
    const context = await this.page.context().browser()!.newContext(phone)
    this.friends.push(context)
    return new App(await context.newPage(), this.address)
  }

  async sendFriendsHome(): Promise<void> {
    await Promise.all(this.friends.map((context) => context.close()))
  }

  /** Shares the page on top with a chat, and answers the link that its card opens. */
  async share(): Promise<string> {
    await this.top.getByRole('button', { name: '分享', exact: true }).click()
    // The sheet of a poster, closed or on its way out, has a button of this name, too.
    await this.page.locator('.van-action-sheet').getByRole('button', { name: '分享到微信' }).click()
    await this.page.getByRole('button', { name: '发送', exact: true }).click()
    return this.page.evaluate(() => window.handedOut?.pop()?.link ?? '')
  }

  /** Opens a page by its address, as a link does. */
  async open(route = '', query: Record<string, string> = {}): Promise<void> {
    const fields = Object.entries(query).map(([key, value]) => `${key}=${value}`)
    await this.page.goto(`${this.address}/#${route}${fields.length ? `?${fields.join('&')}` : ''}`)
    await this.top.waitFor()
  }

  /** Goes on from where the app is, as its own pages do. */
  goto(key: RouteKey, query: Record<string, unknown> = {}): Promise<void> {
    return this.push($mRoutesConfig[key], query)
  }

  push = (route: string, query: Record<string, unknown> = {}) => this.move('push', route, query)

  /** Goes on to a page that takes the place of the one on top. */
  replace = (route: string, query: Record<string, unknown> = {}) => this.move('redirectTo', route, query)

  private move(way: 'push' | 'redirectTo', route: string, query: Record<string, unknown>): Promise<void> {
    return this.page.evaluate(
      ([way, to]) => (globalThis as unknown as { $mRouter: typeof $mRouter }).$mRouter[way](to),
      [way, { route, query }] as const,
    )
  }

  /** The page on top of the stack. */
  get top(): Locator {
    return this.page.locator(SHOWN).last()
  }

  /** Scrolls the page on top, as soon as it is long enough. */
  async scrollTo(top: number): Promise<void> {
    const scroller = this.top.locator('.page-scroll')
    await expect(async () => {
      expect(await scroller.evaluate((box, top) => (box.scrollTo(0, top), box.scrollTop), top)).toBe(top)
    }).toPass()
  }

  scrollTop(): Promise<number> {
    return this.top.locator('.page-scroll').evaluate((box) => Math.round(box.scrollTop))
  }

  /** Reads down the page on top to something that a long list draws only when it is near. */
  async readTo(place: Locator): Promise<void> {
    const scroller = this.top.locator('.page-scroll')
    await expect(async () => {
      if (!(await place.count())) await scroller.evaluate((box) => box.scrollBy(0, box.clientHeight / 2))
      await expect(place).toBeVisible({ timeout: 300 })
    }).toPass()
    await place.scrollIntoViewIfNeeded()
  }

  /** Reads a list to its end, which loads and draws its rows on the way: what stands in each of these. */
  async readAll(rows: Locator): Promise<string[]> {
    const texts: string[] = []
    /** where the last one stands in the page */
    let last = { top: -1, left: 0 }
    const scroller = this.top.locator('.page-scroll')
    await expect(this.page.locator(MOVING)).toHaveCount(0)
    await this.scrollTo(0)
    for (let isEnd = false; !isEnd;) {
      await this.settled()
      const from = await scroller.evaluate((box) => box.scrollTop)
      const inSight = await rows.evaluateAll((found) =>
        found
          .map((row) => ({ place: row.getBoundingClientRect(), text: row.textContent.trim() }))
          .filter(({ place }) => place.top >= 0 && place.top < innerHeight),
      )
      for (const { place, text } of inSight) {
        const below = from + place.top - last.top
        if (below < -2 || (below < 2 && place.left < last.left + 2)) continue
        last = { top: from + place.top, left: place.left }
        texts.push(text)
      }
      const hasAll = await this.text(/全部加载完毕啦|没有更多了/).isVisible()
      isEnd = await scroller.evaluate((box, before) => {
        box.scrollBy(0, box.clientHeight / 2)
        return box.scrollTop === before
      }, from)
      isEnd &&= hasAll
    }
    return texts
  }

  /** The pages that are open, from the first to the one on top. The browser's history knows them a little later. */
  async openPages(): Promise<PageEntry[]> {
    const known = await this.page.waitForFunction((shown) => {
      const { pages } = history.state as { pages: PageEntry[] }
      const top = [...document.querySelectorAll<HTMLElement>(shown)].at(-1)
      return top?.dataset.page === String(pages.at(-1)?.id) ? pages : undefined
    }, SHOWN)
    return (await known.jsonValue())!
  }

  /** What the page on top was opened with. */
  async openOptions(): Promise<Record<string, string> | undefined> {
    return (await this.openPages()).at(-1)?.options
  }

  /** Moves a finger over the screen, once it is felt there. */
  async drag(from: { x: number; y: number }, to: { x: number; y: number }): Promise<void> {
    await expect(this.page.locator(MOVING)).toHaveCount(0)
    const session = await this.page.context().newCDPSession(this.page)
    const touch = (
      type: 'touchStart' | 'touchMove' | 'touchEnd',
      ...touchPoints: { x: number; y: number }[]
    ) => session.send('Input.dispatchTouchEvent', { type, touchPoints })
    const at = (part: number) => ({
      x: from.x + (to.x - from.x) * part,
      y: from.y + (to.y - from.y) * part,
    })
    await touch('touchStart', from)
    // In small steps, as a finger does: a browser that is busy may leave out the last.
    for (let step = 1; step <= 10; step++) await touch('touchMove', at(step / 10))
    await touch('touchEnd')
    await session.detach()
  }

  at(route: string): Locator {
    return this.page.locator(`${SHOWN}[data-route="${route.replace(/^\//, '')}"]`)
  }

  text(text: string | RegExp): Locator {
    return this.top.getByText(text).first()
  }

  async back(): Promise<void> {
    await this.page.goBack()
  }

  toast(text: string | RegExp): Locator {
    return this.page.locator('.van-toast').getByText(text)
  }

  /** Settles when a toast says this, or has said it since the last one that was waited for. */
  async told(text: string | RegExp): Promise<void> {
    const pattern = text instanceof RegExp ? text.source : text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
    await this.page.waitForFunction(
      (pattern) => {
        const { said, now } = window.toasts
        const isMeant = (toast: string) => new RegExp(pattern).test(toast)
        const at = said.findIndex(isMeant)
        return at < 0 ? isMeant(now) : said.splice(0, at + 1)
      },
      pattern,
      { timeout: 30_000 },
    )
  }

  /**
   * Signs in through the login page, starting wherever it has been opened. A first launch asks for consent, and who
   * belongs to two schools chooses the first.
   */
  async signIn(account: Exclude<Account, 'visitor'> = 'learner'): Promise<void> {
    const page = this.at('/pages/login/login')
    // Consent ticks the page's own box: it has to be there.
    await page.getByPlaceholder('请输入手机号').waitFor()
    const isFirstLaunch = await this.page.evaluate(() => localStorage.getItem('agreement') !== '"1"')
    if (isFirstLaunch) await this.page.getByRole('button', { name: '同意', exact: true }).click()
    else await page.getByRole('checkbox').check()
    await page.getByPlaceholder('请输入手机号').fill(phoneOf(account))
    await page.getByPlaceholder('请输入密码').fill('123456')
    await page.getByRole('button', { name: '登录', exact: true }).click()
    if (account === 'learner') await page.getByRole('button', { name: '知行岭' }).click()
  }

  /** The phone goes from hand to hand: the login page waits for the next one. */
  async signOut(): Promise<void> {
    await this.open('/pages/pageHome/pageHome', { index: 'user' })
    await this.text('退出登录').click()
    await this.page.getByRole('button', { name: '确定' }).click()
    await expect(this.text('退出登录')).toBeHidden()
    await this.goto('LOGIN')
  }

  /** Starts with a session that was kept, as on any other day. */
  async startAs(account: Account): Promise<void> {
    const answer = await this.page.request.post(`${this.address}/auth/oauth/token`, {
      form:
        account === 'visitor'
          ? { grant_type: 'stu_app_anonymous' }
          : { grant_type: 'stu_app_password', username: phoneOf(account), password: '123456' },
    })
    const { user, student, ...tokens } = await answer.json()
    expect(tokens.access_token, 'the platform signs them in').toBeTruthy()
    const record = { ...(student ?? user), ...tokens }
    record.token = record.access_token
    record.telphone = record.telphone || record.mobile || ''
    await this.page.addInitScript(
      ([record, isSignedIn]) => {
        // Web pages inside the app have no storage, and nothing of the app's.
        if (window !== top || !location.host || localStorage.getItem('userInfo')) return
        localStorage.setItem('userInfo', JSON.stringify(record))
        localStorage.setItem('hasLogin', JSON.stringify(isSignedIn))
        localStorage.setItem('agreement', '"1"')
      },
      [record, account !== 'visitor'] as const,
    )
  }

  async answer(forced: ForcedAnswer): Promise<void> {
    await this.page.request.put(`${this.address}/demo/answers`, { data: forced })
  }

  /**
   * Keeps the next answer of a path back until it is let go, or so many: what is shown meanwhile can be looked at without
   * haste.
   */
  async hold(path: string, times = 1): Promise<() => void> {
    let release!: () => void
    const released = new Promise<void>((resolve) => (release = resolve))
    await this.intercept(path, times, async (route) => {
      const response = await route.fetch()
      await released
      await route.fulfill({ response })
    })
    return release
  }

  /** The next call of a path arrives, but the line breaks before its answer is here, and this happens. */
  async loseAnswer(path: string, meanwhile?: () => Promise<unknown>): Promise<void> {
    this.expectLoss(path)
    await this.intercept(path, 1, async (route) => {
      await route.fetch()
      await meanwhile?.()
      await route.abort()
    })
  }

  /** The line breaks while the next call of a path is on its way: it arrives once it is let go. */
  async delay(path: string): Promise<() => Promise<unknown>> {
    this.expectLoss(path)
    let note!: (call: Request) => void
    const call = new Promise<Request>((resolve) => (note = resolve))
    await this.intercept(path, 1, async (route) => {
      await route.abort()
      note(route.request())
    })
    return async () => this.page.request.fetch(await call)
  }

  private expectLoss(path: string): void {
    this.expectedFaults.push(/ERR_FAILED/, new RegExp(`${path.replace(/{\w+}/g, '[^/]+')} → no answer`))
  }

  /**
   * Deals with the next so many calls of a path. The browser's tool has a count of its own, but lets go of the calls that are still
   * held when the last one begins.
   */
  private async intercept(
    path: string,
    times: number,
    deal: (route: Route) => Promise<unknown>,
  ): Promise<void> {
    let left = times
    await this.page.route(callOf(path), (route) => (left-- > 0 ? deal(route) : route.fallback()))
  }

  async answerNormally(): Promise<void> {
    await this.page.request.delete(`${this.address}/demo/answers`)
  }

  /** Goes on from another time, on the phone and on the platform. What the school has planned keeps its days. */
  async setTime(time: string): Promise<void> {
    await this.page.clock.install({ time })
    await this.page.request.put(`${this.address}/demo/clock`, { data: { time } })
  }

  /** The calls that arrived, of one path of the catalogue or all below one ("/b/"). */
  async requests(path = '/'): Promise<Arrived[]> {
    const all: Arrived[] = await (await this.page.request.get(`${this.address}/demo/requests`)).json()
    const wanted = patternOf(path)
    return all.filter((request) => fits(wanted, request.path, request.query))
  }

  /**
   * Settles when the app has dealt with the answer to the next call of a path. Begun before that call goes out, it
   * follows this one call, whatever other answers come sooner.
   */
  async nextAnswer(path: string): Promise<void> {
    const isMeant = callOf(path)
    const call = await this.page.waitForRequest((request) => isMeant(new URL(request.url())))
    const answer = await call.response()
    await answer?.finished()
    await this.drawn()
  }

  /** Settles when nothing is on its way any more, and what has come is shown. */
  async settled(): Promise<void> {
    await this.drawn()
    do {
      // Some time passes between a page's code and the page, which only then asks for what it shows.
      await this.top.locator('.page-waiting').waitFor({ state: 'hidden' })
      await expect.poll(() => this.onTheirWay.size, { intervals: [20], timeout: 60_000 }).toBe(0)
      await this.drawn()
    } while (this.onTheirWay.size)
  }

  private async drawn(): Promise<void> {
    await this.page.evaluate(
      () => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve))),
    )
  }

  async forgetRequests(): Promise<void> {
    await this.page.request.delete(`${this.address}/demo/requests`)
  }

  async unknownPaths(): Promise<string[]> {
    return (await this.page.request.get(`${this.address}/demo/unknown`)).json()
  }
}

/** What a kept session asks soon after the start, and nobody waits for: a journey that moves the clock, or goes offline, may leave it behind. */
const RENEWAL =
  /(changeOrg|getOrgInfo|myMember|matNavigation|getAstrictModuleList) → no answer, (TimeoutError|TypeError)/

/** The browser's own line for a status that the journey asked for. */
const STATUS_LINE = /Failed to load resource/

const APP = process.env.DIST || demoFolder(chosenBrand())

/** The browser says so of every handler that is taken out of a text. From any other file one has got into the page. */
function isCleaning(message: ConsoleMessage, appFolder: string): boolean {
  if (!message.text().startsWith('Executing inline event handler violates')) return false
  // A handler of the page itself has the page's address.
  const [, name] = /\/([^/]+\.js)$/.exec(message.location().url) ?? []
  const file = `${appFolder}/assets/${name}`
  return existsSync(file) && readFileSync(file, 'utf8').includes('DOMPurify')
}

export const test = base.extend<{ app: App }, { appFolder: string; address: string }>({
  appFolder: [APP, { scope: 'worker' }],
  address: [
    async ({ appFolder }, use) => {
      const platform = createPlatform({ appFile: appFiles(appFolder) })
      await use((await platform.listen({ port: 0, host: '127.0.0.1' })).replace('127.0.0.1', 'localhost'))
      await platform.close()
    },
    { scope: 'worker' },
  ],
  app: async ({ page, address, appFolder }, use) => {
    await page.request.post(`${address}/demo/reset`)
    const app = new App(page, address)
    const secretsTold = watchForSecrets(page)
    const faults: string[] = []
    const note = (fault: string) => faults.push(`${new URL(page.url()).hash.replace(/\?.*/, '')} ${fault}`)
    page.on('pageerror', (error) => note(String(error)))
    page.on('console', (message) => {
      if (message.type() === 'error' && !isCleaning(message, appFolder)) note(message.text())
    })
    await use(app)
    // What a journey has held or changed may still be on its way.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
    await app.sendFriendsHome()
    const expected = [...app.expectedFaults, RENEWAL]
    const unexpected = faults.filter((fault) => !expected.some((pattern) => pattern.test(fault)))
    expect(unexpected, 'errors in the console').toEqual([])
    expect(await app.unknownPaths(), 'gateway paths that nobody answers').toEqual([])
    expect(secretsTold(await app.requests()), 'secrets in addresses, logs and reports').toEqual([])
  },
})

export { STATUS_LINE }
