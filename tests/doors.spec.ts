/** Every button that opens a page leads to one that exists. */
import { existsSync } from 'node:fs'
import { expect, test, type App } from './support/app'

interface Door {
  name: string
  route: string
}

const HOME = '/pages/pageHome/pageHome'

/** The pages with the most menu entries. */
const rooms = [
  ...['home', 'course', 'job', 'learn', 'user'].map((index) => [HOME, { index }] as const),
  ['/pagesSystem/pages/user/more', {}],
  ['/pagesSystem/pages/user/aboutus', {}],
  ['/pagesSystem/pages/user/info', {}],
  ['/pagesLearn/pages/planclasses/index', {}],
] as const

/** Lists of jobs and articles are endless. */
const MOST = 120

/** Taps everything on the top page, which stays open, and returns where each tap would have led. */
async function doorsOf({ page }: App): Promise<Door[]> {
  return page.evaluate(
    async ([shown, MOST]) => {
      const { $mRouter } = globalThis as unknown as {
        $mRouter: { beforeEach: (guard: (kind: string, to: { route: string }) => void) => void }
      }
      const doors: Door[] = []
      let name = ''
      $mRouter.beforeEach((_, { route }) => doors.push({ name, route }))
      const page = [...document.querySelectorAll(shown)].at(-1)!
      const tapped = new Set<string>()
      const nameOf = (door: HTMLElement) => door.ariaLabel || door.innerText
      const untapped = () =>
        [...page.querySelectorAll<HTMLElement>('.page-scroll :is(button, a, [role="button"])')].filter(
          (door) => !door.closest('nav[aria-label="主导航"], .cu-custom') && !tapped.has(nameOf(door)),
        )
      // A tab replaces the buttons below it, so tap the visible ones first.
      const next = () => {
        const doors = untapped()
        return doors.find((door) => door.role !== 'tab') ?? doors[0]
      }
      for (let door = next(); door && tapped.size < MOST; door = next()) {
        name = nameOf(door)
        tapped.add(name)
        if (name.includes('退出登录')) continue
        door.click()
        await new Promise((resolve) => setTimeout(resolve, door.role === 'tab' ? 400 : 30))
      }
      await new Promise((resolve) => setTimeout(resolve, 500))
      return doors
    },
    ['.page:not([inert])', MOST] as const,
  )
}

for (const account of ['learner', 'staff'] as const) {
  test(`every menu entry opens an existing page (${account})`, async ({ app }) => {
    test.setTimeout(120_000)
    await app.startAs(account)
    for (const [room, query] of rooms) {
      await app.page.goto('about:blank')
      await app.open(room, query)
      await app.settled()
      const doors = await doorsOf(app)
      expect.soft(doors.length, room).toBeGreaterThan(0)
      expect.soft(doors.filter(({ route }) => !existsSync(`src${route}.vue`))).toEqual([])
    }
  })
}
