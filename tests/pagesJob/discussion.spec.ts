/*
 * Drives the job section's discussion pages in a browser, from commenting, replying and liking to
 * asking and answering questions. Each test signs in as the learner, opens a page, types through
 * `field` and `write` or attaches files with `addPictures`, then checks the visible rows or the
 * requests that `app` recorded. Several tests leave a page and come back, to see which drafts,
 * reply targets and scroll positions survive. The tests share constants and helpers but no
 * variables, so none of them depends on another's locators or data in this code.
 */
import { id } from '../../demo/school/ids'
import { expect, globel, STATUS_LINE, test, type App } from '../support/app'

const TOPIC = '/pagesJob/pages/discussComment/discussComment'
const COMMENT = '/pagesJob/pages/discussQuestionList/discussQuestionList'

/**
 * Matches a part of the row's text, and replies are shown inside the row of their comment. A text
 * that occurs in several rows therefore needs `.first()` before an action or a single-element
 * check.
 */
const row = (app: App, text: string) => app.top.locator('.discussion-row').filter({ hasText: text })
const field = (app: App) => app.top.getByLabel('评论')

async function write(app: App, text: string) {
  await field(app).fill(text)
  await field(app).press('Enter')
}

async function addPictures(app: App, ...names: string[]) {
  // The wait starts before the taps and is awaited after them, because a file chooser that opens
  // before anyone listens would be missed.
  const picker = app.page.waitForEvent('filechooser')
  await app.top.getByRole('button', { name: '添加图片' }).click()
  await app.page.getByText('从相册选择').click()
  // A screenshot gives the files real PNG content that the page can display. All names share this
  // one buffer.
  const buffer = await app.page.screenshot()
  await (await picker).setFiles(names.map((name) => ({ name, mimeType: 'image/png', buffer })))
}

test('a topic can be commented on, replied to and liked', async ({ app }) => {
  await app.startAs('learner')
  await app.open(TOPIC, { id: id('topiczhixing', 1) })
  await write(app, '下周去社区卫生站面试')
  const own = row(app, '下周去社区卫生站面试')
  const like = own.getByRole('button', { name: '赞' })
  await like.click()
  // The locator still finds the button as 赞 while its text is 1, so its accessible name must not
  // depend on the count.
  await expect(like).toHaveText('1')
  await expect(like).toBeDisabled()

  const reply = own.getByRole('button', { name: '回复' })
  await reply.click()
  await expect(field(app)).toBeFocused()
  // Without the blur, the second tap would prove nothing: the field would still have the focus
  // from the first one. Choosing the same comment again has to focus it anew.
  await field(app).blur()
  await reply.click()
  await expect(field(app)).toBeFocused()
  await write(app, '带上实习证明')
  await expect(own).toContainText('晚风有信：带上实习证明')

  // The row now contains the reply too, so `.first()` keeps the locator down to one button if the
  // reply brings its own.
  await own.getByRole('button', { name: '回复' }).first().click()
  // Giving up the reply turns the next text into a comment of its own, which is why it is expected
  // in the first row and not inside `own`.
  await app.top.getByRole('button', { name: '不再回复' }).click()
  await write(app, '还有谁这周面试？')
  await expect(app.top.locator('.discussion-row').first()).toContainText('还有谁这周面试？')
})

test('a half-written reply comes back with the person it answers', async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pages/pageHome/pageHome', { index: 'job' })
  await app.top.getByRole('tab', { name: '职场问答' }).click()
  const question = app.top.getByRole('button', { name: /县医院还是三甲/ }).first()
  const answered = app.top.getByRole('button', { name: '不再回复' })
  // Locators are resolved at each use, so this one can be created before the topic page exists and
  // still works after the page has been reopened.
  const reply = app.at(TOPIC).getByRole('button', { name: '回复' }).first()
  await question.click()
  await reply.click()
  await expect(answered).toBeVisible()
  // Nothing was typed, so the chosen person is dropped on leaving. Waiting for `reply` first makes
  // sure that the page is back before the absence of 不再回复 is checked.
  await app.back()
  await question.click()
  await expect(reply).toBeVisible()
  await expect(answered).toHaveCount(0)

  await reply.click()
  await field(app).fill('下周去面试')
  // This time there is text, so both the text and the person it answers have to return, but
  // without taking the focus.
  await app.back()
  await question.click()
  await expect(field(app)).toHaveValue('下周去面试')
  await expect(answered).toBeVisible()
  await expect(field(app)).not.toBeFocused()
  await field(app).press('Enter')
  await app.told('回复成功')
  // An empty list here means that the text went out as a reply and not as a comment on the topic.
  // The list is read just once, so the success message has to come first.
  expect(await app.requests(globel.jobComment)).toEqual([])
  await expect(answered).toHaveCount(0)
})

test('leaving the page keeps a comment until it is sent', async ({ app }) => {
  const topic = { id: id('topiczhixing', 1) }
  await app.startAs('learner')
  await app.open()
  await app.goto('DISCUSSCOMMENT', topic)
  await field(app).fill('下周去面试')
  await app.back()
  await app.goto('DISCUSSCOMMENT', topic)
  await expect(field(app)).toHaveValue('下周去面试')

  // The response arrives after the learner has left again.
  const release = await app.hold(globel.jobComment)
  await field(app).press('Enter')
  // The request must be on its way before the page is left. Its response is still held back at
  // this point.
  await expect.poll(() => app.requests(globel.jobComment)).toHaveLength(1)
  await app.back()
  release()
  // Lets the released response be handled while the topic page is closed. Afterwards the comment
  // must be listed and the draft gone, although the page that sent it no longer existed.
  await app.settled()
  await app.goto('DISCUSSCOMMENT', topic)
  await expect(row(app, '下周去面试')).toBeVisible()
  await expect(field(app)).toHaveValue('')
})

test('all replies to a comment have their own page, and the list below keeps its scroll position', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open(TOPIC, { id: id('topiczhixing', 1) })
  const opened = app.top.locator('.discussion-row').filter({ hasText: '毕业那年投了四十份简历' }).first()
  await opened.scrollIntoViewIfNeeded()
  await opened.getByRole('button', { name: '查看全部' }).click()
  await expect(app.at(COMMENT)).toContainText('楼主')
  // Read the position only now: the tap may have scrolled the button out from under a fixed bar.
  const left = app.page.locator(`[data-route="${TOPIC.slice(1)}"] .page-scroll`)
  // `scrollTop` can be a fraction, and the comparison after the return is exact, hence the
  // rounding.
  const place = await left.evaluate((box) => Math.round(box.scrollTop))
  // A page that lost its position would be near 0, so a small value here would make the later
  // comparison meaningless.
  expect(place).toBeGreaterThan(300)
  // One scroll may not reach the end, so each pass scrolls to the loader again. `toPass` has no
  // time limit of its own by default; the 500 ms inside make a failed pass end soon enough to try
  // again.
  await expect(async () => {
    await app.top.locator('.load-more').scrollIntoViewIfNeeded()
    await expect(app.text('26条回复')).toBeVisible({ timeout: 500 })
  }).toPass()
  await write(app, '谢谢大家的建议')
  await expect(app.text('27条回复')).toBeVisible()

  // Empties the record so that the check at the end covers just the return: the new reply has to
  // show up in the list below without the comments being loaded again.
  await app.forgetRequests()
  await app.top.getByRole('button', { name: '返回' }).click()
  await expect(opened).toContainText('晚风有信：谢谢大家的建议')
  expect(await app.scrollTop()).toBe(place)
  expect(await app.requests(globel.jobGetCommentList)).toEqual([])
})

test('a question on the careers board is asked, found and answered', async ({ app }) => {
  const button = (name: string) => app.top.getByRole('button', { name, exact: true })
  await app.startAs('learner')
  await app.open('/pages/pageHome/pageHome', { index: 'job' })
  await app.top.getByRole('tab', { name: '职场问答' }).click()
  await button('我要提问').click()
  // The address contains 100 letters without a break, which could widen the page. The later check
  // with `ratio: 1` fails if that pushes any part of the 回答 button off the screen.
  await app.top
    .getByLabel('这一刻的想法')
    .fill(`夜班后怎么补觉？https://school.example/${'sleep'.repeat(20)}`)
  await button('发布').click()

  await app.top.getByRole('button', { name: /夜班后怎么补觉/ }).click()
  await app.at(TOPIC).waitFor()
  await expect(button('回答')).toBeInViewport({ ratio: 1 })
  await button('回答').click()
  await app.top.getByLabel('这一刻的想法').fill('拉上窗帘，先睡四个小时')
  await addPictures(app, 'a.png')
  await button('提交').click()
  const answer = app.top.getByRole('region', { name: '回答' })
  await expect(answer).toContainText('晚风有信拉上窗帘，先睡四个小时')
  await expect(answer.getByRole('button', { name: '放大第1张图片' }).locator('.loaded')).toBeVisible()
})

test('a question keeps its text and pictures until it has been sent', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /→ 500/)
  await app.startAs('learner')
  await app.open(TOPIC, { id: id('topiczhixing', 1) })
  await app.goto('DISCUSSADD')
  const publish = app.top.getByRole('button', { name: '发布', exact: true })
  await publish.click()
  await app.page.getByText('内容不能为空').waitFor()
  await app.page.getByRole('button', { name: '确定' }).click()

  await addPictures(app, 'a.png', 'b.png')
  await expect(app.text('2/9')).toBeVisible()
  const text = app.top.getByLabel('这一刻的想法')
  await text.fill('实习科室怎么选？')
  // A sideways drag inside the text selects it; elsewhere, it closes the page.
  const { x, y } = (await text.boundingBox())!
  // The drag runs 250 px to the right and starts 10 px inside the text field, so it has to count
  // as a selection and leave the page open.
  await app.drag({ x: x + 10, y: y + 20 }, { x: x + 260, y: y + 20 })
  await expect(text).toBeInViewport()

  await app.page.reload()
  await expect(text).toHaveValue('实习科室怎么选？')
  await expect(app.top.locator('.app-picture.loaded')).toHaveCount(2)
  // Fails one picture upload. The first attempt to publish must therefore end with a message and
  // both pictures still in place, and the second can succeed.
  await app.answer({ path: globel.jobSaveQuestionImageSource, status: 500, times: 1 })
  await publish.click()
  await app.told(/./)
  await expect(app.page.getByText('发布中')).toBeHidden()
  await expect(app.text('2/9')).toBeVisible()
  await publish.click()
  await app.at(TOPIC).waitFor()
  const [question] = await app.requests(globel.putQuestion)
  // `toMatchObject` compares array lengths, so `[{}, {}]` demands exactly two pictures, whatever
  // their fields are.
  expect(question.body).toMatchObject({ content: '实习科室怎么选？', imgList: [{}, {}] })
})
