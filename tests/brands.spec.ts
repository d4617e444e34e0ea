/** Every brand's build, as a new user sees it. */
import { mkdtemp, readdir, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Brand, Environment, TabKey } from '../brands/brand'
import { appFiles } from '../demo/lib/appFiles'
import { createPlatform } from '../demo/server'
import { App, expect, test } from './support/app'
import { buildApp } from './support/build'

/**
 * Read while the tests are being declared, because each brand's folder yields a test of its own. A
 * new folder is therefore covered without a change here, but must contain both `brand.ts` and
 * `environment.ts`.
 */
const entries = await readdir('brands', { withFileTypes: true })
const brands = await Promise.all(
  entries
    .filter((entry) => entry.isDirectory() && entry.name !== 'agreements')
    .map(async ({ name }) => {
      const { brand }: { brand: Brand } = await import(`../brands/${name}/brand.ts`)
      const { environment }: { environment: Environment } = await import(`../brands/${name}/environment.ts`)
      // The fallback applies only where `orgName` is null or undefined; an empty string would be
      // kept as the owner.
      return { name, brand, environment, owner: brand.orgName ?? brand.appName }
    }),
)

/** The demo school's names for its tabs. */
const TAB_NAMES: Record<TabKey, string> = {
  home: '首页',
  course: '课程',
  job: '成长',
  learn: '学习',
  user: '我的',
}

/** A demo backend that serves this brand's app. */
async function serve(brand: string, owner: Brand) {
  // Each call builds into a temporary folder of its own, so brands that are tested in parallel
  // don't overwrite each other's files.
  const folder = await mkdtemp(join(tmpdir(), `${brand}-`))
  await buildApp(folder, { BRAND: brand }, 'demonstration')
  const platform = createPlatform({ appFile: appFiles(folder), owner })
  // Port 0 lets the system pick a free port, so several backends can run side by side. The real
  // address is known only from the result.
  const address = await platform.listen({ port: 0, host: '127.0.0.1' })
  const end = () => Promise.all([platform.close(), rm(folder, { recursive: true })])
  return { address: address.replace('127.0.0.1', 'localhost'), end }
}

// All other end-to-end tests use the build of `vardel`.
for (const { name, brand, environment, owner } of brands.filter(({ name }) => name !== 'vardel')) {
  // Leaves out names that are part of this brand's own. If the owner were "AB" and another brand
  // "A", every correct text would contain "A" and fail. The brand itself drops out the same way,
  // since a string includes itself.
  const others = brands.map((other) => other.owner).filter((other) => !owner.includes(other))
  // The last two appear where a text needs a name that the brand doesn't set.
  const strange = [...others, 'undefined', '{{']

  test(`${name} shows its own name, logo, menu entries and documents, and no other brand's`, async ({
    app: { page },
  }) => {
    // The brand's app is built within the test, which takes far longer than the pages do.
    test.setTimeout(180_000)
    const { address, end } = await serve(name, brand)
    // Wraps the page in an `App` of its own, because this one has to talk to the brand's backend
    // at the address just obtained.
    const app = new App(page, address)

    await app.open('/pages/login/login')
    await expect(app.page).toHaveTitle(`密码登录 - ${environment.displayName}`)
    const notice = app.page.getByRole('dialog', { name: '用户协议及隐私政策' })
    await expect(notice).toContainText(`感谢您选择${owner}`)
    await notice.getByRole('button', { name: '同意', exact: true }).click()
    await expect(app.top.locator(`img[src*="/logo/${brand.staticCode}/"]`)).toBeVisible()

    for (const document of ['userAgreement', 'messageProtection', 'privacyGuide']) {
      await app.open(`/pagesBase/pages/agreement/${document}`)
      await expect(app.top).toContainText(owner)
      const text = await app.top.innerText()
      // Collects the offending words instead of checking them one by one, so a failure names all
      // that slipped into the document.
      expect(strange.filter((word) => text.includes(word))).toEqual([])
    }

    if (brand.homeTabs.includes('home')) {
      await app.open('/pages/pageHome/pageHome', { index: 'home' })
      await expect(app.top.locator('header').first()).toContainText(owner)
      // A check that a text is absent passes at once on a page that is still empty, so the page
      // has to finish loading first.
      await app.settled()
      await expect(app.top).not.toContainText('知行岭')
    }
    await app.open('/pages/pageHome/pageHome', { index: 'user' })
    // Without a start page, the courses are the home tab.
    const courses = TAB_NAMES[brand.homeTabs.includes('home') ? 'course' : 'home']
    // With the tabs `course` and `user`, this gives 首页 and 我的; with `home`, `course` and `user`,
    // it gives 首页, 课程 and 我的. The order is that of `homeTabs`, and the check below compares it
    // too.
    const names = brand.homeTabs.map((tab) => (tab === 'course' ? courses : TAB_NAMES[tab]))
    const tabs = app.tabs
    await expect(tabs).toHaveText(names)
    // `userMenu` is a list of groups, flattened here because only the entries matter. Without the
    // user tab there is no place to look for them.
    if (brand.homeTabs.includes('user'))
      for (const { name: door } of brand.userMenu.flat()) await expect(app.text(door)).toBeVisible()
    const accent = await page.evaluate(() =>
      document.documentElement.style.getPropertyValue('--accent-bright'),
    )
    // The page's script sets this property unchanged from the brand's colour, whereas `--accent`
    // may be darkened and couldn't be compared directly.
    expect(accent).toBe(brand.accent)
    // No request may be pending when the backend closes.
    await page.goto('about:blank')
    await end()
  })
}
