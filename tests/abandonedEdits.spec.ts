/** Forms that change a stored record. Changes that weren't saved must not be sent on a later visit. */
import { $mRoutesConfig } from '../src/kernel_module/common/routes'
import { expect, globel, test, type Account, type App } from './support/app'

interface Form {
  as?: Account
  /** the page below the form, and the taps that lead from there to the form */
  from: string
  /**
   * Runs with `from` on top, both on the first visit and again after leaving, so it may rely on
   * nothing but that page.
   */
  open: (app: App) => Promise<unknown>
  field: string
  save: string
  path: string
}

const { MESSAGE, SHOPADDRESS, SHOWRESUME } = $mRoutesConfig

const tap = (name: RegExp) => (app: App) => app.top.getByRole('button', { name }).first().click()

const forms: Record<string, Form> = {
  'the basic information of a résumé': {
    from: SHOWRESUME,
    open: tap(/编辑基本信息/),
    field: '联系电话',
    save: '保存',
    path: `${globel.basicInfor}/{id}/update`,
  },
  'an entry of a résumé': {
    from: SHOWRESUME,
    open: tap(/云桐仁安综合医院/),
    field: '公司名称',
    save: '保存',
    path: `${globel.resumeWorkInfo}/{id}/update`,
  },
  'the introduction of a résumé': {
    from: SHOWRESUME,
    open: tap(/做事有清单/),
    field: '个人介绍',
    save: '保存',
    path: `${globel.basicInfor}/{id}/update`,
  },
  'a delivery address': {
    from: SHOPADDRESS,
    open: tap(/编辑/),
    field: '收货人',
    save: '提交',
    path: globel.updateStuAddress,
  },
  "a consultant's own card": {
    as: 'staff',
    from: $mRoutesConfig.PAGE_HOME,
    // Pushed on top of the home page, so that going back lands on `from` as it does for the other
    // forms.
    open: (app) => app.push(MESSAGE),
    field: '教师姓名',
    save: '完成',
    path: globel.updateOwnCard,
  },
}

const typed = '13911112222'

for (const [what, { as = 'learner', from, open, field, save, path }] of Object.entries(forms)) {
  test(`unsaved changes to ${what} survive a reload and are dropped when the page is left`, async ({
    app,
  }) => {
    // A locator is looked up anew at each use, so this one also finds the field after the reload
    // and in the reopened form.
    const text = app.top.getByLabel(field, { exact: true })
    await app.startAs(as)
    await app.open(from)
    await open(app)
    // The stored value arrives after the form opens. Reading the field before it is filled would
    // make `stored` empty, and the later comparison would be meaningless.
    await expect(text).not.toHaveValue('')
    const stored = await text.inputValue()
    await text.fill(typed)
    await app.page.reload()
    await expect(text).toHaveValue(typed)

    await app.back()
    await app.at(from).waitFor()
    await open(app)
    // Waits for the stored value again before saving, because a tap on a form that is still
    // loading would prove nothing about what it sends.
    await expect(text).toHaveValue(stored)
    await app.top.getByRole('button', { name: save, exact: true }).click()
    await expect.poll(() => app.requests(path)).toHaveLength(1)
    // The form is saved untouched, so the single request must carry stored values. Searching the
    // whole body as JSON finds the typed text in whichever property it might have stayed.
    const [{ body }] = await app.requests(path)
    expect(JSON.stringify(body)).not.toContain(typed)
  })
}
