/*
 * Checks that the agreements can be read before sign-in and before consent, and that consent holds
 * back analytics. The `documents` table drives both the reading tests and the first-launch test,
 * which follows the links in the consent dialog. The document from the static host is replaced
 * with `page.route`, which has to be set up before the page that fetches it is opened.
 */
import { expect, globel, test } from '../support/app'

const FOLDER = '/pagesBase/pages/agreement'

/**
 * Page name, main heading and a later section heading. The order matters: the first-launch test
 * takes the first two, which are the ones linked in the consent dialog.
 */
const documents = [
  ['userAgreement', 'Vardel用户协议', '十二、其他'],
  ['messageProtection', 'Vardel用户个人信息保护政策', '七、您的权利'],
  ['privacyGuide', 'Vardel隐私指引', '一、麦克风'],
] as const

for (const [page, title, section] of documents) {
  test(`a visitor can read "${title}"`, async ({ app }) => {
    await app.open(`${FOLDER}/${page}`)
    await expect(app.top.getByRole('heading', { name: title })).toBeVisible()
    // Nothing may cover it: users can read it before they consent on the first launch.
    await app.top.getByRole('heading', { name: section }).click({ trial: true })
    await expect(app.top).not.toContainText('{{')
  })
}

test("a document from the static host is shown, but can't run scripts or cover the page", async ({ app }) => {
  // Each script sets the same title, so one check of the title covers them. The fixed block would
  // lie over the title bar, and the style would hide `.cu-custom`.
  const harm = `
    <div style="position: fixed; inset: 0 0 auto; z-index: 9999; height: 44px">盖住标题栏</div>
    <p style="margin-top: 60px">第一条</p>
    <a href="https://example.org/terms?a=1&b=2">服务条款</a><a href="javascript:document.title='harm'">领取</a>
    <img src="data:," onerror="document.title='harm'"><svg onload="document.title='harm'"></svg>
    <script>document.title = 'harm'</script><iframe srcdoc="<script>top.document.title='harm'</script>"></iframe>
    <style>.cu-custom { display: none }</style><form action="/"><input name="password"></form>`
  await app.page.route('**/other/vrd/agreement.o', (route) =>
    route.fulfill({ contentType: 'text/html', body: harm }),
  )
  await app.startAs('learner')
  await app.open(`${FOLDER}/agreement`)
  await expect(app.text('第一条')).toBeVisible()
  await app.text('领取').click()
  await expect(app.page).not.toHaveTitle('harm')
  await expect(app.top.locator('script, iframe, svg[onload], input, article style')).toHaveCount(0)
  // A trial click checks that the button would receive the tap, so it fails if the fixed block
  // still covers it.
  await app.top.getByRole('button', { name: '返回' }).click({ trial: true })

  await app.page.route('https://example.org/**', (route) => route.fulfill({ body: 'terms' }))
  await app.text('服务条款').click()
  await expect(app.at('/pagesBase/pages/web-view/web-view').locator('iframe')).toHaveAttribute(
    'src',
    'https://example.org/terms?a=1&b=2',
  )
})

test('a document that failed to load can be reloaded', async ({ app }) => {
  app.expectedFaults.push(/agreement\.o → 503/, /Failed to load resource/)
  // Only the first request gets the 503; the reload reaches the normal answer.
  await app.page.route('**/other/vrd/agreement.o', (route) => route.fulfill({ status: 503 }), { times: 1 })
  await app.open(`${FOLDER}/agreement`)
  await app.text('重新加载').click()
  await expect(app.text('一、账号')).toBeVisible()
})

test('a first launch sends no analytics before the user has consented, and the documents can be read first', async ({
  app,
}) => {
  const notice = app.page.getByRole('dialog', { name: 'Vardel用户协议及隐私政策' })
  await app.open()
  for (const [, title, section] of documents.slice(0, 2)) {
    await notice.getByRole('link', { name: title }).click()
    await expect(app.top.getByRole('heading', { name: section })).toBeVisible()
    await expect(notice).toBeHidden()
    await app.back()
  }
  const reports = () => app.requests(globel.insertBak)
  expect(await reports()).toEqual([])

  // `exact` is needed because "不同意" contains "同意".
  await notice.getByRole('button', { name: '同意', exact: true }).click()
  await app.goto('userAgreement')
  await expect.poll(reports).not.toEqual([])
})

test('a first launch asks for consent until it is given', async ({ app }) => {
  const notice = app.page.getByRole('dialog', { name: 'Vardel用户协议及隐私政策' })
  await app.open('/pages/login/login')
  await notice.getByRole('button', { name: '不同意' }).click()
  await expect(notice).toBeHidden()

  await app.page.reload()
  await notice.getByRole('button', { name: '同意', exact: true }).click()
  await expect(notice).toBeHidden()
  await expect(app.top.getByRole('checkbox')).toBeChecked()

  // Consent outlives a reload, but the tick on the login page doesn't: it has to be set again,
  // without the dialog.
  await app.page.reload()
  await expect(app.top.getByRole('checkbox')).not.toBeChecked()
  await expect(notice).toBeHidden()
})
