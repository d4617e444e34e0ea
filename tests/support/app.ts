/** What an end-to-end test needs: its own demo backend, a phone, and a check that nothing failed unnoticed. */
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
import { shownIds } from '../../demo/lib/realism'
import { createPlatform } from '../../demo/server'
import { globel } from '../../src/kernel_module/api/globel'
import { withId } from '../../src/kernel_module/api/path'
import { normalize } from '../../src/kernel_module/tools/calls/normalize'
import type { $mRouter } from '../../src/kernel_module/common/router'
import { $mRoutesConfig, type RouteKey } from '../../src/kernel_module/common/routes'
import type { PageEntry } from '../../src/phone/pages/history'
import { watchForSecrets } from './secrets'

/** Tests use the app's own names for the gateway's endpoints. */
export { expect, globel, withId }

/** The three users that most tests need, a visitor, or the phone number of another user. */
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
  /** The backend did what the request asked for. */
  isDone?: boolean
}

/** The page that the user can operate: neither covered by another one nor closing. */
const SHOWN = '.page:not([inert])'
const MOVING = '.page-stack.moving'

declare global {
  interface Window {
    /** texts of the toasts so far, oldest first, and of the one on screen */
    toasts: { said: string[]; now: string }
  }
}

/** Runs in the page. Records toasts, because a busy machine can miss the two seconds that they are visible. */
function noteToasts() {
  const toasts = (window.toasts = { said: [] as string[], now: '' })
  new MutationObserver(() => {
    const toast = document.querySelector<HTMLElement>('.van-toast:not([style*="display: none"])')
    const now = toast?.innerText ?? ''
    if (now && now !== toasts.now) toasts.said.push(now)
    toasts.now = now
  }).observe(document, { childList: true, subtree: true, characterData: true, attributeFilter: ['style'] })
}

/** Matches the URLs of requests to this endpoint. */
export function callOf(path: string): (url: URL) => boolean {
  const wanted = patternOf(path)
  return ({ pathname, searchParams }) => fits(wanted, pathname, Object.fromEntries(searchParams))
}

export class App {
  /** Errors that a test causes on purpose. */
  readonly expectedFaults: RegExp[] = []
  private readonly friends: BrowserContext[] = []
  private readonly onTheirWay = new Set<Request>()

  constructor(
    readonly page: Page,
    readonly address: string,
  ) {
    void page.addInitScript(noteToasts)
    // Wait while pages slide: they ignore touches then, and Playwright notices that only outside of frames.
    void page.addLocatorHandler(page.locator(MOVING), async () => {})
    page.on('request', (request) => {
      // After a reload, nobody waits for the previous page's requests.
      if (request.isNavigationRequest() && !request.frame().parentFrame()) this.onTheirWay.clear()
      // Audio and video load while they play.
      if (request.resourceType() !== 'media') this.onTheirWay.add(request)
    })
    // An image that is removed while it loads gets a response but never finishes.
    for (const end of ['requestfinished', 'requestfailed'] as const)
      page.on(end as 'requestfailed', (request) => this.onTheirWay.delete(request))
  }

  /** Another user's phone on the same backend. It closes at the end of the test. */
  async friend(): Promise<App> {
    const phone = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true }
    const context = await this.page.context().browser()!.newContext(phone)
    this.friends.push(context)
    return new App(await context.newPage(), this.address)
  }

  /** Another window of the same browser. Both share the stored data. */
  async otherWindow(): Promise<App> {
    return new App(await this.page.context().newPage(), this.address)
  }

  async sendFriendsHome(): Promise<void> {
    await Promise.all(this.friends.map((context) => context.close()))
  }

  /** Shares the top page with a chat and returns the link that its card opens. */
  async share(): Promise<string> {
    // The header's button comes first: rows may have one, too.
    await this.top.getByRole('button', { name: '分享', exact: true }).first().click()
    // A poster's sheet that is closed or closing has a button with this name, too.
    await this.page.locator('.van-action-sheet').getByRole('button', { name: '分享到微信' }).click()
    await this.page.getByRole('button', { name: '发送', exact: true }).click()
    return this.page.evaluate(() => window.handedOut?.pop()?.link ?? '')
  }

  /** Opens a page by its URL, like a link. */
  async open(route = '', query: Record<string, string> = {}): Promise<void> {
    const fields = Object.entries(query).map(([key, value]) => `${key}=${value}`)
    const address = `${this.address}/#${route}${fields.length ? `?${fields.join('&')}` : ''}`
    await this.page.goto(shownIds(address))
    await this.top.waitFor()
  }

  /** Opens a page from inside the app, like the app's own buttons. */
  goto(key: RouteKey, query: Record<string, unknown> = {}): Promise<void> {
    return this.push($mRoutesConfig[key], query)
  }

  push = (route: string, query: Record<string, unknown> = {}) => this.move('push', route, query)

  /** Opens a page in place of the top one. */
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

  /** The buttons of the home page's navigation bar. */
  get tabs(): Locator {
    return this.top.getByRole('navigation', { name: '主导航' }).getByRole('button')
  }

  tab(name: string): Locator {
    return this.tabs.and(this.page.getByRole('button', { name }))
  }

  /** Scrolls the top page once it is long enough. */
  async scrollTo(top: number): Promise<void> {
    const scroller = this.top.locator('.page-scroll')
    await expect(async () => {
      expect(await scroller.evaluate((box, top) => (box.scrollTo(0, top), box.scrollTop), top)).toBe(top)
    }).toPass()
  }

  scrollTop(): Promise<number> {
    return this.top.locator('.page-scroll').evaluate((box) => Math.round(box.scrollTop))
  }

  /** Scrolls down until `place` is visible. Long lists render only the rows near the screen. */
  async readTo(place: Locator): Promise<void> {
    const scroller = this.top.locator('.page-scroll')
    await expect(async () => {
      if (!(await place.count())) await scroller.evaluate((box) => box.scrollBy(0, box.clientHeight / 2))
      await expect(place).toBeVisible({ timeout: 300 })
    }).toPass()
    await place.scrollIntoViewIfNeeded()
  }

  /** Scrolls through a list until all rows have loaded, and returns the text of each. */
  async readAll(rows: Locator): Promise<string[]> {
    const texts: string[] = []
    /** position of the last row that was read */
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

  /** The open pages, from the first to the top one. The browser's history is updated a little later than the screen. */
  async openPages(): Promise<PageEntry[]> {
    const known = await this.page.waitForFunction((shown) => {
      const { pages } = history.state as { pages: PageEntry[] }
      const top = [...document.querySelectorAll<HTMLElement>(shown)].at(-1)
      return top?.dataset.page === String(pages.at(-1)?.id) ? pages : undefined
    }, SHOWN)
    return (await known.jsonValue())!
  }

  /** The query parameters of the top page. */
  async openOptions(): Promise<Record<string, string> | undefined> {
    return (await this.openPages()).at(-1)?.options
  }

  /** Drags a finger over the screen once pages have stopped moving. */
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
    // Move in small steps, like a finger: a busy browser may skip the last one.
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

  /** Presses the browser's "back" once its history has the page on screen. */
  async back(): Promise<void> {
    await this.openPages()
    await this.page.goBack()
  }

  toast(text: string | RegExp): Locator {
    return this.page.locator('.van-toast').getByText(text)
  }

  /** Waits for a toast with this text. Also accepts one that has appeared since the last awaited toast. */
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
   * Signs in on the open login page. Accepts the agreement on a first launch, and picks the first school for the
   * learner who belongs to two.
   */
  async signIn(account: Exclude<Account, 'visitor'> = 'learner'): Promise<void> {
    const page = this.at('/pages/login/login')
    // The consent dialog ticks the page's checkbox, so the page must have loaded.
    await page.getByPlaceholder('请输入手机号').waitFor()
    const isFirstLaunch = await this.page.evaluate(() => localStorage.getItem('agreement') !== '"1"')
    if (isFirstLaunch) await this.page.getByRole('button', { name: '同意', exact: true }).click()
    else await page.getByRole('checkbox').check()
    await page.getByPlaceholder('请输入手机号').fill(phoneOf(account))
    await page.getByPlaceholder('请输入密码').fill('123456')
    await page.getByRole('button', { name: '登录', exact: true }).click()
    if (account === 'learner') await page.getByRole('button', { name: '知行岭' }).click()
  }

  /** Signs out and opens the login page for the phone's next user. */
  async signOut(): Promise<void> {
    await this.open('/pages/pageHome/pageHome', { index: 'user' })
    await this.text('退出登录').click()
    await this.page.getByRole('button', { name: '确定' }).click()
    await expect(this.text('退出登录')).toBeHidden()
    await this.goto('LOGIN')
  }

  /** Starts the app with a stored session, as on any later day. */
  async startAs(account: Account): Promise<void> {
    const answer = await this.page.request.post(`${this.address}/auth/oauth/token`, {
      form:
        account === 'visitor'
          ? { grant_type: 'stu_app_anonymous' }
          : { grant_type: 'stu_app_password', username: phoneOf(account), password: '123456' },
    })
    const { user, student, ...tokens } = await answer.json()
    expect(tokens.access_token, 'the login succeeds').toBeTruthy()
    const record = normalize({ ...(student ?? user), ...tokens })
    record.token = record.access_token
    record.telphone = record.telphone || record.mobile || ''
    await this.page.addInitScript(
      ([record, isSignedIn]) => {
        // Other websites in frames have no storage, and must not get the session.
        if (window !== top || !location.host || localStorage.getItem('userInfo')) return
        localStorage.setItem('userInfo', JSON.stringify(record))
        localStorage.setItem('hasLogin', JSON.stringify(isSignedIn))
        localStorage.setItem('agreement', '"1"')
      },
      [record, account !== 'visitor'] as const,
    )
  }

  /** Creates an account for a new user, and starts the app with it. */
  async startAsNew(mobile: `1${number}`): Promise<void> {
    const form = { grant_type: 'stu_app_sms', mobile, code: '123456' }
    await this.page.request.post(`${this.address}/auth/oauth/token`, { form })
    await this.startAs(mobile)
  }

  async answer(forced: ForcedAnswer): Promise<void> {
    await this.page.request.put(`${this.address}/demo/answers`, { data: forced })
  }

  /**
   * Holds back the next `times` responses of an endpoint until the returned function is called. The test can look at
   * the loading state meanwhile.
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

  /** The next request reaches the backend, `meanwhile` runs, and the connection breaks before the response. */
  async loseAnswer(path: string, meanwhile?: () => Promise<unknown>): Promise<void> {
    this.expectLoss(path)
    await this.intercept(path, 1, async (route) => {
      await route.fetch()
      await meanwhile?.()
      await route.abort()
    })
  }

  /** The connection breaks during the next request. It reaches the backend when the returned function is called. */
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

  /** Closes all WebSockets, like a network failure. New ones are refused until the returned function is called. */
  async breakSockets(): Promise<() => Promise<unknown>> {
    const connections = `${this.address}/demo/connections`
    const refuse = (isRefusing: boolean) =>
      this.page.request.put(connections, { data: { refuse: isRefusing } })
    await refuse(true)
    await this.page.request.delete(connections)
    return () => refuse(false)
  }

  private expectLoss(path: string): void {
    this.expectedFaults.push(/ERR_FAILED/, new RegExp(`${path.replace(/{\w+}/g, '[^/]+')} → no answer`))
  }

  /**
   * Handles the next `times` requests to an endpoint. Playwright's own `times` option releases the held requests as
   * soon as the last one begins.
   */
  private async intercept(
    path: string,
    times: number,
    deal: (route: Route) => Promise<unknown>,
  ): Promise<void> {
    let left = times
    await this.page.route(callOf(path), (route) => (left-- > 0 ? deal(route) : route.fallback()))
  }

  /** The phone hears of payments at once, the school only when the returned function is called. */
  async confirmPaymentsLate(): Promise<() => Promise<unknown>> {
    const payments = `${this.address}/demo/payments`
    await this.page.request.put(payments, { data: { delay: 600_000 } })
    return () => this.page.request.delete(payments)
  }

  async answerNormally(): Promise<void> {
    await this.page.request.delete(`${this.address}/demo/answers`)
  }

  /** Changes the time on the phone and in the backend. The school's timetable keeps its dates. */
  async setTime(time: string): Promise<void> {
    await this.page.clock.install({ time })
    await this.page.request.put(`${this.address}/demo/clock`, { data: { time } })
  }

  /** The requests that reached the backend, to one endpoint or to all below a path ("/b/"). */
  async requests(path = '/'): Promise<Arrived[]> {
    const all: Arrived[] = await (await this.page.request.get(`${this.address}/demo/requests`)).json()
    const wanted = patternOf(path)
    return all.filter((request) => fits(wanted, request.path, request.query))
  }

  /**
   * Waits for the next request to this endpoint, and until the app has handled its response. Call it before the app
   * sends that request. Responses to earlier requests don't count.
   */
  async nextAnswer(path: string): Promise<void> {
    const isMeant = callOf(path)
    const call = await this.page.waitForRequest((request) => isMeant(new URL(request.url())))
    const answer = await call.response()
    await answer?.finished()
    await this.drawn()
  }

  /** Waits until no request is pending and the results are on the screen. */
  async settled(): Promise<void> {
    await this.drawn()
    do {
      // A page sends its requests only after its code has loaded and it has rendered.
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

/**
 * Reports, and background requests after a start with a stored session. Nobody waits for them, so a test that moves the
 * clock or goes offline may interrupt them.
 */
const IN_BACKGROUND =
  /(getAppVersion|changeOrg|getOrgInfo|myMember|matNavigation|getAstrictModuleList|insertBak) → no answer, (TimeoutError|TypeError)/

/** The browser's own console message for an error status that the test asked for. */
const STATUS_LINE = /Failed to load resource/

const APP = process.env.DIST || demoFolder(chosenBrand())

/**
 * The browser reports every event handler that DOMPurify removes from a text. Reported from any other file, a handler
 * got into the page.
 */
function isCleaning(message: ConsoleMessage, appFolder: string): boolean {
  if (!message.text().startsWith('Executing inline event handler violates')) return false
  // A handler in the page itself is reported with the page's URL.
  const [, name] = /\/([^/]+\.js)$/.exec(message.location().url) ?? []
  const file = `${appFolder}/assets/${name}`
  return existsSync(file) && readFileSync(file, 'utf8').includes('DOMPurify')
}

export interface BackendOptions {
  /** The demo backend responds like a real school's: see "realism" in demo/README.md. */
  isRealistic: boolean
}

export const test = base.extend<BackendOptions & { app: App }, { appFolder: string; address: string }>({
  isRealistic: [false, { option: true }],
  appFolder: [APP, { scope: 'worker' }],
  address: [
    async ({ appFolder }, use) => {
      const platform = createPlatform({ appFile: appFiles(appFolder) })
      await use((await platform.listen({ port: 0, host: '127.0.0.1' })).replace('127.0.0.1', 'localhost'))
      await platform.close()
    },
    { scope: 'worker' },
  ],
  app: async ({ page, address, appFolder, isRealistic }, use) => {
    await page.request.post(`${address}/demo/reset`)
    if (isRealistic) await page.request.put(`${address}/demo/realism`)
    const app = new App(page, address)
    const secretsTold = watchForSecrets(page)
    const faults: string[] = []
    const note = (fault: string) => faults.push(`${new URL(page.url()).hash.replace(/\?.*/, '')} ${fault}`)
    page.on('pageerror', (error) => note(String(error)))
    page.on('console', (message) => {
      if (message.type() === 'error' && !isCleaning(message, appFolder)) note(message.text())
    })
    await use(app)
    await app.sendFriendsHome()
    const expected = [...app.expectedFaults, IN_BACKGROUND]
    const unexpected = faults.filter((fault) => !expected.some((pattern) => pattern.test(fault)))
    expect(unexpected, 'errors in the console').toEqual([])
    expect(await app.unknownPaths(), 'requests without a handler in the demo backend').toEqual([])
    expect(secretsTold(await app.requests()), 'secrets in addresses, logs and reports').toEqual([])
    // Last, because the page still sends requests that only the test's routes can answer. Some may be pending now.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
  },
})

export { STATUS_LINE }
