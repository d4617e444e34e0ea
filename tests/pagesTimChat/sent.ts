/*
 * Describes what staff send from the chats and the home page: messages, mute switches and notices.
 * Each kind has its own builder, which fills in a record with the steps to open, send and check
 * it, and the table at the end supplies names, texts and backend paths. All of them start as a
 * teacher on the home page and go on from there. They differ mostly in how a second visit shows
 * that the first attempt has arrived.
 */
import { type App, expect, globel } from '../support/app'
import { appearsOnce, startAsTeacher, write } from '../support/chats'
import type { Sent } from '../support/sent'

const HOME = '/pages/pageHome/pageHome'
const GROUP = '护士资格全程班（晚课）'

async function openHome(app: App) {
  await startAsTeacher(app)
  await app.open(HOME)
}

/**
 * The name may be a part of the button's label, which the last notice relies on: its name starts
 * in the middle of a sentence.
 */
const openSheet = (name: string) => (app: App) => app.top.getByRole('button', { name }).first().click()

/**
 * The steps build on each other: kind of notice, course, lesson, then the next page of the sheet,
 * where the lesson is chosen once more.
 */
async function announceLesson(app: App) {
  const sheet = app.page.getByRole('dialog')
  await sheet.getByRole('button', { name: '课前预习' }).click()
  await sheet.getByRole('button', { name: '基础护理学精讲' }).first().click()
  await sheet.getByRole('button', { name: '医院环境与病床单位' }).click()
  await sheet.getByRole('button', { name: '下一步' }).click()
  await sheet.getByRole('button', { name: /医院环境与病床单位/ }).click()
}

/**
 * A notice is written in a sheet, which shows an unsent one again. It tells the user if the last one has arrived.
 */
function notice(button: string, path: string): Sent {
  const open = openSheet(button)
  return {
    as: 'staff',
    open: openHome,
    async fill(app) {
      await open(app)
      await announceLesson(app)
    },
    reopen: open,
    send: '发送',
    path,
    reads: '发送成功',
    async readsAgain(app) {
      // The message about the last notice is awaited only after the sheet has been opened again.
      await open(app)
      await app.told('上次的通知已经发送成功')
    },
  }
}

function message(text: string, path: string, open: (app: App) => Promise<unknown>): Sent {
  return {
    as: 'staff',
    async open(app) {
      await openHome(app)
      await open(app)
      // The text box shows that the chat is open, so the text isn't written too early.
      await app.top.getByRole('textbox', { name: '消息' }).waitFor()
    },
    fill: write(text),
    send: '发送',
    path,
    reads: appearsOnce(text),
    readsAgain: appearsOnce(text),
  }
}

/** A switch toggles the backend's state: sent twice, it would be off again. */
function memberSwitch(name: string, path: string): Sent {
  const control = (app: App) => app.top.getByRole('switch', { name })
  async function open(app: App) {
    // The pattern is tied to the end of the label. The button for a notice also contains the
    // class's name, but goes on after it.
    await app.top
      .getByRole('button', { name: new RegExp(`${GROUP}$`) })
      .first()
      .click()
    await app.top.getByRole('tab', { name: '群管理' }).click()
    await control(app).waitFor()
  }
  const isOn = (app: App) => expect(control(app)).toBeChecked()
  return {
    as: 'staff',
    async open(app) {
      await openHome(app)
      await open(app)
    },
    // The class is still open on this way back, so the tab is enough.
    reopen: (app) => app.top.getByRole('tab', { name: '群管理' }).click(),
    send: (app) => control(app).click(),
    path,
    isQuiet: true,
    reads: isOn,
    // The switch must still be on after another look, which it wouldn't be if the tap had been
    // sent twice.
    async readsAgain(app) {
      await app.top.getByRole('tab', { name: '群管理' }).click()
      await isOn(app)
    },
  }
}

/** Submissions from these pages and from the staff's home page. */
export const sent: Record<string, Sent> = {
  "a teacher's message to a class": message('今晚七点半开课', globel.teacherGroupSend, (app) =>
    app.top
      .getByRole('button', { name: new RegExp(`${GROUP}$`) })
      .first()
      .click(),
  ),
  "a teacher's message to a student": message('笔记收到了，写得好', globel.teacherC2CSend, async (app) => {
    // Students are listed under their own tab, so it has to be opened before the chat can be
    // chosen.
    await app.top.getByRole('tab', { name: '学员' }).click()
    await app.top.getByRole('button', { name: /林知夏/ }).click()
  }),
  'the muting of a student': memberSwitch('禁言林知夏', globel.kickGroupMember),
  'the muting of a class': memberSwitch('全体禁言', globel.muteAllMembers),
  'a notice to a class': notice(`给${GROUP}发通知`, globel.sendMessageToServe),
  'a notice to all classes of a subject': notice('的所有班群发通知', globel.sendBatchMessage),
}
