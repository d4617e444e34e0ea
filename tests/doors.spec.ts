/** Whoever taps a door finds a page behind it. */
import { existsSync } from 'node:fs'
import { expect, test, type App } from './support/app'

interface Door {
  name: string
  route: string
}

const HOME = '/pages/pageHome/pageHome'

/** Where many doors are. */
const rooms = [
  ...['home', 'course', 'job', 'learn', 'user'].map((index) => [HOME, { index }] as const),
  ['/pagesSystem/pages/user/more', {}],
  ['/pagesSystem/pages/user/aboutus', {}],
  ['/pagesSystem/pages/user/info', {}],
  ['/pagesLearn/pages/planclasses/index', {}],
] as const

/** Lists of jobs and articles have no end. */
const MOST = 120

/** Taps everything on the page on top, which stays where it is, and tells where each tap would have led. */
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
      // A tab of the page brings doors of its own: those that are there come first.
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
  test(`no door of the ${account}'s rooms ends at a notice`, async ({ app }) => {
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
