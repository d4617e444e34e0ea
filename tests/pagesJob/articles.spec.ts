/*
 * Plays readers of one article who comment, reply, like and share, and checks what the app shows
 * them and what a second reader gets to see. Most tests start a learner, open the same article and
 * scroll to its comments, which openArticle does. Texts are then sent through write, either in the
 * bar at the foot of the page or in the dialog with the replies. Where two people are involved, a
 * second app is started as another learner, and the first one loads the article again to see the
 * changes.
 */
import { id } from '../../demo/school/ids'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'
import { readCode } from '../support/code'

const ARTICLE = '/pagesJob/pages/recruitReadDetail/recruitReadDetail'
const article = id('articlezhixing', 1)

/**
 * Matches a part of the text, so several rows can fit. Callers that look for a text which isn't
 * unique add first().
 */
const comment = (app: App, text: string) =>
  app.top.locator('.post-comment .comment-row').filter({ hasText: text })

/**
 * Takes the surrounding element and not the app, because the page's foot and the replies' dialog
 * each have their own textbox. Enter sends the text.
 */
async function write(bar: ReturnType<App['page']['locator']>, text: string) {
  await bar.getByRole('textbox').fill(text)
  await bar.getByRole('textbox').press('Enter')
}

async function openArticle(app: App) {
  await app.open(ARTICLE, { id: article })
  await app.top.locator('.post-comment').scrollIntoViewIfNeeded()
}

test("two readers of an article see each other's comments and likes", async ({ app }) => {
  await app.startAs('learner')
  await openArticle(app)
  await expect(app.text('评论 27')).toBeVisible()
  await write(app.top.locator('.page-foot'), '公章的事，我上个月刚吃过亏')
  await expect(app.text('评论 28')).toBeVisible()

  const friend = await app.friend()
  await friend.startAs('learner2')
  await openArticle(friend)
  const found = comment(friend, '刚吃过亏')
  await found.getByRole('button', { name: '赞' }).click()
  await found.getByRole('button', { name: '回复' }).click()
  const sheet = friend.page.getByRole('dialog')
  await expect(sheet.getByLabel('评论')).toBeFocused()
  await write(sheet, '后来怎么补的？')
  // The dialog lists the answered comment itself and then its replies: one comment and one new
  // reply make two rows.
  await expect(sheet.locator('.comment-row')).toHaveCount(2)
  await friend.back()
  await expect(found).toContainText('1 回复')

  await openArticle(app)
  // The reload makes the app fetch the comments afresh, including what the friend has added
  // meanwhile.
  await app.page.reload()
  await app.top.locator('.post-comment').scrollIntoViewIfNeeded()
  const own = comment(app, '刚吃过亏')
  await expect(own).toContainText('早起的阿泽@晚风有信：后来怎么补的？')
  // The 1 comes from the friend's like. The button isn't pressed, because this learner hasn't
  // liked the comment.
  await expect(own.getByRole('button', { name: '赞 1' })).toHaveAttribute('aria-pressed', 'false')
})

test('a comment whose response is lost appears once, and its input is emptied', async ({ app }) => {
  await app.startAs('learner')
  await openArticle(app)
  await expect(app.text('评论 27')).toBeVisible()
  app.expectedFaults.push(/ERR_FAILED/, /→ no answer/)
  await app.page.route(`**${globel.commentArticle}`, async (route) => {
    // Only sending is disturbed. Reading uses the same path and has to go on working, or the app
    // couldn't find out that the comment has arrived.
    if (route.request().method() !== 'POST') return route.fallback()
    // The request reaches the server and takes effect there, and only then does the app see a
    // failure. Aborting without the fetch would test a comment that never arrived.
    await route.fetch()
    await route.abort()
  })
  const foot = app.top.locator('.page-foot')
  await write(foot, '公章的事，我上个月刚吃过亏')
  await expect(app.text('评论 28')).toBeVisible()
  await expect(comment(app, '刚吃过亏')).toHaveCount(1)
  await expect(foot.getByRole('textbox')).toHaveValue('')
})

test('a tap leads from a long article to its comments, and another one back to the same line', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open(ARTICLE, { id: article })
  const line = app.text('实习证明最容易出问题')
  const comments = app.top.getByRole('heading', { name: '评论 27' })
  // The button has the same name as the heading, so only the role tells them apart. It leads to
  // the comments and, tapped again, back to the line.
  const door = app.top.getByRole('button', { name: '评论 27' })
  await door.click()
  await expect(comments).toBeInViewport()
  await expect(line).not.toBeInViewport()
  await door.click()
  await expect(line).toBeInViewport()
})

test('a reply goes to the chosen comment, also after a break, and the next text to everybody', async ({
  app,
}) => {
  const sheet = app.page.getByRole('dialog')
  const bar = sheet.getByRole('textbox')
  // Row 0 is the comment itself and row 1 the first one below it. The locator goes by position, so
  // it finds another reply once a new one takes that place.
  const answered = sheet.locator('.comment-row').nth(1)
  const openReplies = async () => {
    await openArticle(app)
    await comment(app, '转给同宿舍').first().getByRole('button', { name: '查看全部' }).click()
  }
  await app.startAs('learner')
  await openReplies()
  await answered.getByRole('button', { name: '回复' }).click()
  await expect(bar).toHaveAttribute('placeholder', /^回复 用户/)
  await bar.fill('我也是')

  // Leaves the article with an unsent reply. After the return the input is empty, and the draft
  // comes back only when the same person is chosen again.
  await app.open()
  await openReplies()
  await expect(bar).toHaveValue('')
  await answered.getByRole('button', { name: '回复' }).click()
  await expect(bar).toBeFocused()
  await expect(bar).toHaveValue('我也是')
  const other = sheet.locator('.comment-row').nth(2)
  await other.getByRole('button', { name: '回复' }).click()
  await expect(bar, 'an older reply stays with the person it answers').toHaveValue('')
  await answered.getByRole('button', { name: '回复' }).click()
  await expect(bar).toHaveValue('我也是')
  await bar.press('Enter')
  // The new reply now stands directly below the comment, so from here on this locator means the
  // learner's own latest reply.
  await expect(answered).toContainText('我也是//@')
  await expect(bar).toHaveAttribute('placeholder', '发表你的观点吧')
  await expect(bar).toBeFocused()

  // This text is typed while nobody is chosen, so it moves along to whoever is chosen next. A
  // draft that was begun for one person, as above, stays with that person.
  await bar.fill('谢谢你')
  await answered.getByRole('button', { name: '回复' }).click()
  await expect(bar, 'the text goes along to the chosen comment').toHaveValue('谢谢你')
  await expect(bar).toBeFocused()
  await sheet.getByRole('button', { name: '不再回复' }).click()
  await expect(bar, 'the text goes back to the first comment').toHaveValue('谢谢你')
  await expect(sheet.getByRole('button', { name: '不再回复' })).toHaveCount(0)
  await answered.getByRole('button', { name: '回复' }).click()
  // The answer is held until the learner has typed more. Otherwise it could arrive before the
  // fill, and emptying the input would go unnoticed.
  const release = await app.hold(globel.commentArticle)
  await bar.press('Enter')
  await bar.fill('谢谢你，明天见')
  release()
  await expect(answered).toContainText('谢谢你//@')
  await expect(bar, 'the learner was typing on').toHaveValue('谢谢你，明天见')
})

test('an article that is opened again shows new replies', async ({ app }) => {
  // Takes the phone as a parameter, since the learner and the friend both look for this comment.
  const talk = (phone: App) => comment(phone, '转给同宿舍').first()
  const sheet = app.page.getByRole('dialog')
  const openReplies = async () => {
    await app.push(ARTICLE, { id: article })
    await talk(app).getByRole('button', { name: '查看全部' }).click()
  }
  await app.startAs('learner')
  // Puts a page below the article, so that going back can close the article completely.
  await app.open()
  await openReplies()
  await expect(sheet).toContainText('坚持了两周')
  // The first step back closes only the dialog, the second one the article. The count of 0 makes
  // sure that the next visit builds a new page.
  await app.back()
  await expect(sheet).toBeHidden()
  await app.back()
  await expect(app.at(ARTICLE)).toHaveCount(0)

  const friend = await app.friend()
  await friend.startAs('learner2')
  await openArticle(friend)
  await talk(friend).getByRole('button', { name: '回复' }).first().click()
  await write(friend.page.getByRole('dialog'), '我们宿舍也在看')
  await expect(friend.page.getByRole('dialog')).toContainText('我们宿舍也在看')

  await openReplies()
  await expect(sheet).toContainText('我们宿舍也在看')
})

test('after an error, a like is undone, and a text can be sent again', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /→ (500|200, code 0)/)
  await app.startAs('learner')
  await openArticle(app)
  const first = app.top.locator('.post-comment .comment-row').first()
  const like = first.getByRole('button', { name: '赞' })
  // The label includes the number of likes, as in 赞 1, so comparing it later shows that the number
  // is restored too.
  const before = await like.getAttribute('aria-label')
  const liking = `${globel.commentArticle}/{id}/like`
  await app.answer({ path: liking, status: 500 })
  // While the failing answer is held, the like already shows as given. Only the release brings the
  // error that undoes it.
  const release = await app.hold(liking)
  await like.click()
  await expect(like).toHaveAttribute('aria-pressed', 'true')
  release()
  await expect(like).toHaveAttribute('aria-pressed', 'false')
  await expect(like).toHaveAttribute('aria-label', before!)

  // Twice: the app reads the comments first, from the same path.
  await app.answer({ path: globel.commentArticle, code: 0, msg: '系统繁忙', times: 2 })
  const bar = app.top.locator('.page-foot')
  await write(bar, '信号不好，再试一次')
  await app.told('系统繁忙')
  await expect(bar.getByRole('textbox')).toHaveValue('信号不好，再试一次')
  // Both prepared errors are used up by now, so the same text gets through without being typed
  // again.
  await bar.getByRole('button', { name: '发送' }).click()
  await expect(comment(app, '再试一次')).toBeVisible()
  await expect(bar.getByRole('textbox')).toHaveValue('')
})

test('with two articles open, only the top one opens its replies, and the other one keeps its comments', async ({
  app,
}) => {
  await app.startAs('learner')
  await openArticle(app)
  await app.top.getByRole('button', { name: /健康管理师/ }).click()
  await app.text('健康管理师证书能做什么工作').waitFor()
  await write(app.top.locator('.page-foot'), '体检中心招人吗？')
  await comment(app, '体检中心').getByRole('button', { name: '回复' }).click()
  // The first article is still open below. A count of exactly one shows that it doesn't open a
  // dialog of its own.
  await expect(app.page.getByRole('dialog')).toHaveCount(1)
  await app.back()
  await expect(app.page.getByRole('dialog')).toBeHidden()
  await app.back()
  await expect(app.text('评论 27')).toBeVisible()
  await expect(app.page.getByRole('dialog')).toBeHidden()
  await comment(app, '转给同宿舍').first().getByRole('button', { name: '查看全部' }).click()
  await expect(app.page.getByRole('dialog')).toContainText('坚持了两周')
})

test("an article's poster has a QR code that opens it for a friend and names the learner who shared it", async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open(ARTICLE, { id: article })
  await app.top.locator('.edge-tab').click()
  await app.page.getByRole('button', { name: '分享朋友圈' }).click()
  await app.page.getByRole('button', { name: '发表' }).waitFor()
  // Takes the latest picture that the page has handed out, which is the poster just shared.
  const { picture } = await app.page.evaluate(() => window.handedOut!.at(-1)!)
  const link = await readCode(app.page, picture, { left: 0.359, fromEnd: 0.51, size: 0.282 })

  const friend = await app.friend()
  await friend.startAs('learner2')
  // Follows the address from the QR code as it is, so the link alone has to lead to the article.
  await friend.page.goto(link)
  await friend.at(ARTICLE).waitFor()
  // The sharer's id comes from the first phone's storage, because the friend's phone holds another
  // learner.
  const sharer = await app.page.evaluate(() => JSON.parse(localStorage.getItem('userInfo')!).id)
  expect(await friend.openOptions()).toMatchObject({ id: article, shareStuId: sharer })
})
