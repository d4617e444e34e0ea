import { openTest, question } from '../pagesLearn/openTest'
import { expect, test } from '../support/app'
import { workOf } from './work'

test('a hundred questions swipe without dropping frames', async ({ app }) => {
  await openTest(app, '百题模拟考', '每月一考')
  await expect(app.text('1/100')).toBeVisible()
  const workDone = await workOf(app)
  const SWIPES = 7
  await app.settled()
  const before = await workDone()
  for (let at = 2; at < 2 + SWIPES; at++) {
    // The swipe must start after page and question have stopped moving.
    await expect.poll(async () => (await question(app).boundingBox())?.x).toBe(0)
    await app.drag({ x: 370, y: 600 }, { x: 20, y: 600 })
    await expect(app.text(`${at}/100`)).toBeVisible()
  }
  // A swipe is animated for about twenty frames of 16 ms. Three of them may be filled with work.
  const perSwipe = Math.round(((await workDone()) - before) / SWIPES)
  console.log(`${perSwipe} ms of work a swipe (at most 48)`)
  expect(perSwipe).toBeLessThanOrEqual(48)
})
