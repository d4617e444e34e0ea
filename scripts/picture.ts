/**
 * Takes a picture of a page at phone size, and prints the page's errors:
 *
 *   npm run picture -- /pages/pageHome/pageHome "index=learn" --as learner --tap 课程表
 *
 * --as learner|learner2|staff|visitor   who is signed in (default: visitor)
 * --tap TEXT-OR-SELECTOR                taps there before taking the picture; can be repeated
 * --letters 150                         text size in percent, as in a phone's settings; also lists text that can't be read
 * --width 320                           screen width (default: 390)
 * --scroll PX                           scrolls down first
 * --wait MS                             waits after the last request (default: 600)
 * --full                                the whole page, not only the screen
 * --out FILE                            default: .pictures/<page>-<who>.png
 *
 * Uses the server on PORT (default: 5180), or starts one if none answers there.
 */
import { spawn } from 'node:child_process'
import { setTimeout as sleep } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import { parseArgs } from 'node:util'
import { chromium, type Page, type Request } from '@playwright/test'
import { chromiumArgs, findChromium } from './chromium'
import { setLetters, unreadable } from './letters'

const phones: Record<string, string | undefined> = {
  learner: '13800000001',
  learner2: '13800000002',
  staff: '13800000009',
  visitor: undefined,
}

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string', default: 'visitor' },
    tap: { type: 'string', multiple: true, default: [] },
    letters: { type: 'string', default: '100' },
    width: { type: 'string', default: '390' },
    scroll: { type: 'string' },
    wait: { type: 'string', default: '600' },
    full: { type: 'boolean', default: false },
    out: { type: 'string' },
  },
})
const [route = '', query = ''] = positionals
if (!(values.as in phones)) throw new Error(`--as takes one of ${Object.keys(phones).join(', ')}`)

const executablePath = findChromium()
const origin = `http://localhost:${process.env.PORT || 5180}`
const root = fileURLToPath(new URL('..', import.meta.url))
const onTheirWay = new Set<Request>()
const ownServer = (await answers()) ? undefined : await startServer()
if (!(await (await fetch(origin)).text()).includes('/@vite/'))
  console.log('(this server shows the last build: `npm run dev` also shows later changes)')
try {
  await takePicture()
} finally {
  if (ownServer?.pid) process.kill(-ownServer.pid)
}

async function answers() {
  return fetch(`${origin}/demo/unknown`).then(
    ({ ok }) => ok,
    () => false,
  )
}

async function startServer() {
  const server = spawn('npm', ['run', 'dev'], {
    cwd: root,
    detached: true,
    stdio: ['ignore', 'ignore', 'inherit'],
  })
  while (!(await answers())) {
    // The server has printed why it stopped.
    if (server.exitCode !== null) process.exit(1)
    await sleep(250)
  }
  return server
}

async function takePicture() {
  const browser = await chromium.launch({ executablePath, args: chromiumArgs })
  const context = await browser.newContext({
    viewport: { width: Number(values.width), height: 844 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
  })
  const page = await context.newPage()
  report(page)
  await setLetters(page, Number(values.letters))

  const session = await sessionFor(phones[values.as])
  await page.addInitScript((entries) => {
    if (localStorage.getItem('agreement')) return
    for (const [key, value] of Object.entries(entries)) localStorage.setItem(key, JSON.stringify(value))
  }, session)
  await page.goto(`${origin}/#${route}${query && `?${query}`}`)
  await settle(page)

  for (const target of values.tap) {
    await (await find(page, target)).click({ timeout: 5000 })
    await settle(page)
  }
  if (values.scroll) {
    await page.mouse.move(Number(values.width) / 2, 500)
    await page.mouse.wheel(0, Number(values.scroll))
    await settle(page)
  }
  if (values.letters !== '100') for (const fault of await unreadable(page)) console.log(fault)
  const name = `${route.split('/').pop() || 'start'}-${values.as}.png`
  const path = values.out ?? `${root}.pictures/${name}`
  await page.screenshot({ path, fullPage: values.full })
  await browser.close()
  console.log(path)
}

/** The first element with this text or label that nothing covers, else the first one for the selector. */
async function find(page: Page, target: string) {
  const found = page.getByText(target, { exact: true }).or(page.getByLabel(target, { exact: true }))
  const selected = page.locator(target).filter({ visible: true }).first()
  await found.or(selected).first().waitFor({ timeout: 8000 })
  for (const candidate of await found.filter({ visible: true }).all()) {
    const isFree = await candidate.click({ trial: true, timeout: 1500 }).then(
      () => true,
      () => false,
    )
    if (isFree) return candidate
  }
  return selected
}

/** Waits until there have been no requests for half a second. */
async function settle(page: Page) {
  for (let tries = 0, quiet = 0; quiet < 5; tries++) {
    if (tries === 100) return console.log('(still loading)')
    await page.waitForTimeout(100)
    quiet = onTheirWay.size ? 0 : quiet + 1
  }
  await page.waitForTimeout(Number(values.wait))
}

function report(page: Page) {
  page.on('request', (request) => onTheirWay.add(request))
  page.on('requestfinished', (request) => onTheirWay.delete(request))
  page.on('pageerror', (error) => console.log('error:', error.stack ?? error.message))
  page.on('console', (message) => {
    if (message.type() === 'error' || message.type() === 'warning')
      console.log(`${message.type()}:`, message.text())
  })
  page.on('requestfailed', (request) => {
    onTheirWay.delete(request)
    // When the development server reloads the page, its pending requests are aborted.
    const reason = request.failure()?.errorText
    if (reason !== 'net::ERR_ABORTED') console.log('failed:', request.url(), reason)
  })
  page.on('response', async (response) => {
    if (response.status() >= 400)
      console.log(`${response.status()}:`, response.request().method(), response.url())
  })
}

/** What the app stores after a login. A visitor has only accepted the agreements at the first launch. */
async function sessionFor(telphone?: string): Promise<Record<string, unknown>> {
  if (!telphone) return { agreement: '1' }
  const answer = await fetch(`${origin}/auth/oauth/token`, {
    method: 'POST',
    body: new URLSearchParams({ grant_type: 'stu_app_sms', mobile: telphone, code: '123456' }),
  })
  const { user } = (await answer.json()) as { user: Record<string, unknown> }
  return { agreement: '1', hasLogin: true, userInfo: user, loginUserInfo: user }
}
