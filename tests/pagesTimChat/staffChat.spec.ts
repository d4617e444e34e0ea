/** Chats between staff and learners, and notices to classes. */
import type { Locator } from '@playwright/test'
import { groupIdOf } from '../../demo/school/chats'
import { teacherId } from '../../demo/school/people'
import { type App, expect, globel, STATUS_LINE, test } from '../support/app'
import { choosePicture, said, startAsTeacher } from '../support/chats'
import { lesson, subject } from '../support/lesson'
import { classmate, lessonNamed } from '../support/school'
import { tapTwice } from '../support/tapTwice'

/**
 * Leaves the app on the home tab in the teacher's role. Tests that use it can go straight to the
 * chats, because it returns only after the restart that the change of role causes.
 */
async function asTeacher(app: App) {
  await app.startAs('staff')
  await app.open('/pages/pageHome/pageHome', { index: 'user' })
  const firstId = async () => (await app.openPages())[0].id
  // The id has to be read before the role changes. If it were read after the tap, the restart
  // might already have happened, and the poll below would wait for a change that never comes.
  const before = await firstId()
  await app.top.getByRole('button', { name: '切换为老师' }).click()
  await app.told('切换身份成功')
  // The home page restarts a moment later, on the same tab.
  await expect.poll(firstId).not.toBe(before)
  // This tap comes after the wait because the page that is about to be replaced could swallow it.
  await app.top.getByRole('button', { name: '首页' }).click()
}

/** A learner's phone, in the class that the teacher serves. */
async function learnerInClass(app: App): Promise<App> {
  // The learner gets an App of its own, so a test can watch both phones side by side and see what
  // one does to the other.
  const learner = await app.friend()
  await learner.startAs('learner')
  await learner.open('/pages/pageHome/pageHome', { index: 'learn' })
  await learner.top.getByRole('button', { name: '护士资格全程班' }).first().click()
  return learner
}

/** Opens the class's group in the teacher's list of chats. */
const openGroup = (app: App) =>
  app.top
    .getByRole('button', { name: /护士资格全程班（晚课）$/ })
    .first()
    .click()

/**
 * Goes from the course to one of its lessons. It is a step of its own because a test that returns
 * to the first part of the sheet has to choose the lesson again.
 */
async function pickLesson(sheet: Locator) {
  await sheet.getByRole('button', { name: '基础护理学精讲' }).click()
  await sheet.getByRole('button', { name: '医院环境与病床单位' }).click()
}

/** Fills in a notice up to the choice of its text. */
async function chooseLesson(app: App) {
  // The returned locator is looked up again at each use. After the sheet has closed, it therefore
  // matches the next dialog that opens, also one for another class or after a reload.
  await app.top.getByRole('button', { name: '给护士资格全程班（晚课）发通知' }).first().click()
  const sheet = app.page.getByRole('dialog')
  await sheet.getByRole('button', { name: '课前预习' }).click()
  await pickLesson(sheet)
  await sheet.getByRole('button', { name: '下一步' }).click()
  return sheet
}

async function announceLesson(app: App) {
  const sheet = await chooseLesson(app)
  // Matches a proposed text by the lesson's name, so it is found only once the name has been
  // filled in. Waiting for the toast afterwards means that callers go on when the app has reported
  // the sending.
  await sheet.getByRole('button', { name: /医院环境与病床单位/ }).click()
  await sheet.getByRole('button', { name: '发送' }).click()
  await app.told('发送成功')
}

test('a lesson is announced to a class in a few taps, and opens from its card', async ({ app }) => {
  const learner = await learnerInClass(app)
  // The learner has the group open before the notice goes out, so the card must appear in a chat
  // that is already on screen.
  await learner.top.getByRole('button', { name: '班级群' }).click()

  await asTeacher(app)
  await announceLesson(app)

  const card = said(learner, '《医院环境与病床单位》的预习资料已经放好了')
  // The notice contains markup. The emphasised words have to become a real element, and the next
  // check makes sure that no tag or entity can be read as plain text.
  await expect(card.getByRole('strong')).toHaveText('十分钟')
  await expect(card).not.toContainText(/<|&nbsp;/)
  await card.getByRole('button').click()
  await expect(learner.at('/pagesLearn/pages/index/courseTimetable/courseDetail')).toBeVisible()
})

test('a notice whose lesson failed to load can only be sent once it names the lesson', async ({ app }) => {
  await asTeacher(app)
  app.expectedFaults.push(/code 0/)
  // The faked answer must be in place before the sheet asks for the lesson. That is why it comes
  // before the call of chooseLesson.
  await app.answer({ path: `${globel.getClassesSchedule}/`, msg: '系统繁忙，请稍后再试' })
  const sheet = await chooseLesson(app)
  // The single quotes are intended: the button shows the placeholder itself, since the lesson's
  // name never arrived.
  await sheet.getByRole('button', { name: '《${scheduleName}》的预习资料' }).click()
  await sheet.getByRole('button', { name: '发送' }).click()
  await app.told('请先补上或删去标出的内容')
  await app.answerNormally()
  // Loading again must repair the text that is already chosen. The teacher doesn't pick it a
  // second time, and the placeholder at its start gives way to the lesson's name.
  await sheet.getByRole('button', { name: '重新获取课程信息' }).click()
  const text = sheet.getByRole('textbox', { name: '编辑话术' })
  await expect(text).toHaveValue(/^《医院环境与病床单位》/)
  await sheet.getByRole('button', { name: '发送' }).click()
  await app.told('发送成功')
  // The teacher pressed the button twice but one request went out, so the first attempt was
  // stopped before it reached the server.
  expect(await app.requests(globel.sendMessageToServe)).toHaveLength(1)
})

test("two taps on 下一步 don't send a notice that is written already", async ({ app }) => {
  await asTeacher(app)
  const sheet = await chooseLesson(app)
  await sheet.getByRole('textbox', { name: '编辑话术' }).fill('教室换到三楼，带上听诊器。')
  // Going back keeps the written text. The test never fills it in again, and still sends a notice
  // at the end.
  await sheet.getByRole('button', { name: '上一步' }).click()
  await pickLesson(sheet)
  // As a text is written already, the next step can offer a working send button at once. The
  // second of the two quick taps must not count as a press on it.
  await tapTwice(sheet.getByRole('button', { name: '下一步' }), 400)
  // An unwanted request needs time to go out. Without the pause, the empty list below would prove
  // little.
  await app.page.waitForTimeout(800)
  expect(await app.requests(globel.sendMessageToServe)).toEqual([])
  // A separate tap after the pause has to work, so the protection against double taps may not
  // block the button for good.
  await sheet.getByRole('button', { name: '发送' }).tap()
  await app.told('发送成功')
})

test('a notice to a subject names all of its classes, also those that the search hides, and one to a class its subject', async ({
  app,
}) => {
  await asTeacher(app)
  const groups = app.top.locator('.group-row')
  // count() doesn't wait for anything. Without this line it could run before the list has loaded
  // and return 0.
  await groups.first().waitFor()
  const subjectRow = app.top.locator('.group-rows').filter({ hasText: '全部课程' })
  const count = await subjectRow.locator('.group-row').count()
  // With a single class, the search couldn't hide any, and the test would pass without testing
  // anything.
  expect(count).toBeGreaterThan(1)
  await app.top.getByRole('searchbox').fill('护考计')
  await expect(groups).toHaveCount(1)
  await app.top.getByRole('button', { name: '给全部课程的所有班群发通知' }).click()
  // The number was read before the search. If the subject had 4 classes, the sheet would have to
  // say 4 although the search leaves 1 row on the screen.
  await expect(app.page.getByRole('dialog')).toContainText(`发给全部课程的 ${count} 个班级群`)
  await app.back()
  await groups.getByRole('button', { name: /发通知$/ }).click()
  // The same line is expected on two ways to the sheet: from the row in the list, and from the
  // panel inside the chat. Both must know the subject of the class.
  const to = '发给知行岭-护考计算题一网打尽 · 全部课程'
  await expect(app.page.getByRole('dialog')).toContainText(to)
  await app.back()
  await groups.getByRole('button').first().click()
  await app.top.getByRole('button', { name: '更多' }).click()
  await app.top.getByRole('button', { name: '话术' }).click()
  await expect(app.page.getByRole('dialog')).toContainText(to)
})

test('an unsent notice comes back with its lesson, and only for the same class', async ({ app }) => {
  await asTeacher(app)
  const sheet = await chooseLesson(app)
  const text = sheet.getByRole('textbox', { name: '编辑话术' })
  await sheet.getByRole('button', { name: /医院环境与病床单位/ }).click()
  // Joins the proposed text and a line of the teacher's own, so the comparison after the reload
  // covers both.
  const written = `${await text.inputValue()}\n教室换到三楼，带上听诊器。`
  await text.fill(written)
  await app.back()
  // The next sheet matches the same locator. Without this wait, the checks for the other class
  // could look at the sheet that is just closing.
  await expect(sheet).toHaveCount(0)

  await app.top.getByRole('button', { name: '给急救员周末班发通知' }).first().click()
  await expect(sheet).toContainText('急救员周末班')
  // The other class begins with the choice of a kind of notice, which shows that the draft wasn't
  // carried over to it.
  await sheet.getByRole('button', { name: '课前预习' }).waitFor()
  // The reload empties the memory of the page, so the draft has to come from somewhere that
  // outlasts it.
  await app.page.reload()

  await app.top.getByRole('button', { name: '给护士资格全程班（晚课）发通知' }).first().click()
  await expect(text).toHaveValue(written)
  await expect(sheet).toContainText('课前预习：医院环境与病床单位')
  await sheet.getByRole('button', { name: '发送' }).click()
  await app.told('发送成功')
  // The visible text alone wouldn't show whether the draft kept its lesson. The request must also
  // carry the lesson's id and the kind of notice that were chosen before the reload.
  const [{ body }] = await app.requests(globel.sendMessageToServe)
  expect(body).toMatchObject({ scheduleId: lessonNamed('医院环境与病床单位').id, pushType: 'COURSE_PREVIEW' })
})

test('a teacher answers a student, and withdraws a message for both', async ({ app }) => {
  await asTeacher(app)
  await app.top.getByRole('tab', { name: '学员' }).click()
  await app.top.getByRole('button', { name: /林知夏/ }).click()
  await app.top.getByRole('textbox', { name: '消息' }).fill('明天来办公室一趟')
  await app.top.getByRole('button', { name: '发送' }).click()
  await expect(said(app, '明天来办公室一趟')).toHaveCount(1)

  // The learner comes in after the first message was sent and finds it on opening the chat. The
  // picture below is sent while the chat is open, so both ways of receiving are covered.
  const learner = await learnerInClass(app)
  await learner.top.getByRole('button', { name: '专属学服' }).click()
  await expect(said(learner, '明天来办公室一趟')).toHaveCount(1)

  await choosePicture(app)
  await expect(learner.top.getByRole('button', { name: '查看图片' })).toBeVisible()
  // The text message went through the same request, so only the last one is the picture. Its
  // content is a JSON string inside the body and must be parsed before its fields can be compared.
  const [{ body }] = (await app.requests(globel.teacherC2CSend)).slice(-1)
  expect(JSON.parse(String(body.content))).toMatchObject({
    type: 'IMG',
    title: expect.stringMatching(/\.\w+$/),
  })

  // The history has ids of its own, which the messaging service doesn't know.
  const loaded = app.nextAnswer(globel.singleMessageList)
  // The wait for the history was set up before this reload, so that a quick answer can't be
  // missed. The bubble is pressed only after that answer has come.
  await app.page.reload()
  await loaded
  const bubble = said(app, '明天来办公室一趟')
  // A pointer that goes down and isn't released acts as a long press, which opens the dialog for
  // withdrawing.
  await bubble.dispatchEvent('pointerdown')
  await app.page.getByRole('dialog', { name: '撤回' }).getByRole('button', { name: '确定' }).click()
  await app.told('撤回成功')
  const [{ path }] = await app.requests('/b/classes/messageSingle/{id}')
  // The id in the path begins with the teacher's id and a hyphen. This pins down which kind of id
  // the app sends for a message that came from the history.
  expect(path).toContain(`${globel.revocationMessage}${teacherId('zhixing', 0)}-`)
  for (const phone of [app, learner]) await expect(said(phone, '明天来办公室一趟')).toHaveCount(0)
  // Each side reads its own wording: the learner that the other person withdrew a message, the
  // teacher that they did so themselves.
  await expect(learner.text('对方撤回了一条消息')).toBeVisible()
  await expect(app.text('你撤回了一条消息')).toBeVisible()

  // The list of chats doesn't show it any more either.
  await app.top.getByRole('button', { name: '返回' }).click()
  await app.top.getByRole('tab', { name: '学员' }).click()
  const chat = app.top.getByRole('button', { name: /林知夏/ })
  // The row must stay in the list; only the withdrawn text may vanish from it.
  await expect(chat).toBeVisible()
  await expect(chat).not.toContainText('明天来办公室一趟')
})

test("a teacher sees from which class a student writes, and finds all cards in the chat's history", async ({
  app,
}) => {
  await asTeacher(app)
  await app.top.getByRole('tab', { name: '学员' }).click()
  await app.top.getByRole('button', { name: /林知夏/ }).click()

  const learner = await app.friend()
  await learner.startAs('learner')
  const group = groupIdOf(lesson.course.planId, subject.id)
  await learner.open('/pagesLearn/pages/chat/chat', { groupID: group, chatType: 'GROUP' })
  await expect(learner.text('护士资格全程班（晚课）')).toBeVisible()
  await learner.top.getByRole('button', { name: '班级成员' }).click()
  const members = learner.page.getByRole('dialog', { name: '班级成员' })
  // The private chat is entered through the members of a class. That origin is what the teacher is
  // told further down, so opening the chat in another way wouldn't do.
  await members.getByRole('button', { name: '苏听澜' }).click()
  await learner.top.getByRole('textbox', { name: '消息' }).fill('老师在吗')
  await learner.top.getByRole('button', { name: '发送' }).click()
  // The teacher has had this chat open since before the learner wrote, so the message and the line
  // about the class must both arrive without a reload.
  await expect(said(app, '老师在吗')).toHaveCount(1)
  await expect(app.text(/晚风有信从护士资格全程班（晚课）进入聊天/)).toBeVisible()

  await app.goto('GROUPCHATHISTORYLIST', {
    senderId: teacherId('zhixing', 0),
    receiverId: group,
    type: 'GROUP',
  })
  const list = app.top.locator('.message-list > div')
  for (const card of [/您的岗位胜任力为：0分/, /\[出勤情况\]/, /【任务1】去复习 >/])
    await expect(async () => {
      // Each try scrolls 300 px further up and then looks for the card for at most 300 ms. A miss
      // therefore leads quickly to the next scroll, until the part of the history with the card
      // has been rendered.
      await list.evaluate((box) => box.scrollBy(0, -300))
      await expect(app.top.getByRole('article').filter({ hasText: card })).toBeVisible({ timeout: 300 })
    }).toPass()
})

test("a message with fields of wrong types doesn't stop the teacher's list of students", async ({ app }) => {
  await asTeacher(app)
  await app.top.getByRole('tab', { name: '学员' }).click()
  // The list has to be on screen before the odd message arrives, since the test is about a list
  // that receives it while running.
  await app.top.getByRole('button', { name: /林知夏/ }).waitFor()
  // The extension is valid JSON, but its title is an object where a text belongs. Parsing
  // succeeds, and trouble could only start when the title is used.
  const payload = { data: 'NOTICE', extension: '{"title":{}}' }
  await app.page.request.post(`${app.address}/demo/messages`, {
    data: { from: classmate, to: teacherId('zhixing', 0), payload },
  })

  const learner = await learnerInClass(app)
  await learner.top.getByRole('button', { name: '专属学服' }).click()
  await learner.top.getByRole('textbox', { name: '消息' }).fill('老师，今晚的考试我交不了卷')
  await learner.top.getByRole('button', { name: '发送' }).click()
  // An ordinary message that comes after the odd one must still change the row. This shows that
  // the list goes on handling messages.
  await expect(app.top.getByRole('button', { name: /林知夏/ })).toContainText('今晚的考试我交不了卷')
})

test("after a reload, a student's chat leads back to the class group", async ({ app }) => {
  await asTeacher(app)
  await openGroup(app)
  await app.top.getByRole('tab', { name: '群管理' }).click()
  await app.top.getByRole('button', { name: '和林知夏聊天' }).click()
  await expect(app.top.getByRole('heading', { name: '林知夏' })).toBeVisible()
  // The private chat was opened from the group. The reload must keep the way back as well as the
  // chat itself.
  await app.page.reload()
  await expect(app.top.getByRole('heading', { name: '林知夏' })).toBeVisible()

  await app.back()
  await app.top.getByRole('textbox', { name: '消息' }).fill('大家晚上好')
  await app.top.getByRole('button', { name: '发送' }).click()
  await expect(said(app, '大家晚上好')).toHaveCount(1)
  // The private chat and the group have the same text field and button, so the bubble alone
  // doesn't prove where the message went. No private request and one to the right group do.
  expect(await app.requests(globel.teacherC2CSend)).toEqual([])
  const [{ body }] = await app.requests(globel.teacherGroupSend)
  expect(body).toMatchObject({ content: '大家晚上好', groupId: groupIdOf(lesson.course.planId, subject.id) })
})

test('a teacher can mention students but not colleagues, and markup stays as it was typed', async ({
  app,
}) => {
  await asTeacher(app)
  await openGroup(app)
  // The characters are typed one by one, as the @ has to be noticed as a keystroke to open the
  // list of people.
  await app.top.getByRole('textbox', { name: '消息' }).pressSequentially('@')
  const people = app.page.getByRole('dialog', { name: '选择提醒的人' })
  // An empty list has no colleagues in it either. Waiting for a student first makes the next check
  // meaningful.
  await people.getByRole('button', { name: '林知夏' }).waitFor()
  await expect(people.getByRole('button', { name: '苏听澜' })).toHaveCount(0)
  await people.getByPlaceholder('搜索').fill('林')
  await people.getByRole('button', { name: '林知夏' }).click()
  await app.top.getByRole('textbox', { name: '消息' }).pressSequentially('换行写<br>就行')
  await app.top.getByRole('button', { name: '发送' }).click()
  await expect(said(app, '@林知夏 换行写<br>就行')).toHaveCount(1)

  await app.top.getByRole('textbox', { name: '消息' }).pressSequentially('@')
  // The search for 林 from the first mention must not linger, or the second list would open with
  // people missing.
  await expect(people.getByPlaceholder('搜索')).toHaveValue('')
})

test('the newest message stays visible when a panel takes room from the chat', async ({ app }) => {
  await asTeacher(app)
  await openGroup(app)
  const newest = app.top.getByRole('article').filter({ hasText: '听完记得预习' })
  const more = app.top.getByRole('button', { name: '更多' })
  // A ratio of 1 asks for the whole bubble. It is checked before the panel opens, so a later
  // failure can be put down to the panel.
  await expect(newest).toBeInViewport({ ratio: 1 })
  // The panel opens, closes and opens again, because the list has to keep its end in view when it
  // grows as well as when it shrinks.
  for (const isOpen of ['true', 'false', 'true']) {
    await more.click()
    await expect(more).toHaveAttribute('aria-expanded', isOpen)
    await app.settled()
    await expect(newest).toBeInViewport({ ratio: 1 })
  }
})

test('a mention leads the teacher to the group, and disappears once it has been read', async ({ app }) => {
  const learner = await learnerInClass(app)
  await learner.top.getByRole('button', { name: '班级群' }).click()
  const mention = async (question: string) => {
    const field = learner.top.getByRole('textbox', { name: '消息' })
    await field.pressSequentially('@')
    await learner.page.getByRole('dialog').getByRole('button', { name: '苏听澜' }).click()
    await field.pressSequentially(question)
    // The wait is set up before the button is pressed, so the answer can't slip by. Until the
    // mention is stored, the teacher's list could load without it.
    const stored = learner.nextAnswer(globel.saveGroupAtMessage)
    await learner.top.getByRole('button', { name: '发送' }).click()
    await stored
  }
  await mention('今晚几点上课？')

  await asTeacher(app)
  const groups = app.top.locator('.group-row')
  await app.top.getByRole('searchbox').fill('急救员')
  // An array with one pattern also demands that there is exactly one row. Clearing the search must
  // then bring back the other group together with its mark.
  await expect(groups).toHaveText([/急救员周末班/])
  await app.top.getByRole('searchbox').fill('')

  app.expectedFaults.push(STATUS_LINE, /503/)
  await app.answer({ path: globel.groupMessageList, status: 503 })
  await app.top.getByRole('button', { name: '[有人@我]' }).click()
  // Messaging sends this request once more after it has signed in.
  await app.top.getByRole('textbox', { name: '消息' }).waitFor()
  // The repeated request has to fail too. If normal answers returned earlier, the repetition could
  // load the messages and the error would not be shown.
  await app.settled()
  await expect(app.text('消息没有加载出来')).toBeVisible()
  await app.answerNormally()
  await app.top.getByRole('button', { name: '重新加载' }).click()
  await expect(said(app, '今晚几点上课？')).toHaveCount(1)
  // The list of groups loads again before the gateway has marked this one as read.
  await mention('在哪间教室？')
  await expect(said(app, '在哪间教室？')).toHaveCount(1)
  // Delaying this answer stretches the moment described above, so the list has a good chance to be
  // drawn while the answer is still on its way.
  await app.answer({ path: globel.getLastReadTime, delay: 100 })
  await app.top.getByRole('button', { name: '返回' }).click()
  // The mark is hidden inside the chat anyway. The list must be back before its absence means
  // anything.
  await expect(app.top.getByRole('tab', { name: '班级群' })).toBeVisible()
  await expect(app.text('[有人@我]')).toBeHidden()
})

test('a muted learner reads why a message is refused, and keeps its text @important', async ({ app }) => {
  const learner = await learnerInClass(app)
  await learner.top.getByRole('button', { name: '班级群' }).click()
  const field = learner.top.getByRole('textbox', { name: '消息' })
  const write = async (text: string) => {
    // fill replaces what is in the field, so the text left over from a refused message isn't
    // doubled by the next attempt.
    await field.fill(text)
    await learner.top.getByRole('button', { name: '发送' }).click()
  }

  await asTeacher(app)
  await openGroup(app)
  await app.top.getByRole('tab', { name: '群管理' }).click()
  await app.top.getByRole('switch', { name: '全体禁言' }).click()
  // The learner writes only after this toast, since an earlier message might still get through.
  await app.told('全体禁言已开启')
  await write('今晚几点上课？')
  await learner.told('班级群已开启全体禁言')
  await expect(field).toHaveValue('今晚几点上课？')

  // The ban on the whole class is lifted before the single learner is muted. Otherwise two bans
  // would apply at once, and the reason that the learner reads wouldn't tell them apart.
  await app.top.getByRole('switch', { name: '全体禁言' }).click()
  await app.told('全体禁言已取消')
  await app.top.getByRole('switch', { name: '禁言林知夏' }).click()
  await expect(app.top.getByRole('switch', { name: '禁言林知夏' })).toBeChecked()
  await write('今晚几点上课？')
  await learner.told('你已被禁言')

  await app.top.getByRole('switch', { name: '禁言林知夏' }).click()
  await expect(app.top.getByRole('switch', { name: '禁言林知夏' })).not.toBeChecked()
  await write('今晚几点上课？')
  // The same text was sent three times and refused twice. A count of 1 shows that the refused
  // attempts left no bubbles behind, and the teacher's phone must agree.
  await expect(said(learner, '今晚几点上课？')).toHaveCount(1)
  await app.top.getByRole('tab', { name: '互动' }).click()
  await expect(said(app, '今晚几点上课？')).toHaveCount(1)

  await app.top.getByRole('tab', { name: '群管理' }).click()
  await app.top.getByRole('button', { name: '林知夏的聊天记录' }).click()
  await app.page.getByRole('dialog').getByRole('button', { name: '苏听澜' }).click()
  await expect(app.top.getByRole('article').filter({ hasText: '林知夏' }).first()).toBeVisible()

  // Going back from a student's chat leads to the list of students.
  await app.top.getByRole('button', { name: '返回' }).click()
  await app.top.getByRole('button', { name: '和林知夏聊天' }).click()
  await app.top.getByRole('textbox', { name: '消息' }).waitFor()
  await app.top.getByRole('button', { name: '返回' }).click()
  // The group has to come back on the tab from which the chat was opened, not on the one with the
  // messages.
  await expect(app.top.getByRole('tab', { name: '群管理' })).toHaveAttribute('aria-selected', 'true')
})

test("muting from two staff phones at once doesn't unmute anybody", async ({ app }) => {
  const muted = (phone: App, name: string) => phone.top.getByRole('switch', { name })
  const phones = [app, await app.friend()]
  // Both phones open the switches before either uses them. The second phone thus still shows the
  // state from before the first one's changes.
  for (const phone of phones) {
    await startAsTeacher(phone)
    await phone.open('/pages/pageHome/pageHome')
    await openGroup(phone)
    await phone.top.getByRole('tab', { name: '群管理' }).click()
    await muted(phone, '禁言林知夏').waitFor()
  }
  for (const phone of phones)
    for (const name of ['全体禁言', '禁言林知夏']) {
      // The second phone switches on what the first has already switched on. If a tap merely
      // reversed the state on the server, these second taps would lift both bans.
      await muted(phone, name).click()
      await expect(muted(phone, name)).toBeChecked()
    }
  await app.top.getByRole('tab', { name: '互动' }).click()
  await app.top.getByRole('tab', { name: '群管理' }).click()
  // Changing tabs and waiting until everything has settled keeps the checks below from passing on
  // an old state that a late answer would still change.
  await app.settled()
  for (const name of ['全体禁言', '禁言林知夏']) await expect(muted(app, name)).toBeChecked()
})

test('staff see who has opened a notice, by lesson and by student', async ({ app }) => {
  const learner = await learnerInClass(app)
  await learner.top.getByRole('button', { name: '班级群' }).click()

  await asTeacher(app)
  await announceLesson(app)

  // The row is looked up at each call, so the same function serves before and after the notice is
  // opened, and in both views of the figures.
  const rowOf = (name: string) => app.top.locator('.rate-row').filter({ hasText: name }).first()
  await openGroup(app)
  await app.top.getByRole('tab', { name: '学情' }).click()
  // The learner already has the group with the card on screen. That doesn't count as reading it;
  // only opening the card does.
  await expect(rowOf('林知夏')).toContainText('未读')

  await said(learner, '《医院环境与病床单位》的预习资料已经放好了').getByRole('button').click()
  await expect(learner.at('/pagesLearn/pages/index/courseTimetable/courseDetail')).toBeVisible()
  // Leaving the tab and returning gives the figures an occasion to load again after the learner
  // has opened the notice.
  await app.top.getByRole('tab', { name: '互动' }).click()
  await app.top.getByRole('tab', { name: '学情' }).click()
  await expect(rowOf('林知夏')).toContainText('已读')

  const figures = app.top.locator('.figure-cards').first()
  // Holding the answer back freezes the moment of loading. The cards must show dashes then, since
  // zeros would look like a result.
  const release = await app.hold(globel.getGroupStudentTotalByScheduleId)
  await app.top.getByRole('button', { name: '课程通知打开率' }).click()
  await expect(figures).toContainText('-总学员数-打开数-打开率')
  release()
  await app.top.getByRole('button', { name: '选择课次' }).click()
  await app.top.getByRole('button', { name: '基础护理学精讲' }).click()
  await app.top.getByRole('button', { name: '医院环境与病床单位' }).click()
  await app.top.getByRole('button', { name: '确定' }).click()
  await expect(rowOf('林知夏')).toContainText('已读')
  // One of 26 students has opened the notice: 1 / 26 = 0.03846, shown as 3.85%.
  await expect(figures).toContainText('26总学员数1打开数3.85%打开率')

  await app.top.getByRole('tab', { name: '按学员' }).click()
  await app.top.getByRole('button', { name: '林知夏', exact: true }).click()
  const confirm = app.top.getByRole('button', { name: '确定' })
  await expect(confirm, 'nobody is chosen yet').toBeDisabled()
  await app.top.getByRole('button', { name: '沈泽川' }).click()
  await app.top.getByPlaceholder('搜索学生').fill('林知夏')
  await expect(confirm, 'the search hides the chosen student').toBeDisabled()
  // Emptying the search brings the hidden choice back. The student isn't tapped again, and the
  // button has to become usable by itself.
  await app.top.getByPlaceholder('搜索学生').fill('')
  await confirm.click()
  await expect(app.top.getByRole('button', { name: '沈泽川', exact: true })).toBeVisible()
  const notice = app.top.locator('.active .rate-row').filter({ hasText: '医院环境与病床单位' })
  // 沈泽川 never opened the notice, so the view must have changed to this student and not kept the
  // answer for 林知夏.
  await expect(notice.first()).toContainText('未读')
})

test('a list of students that failed to load can be reloaded', async ({ app }) => {
  app.expectedFaults.push(STATUS_LINE, /→ 500/)
  // The failure is set up before the page opens, so that it meets the first loading of the list.
  await app.answer({ path: globel.getAllMemberList, status: 500 })
  await startAsTeacher(app)
  await app.open('/pagesTimChat/pages/chat/planclass/planOpen/index', {
    groupId: groupIdOf(lesson.course.planId, subject.id),
  })
  await app.top.getByRole('tab', { name: '按学员' }).click()
  const loadAgain = app.top.getByRole('button', { name: '重新加载' })
  // Being in the document isn't enough: the button must be on the screen without any scrolling.
  await expect(loadAgain).toBeInViewport()
  await app.answerNormally()
  await loadAgain.click()
  await expect(app.top.getByRole('button', { name: '林知夏', exact: true })).toBeVisible()
})
