/** The app for users who can't see the screen: everything works by keyboard, as a screen reader's gestures need it. */
import { $mRoutesConfig } from '../src/kernel_module/common/routes'
import { openedWith } from './pagesPunch/openedWith'
import { expect, test, type App } from './support/app'
import { lessonQuery } from './support/lesson'

const press = (app: App, key: string) => app.page.keyboard.press(key)
/**
 * Matches nothing while no element has the focus, so a count of 0 means that the focus is on no
 * control.
 */
const focused = (app: App) => app.page.locator('*:focus')

/** Presses Tab until this control has the focus. */
async function reach(app: App, name: string) {
  // The limit turns a control that can't be reached, or a focus that is trapped elsewhere, into an
  // error instead of an endless loop.
  for (let steps = 0; steps < 60; steps++) {
    await press(app, 'Tab')
    // The name may be that of an icon inside the control.
    const isReached = await focused(app).evaluateAll(
      ([control], name) => control?.matches('button, a, input') && control.outerHTML.includes(name),
      name,
    )
    // With nothing focused, `evaluateAll` gets an empty list rather than waiting, the result is
    // undefined and the next Tab follows. Since `outerHTML` is searched, a name in an attribute
    // such as a label or placeholder counts too.
    if (isReached) return
  }
  throw new Error(`no way to "${name}"`)
}

async function choose(app: App, name: string) {
  await reach(app, name)
  await press(app, 'Enter')
}

test('the keyboard alone finds a course, signs in and shares, and each way back restores the focus', async ({
  app,
}) => {
  await app.open()
  // Only the consent dialog can be reached until it is answered.
  await expect(app.page.getByRole('dialog')).toBeFocused()
  // The number belongs to the controls of this dialog: after the fourth Tab the focus has to stand
  // on 同意, so a control added there changes it.
  for (let steps = 0; steps < 4; steps++) await press(app, 'Tab')
  await expect(focused(app)).toHaveAccessibleName('同意')
  await press(app, 'Enter')

  await choose(app, '护考全程系统班')
  const heading = app.top.getByRole('heading', { name: '商品详情' })
  // The next Tab must start from the new page, so its heading needs the focus before `choose` goes
  // on.
  await expect(heading).toBeFocused()
  await expect(app.page).toHaveTitle(/^商品详情 - /)

  await choose(app, '联系机构')
  await expect(app.top.getByRole('heading', { name: '密码登录' })).toBeFocused()
  // Typing goes to whatever has the focus, so each field is reached first. Enter in the password
  // field then submits the form.
  await reach(app, '请输入手机号')
  await app.page.keyboard.type('13800000001')
  await reach(app, '请输入密码')
  await app.page.keyboard.type('123456')
  await press(app, 'Enter')
  await expect(app.page.getByRole('dialog', { name: '选择机构' })).toBeFocused()
  await choose(app, '知行岭')

  // Back on the page that asked for the login.
  await expect(focused(app)).toHaveAccessibleName('激活课程')
  await choose(app, '分享')
  await expect(app.page.getByRole('dialog')).toBeFocused()
  await press(app, 'Escape')
  await expect(focused(app)).toHaveAccessibleName('分享')
  await expect(app.page.getByRole('dialog')).toHaveCount(0)

  await choose(app, '免费试听')
  await expect(app.at($mRoutesConfig.COURSEOPENCLASS).locator('h1')).toBeFocused()
  await choose(app, '返回')
  await expect(heading).toBeVisible()
  await expect(focused(app)).toHaveAccessibleName('免费试听')
})

test('a dialog keeps the keyboard focus until it is answered or closed', async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pages/pageHome/pageHome', { index: 'user' })
  await expect(app.page).toHaveTitle(/^我的 - /)
  await choose(app, '退出登录')
  const question = app.page.getByRole('dialog', { name: '提示' })
  await expect(question).toBeFocused()
  for (const name of ['取消', '确定']) {
    await press(app, 'Tab')
    await expect(focused(app)).toHaveAccessibleName(name)
  }
  // The dialog has just two buttons, so this third Tab leaves the last one. The focus may then be
  // nowhere, but not on a control of the covered page.
  await press(app, 'Tab')
  await expect(focused(app), 'the page below gets no focus').toHaveCount(0)
  await press(app, 'Escape')
  await expect(question).toHaveCount(0)
  await expect(focused(app)).toHaveAccessibleName('退出登录')
})

test('the space bar chooses answers and toggles switches without scrolling the page', async ({ app }) => {
  await app.startAs('learner')
  await app.open($mRoutesConfig.ANSWERDETAIL, openedWith[$mRoutesConfig.ANSWERDETAIL])
  const option = app.top.getByRole('radio').first()
  // Focused directly, because the test is about the key and not about the way to the control.
  await option.focus()
  await press(app, 'Space')
  await expect(option).toBeChecked()

  await app.goto('EDITORADDRESS')
  const isDefault = app.top.getByRole('switch')
  await isDefault.focus()
  await press(app, 'Space')
  await expect(isDefault).toBeChecked()
  // The space bar scrolls a page by default, so a position of 0 shows that the switch has kept the
  // key to itself.
  expect(await app.scrollTop()).toBe(0)
})

test('the arrow keys choose a date, one wheel after the other', async ({ app }) => {
  await app.startAs('learner')
  await app.open($mRoutesConfig.SHOWRESUME)
  await choose(app, '编辑基本信息')
  const born = app.top.getByRole('button', { name: /^出生年月/ })
  await expect(born).toHaveText(/1998-04-16/)
  await born.focus()
  await press(app, 'Enter')
  await reach(app, '关闭')
  // The focus stands on 关闭, so the first Tab leads to the years. Each ArrowDown moves one row on,
  // which turns 1998-04-16 into 1999-05-17.
  for (const row of ['1998年', '04月', '16日']) {
    await press(app, 'Tab')
    await expect(focused(app)).toHaveText(row)
    await press(app, 'ArrowDown')
  }
  // After the last wheel, Tab reaches the button that accepts the date. Until it is pressed, the
  // form is not checked for the new value.
  await press(app, 'Tab')
  await press(app, 'Enter')
  await expect(born).toHaveText(/1999-05-17/)
})

test('"back" restores the focus with reduced motion, too', async ({ app }) => {
  // Set before the app opens, so that the way there and the way back both happen with reduced
  // motion.
  await app.page.emulateMedia({ reducedMotion: 'reduce' })
  await app.startAs('learner')
  await app.open('/pages/pageHome/pageHome', { index: 'user' })
  await choose(app, '我的订单')
  await expect(app.top.getByRole('heading', { name: '我的订单' })).toBeFocused()
  await app.back()
  await expect(focused(app)).toHaveAccessibleName('我的订单')
})

test("the title of a page gets the focus, even if it loads late or isn't visible", async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  for (const [page, name] of [
    ['OPENCLASS', '基础护理学精讲'],
    ['ACTIVITY_ALI', '护理程序：从评估到评价'],
  ] as const) {
    await app.goto(page, lessonQuery)
    await expect(focused(app)).toHaveText(name)
    // The same text could also stand in a list or a tab, so the role makes sure that it is the
    // title.
    await expect(focused(app)).toHaveRole('heading')
  }
  // Each pair holds the button's name and the name of the dialog it opens. Both dialogs open over
  // the page that the loop above opened last.
  for (const [button, layer] of [
    ['资源', '课程资源'],
    ['我要提问', '我要提问'],
  ]) {
    await choose(app, button)
    await expect(app.page.getByRole('dialog', { name: layer })).toBeFocused()
    await press(app, 'Escape')
    await expect(focused(app)).toHaveAccessibleName(button)
  }
})
