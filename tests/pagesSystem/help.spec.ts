/** The help centre: questions about the app and the school. */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, test, type App } from '../support/app'

const TAB = '/pages/pageHome/pageHome'
const { HELPCENTRE, HELPCENTREDETAILS, HELPSEEK } = $mRoutesConfig

const button = (app: App, name: string) => app.top.getByRole('button', { name })

test('help is found by category and by keyword, and going back from an answer keeps both', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open(HELPCENTRE)
  await app.top.getByRole('tab', { name: '订单支付' }).click()
  await button(app, '可以退款吗？').click()
  await expect(app.at(HELPCENTREDETAILS).getByText('购买成功后不支持退款')).toBeVisible()
  // Another question replaces this one instead of opening above it.
  await button(app, '怎样开发票？').click()
  await expect(app.text('把订单号、抬头和邮箱发给学服老师')).toBeVisible()
  await button(app, '返回').click()
  await expect(app.at(HELPCENTRE).getByRole('tab', { name: '订单支付', selected: true })).toBeVisible()

  await button(app, '请输入问题关键字').click()
  const words = app.at(HELPSEEK).getByRole('searchbox')
  // The response for the first character arrives after the one for the whole word.
  await app.answer({ path: globel.getHelpQuestionPageByTitle, delay: 600, times: 1 })
  // Types one character after another, so that a search can start before the word is complete.
  // With fill, the whole word would arrive at once and no response could be late.
  await words.pressSequentially('课程码')
  const found = app.top.locator('.van-cell')
  await expect(found).toHaveText(['课程码怎么用？', '提示“课程码已被使用”怎么办？'])
  // Gives the delayed response time to arrive. It belongs to an older search and must not replace
  // the two results.
  await app.settled()
  await expect(found).toHaveCount(2)
  await found.first().click()
  await expect(app.text('课程码印在课程卡上')).toBeVisible()
  await button(app, '返回').click()
  await expect(words).toHaveValue('课程码')
  // Going back may not lose the results, nor may a response that comes in afterwards change them.
  await app.settled()
  await expect(found).toHaveCount(2)
})

test('a shared question opens for a friend', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HELPCENTRE)
  await button(app, '错过了直播怎么办？').click()
  await app.at(HELPCENTREDETAILS).locator('article').getByRole('button', { name: '分享' }).click()
  // The wait starts before the tap and isn't awaited yet. If it started after the tap, a quick
  // response could be missed.
  const code = app.page.waitForResponse((answer) => answer.url().includes(globel.getWechatMiniQrcodeUrl))
  await button(app, '分享到微信').click()
  // The friend gets nothing but this id, so the question has to be found through it.
  const { shareId } = (await (await code).json()).data

  const friend = await app.friend()
  await friend.page.goto(`${app.address}/#/pages/share/share?scene=${shareId}`)
  // The friend signs in only after opening the link, with another account. The question has to be
  // remembered across the sign-in.
  await friend.signIn('learner2')
  await expect(friend.at(HELPCENTREDETAILS).getByText('每节直播结束后两小时内会生成回放')).toBeVisible()
})

test('a learner of two schools can switch to the other one', async ({ app }) => {
  await app.startAs('learner')
  await app.open(HELPCENTRE)
  await button(app, '切换机构').click()
  await app.page.getByRole('dialog').getByRole('button', { name: '澄湖书院' }).click()
  await app.at(TAB).waitFor()
  await app.settled()
  // The ocode header names the school that a request is for. The latest request tells which school
  // the app works with after the switch.
  expect((await app.requests('/b/')).at(-1)!.headers.ocode).toBe('chenghu')
  // Pages with content of the former school must not remain below the new home page.
  expect(await app.openPages()).toHaveLength(1)
})

test('closing the list of schools cancels the switch', async ({ app }) => {
  await app.startAs('learner')
  // Opening the app sends a changeOrg request of its own. It has to be answered before the hold
  // below, which would otherwise catch this request and not the switch. The wait is set up before
  // the page opens, so that the answer can't be missed.
  const isRenewed = app.nextAnswer(globel.changeOrg)
  await app.open(HELPCENTRE)
  await isRenewed
  const release = await app.hold(globel.changeOrg)
  await button(app, '切换机构').click()
  const schools = app.page.getByRole('dialog')
  // The school is chosen first and the list closed while the request is still under way, so the
  // switch is cancelled after it has begun.
  await schools.getByRole('button', { name: '澄湖书院' }).click()
  await schools.getByRole('button', { name: '关闭' }).click()
  // Moves on before the answer arrives. A late switch would be noticed here, because it would take
  // the learner away from this page.
  await button(app, '错过了直播怎么办？').click()
  await app.at(HELPCENTREDETAILS).waitFor()
  release()
  await app.settled()
  await expect(app.at(HELPCENTREDETAILS)).toBeVisible()
  await app.back()
  await app.settled()
  // The answer has arrived by now, and requests still have to name the school from before.
  expect((await app.requests('/b/')).at(-1)!.headers.ocode).toBe('zhixing')
})

test('questions can be searched even if there are no categories', async ({ app }) => {
  await app.startAs('learner')
  // Set before the page opens. The entry to the search must not depend on a category being there
  // to select.
  await app.answer({ path: globel.getHelpQuestionClassificationList, data: [] })
  await app.open(HELPCENTRE)
  await app.text('请输入问题关键字').click()
  await expect(app.at(HELPSEEK)).toBeVisible()
})
