/*
 * Fills in questionnaires and follows their answers through refusals, interruptions and stacked
 * pages. Answers that haven't been sent are kept as a draft when the learner leaves, and each
 * questionnaire has its own; once sent, they must not come back as a draft. The tests check this
 * by going back, opening the form anew and comparing what is ticked with what the recorded
 * requests contain.
 */
import { formNamed } from '../../demo/school/forms'
import { callOf, expect, globel, test, type App } from '../support/app'
import { org } from '../support/lesson'

const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })
/**
 * Found by an attribute, so it doesn't depend on the button's label.
 */
const send = (app: App) => app.top.locator('[data-name="saveStuQuestionnaire"]')

test('a questionnaire keeps its answers when sending fails, and a double tap sends it once', async ({
  app,
}) => {
  app.expectedFaults.push(/saveStuQuestionnaire/)
  await app.startAs('learner')
  await app.open('/pages/pageHome/pageHome', { index: 'user' })
  await app.top.getByRole('button', { name: '问卷调查' }).click()
  await app.top.getByPlaceholder('请输入问卷标题').fill('小调查')
  await app.page.keyboard.press('Enter')
  await app.top.getByRole('button', { name: /备考状态小调查/ }).click()

  // The ampersand and the percent sign would be damaged by missing or doubled encoding; the
  // comparison below expects them unchanged.
  await app.top.getByRole('textbox', { name: '你准备考哪个科目？' }).fill('护士资格 & 100%')
  await app.top.getByRole('radio', { name: '1 到 2 小时' }).click()
  await send(app).click()
  await app.told('请填写完整问卷')
  expect(await app.requests(globel.saveStuQuestionnaire)).toHaveLength(0)
  // The first unanswered question scrolls into view and stays marked until it is answered.
  const missing = app.top.locator('.missing')
  await expect(missing.first()).toContainText('（多选）')
  await expect(missing.first()).toBeInViewport({ ratio: 1 })

  await app.top.getByRole('checkbox', { name: '内科护理学' }).click()
  await app.top.getByRole('checkbox', { name: '妇产科 & 儿科' }).click()
  // Two questions were left open; the ticked boxes settle one, and the text field at the end is
  // the other.
  await expect(missing).toHaveCount(1)
  await app.top.getByRole('textbox').last().fill('心电图怎么看')

  // Leaving for a moment keeps all answers.
  await app.back()
  await app.top.getByRole('button', { name: /备考状态小调查/ }).click()
  await expect(app.top.getByRole('checkbox', { name: '内科护理学' })).toBeChecked()
  await expect(app.top.getByRole('checkbox', { checked: true })).toHaveCount(2)
  await app.answer({ path: globel.saveStuQuestionnaire, code: 0, msg: '系统繁忙', times: 1 })
  await send(app).click()
  await app.told('系统繁忙')
  await expect(app.top.getByRole('textbox').last()).toHaveValue('心电图怎么看')

  // With the response held back, both taps fall into the time when the first one is still being
  // sent.
  const release = await app.hold(globel.saveStuQuestionnaire)
  // A dispatched event skips Playwright's wait for a clickable button, so the second tap arrives
  // even if the button is covered or disabled.
  await send(app).dispatchEvent('click')
  await send(app).dispatchEvent('click')
  release()
  await expect(app.page.getByText('提交成功！')).toBeVisible()
  const sent = await app.requests(globel.saveStuQuestionnaire)
  // One refused attempt and one for the double tap make 2; a tap sent twice would make 3.
  expect(sent).toHaveLength(2)
  const answers = Object.values(sent[1].body) as { componentsAnswer: string }[]
  // Both sides are sorted, as the order of the questions doesn't matter. Within one answer it
  // does: ticked options are joined by a comma in the order of the form.
  expect(answers.map(({ componentsAnswer }) => componentsAnswer).toSorted()).toEqual(
    ['护士资格 & 100%', '1 到 2 小时', '内科护理学,妇产科 & 儿科', '心电图怎么看'].toSorted(),
  )
  await app.page.getByRole('button', { name: '确定' }).click()
  await app.at('/pages/pageHome/pageHome').waitFor()
})

const form = { id: formNamed(org, '备考状态小调查：这个月你学得怎么样？')!.id }

/**
 * Leaves the complete but unsent form on top of the start page, so that callers can either send it
 * or go back and thereby leave a draft.
 */
async function fillIn(app: App) {
  await app.startAs('learner')
  await app.open()
  await app.goto('FORMDETAILS', form)
  await app.top.getByRole('textbox').first().fill('护士资格')
  await app.top.getByRole('radio', { name: '1 到 2 小时' }).click()
  // The form lists these two options the other way round.
  await app.top.getByRole('checkbox', { name: '妇产科 & 儿科' }).click()
  await app.top.getByRole('checkbox', { name: '内科护理学' }).click()
  await app.top.getByRole('textbox').last().fill('心电图怎么看')
}

test('a page that opens before the thanks for a questionnaire are confirmed stays open', async ({ app }) => {
  await fillIn(app)
  await send(app).click()
  const thanks = app.page.getByText('提交成功！')
  await expect(thanks).toBeVisible()
  await app.goto('MUSICLIST', { title: '随身听' })
  // Confirming normally leads away from the form. Here it must close only the message, not the
  // page that was opened in the meantime.
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(thanks).toBeHidden()
  await expect(app.top.getByRole('heading', { name: '随身听' })).toBeVisible()

  // The sent answers don't become a draft when the learner comes back to them.
  await app.back()
  await expect(app.top.getByRole('checkbox', { checked: true })).toHaveCount(2)
  await app.goto('FORMDETAILS', form)
  // The start page, the form that was sent and the form opened anew.
  await expect(app.page.locator('.page')).toHaveCount(3)
  // An empty form has no ticked boxes either, so the options have to be there before the next line
  // proves anything.
  await expect(app.top.getByRole('checkbox', { checked: false })).not.toHaveCount(0)
  await expect(app.top.getByRole('checkbox', { checked: true })).toHaveCount(0)
})

test('answers that the school no longer offers are neither sent nor counted', async ({ app }) => {
  await fillIn(app)
  await app.back()

  // Installed between leaving the form and opening it again, so that the draft was made with the
  // old options and meets the new ones.
  await app.page.route(callOf(globel.getOptions), async (route) => {
    const response = await route.fetch()
    const options = await response.text()
    await route.fulfill({
      response,
      body: options.replace('1 到 2 小时', '90 分钟').replace('内科护理学', '急救护理学'),
    })
  })
  await app.goto('FORMDETAILS', form)
  await expect(app.top.getByRole('checkbox', { name: '妇产科 & 儿科' })).toBeChecked()
  // The chosen radio option is gone, so its question counts as unanswered and the form must not be
  // sent.
  await send(app).click()
  await app.told('请填写完整问卷')
  await app.top.getByRole('radio', { name: '90 分钟' }).click()
  await send(app).click()
  await expect(app.page.getByText('提交成功！')).toBeVisible()
  const [{ body }] = await app.requests(globel.saveStuQuestionnaire)
  const answers = Object.values(body) as { componentsAnswer: string }[]
  // '内科护理学' was ticked in the draft but is missing here, since the school now offers '急救护理学' in
  // its place.
  expect(answers.map(({ componentsAnswer }) => componentsAnswer).toSorted()).toEqual(
    ['护士资格', '90 分钟', '妇产科 & 儿科', '心电图怎么看'].toSorted(),
  )
})

test('a questionnaire keeps its own answers when another one opens above it and a response arrives late', async ({
  app,
}) => {
  const page = '/pagesForm/pages/formDetails/formDetails'
  // A function, because the page on top changes during the test.
  const text = () => app.top.getByRole('textbox').first()
  const first = { id: formNamed(org, '冲刺班领券：告诉我们你的考试日期')!.id }
  const other = { id: formNamed(org, '急救专题密训报名表')!.id }
  await app.startAs('learner2')
  // Holds the options of both forms, so that they arrive while the second form lies above the
  // first.
  const release = await app.hold(globel.getOptions)
  await app.open(page, first)
  await text().fill('20')
  await app.push(page, other)
  await expect(app.page.locator('.page')).toHaveCount(2)
  await text().fill('沈泽川')
  release()
  await app.settled()
  await app.back()
  await expect(app.page.locator('.page')).toHaveCount(1)
  await expect(text()).toHaveValue('20')
  await app.top.getByRole('radio', { name: '三个月内' }).click()
  await send(app).click()
  await expect(button(app, '立即领取')).toBeVisible()

  // The sent answers don't become a draft again when the learner comes back to them.
  await app.push(page, other)
  await expect(text()).toHaveValue('沈泽川')
  await app.back()
  await expect(button(app, '立即领取')).toBeVisible()
  await app.back()
  await expect(text()).toHaveValue('20')
  // The same form opened anew starts empty, although the page below still shows the answers that
  // were sent.
  await app.push(page, first)
  await expect(app.page.locator('.page')).toHaveCount(2)
  await expect(text()).toHaveValue('')
})

test("a questionnaire leads to its coupon, which then appears among the learner's own", async ({ app }) => {
  await app.startAs('learner2')
  await app.open('/pagesForm/pages/formDetails/formDetails', {
    id: formNamed(org, '冲刺班领券：告诉我们你的考试日期')!.id,
  })
  await app.top.getByRole('radio', { name: '三个月内' }).click()
  await app.top.getByRole('textbox').fill('20')
  await send(app).click()
  await button(app, '立即领取').click()
  await app.told('领取成功')
  await app.at('/pagesSystem/pages/coupon/coupon').waitFor()
  await expect(app.text('冲刺班专享')).toBeVisible()
  await app.back()
  await expect(app.text('已领取')).toBeVisible()
})
