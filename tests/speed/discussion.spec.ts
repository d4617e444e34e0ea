/*
 * Scrolls through a discussion of a thousand comments and measures the work for each frame. The
 * comments come from a prepared answer, which has to be set before the page is opened.
 */
import { id } from '../../demo/school/ids'
import { expect, globel, test } from '../support/app'
import { workOf } from './work'

/**
 * Lengths and replies vary, so rows differ in height: the sixth comment has its text twice and
 * five replies.
 */
const comments = Array.from({ length: 1000 }, (_, at) => ({
  id: String(at + 1),
  stuName: `学员${at + 1}`,
  content: '第一份工作我选了县医院，工资不高，但什么都能上手。'.repeat(1 + (at % 4)),
  commentDate: '2026-09-01 08:00',
  likeNum: at % 50,
  jobCommentList: Array.from({ length: at % 6 }, (_, reply) => ({
    id: `${at}-${reply}`,
    stuName: '早起的阿泽',
    content: '请问夜班一个月大概几个？',
    commentDate: '2026-09-01 09:00',
  })),
}))

test('a thousand comments scroll without dropping frames', async ({ app }) => {
  await app.answer({ path: globel.jobGetCommentList, data: { records: comments, total: 1000 } })
  await app.startAs('learner')
  await app.open('/pagesJob/pages/discussComment/discussComment', { id: id('topiczhixing', 2) })
  await expect(app.text('学员1')).toBeVisible()
  await app.settled()
  const workDone = await workOf(app)
  const before = await workDone()
  const STEPS = 60
  await app.top.locator('.page-scroll').evaluate(async (box, steps) => {
    for (let step = 0; step < steps; step++) {
      box.scrollTop += 300
      // Waits for a frame after each step, so 60 steps scroll up to 18,000 pixels in 60 frames.
      await new Promise(requestAnimationFrame)
    }
  }, STEPS)
  const perFrame = Math.round(((await workDone()) - before) / STEPS)
  console.log(`${perFrame} ms of work a frame (at most 12)`)
  expect(perFrame).toBeLessThanOrEqual(12)
  // Only a small part of the thousand rows may exist in the document at once.
  expect(await app.top.locator('.discussion-row').count()).toBeLessThan(40)
})
