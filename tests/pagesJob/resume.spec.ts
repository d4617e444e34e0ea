/*
 * Drives the résumé pages through the interface, from an empty record to the preview, and checks
 * what survives a closed app or an early return. Short helpers find buttons on the top page or in
 * a dialog, and saving counts as done once the résumé's own page is visible again. Faked, delayed
 * and held answers create the moments at which pages could lose a text or create a second record.
 */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, test, type App } from '../support/app'

const { SHOWRESUME } = $mRoutesConfig

const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name })
/**
 * Dialogs are looked up in the whole browser page, unlike the other buttons, which are looked up
 * in the top page of the app.
 */
const sheetButton = (app: App, name: string) => app.page.getByRole('dialog').getByRole('button', { name })
const type = (app: App, placeholder: string, text: string) => app.top.getByPlaceholder(placeholder).fill(text)

/** Picks the date that the wheels start at. */
async function chooseToday(app: App, name: string | RegExp) {
  // The wheels are confirmed without being moved. Waiting until no dialog is left keeps the next
  // call from finding the old one, since two dates are often chosen in a row.
  await button(app, name).click()
  await sheetButton(app, '确定').click()
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
}

/**
 * Waiting for the résumé's page is part of saving: the callers go straight on to buttons of that
 * page.
 */
async function save(app: App) {
  await button(app, '保存').click()
  await expect(app.at('/pagesJob/pages/resumeModule/showResume/showResume')).toBeVisible()
}

test('a learner writes a résumé with entries of every kind, changes one, deletes one and previews the rest', async ({
  app,
}) => {
  await app.startAs('learner2')
  await app.open('/pages/pageHome/pageHome', { index: 'job' })
  await button(app, '我的简历').click()
  // Some gateways refuse to return a record that doesn't exist yet.
  app.expectedFaults.push(/code 0/)
  // Set before the editor opens, because the refusal has to meet its first request. It applies
  // once, so later requests for the basic information are answered as usual.
  await app.answer({ path: globel.basicInfor, code: 0, msg: '简历不存在', times: 1 })
  await button(app, '编辑基本信息').click()
  // The form is still empty here. This attempt must not send anything, which the list of POST
  // requests further down confirms.
  await button(app, '保存').click()
  await expect(app.text('手机号码有误')).toBeVisible()
  await type(app, '点击输入真实姓名', '沈泽川')
  await button(app, /^性别/).click()
  await sheetButton(app, '男').click()
  await chooseToday(app, /^出生年月/)
  await type(app, '点击输入联系电话', '13800000002')
  await type(app, '点击输入联系邮箱', 'ze.chuan@example.com')
  await button(app, /^所在地区/).click()
  await button(app, '成都市').click()
  // The name is back on top after the city was chosen, so the form is open again and complete
  // before the reload.
  await expect(app.top.getByPlaceholder('点击输入真实姓名')).toHaveValue('沈泽川')
  // As if the phone had closed the app meanwhile.
  await app.page.reload()
  await expect(app.top.getByPlaceholder('点击输入真实姓名')).toHaveValue('沈泽川')

  // The résumé is still loading when the learner opens the next part of the same record.
  await app.answer({ path: globel.preview, delay: 1200, times: 1 })
  await save(app)
  await button(app, '添加个人介绍').click()
  await type(app, '点击输入个人介绍', '做事有清单，交班不留尾巴。')
  await save(app)
  // Two saves have happened: the basic information and the introduction. The first must create the
  // record and the second must update it, even though the résumé was still loading. A second
  // creation would give [false, false].
  const sent = (await app.requests('/b/job/wxapp/resume/')).filter(({ method }) => method === 'POST')
  expect(sent.map(({ path }) => path.endsWith('/update'))).toEqual([false, true])

  await button(app, '添加教育经历').click()
  await chooseToday(app, /^毕业时间/)
  await type(app, '点击输入学校名称', '云桐医学院')
  await type(app, '点击输入所学专业', '护理学')
  await button(app, /^学历/).click()
  await sheetButton(app, '本科').click()
  await save(app)
  await expect(app.text('护理学 | 本科')).toBeVisible()

  await button(app, '添加工作经历').click()
  await chooseToday(app, /^开始时间/)
  await chooseToday(app, /^结束时间/)
  await type(app, '点击输入公司名称', '云桐仁安综合医院')
  await type(app, '点击输入职位名称', '护士')
  await type(app, '点击输入工作内容', '病房护理')
  await save(app)

  await button(app, '添加培训经历').click()
  await chooseToday(app, /^开始时间/)
  await chooseToday(app, /^结束时间/)
  await type(app, '点击输入机构名称', '守望急救培训站')
  await type(app, '点击输入培训名称', '初级急救员')
  await type(app, '点击输入培训内容', '心肺复苏')
  await save(app)

  await button(app, /云桐仁安综合医院/).click()
  // The counter shows that the saved text is back in the editor: 病房护理 has 4 characters of the 1500
  // allowed.
  await expect(app.text('4/1500')).toBeVisible()
  await type(app, '点击输入职位名称', '护士长')
  await save(app)
  await button(app, /守望急救培训站/).click()
  await button(app, '删除').click()
  await expect(button(app, /守望急救培训站/)).toHaveCount(0)

  await button(app, '预览').click()
  const preview = app.at('/pagesJob/pages/resumeModule/preview/preview')
  // The new title is looked for in full. 护士 alone is part of 护士长 and would also be found if the
  // change had been lost.
  for (const text of ['沈泽川|男', '成都市', '护理学 | 本科', '护士长', '交班不留尾巴'])
    await expect(preview).toContainText(text)
  // Comes after the texts that must be there, because an empty preview would pass this check too.
  await expect(preview).not.toContainText('初级急救员')
  await expect(preview.locator('.card button')).toHaveCount(0)
})

test('new texts are still there after the phone has closed the app', async ({ app }) => {
  const texts = { 添加工作经历: '点击输入工作内容', 添加个人介绍: '点击输入个人介绍' }
  // Both answers below share this record, so the résumé and its basic information agree about the
  // id.
  const basic = { id: '1', fullName: '沈泽川' }
  await app.startAs('learner2')
  await app.answer({ path: globel.preview, data: { baseInfoVo: basic } })
  await app.answer({ path: globel.basicInfor, data: basic })
  await app.open(SHOWRESUME)
  for (const [editor, placeholder] of Object.entries(texts)) {
    await button(app, editor).click()
    await type(app, placeholder, '带教新护士')
    const later = await app.otherWindow()
    // Unloads the first page before the second window opens the editor, so that the text can't
    // come from a page that is still running.
    await app.page.goto('about:blank')
    await later.open(SHOWRESUME)
    await button(later, editor).click()
    await expect(later.top.getByPlaceholder(placeholder)).toHaveValue('带教新护士')
    await later.page.close()
    // The next round starts with a button of the résumé, and this window was left on a blank page.
    await app.open(SHOWRESUME)
  }
})

test('leaving an editor while it is saving keeps the résumé open, which then shows the change', async ({
  app,
}) => {
  // The braces have no dollar sign, so {id} stays in the path as a placeholder for the record's
  // id.
  const saving = `${globel.basicInfor}/{id}/update`
  await app.startAs('learner')
  await app.open('/pages/pageHome/pageHome', { index: 'job' })
  await button(app, '我的简历').click()
  await button(app, /做事有清单/).click()
  await type(app, '点击输入个人介绍', '愿意上夜班')
  const release = await app.hold(saving)
  // The promise is created before the tap, so that the answer can't be missed. It is awaited after
  // the release.
  const saved = app.nextAnswer(saving)
  await button(app, '保存').click()
  // Empties the record of requests before going back, so that the count below starts with the
  // résumé's reload on return.
  await app.forgetRequests()
  await app.back()
  const resume = app.at('/pagesJob/pages/resumeModule/showResume/showResume')
  await expect(resume).toBeVisible()
  const timesAsked = async () => (await app.requests(globel.preview)).length
  // The first reload happens while the change is still held and can't contain it. The second one,
  // after the answer, is what brings the new text.
  await expect.poll(timesAsked).toBe(1)
  release()
  await saved
  await expect.poll(timesAsked).toBe(2)
  await expect(resume.getByText('愿意上夜班', { exact: true })).toBeVisible()
})
