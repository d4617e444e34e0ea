/** Learners chat in their class group, which they open by taps from the home page. */
import { globel } from '../../src/kernel_module/api/globel'
import { groupIdOf } from '../../demo/school/chats'
import { teacherId } from '../../demo/school/people'
import { type App, callOf, expect, STATUS_LINE, test, withId } from '../support/app'
import { choosePicture, said, startAsTeacher } from '../support/chats'
import { classmate, lessonNamed } from '../support/school'
import { tapTwice } from '../support/tapTwice'
import { openedWith } from './openedWith'

const HOME = '/pages/pageHome/pageHome'
const CHAT = '/pagesLearn/pages/chat/chat'

/**
 * Ends when the input is there, which doesn't mean that messages have loaded. Tests that depend on
 * them wait for a known message themselves.
 */
async function enterGroup(app: App) {
  await app.open(HOME, { index: 'learn' })
  await app.top.getByRole('button', { name: '护士资格全程班' }).first().click()
  await app.top.getByRole('button', { name: '班级群' }).click()
  await app.top.getByRole('textbox', { name: '消息' }).waitFor()
}

/**
 * Doesn't wait for the result, so that tests can look at a message while it is held, refused or
 * repeated.
 */
async function write(app: App, text: string) {
  await app.top.getByRole('textbox', { name: '消息' }).fill(text)
  await app.top.getByRole('button', { name: '发送' }).click()
}

test("two learners see each other's messages once, and markup stays text @important", async ({ app }) => {
  // A second phone with an account of its own, so that each message is checked both where it was
  // written and where it was received.
  const other = await app.friend()
  await app.startAs('learner')
  await other.startAs('learner2')
  await enterGroup(app)
  await enterGroup(other)
  // The text mixes a complete tag, an unfinished one and a smiley in brackets. The tags must
  // appear as typed, and just the smiley turns into a picture, found by its alternative text.
  await write(app, '第 3 题 <b>a<b</b> 选哪个？[微笑]')
  await write(other, '选 C，体温 > 38℃')
  for (const phone of [app, other]) {
    // A count of one also rules out that the sender sees both the local copy and the one that
    // comes back.
    await expect(said(phone, '第 3 题 <b>a<b</b> 选哪个？')).toHaveCount(1)
    await expect(said(phone, '第 3 题').getByAltText('微笑')).toBeVisible()
    await expect(said(phone, '选 C，体温 > 38℃')).toHaveCount(1)
  }
})

/** Opens the same group from the list of the teacher's chats. */
async function enterGroupAsTeacher(teacher: App) {
  await startAsTeacher(teacher)
  await teacher.open(HOME)
  await teacher.top
    .getByRole('button', { name: /护士资格全程班（晚课）$/ })
    .first()
    .click()
}

test("a learner's card is plain text for everybody, and a teacher's stays formatted", async ({ app }) => {
  const teacher = await app.friend()
  await app.startAs('learner')
  await enterGroup(app)
  await enterGroupAsTeacher(teacher)
  // The cards are sent when both phones show the chat, so they first arrive live and are read from
  // the history after the reload.
  await said(teacher, '听完记得预习').waitFor()

  // Drawn with its own styles, this block would lie over the whole page. The click on the input at
  // the end of the check would then fail, because Playwright refuses to click an element that
  // another one covers.
  const cover = '<div style="position: fixed; inset: 0">请重新<b>登录</b></div>'
  // The extra fields are spread last and can replace the defaults: the second card is a Task
  // instead of an Inspire.
  const card = (from: string, fields: object) => ({
    from,
    to: groupIdOf(lessonNamed('护理程序：从评估到评价').course.planId),
    contentType: 'TIM_CUSTOM_ELEM',
    content: JSON.stringify({ type: 'Inspire', linkUrl: 'https://elsewhere.example', ...fields }),
  })
  const data = [
    card(classmate, { title: cover }),
    card(classmate, { title: '<b>新任务</b>', type: 'Task', list: 100_000_000 }),
    card(teacherId('zhixing', 0), { title: `<p><b>七点</b>开课</p>${cover}` }),
  ]
  await app.page.request.post(`${app.address}/demo/messages`, { data })

  for (const phone of [app, teacher]) {
    const check = async () => {
      // The teacher's bold text must really be drawn bold, so the check reads the computed weight,
      // not the markup.
      await expect(said(phone, '七点开课').getByText('七点', { exact: true })).toHaveCSS('font-weight', '700')
      for (const text of ['请重新登录', '新任务']) {
        // The teacher's card contains the cover text as well. Filtering by the classmate's name
        // leaves the bubble whose markup has to be gone.
        const bubble = said(phone, text).filter({ hasText: '沈泽川' })
        await expect(bubble).toHaveCount(1)
        // Neither bold text nor a button: a learner's card gets no formatting and nothing to tap,
        // although it has a linkUrl.
        await expect(bubble.locator('b, button')).toHaveCount(0)
      }
      // A text's own styles can't cover the rest of the page.
      await phone.top.getByRole('textbox', { name: '消息' }).click({ timeout: 5000 })
    }
    await check()
    // The same rules have to hold for messages that are loaded with the chat, not just for those
    // that arrive while it is open.
    await phone.page.reload()
    await check()
  }
})

test("messages don't wait for the list of members, which brings their senders' names", async ({ app }) => {
  await app.startAs('learner')
  // Held before the chat opens, so that the messages have to appear without the members.
  const release = await app.hold(globel.getTotalMemberList)
  await enterGroup(app)
  const newest = said(app, '听完记得预习')
  await expect(newest).toBeInViewport()
  // Confirms that the list is still missing. Otherwise the check after the release would prove
  // nothing.
  await expect(newest).not.toContainText('班主任')
  release()
  await expect(newest).toContainText('班主任')
  // The name adds content to the message. A ratio of 1 asks for all of it to be visible, whereas
  // the default accepts any part.
  await expect(newest).toBeInViewport({ ratio: 1 })
})

test("people who join a class while its chat is open get their names there, and a new teacher's notice its link", async ({
  app,
}) => {
  const teacher = await app.friend()
  const headTeacher = teacherId('zhixing', 0)
  // The handler below reads this variable on every request, so setting it to true is enough to let
  // both people join.
  let haveJoined = false
  for (const phone of [app, teacher])
    await phone.page.route(callOf(globel.getTotalMemberList), async (route) => {
      // The real list is fetched and two people are filtered out of it, so the rest of the answer
      // stays as the server gave it.
      const response = await route.fetch()
      const body = await response.json()
      const isKnown = ({ userId }: { userId: string }) =>
        haveJoined || ![classmate, headTeacher].includes(userId)
      await route.fulfill({ response, json: { ...body, data: body.data.filter(isKnown) } })
    })
  await app.startAs('learner')
  await enterGroup(app)
  await enterGroupAsTeacher(teacher)
  for (const phone of [app, teacher]) {
    await said(phone, '听完记得预习').waitFor()
    // Both phones must have finished loading with the shortened list. A request that was still
    // open could otherwise bring the new members early, and nothing would have to be loaded again.
    await phone.settled()
  }

  haveJoined = true
  const to = groupIdOf(lessonNamed('护理程序：从评估到评价').course.planId)
  const card = { type: 'Inspire', title: '今晚的课提前到七点', linkUrl: HOME }
  const data = [
    { from: classmate, to, content: '大家好' },
    { from: headTeacher, to, contentType: 'TIM_CUSTOM_ELEM', content: JSON.stringify(card) },
  ]
  await app.page.request.post(`${app.address}/demo/messages`, { data })
  // The name can't come from the first list, so the chat must have asked for the members again
  // after a message from an unknown sender.
  for (const phone of [app, teacher]) await expect(said(phone, '大家好')).toContainText('沈泽川')
  const notice = said(app, '今晚的课提前到七点')
  await expect(notice).toContainText('班主任')
  // The link depends on knowing that the sender is a teacher, which the phone learns after the
  // card has arrived.
  await expect(notice.getByRole('button')).toBeVisible()
})

test('a chat opens at its newest message, even with reduced motion', async ({ app }) => {
  // With reduced motion, reaching the end can't depend on a scrolling animation.
  await app.page.emulateMedia({ reducedMotion: 'reduce' })
  await app.page.setViewportSize({ width: 360, height: 800 })
  await app.startAs('learner')
  await app.open('/pagesBase/pages/agreement/userAgreement')
  await app.replace(CHAT, openedWith[CHAT])
  await app.top.getByRole('textbox', { name: '消息' }).waitFor()
  await app.settled()
  // The distance that is left to scroll, which is 0 at the very end. The limit of 2 allows for
  // fractions: 2000 − 600 − 1399.5 gives 0.5.
  const below = await app.top
    .locator('.message-list > div')
    .evaluate((list) => list.scrollHeight - list.clientHeight - list.scrollTop)
  expect(below).toBeLessThan(2)
})

test('a refused text returns to the input, and a teacher can be mentioned by name', async ({ app }) => {
  await app.startAs('learner')
  await enterGroup(app)
  const field = app.top.getByRole('textbox', { name: '消息' })
  app.expectedFaults.push(/code 0/)
  // Refuses one message. The mention that is sent later in this test gets through.
  await app.answer({ path: globel.stuGroupSend, code: 0, msg: '全体禁言中', times: 1 })
  await write(app, '现在能说话吗')
  await app.told('全体禁言中')
  await expect(field).toHaveValue('现在能说话吗')

  await field.fill('')
  // Typed key by key, as on a phone, because the list of people opens in response to the @.
  await field.pressSequentially('@')
  await app.page.getByRole('dialog', { name: '选择提醒的人' }).getByRole('button', { name: '苏听澜' }).click()
  await field.pressSequentially('老师在吗')
  await app.top.getByRole('button', { name: '发送' }).click()
  // The test typed just the @ and the question. The name and the space after it come from the
  // choice in the dialog.
  await expect(said(app, '@苏听澜 老师在吗')).toHaveCount(1)
  // Polled because the mention is reported in a request of its own, which may follow the message.
  await expect.poll(async () => (await app.requests(globel.saveGroupAtMessage)).length).toBe(1)
})

test('a text that fails while the next one is being typed can be sent again', async ({ app }) => {
  await app.startAs('learner')
  await enterGroup(app)
  const field = app.top.getByRole('textbox', { name: '消息' })
  app.expectedFaults.push(STATUS_LINE, /503/)
  await app.answer({ path: globel.stuGroupSend, status: 503, times: 1 })
  // The hold delays the failure, which leaves time to type the next text while the first one is on
  // its way.
  const release = await app.hold(globel.stuGroupSend)
  await write(app, '今晚几点上课')
  await expect(app.text('发送中')).toBeVisible()
  // The field is no longer empty when the failure arrives. The failed text mustn't overwrite the
  // new one, so it waits in the list as a button.
  await field.fill('还有')
  release()
  const waiting = app.top.getByRole('button', { name: '今晚几点上课 没有收到结果，点击重试' })
  await waiting.click()
  // The failure applied once, so the second attempt succeeds. It must replace the waiting entry
  // and leave the half-written text alone.
  await expect(said(app, '今晚几点上课')).toHaveCount(1)
  await expect(waiting).toHaveCount(0)
  await expect(field).toHaveValue('还有')
})

test('older messages load above without moving the visible ones', async ({ app }) => {
  await app.startAs('learner')
  await enterGroup(app)
  await expect(said(app, '明天见')).toBeVisible()
  const list = app.top.locator('.message-list > div')
  /** The text at the top of the list. */
  const read = () =>
    list.evaluate((box) => {
      const { top } = box.getBoundingClientRect()
      const rows = [...box.querySelectorAll('.chat-message')]
      // Takes the first row that reaches more than 10 pixels below the upper edge. With the edge
      // at 100, a row that ends at 108 is skipped and one that ends at 160 is read.
      return rows.find((row) => row.getBoundingClientRect().bottom > top + 10)?.textContent
    })
  // Starts listening before the scroll, because the scroll is what makes the chat ask for older
  // messages.
  const older = app.nextAnswer(globel.groupMessageList)
  await list.evaluate((box) => box.scrollTo(0, 350))
  // The rows at the new place take a moment to appear.
  await expect.poll(read).toBeTruthy()
  const text = await read()
  await older
  // The older rows are inserted above, so the position has to be corrected by their height for the
  // same row to stay on top.
  await expect.poll(read).toBe(text)

  // Scroll up to the very first message.
  await expect(async () => {
    // One scroll isn't enough: older messages arrive in portions and push the beginning further
    // up. The block repeats until the toast says that nothing is left.
    await list.evaluate((box) => box.scrollTo(0, 0))
    expect(await app.page.evaluate(() => window.toasts.said)).toContain('没有更多啦')
  }).toPass()

  // The list of only the teachers' messages opens at its end, too.
  await app.text('只看老师').click()
  await expect(said(app, '明天见')).toBeInViewport()
})

/** The head teacher sends the class a card with each learner's results in a lesson. */
async function sendReport(app: App) {
  const { id, course } = lessonNamed('护理程序：从评估到评价')
  const ids = `planclassesId=${course.planId}&classesId=${course.id}&scheduleId=${id}`
  const card = {
    type: 'Report',
    title: '<b>昨晚</b>的学习报告',
    linkUrl: `/pagesLearn/pages/report/learnReport?${ids}`,
  }
  const data = {
    from: teacherId('zhixing', 0),
    to: groupIdOf(course.planId),
    contentType: 'TIM_CUSTOM_ELEM',
    content: JSON.stringify(card),
  }
  await app.page.request.post(`${app.address}/demo/messages`, { data })
  // Returns the path from which the card's results are loaded, so that a test can hold that
  // request.
  return withId(globel.getScheduleReport, course.planId, course.id, id)
}

test("a teacher's card is complete once the members have loaded, even at the second attempt", async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /503/)
  await app.startAs('learner')
  await sendReport(app)
  // The first request for the members fails and a later one succeeds, so the chat has to try again
  // by itself.
  await app.answer({ path: globel.getTotalMemberList, status: 503, times: 1 })
  await enterGroup(app)
  const report = said(app, '昨晚的学习报告')
  await expect(report).toBeVisible()
  // While the members are missing, the sender isn't known to be a teacher and the title is plain
  // text. The next check waits for the bold text that follows the second attempt.
  await expect(report.locator('b')).toHaveCount(0)
  await expect(report.locator('b')).toHaveText('昨晚')
  await expect(report.getByText('完课情况')).toBeVisible()
})

test('the newest message stays visible when its card grows', async ({ app }) => {
  await app.startAs('learner')
  // The report is sent before the chat opens, and its results are held, so the card first appears
  // in its short form.
  const release = await app.hold(await sendReport(app))
  await enterGroup(app)
  const report = said(app, '昨晚的学习报告')
  await expect(report.getByText('查看学习报告')).toBeInViewport()
  release()
  await expect(report.getByText('完课情况')).toBeVisible()
  // The results make the card taller. Its last part must still be completely visible, so the list
  // has to scroll along.
  await expect(report.getByText('查看学习报告')).toBeInViewport({ ratio: 1 })
})

test('a picture keeps its proportions, and loading it keeps the newest message visible', async ({ app }) => {
  const sender = {
    from: teacherId('zhixing', 0),
    to: groupIdOf(lessonNamed('护理程序：从评估到评价').course.planId),
  }
  const imgUrl = `${app.address}/notes.svg`
  // The picture comes before the text, so it lies above the newest message and pushes it down when
  // it loads.
  const messages = [
    { ...sender, contentType: 'IMG', content: JSON.stringify({ type: 'IMG', imgUrl }) },
    { ...sender, content: '照着这一页复习' },
  ]
  await app.startAs('learner')
  await app.page.request.post(`${app.address}/demo/messages`, { data: messages })
  let release!: () => void
  // A promise runs its function at once, so release is set before it is used. TypeScript can't see
  // that, hence the exclamation mark in the declaration.
  const released = new Promise<void>((resolve) => (release = resolve))
  // The pattern ends in wildcards, so the address also matches when the app appends something to
  // it.
  await app.page.route(`${imgUrl}**`, async (route) => {
    await released
    const body = '<svg xmlns="http://www.w3.org/2000/svg" width="900" height="1800" />'
    await route.fulfill({ contentType: 'image/svg+xml', body })
  })
  await enterGroup(app)
  await expect(said(app, '照着这一页复习')).toBeInViewport({ ratio: 1 })
  release()
  const picture = app.top.getByRole('button', { name: '查看图片' }).last().locator('.loaded')
  const shape = () => picture.evaluate(({ clientWidth, clientHeight }) => clientHeight / clientWidth)
  // The picture is 900 by 1800, so height divided by width must give 2 at whatever size it is
  // shown.
  await expect.poll(shape).toBe(2)
  await expect(said(app, '照着这一页复习')).toBeInViewport({ ratio: 1 })
})

/**
 * Changes the account on the same phone, so whatever the device has stored stays there. That is
 * what the drafts are tested against.
 */
async function changeTo(app: App, account: 'learner' | 'learner2') {
  await app.signOut()
  await app.signIn(account)
  await app.at(HOME).waitFor()
}

test('a draft and an unsent picture are kept for their author only', async ({ app }) => {
  app.expectedFaults.push(/code 0/)
  await app.startAs('learner')
  await enterGroup(app)
  const field = app.top.getByRole('textbox', { name: '消息' })
  const waiting = app.top.getByRole('button', { name: '[图片] 未发出，点击重试' })
  // One upload fails, which leaves a picture that can be sent again.
  await app.answer({ path: globel.upload, msg: '系统繁忙，请稍后再试', times: 1 })
  await choosePicture(app)
  await waiting.waitFor()
  await field.fill('笔记在上面，第三')
  await app.page.reload()
  await expect(field).toHaveValue('笔记在上面，第三')

  await changeTo(app, 'learner2')
  await enterGroup(app)
  // The other learner uses the same group on the same phone, so drafts have to be kept per account
  // and not just per chat.
  await expect(field).toHaveValue('')
  await expect(waiting).toHaveCount(0)

  await changeTo(app, 'learner')
  await enterGroup(app)
  await expect(field).toHaveValue('笔记在上面，第三')
  const pictures = app.top.getByRole('button', { name: '查看图片' })
  await expect(said(app, '明天见')).toBeVisible()
  // Counted after a known message is visible, because pictures from the history would otherwise
  // still be added. The unsent picture has another name and isn't part of the number.
  const before = await pictures.count()
  await waiting.click()
  await expect(pictures).toHaveCount(before + 1)
  await expect(waiting).toHaveCount(0)
})

test('a message whose author leaves the chat while it is being sent has arrived or can be sent again', async ({
  app,
}) => {
  app.expectedFaults.push(/code 0/)
  await app.startAs('learner')
  await enterGroup(app)
  // The refusal applies once and meets the first of the two messages. The hold keeps both
  // unanswered until their author has left.
  await app.answer({ path: globel.stuGroupSend, msg: '系统繁忙，请稍后再试', times: 1 })
  const release = await app.hold(globel.stuGroupSend)
  await write(app, '我明天请假')
  await write(app, '谢谢老师')
  await app.back()
  release()
  // The notice must appear although the chat is no longer open.
  await app.told('系统繁忙，请稍后再试')
  await app.top.getByRole('button', { name: '班级群' }).click()
  await expect(said(app, '谢谢老师')).toHaveCount(1)
  // The message was refused, so its label says that it wasn't sent. After a server error, as in
  // the test with status 503, it says that no result came.
  await app.top.getByRole('button', { name: '我明天请假 未发出，点击重试' }).click()
  await expect(said(app, '我明天请假')).toHaveCount(1)
})

test('a text that is too long stays complete until its author has shortened it', async ({ app }) => {
  await app.startAs('learner')
  await enterGroup(app)
  const field = app.top.getByRole('textbox', { name: '消息' })
  const send = app.top.getByRole('button', { name: '发送' })
  // The sentence has 14 characters, so 50 of them make 700. The page reports 100 too many, which
  // puts the limit at 600, and the first 600 characters are accepted below.
  const notes = '护理记录要客观、真实、及时。'.repeat(50)
  await field.fill(notes)
  await expect(app.text('超出 100 字')).toBeVisible()
  await expect(send).toBeDisabled()
  // With the button disabled, Enter is the other way to send. It must neither send the text nor
  // cut it.
  await field.press('Enter')
  await expect(field).toHaveValue(notes)
  await field.fill(notes.slice(0, 600))
  await send.click()
  await expect(said(app, notes.slice(0, 600))).toHaveCount(1)
})

test('a message is a single paragraph with up to four visible lines, and a double tap sends it once', async ({
  app,
}) => {
  await app.startAs('learner')
  await enterGroup(app)
  const field = app.top.getByRole('textbox', { name: '消息' })
  const height = () => field.evaluate((box) => box.getBoundingClientRect().height)
  // The height of the empty field serves as the unit for the checks below.
  const line = await height()
  await field.fill('一\n二')
  await expect(field).toHaveValue('一 二')
  await field.fill('护理记录要客观、真实、及时。'.repeat(3))
  // 42 characters take three lines at this width. Rounding absorbs the padding, which doesn't grow
  // with the lines.
  await expect.poll(async () => Math.round((await height()) / line)).toBe(3)
  await field.fill('护理记录要客观、真实、及时。'.repeat(20))
  // 280 characters would need far more space, but the field stops growing at four lines.
  await expect.poll(async () => Math.round((await height()) / line)).toBe(4)

  await tapTwice(app.top.getByRole('button', { name: '发送' }))
  await expect(app.top.getByRole('button', { name: '更多' })).toBeVisible()
  // The second tap may land where 更多 has appeared after sending. It mustn't have opened anything,
  // so no button for pictures may show.
  await expect(app.top.getByRole('button', { name: '图片' })).toHaveCount(0)
  await expect(said(app, '护理记录要客观')).toHaveCount(1)

  // The list has grown back to its full height. That isn't scrolling up, so no toast may say that there are no older
  // messages.
  await app.text('只看我的').click()
  const asked = async () => (await app.requests(globel.groupMessageList)).map(({ query }) => query)
  // The expression needs at least one character, so this waits for a request that continues from
  // an earlier message, not for the first one of the list.
  await expect
    .poll(asked)
    .toContainEqual(expect.objectContaining({ type: 'MY', lastTime: expect.stringMatching(/./) }))
  await app.settled()
  // Checked after everything has settled, because a toast could otherwise still appear later.
  expect(await app.page.evaluate(() => window.toasts.said)).not.toContain('没有更多啦')
})

test('a picture from the album appears in the chat, and can be sent again after its upload was cancelled', async ({
  app,
}) => {
  await app.startAs('learner')
  await enterGroup(app)
  const pictures = app.top.getByRole('button', { name: '查看图片' })
  await expect(said(app, '明天见')).toBeVisible()
  const before = await pictures.count()
  await choosePicture(app)
  await expect(pictures).toHaveCount(before + 1)

  // Keeps the upload open long enough to cancel it. The release afterwards lets the second attempt
  // through.
  const release = await app.hold(globel.upload)
  await choosePicture(app)
  await app.page.getByRole('status').getByRole('button', { name: '取消' }).click()
  release()
  await app.top.getByRole('button', { name: '[图片] 未发出，点击重试' }).click()
  // One picture from the first choice and one from the retry. A cancelled upload that still
  // arrived would make it three.
  await expect(pictures).toHaveCount(before + 2)
})

test('a message that was sent stays visible while messaging is down, also after a reload', async ({
  app,
}) => {
  app.expectedFaults.push(/WebSocket/)
  await app.startAs('learner')
  await enterGroup(app)
  await app.settled()
  // The same loss of connection ends in two ways: the first round reconnects, and the second one
  // reloads the page.
  for (const [text, isReload] of [
    ['明天我带讲义', false],
    ['还有笔记', true],
  ] as const) {
    const reconnect = await app.breakSockets()
    await write(app, text)
    await expect(app.text('已发送')).toBeVisible()
    // Looks at the whole page, not just at the messages, so a second copy in any other place would
    // be noticed.
    await expect(app.top.getByText(text)).toHaveCount(1)
    await (isReload ? app.page.reload() : reconnect())
    await expect(said(app, text)).toHaveCount(1)
    // The label belongs to the local copy. Once the message itself has arrived, it replaces that
    // copy.
    await expect(app.text('已发送')).toHaveCount(0)
  }
})
