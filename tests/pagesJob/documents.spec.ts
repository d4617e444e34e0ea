/*
 * Looks for documents in the job section's search, then previews and opens them. The first test
 * narrows the list with `choose`, walks through the details and the preview, and returns to find
 * its filters and results unchanged. The second one changes what the browser reports about PDF
 * support, and expects the file itself in place of the download hint.
 */
import { expect, globel, test, type App } from '../support/app'

const SEARCH = '/pagesJob/pages/informationDetails/informationSearch'
const DETAILS = '/pagesIndex/pages/informationDetails/informationDetails'

const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name }).first()

/**
 * A filter field is named after its current value, so `filter` is what it shows now: 最新 at first,
 * 最热 once that was chosen. `.last()` decides when the field and the option have the same name.
 */
async function choose(app: App, filter: string, choice: string) {
  await button(app, filter).click()
  await app.top.getByRole('button', { name: choice, exact: true }).last().click()
}

test('a document is found by filters, previewed and opened', async ({ app }) => {
  await app.startAs('learner')
  await app.open(SEARCH)
  await choose(app, '全部分组', '操作规范')
  await choose(app, '全部类型', '护理')
  await choose(app, '最新', '最热')
  const rows = app.top.locator('.picture-row strong')
  const found = ['静脉输液操作流程图', '无菌技术评分标准']
  await expect(rows).toHaveText(found)

  await rows.first().click()
  await expect(app.at(DETAILS)).toContainText('一共二十一步')
  await button(app, '放大第1页').click()
  await expect(app.page.locator('.van-image-preview img').first()).toBeVisible()
  await app.back()
  await button(app, '预览').click()
  await expect(app.page.getByText('下载后可以用手机或电脑上的应用打开')).toBeVisible()
  // The trailing slash limits the count to addresses below this path. One preview may fetch the
  // file once.
  expect(await app.requests(globel.getJobStoreDownload + '/')).toHaveLength(1)
  await app.back()

  await button(app, '返回').click()
  await expect(app.at(SEARCH)).toBeVisible()
  await expect(rows).toHaveText(found)
  await expect(button(app, '操作规范')).toBeVisible()
  await app.top.getByRole('searchbox').fill('无菌')
  await app.top.getByRole('searchbox').press('Enter')
  await expect(rows).toHaveText(['无菌技术评分标准'])

  // A filter searches for what the field shows.
  await app.top.getByRole('searchbox').fill('')
  // Enter isn't pressed after emptying the box, so the changed filter has to start the search that
  // brings the list from one row back to two.
  await choose(app, '最热', '最新')
  await expect(rows).toHaveCount(2)
})

test('a browser with a PDF viewer shows a PDF', async ({ app }) => {
  // The browser of these tests has none, like those on Android.
  await app.page.addInitScript(() => Object.defineProperty(navigator, 'pdfViewerEnabled', { value: true }))
  // The script above applies to documents loaded after it was added, so it has to come before the
  // app is opened.
  await app.startAs('learner')
  await app.open(SEARCH)
  await app.text('静脉输液操作流程图').click()
  await button(app, '预览').click()
  await expect(app.page.getByTitle('静脉输液操作流程图.pdf')).toBeVisible()
})
