/** The school's news: reading, liking, commenting and sharing. */
import { newsOf } from '../../demo/gateway/news/records'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, test, type App } from '../support/app'
import { learner, org } from '../support/lesson'

const { DYNAMICDETSIL: DETAIL, DYNAMICFRIENDSHELPDETAILS: APPEAL } = $mRoutesConfig
/**
 * The first post serves as the example; it carries the offer and the number of likes that the
 * tests count from.
 */
const [offer] = newsOf(org)

const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })

test('a news post goes from friend to friend, credits each of them for likes, and leads to its offer', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open()
  await app.scrollTo(10)
  await app.top.getByRole('heading', { name: '校园动态' }).scrollIntoViewIfNeeded()
  await app.top.getByRole('button', { name: offer.title }).click()
  await app.at(DETAIL).getByText('三十个空着的赞').waitFor()
  const link = await app.share()

  const friend = await app.friend()
  await friend.startAs('learner2')
  await friend.open(`/${link}`)
  await friend.at(DETAIL).getByText(`${offer.likes}人点赞`).waitFor()
  // Clears what was recorded so far, so that the first like found below is the friend's.
  await app.forgetRequests()
  await button(friend, '点赞').click()
  await expect(friend.text(`${offer.likes! + 1}人点赞`)).toBeVisible()
  await expect(button(friend, '点赞')).toBeHidden()
  const [like] = await app.requests(globel.addlikeDetails)
  // The like is credited to the learner whose link the friend opened.
  expect(like.body).toMatchObject({ type: '4', id: offer.id, recommendId: learner.id })

  // The link's own parameters hold one named `query`, whose value is JSON, so it is unpacked in
  // two steps.
  const query = new URLSearchParams((await friend.share()).split('?')[1]).get('query')!
  expect(JSON.parse(query)).toMatchObject({ comId: offer.id })
  // The friend's link must name the friend, or later likes would still be credited to the learner.
  expect(JSON.parse(query).shareStuId).not.toBe(learner.id)

  await friend.text(`${offer.likes! + 1}人点赞`).click()
  await expect(friend.text('早起的阿泽')).toBeVisible()
  await friend.back()
  await button(friend, '集赞领奖励').click()
  await expect(friend.at(APPEAL).getByRole('button', { name: '邀请好友来点赞' })).toBeVisible()

  // The feed knows about a like given on the post's own page, even after the phone's own "back".
  await button(app, '点赞').click()
  await expect(app.top.getByLabel('已点赞')).toBeVisible()
  await app.back()
  const card = app.top.locator('.corpnews-item').filter({ hasText: offer.title })
  await expect(card.getByLabel('已点赞')).toBeVisible()
})

test('a post whose offer collects no likes says so', async ({ app }) => {
  await app.startAs('learner')
  // Keeps the post's id and title but gives it a different relation, for which the page finds no
  // collection of likes.
  const post = { id: offer.id, title: offer.title, relationId: '5', relationType: 2005, dynamicText: '' }
  await app.answer({ path: globel.getOrgDynamicInfo, data: post })
  await app.open(DETAIL, { comId: offer.id })
  await button(app, '集赞领奖励').click()
  await app.told('这条动态没有集赞活动')
})

test('the feed loads more at the end of the page, and shows every post once', async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  await app.scrollTo(10)
  const posts = app.top.locator('.corpnews-item')
  for (const count of [10, 15, newsOf(org).length]) {
    // The whole step is repeated until enough posts are there, because a scroll may come before
    // the next ones have loaded.
    await expect(async () => {
      // The wheel acts on whatever lies under the pointer, so the pointer is first placed over the
      // feed.
      await app.page.mouse.move(195, 500)
      await app.page.mouse.wheel(0, 9000)
      expect(await posts.count()).toBeGreaterThanOrEqual(count)
    }).toPass()
  }
  const titles = await posts.locator('strong').allTextContents()
  // Comparing the full list in order reveals posts that are repeated, left out or misplaced.
  expect(titles.map((title) => title.trim())).toEqual(newsOf(org).map(({ title }) => title))
})

test('a new comment appears first, and a refused one stays in its input', async ({ app }) => {
  app.expectedFaults.push(/code 0/)
  await app.startAs('learner')
  await app.open(DETAIL, { comId: newsOf(org)[1].id })
  const field = app.top.getByPlaceholder('简单说说…')
  // Refuses the first attempt only, so pressing Enter again sends the same text successfully.
  await app.answer({ path: globel.addOrgEvaluation, code: 0, msg: '评论太频繁', times: 1 })
  await field.fill('下周轮到我跟岗！')
  await field.press('Enter')
  await app.told('评论太频繁')
  await expect(field).toHaveValue('下周轮到我跟岗！')

  await field.press('Enter')
  await expect(app.top.locator('.comment-detail-row').first()).toContainText('下周轮到我跟岗！')
  await expect(field).toHaveValue('')
})

test("a deleted post can't be shared", async ({ app }) => {
  await app.startAs('learner')
  const share = button(app, '分享')
  await app.open(DETAIL, { comId: offer.id })
  await expect(share).toBeVisible()

  // Set after the first opening, which showed that the button is normally there; the page pushed
  // next finds no post.
  await app.answer({ path: globel.getOrgDynamicInfo, data: null })
  await app.push(DETAIL, { comId: offer.id })
  await expect(app.text('动态已删除')).toBeVisible()
  await expect(share).toBeHidden()
})
