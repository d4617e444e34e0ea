/** Finding the school's products, and schools nearby. */
import { $mRoutesConfig, type RouteKey } from '../../src/kernel_module/common/routes'
import { expect, globel, test, type App } from '../support/app'
import { lessonNamed } from '../support/school'

/**
 * Looks only at the top page, so a search page left underneath isn't filled by mistake.
 */
const line = (app: App) => app.top.getByRole('searchbox')

async function search(app: App, text: string) {
  await line(app).fill(text)
  await line(app).press('Enter')
}

test('a search finds every kind of product and opens its page', async ({ app }) => {
  // One product for each kind, with the route key of the page that its row has to open.
  const sold: [name: string, page: RouteKey][] = [
    ['护考全程系统班', 'ShopDetails'],
    ['基础护理三人同行', 'PUZZLEPIECEDETAIL'],
    ['内科高频考点限时购', 'SALEDETAIL'],
    ['临床操作体验日', 'productDetails'],
    ['好友助力学儿科', 'FRIENDSHELP'],
    ['护考真题会员', 'DISTRIBUTION'],
  ]
  await app.startAs('visitor')
  await app.open('/pages/pageHome/pageHome', { index: 'course' })
  await app.top.getByRole('button', { name: '请输入商品/活动名称' }).click()
  for (const [name, page] of sold) {
    await search(app, name)
    // A full product name has to leave a single row. The tap by name then waits for the row of
    // this search, as the previous result also had one row.
    await expect(app.top.locator('.picture-row')).toHaveCount(1)
    await app.top.getByRole('button', { name }).click()
    await expect(app.at($mRoutesConfig[page]), name).toBeVisible()
    await app.back()
    await app.at($mRoutesConfig.DETAILSEACH).waitFor()
  }

  await search(app, '没有这样的课')
  await expect(app.text('没有找到相关的商品或活动')).toBeVisible()
  // Cancelling empties the field and brings back the unfiltered list.
  await app.top.getByRole('button', { name: '取消' }).click()
  await expect(line(app)).toHaveValue('')
  await expect(app.text('护考全程系统班')).toBeVisible()
})

test("a late response to the previous search doesn't mix with the new results", async ({ app }) => {
  await app.startAs('visitor')
  await app.open($mRoutesConfig.DETAILSEACH)
  await expect(app.text('护考全程系统班')).toBeVisible()
  // Set only after the first list is shown, so that the one delayed request is the search for
  // "护考". Its response comes 700 ms late, after that for "急救".
  await app.answer({ path: globel.getClassifyRelationSearchPage, delay: 700, times: 1 })
  await search(app, '护考')
  await search(app, '急救')
  await expect(app.text('急救专题密训')).toBeVisible()
  // Checked at once, the absence would also hold before the late response arrives.
  await app.settled()
  await expect(app.top.getByText('护考全程系统班')).toHaveCount(0)
})

test('a class opens only its free lessons unless its link says `isBought=true`', async ({ app }) => {
  const { id: classesId } = lessonNamed('小儿肺炎').course
  const second = app.top.getByRole('button', { name: '2. ' })
  await app.startAs('learner')
  await app.open()
  // Query values are strings, so "false", "0" and "null" are truthy in JavaScript. A plain truth
  // test would unlock the lessons for them.
  for (const isBought of ['false', '0', 'null', '']) {
    await app.goto('COURSEOPENCLASS', { classesId, isBought })
    await expect(second, isBought).toBeDisabled()
    await app.back()
  }
  await app.goto('COURSEOPENCLASS', { classesId, isBought: 'true' })
  await second.click()
  await expect(app.at($mRoutesConfig.ACTIVITY_ALI)).toBeVisible()
})

test('schools nearby are found by place and name, and the name of one without a phone number can be copied', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open()
  await app.goto('ORGLIST')
  await app.top.getByRole('button', { name: '全国' }).click()
  await app.top.getByRole('button', { name: '确定' }).click()
  await expect(app.top.getByRole('button', { name: '西湖区', exact: true }).first()).toBeVisible()
  await expect(app.top.locator('.org-row')).toHaveCount(1)

  // The chosen region still narrows the search, so this name finds nothing. After the reload, the
  // same search has a result.
  await search(app, 'A&B')
  await expect(app.text('没有找到相关的机构')).toBeVisible()
  await app.page.reload()
  await search(app, 'A&B')
  await app.top.locator('.org-row').first().click()
  await app.page.getByRole('button', { name: '复制' }).click()
  await app.told('复制成功')
})
