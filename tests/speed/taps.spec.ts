/*
 * Measures how long the page itself works between a tap and the next page's header, and fails when
 * the median exceeds `LIMIT`. Each run takes a fresh phone and taps the same door twice, so the
 * first tap includes loading the next page's code and the second doesn't. `tap` plants
 * `noteHeader` in the page first, because `workBetween` needs the marks 'tap' and 'header' that
 * the planted code sets.
 */
import type { Locator } from '@playwright/test'
import { expect, test, type App } from '../support/app'
import { lessonQuery } from '../support/lesson'
import { slowerProcessor } from './phone'
import { workBetween } from './work'

const RUNS = 5
/** How long (ms) the next page's header may take. */
const LIMIT = 100

declare global {
  interface Window {
    /** frames from the tap to the one with the new page's header */
    drawings?: Promise<number>
  }
}

/** Runs in the page: asking from outside would be too late. */
function noteHeader() {
  // The page with the door may have an `h1` as well, so only pages added after this moment count.
  const known = new Set(document.querySelectorAll('.page'))
  const hasHeader = () =>
    [...document.querySelectorAll('.page')].some((page) => !known.has(page) && page.querySelector('h1'))
  window.drawings = new Promise((resolve) => {
    const begin = () => {
      performance.mark('tap')
      let drawings = 0
      const look = () => {
        drawings += 1
        // Frame callbacks run before the frame is painted, so a count of 1 means that the header
        // is in the first frame after the tap.
        if (!hasHeader()) return requestAnimationFrame(look)
        performance.mark('header')
        resolve(drawings)
      }
      requestAnimationFrame(look)
    }
    // Capturing puts the mark ahead of the click handlers further down, so their work is measured
    // too.
    document.addEventListener('click', begin, { once: true, capture: true })
  })
}

async function tap(app: App, door: Locator) {
  const { x, y, width, height } = (await door.boundingBox())!
  await app.page.evaluate(noteHeader)
  const work = await workBetween(app, ['tap', 'header'], async () => {
    await app.page.touchscreen.tap(x + width / 2, y + height / 2)
    expect(await app.page.evaluate(() => window.drawings), 'frames until the header is complete').toBe(1)
  })
  // Measure the page's own work, not the elapsed time. Otherwise a busy machine would make the app look slow.
  return work * (await slowerProcessor())
}

const HOME = '/pages/pageHome/pageHome'
const rooms: [what: string, room: string, query: Record<string, string>, door: (app: App) => Locator][] = [
  ['a class', HOME, { index: 'learn' }, ({ top }) => top.getByRole('button', { name: '护士资格全程班' })],
  ['a product', HOME, { index: 'course' }, ({ top }) => top.getByRole('button', { name: '护考全程系统班' })],
  [
    'a lesson',
    '/pagesLearn/pages/todayScheduleList/todayScheduleList',
    {},
    ({ top }) => top.getByRole('button', { name: '静脉输液与输血' }),
  ],
  [
    'a chat',
    '/pagesLearn/pages/planclasses/index',
    { planclassesId: lessonQuery.planclassesId },
    ({ top }) => top.getByRole('button', { name: '专属学服' }),
  ],
]

/**
 * Sorts the given array in place. Five runs of 40, 90, 45, 60 and 50 give index 2, which is 50, so
 * one slow run doesn't decide.
 */
const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]

for (const [what, room, query, doorOf] of rooms)
  test(`a tap on ${what} shows the next page's header at once`, async ({ app }) => {
    const times = { 'code not loaded yet': [] as number[], 'code already loaded': [] as number[] }
    for (let run = 0; run < RUNS; run++) {
      const phone = await app.friend()
      await phone.startAs('learner')
      await phone.open(room, query)
      const door = doorOf(phone).first()
      await door.scrollIntoViewIfNeeded()
      await phone.settled()
      times['code not loaded yet'].push(await tap(phone, door))
      await phone.settled()
      await phone.back()
      await expect(phone.page.locator('.page')).toHaveCount(1)
      times['code already loaded'].push(await tap(phone, door))
      // Otherwise this phone would stay open during the remaining runs.
      await phone.page.context().close()
    }
    for (const [how, values] of Object.entries(times)) {
      const time = Math.round(median(values))
      console.log(`${time} ms into ${what}, ${how} (at most ${LIMIT})`)
      // A soft failure lets the second series be printed and checked as well.
      expect.soft(time, how).toBeLessThanOrEqual(LIMIT)
    }
  })
