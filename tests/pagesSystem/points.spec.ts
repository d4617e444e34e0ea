/** Points: how learners earn and spend them, and the bills for both. */
import dayjs from 'dayjs'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, test, type App } from '../support/app'

const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })

/** Reads all bills and checks that they add up to the balance above them. */
async function balance(app: App): Promise<number> {
  // The caller has to be on INTEGRALCENTER, because going back at the end is expected to lead
  // there.
  await app.goto('INTEGRALBILLS')
  await app.at($mRoutesConfig.INTEGRALBILLS).waitFor()
  // Number understands a leading sign. A score in any other form would become NaN, and the sum
  // could no longer match the balance.
  const scores = (await app.readAll(app.top.locator('.bill b'))).map(Number)
  const sum = scores.reduce((points, score) => points + score, 0)
  // The total counts only what was earned, and spending doesn't reduce it. Bills of 100, 5 and -60
  // give a balance of 45 and a total of 105.
  const earned = scores.filter((score) => score > 0).reduce((points, score) => points + score, 0)
  await expect(app.top.locator('.points-head b')).toHaveText(String(sum))
  await expect(app.text('累计总学币')).toHaveText(`累计总学币：${earned}`)
  await app.back()
  await app.at($mRoutesConfig.INTEGRALCENTER).waitFor()
  return sum
}

test('points earned by a task buy a product that is shipped, and every step has its bill', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open()
  await app.goto('INTEGRALCENTER')
  const before = await balance(app)

  const task = app.top.locator('.point-task', { hasText: '评价：' })
  // Remembers the title, because the finished task has to disappear from the list later.
  const title = await task.locator('strong').textContent()
  await task.getByRole('button').click()
  // Submits the same rating twice. The second one must be possible but may not earn points again.
  for (let times = 0; times < 2; times++) {
    await button(app, '评价').click()
    await button(app, '确认提交').click()
    // Waits until the dialog has closed, so that the next tap can reach the button behind it.
    await expect(app.page.getByRole('dialog')).toHaveCount(0)
  }
  await button(app, '返回').click()
  await app.at($mRoutesConfig.INTEGRALCENTER).waitFor()
  expect(await balance(app), 'the task counts once').toBe(before + 5)
  await expect(app.top.getByText(title!)).toHaveCount(0)

  await app.top.getByRole('button', { name: '护理口袋卡片' }).click()
  await expect(app.text('剩余128份')).toBeVisible()
  await button(app, '立即兑换').click()
  // The address has to be there before the taps below. Without it, the first tap would only ask
  // the learner to check the address.
  await expect(app.text('林知夏 13800000001')).toBeVisible()
  // The slow answer keeps the first request open while the other taps arrive.
  await app.answer({ path: globel.getIntegralGoodCoin, delay: 500, times: 1 })
  // All five clicks run in one go inside the page, without a pause in which the button could be
  // redrawn as disabled. The first click itself has to block the others.
  await button(app, '确认兑换').evaluate((confirm: HTMLElement) => {
    for (let taps = 0; taps < 5; taps++) confirm.click()
  })
  await expect(app.text('商品兑换成功')).toBeVisible()
  expect(await app.requests(globel.getIntegralGoodCoin)).toHaveLength(1)

  await button(app, '查看订单').click()
  await app.top.getByRole('button', { name: '护理口袋卡片' }).click()
  await expect(app.text('商品等待发货')).toBeVisible()
  await expect(app.text(/文三路 168 号/)).toBeVisible()
  // Moves the demo school's clock one hour ahead, by which time the product counts as sent. The
  // order is then opened again to load its new state.
  await app.page.request.put(`${app.address}/demo/clock`, { data: { time: dayjs().add(1, 'hour').format() } })
  await app.back()
  await app.top.getByRole('button', { name: '护理口袋卡片' }).click()
  await expect(app.text('商品已经发货')).toBeVisible()
  await app.back()
  await app.back()

  // The phone's own "back" leads through all pages of the exchange, and none offers it again.
  await app.back()
  await expect(app.text('已兑换')).toBeVisible()
  await expect(button(app, '确认兑换')).toHaveCount(0)
  await app.back()
  await expect(app.text('剩余127份')).toBeVisible()
  await expect(app.text('已兑换')).toBeVisible()
  await app.back()
  // The task brought 5 points and the product cost 60, so a balance of 500 would now be 445. The
  // head shows this without a reload by the test.
  await expect(app.top.locator('.points-head b')).toHaveText(String(before + 5 - 60))
  expect(await balance(app)).toBe(before + 5 - 60)
})

test('a product exchanged on another phone is no longer offered here', async ({ app }) => {
  app.expectedFaults.push(/integralGood\/coin → 200, code 0/)
  // Stops just before the confirmation, so that both phones can have the product on offer at the
  // same time.
  const order = async (phone: App) => {
    await phone.startAs('learner')
    await phone.open()
    await phone.goto('INTEGRALSTORE')
    await phone.top.getByRole('button', { name: '护理口袋卡片' }).click()
    await button(phone, '立即兑换').click()
    await expect(phone.text('林知夏 13800000001')).toBeVisible()
  }
  await order(app)
  const other = await app.friend()
  await order(other)
  // The other phone exchanges first. This one still shows the button and learns from the refusal
  // that the product is gone.
  await button(other, '确认兑换').click()
  await other.told('商品兑换成功')
  await button(app, '确认兑换').click()
  await app.told('您已经兑换过了')
  await app.back()
  // After the refusal, the product's page has to be up to date as well, although the exchange took
  // place on the other phone.
  await expect(app.text('已兑换')).toBeVisible()
})

test('on a slow connection, an exchange first shows the address and waits for another tap', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open()
  await app.goto('INTEGRALSTORE')
  await app.top.getByRole('button', { name: '护理口袋卡片' }).click()
  // Held before the confirmation page opens, so that the first tap on 确认兑换 comes before any
  // address is visible.
  const release = await app.hold(globel.getStuAddressByPage)
  await button(app, '立即兑换').click()
  await button(app, '确认兑换').click()
  await app.told('请先核对收货地址')
  // The held request is released only after the exchange, so the address shown here doesn't depend
  // on its answer.
  await expect(app.text('林知夏 13800000001')).toBeVisible()
  // The first tap must not send anything, because the learner hasn't yet seen where the product
  // would go.
  expect(await app.requests(globel.getIntegralGoodCoin)).toEqual([])
  await button(app, '确认兑换').click()
  await expect(app.text('商品兑换成功')).toBeVisible()
  release()
  const [{ body }] = await app.requests(globel.getIntegralGoodCoin)
  // The product goes to the address that was on screen at the second tap.
  expect(body).toMatchObject({ receiveMan: '林知夏' })
})

test('a chosen address that was deleted is no longer used', async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  await app.goto('INTEGRALSTORE')
  await app.top.getByRole('button', { name: '护理口袋卡片' }).click()
  await button(app, '立即兑换').click()
  const addresses = app.at($mRoutesConfig.SHOPADDRESS)
  await app.text('林知夏').click()
  // Chooses the address explicitly, even though it is already shown. The test is about a choice
  // that the learner has made and that then becomes invalid.
  await addresses.getByRole('button', { name: '林知夏' }).first().click()
  await app.text('林知夏').click()
  await addresses.getByRole('button', { name: '删除' }).first().click()
  await app.told('删除成功')
  await app.back()
  // The deleted address is replaced by the one that is left, without another choice.
  await expect(app.text('林妈妈')).toBeVisible()
})

test('on a slow connection, an address chosen before a reload stays visible', async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  await app.goto('INTEGRALSTORE')
  await app.top.getByRole('button', { name: '护理口袋卡片' }).click()
  await button(app, '立即兑换').click()
  const addresses = app.at($mRoutesConfig.SHOPADDRESS)
  await app.text('林知夏').click()
  await addresses.getByRole('button', { name: '林妈妈' }).first().click()
  // The choice has to outlast the reload, so keeping it in the page's memory wouldn't be enough.
  await app.page.reload()
  await app.text('林妈妈').click()
  await addresses.getByRole('button', { name: '林妈妈' }).first().waitFor()
  // The hold starts once the list has loaded, so it affects what is requested on the way back to
  // the confirmation page.
  const release = await app.hold(globel.getStuAddressByPage)
  await app.back()
  await expect(button(app, '确认兑换')).toBeVisible()
  // Reads the text once, without waiting. An expectation that retries would overlook an address
  // that vanishes for a moment.
  expect(await app.top.innerText()).toContain('林妈妈')
  release()
})

test('a learner without an address can add one or go back, for goods and for memberships', async ({
  app,
}) => {
  // This account has no address, which the tests with the learner can't show.
  await app.startAs('staff')
  await app.open()
  await app.goto('INTEGRALSTORE')
  await app.top.getByRole('button', { name: '护理口袋卡片' }).click()
  await button(app, '立即兑换').click()
  await expect(app.at($mRoutesConfig.SHOPADDRESS), 'the list opens by itself').toBeVisible()
  await button(app, '返回').click()
  await expect(app.text('无地址')).toBeVisible()
  // Gives the list time to open a second time by mistake. Without this, the check below could pass
  // too early.
  await app.settled()
  await expect(app.at($mRoutesConfig.ORDERCONFIRMATION), 'the list opens only once').toBeVisible()
  await button(app, '确认兑换').click()
  await app.told('未填写收货地址')

  await button(app, '返回').click()
  await button(app, '返回').click()
  await app.top.getByRole('button', { name: '学习会员月卡' }).click()
  await button(app, '立即兑换').click()
  // For a membership, nothing has to be shipped, so the page doesn't ask for an address until the
  // learner confirms.
  await expect(app.text('无地址')).toBeHidden()
  // The message from the product before has to be gone. Otherwise the check after the next tap
  // could mistake it for a new one.
  await expect(app.toast('未填写收货地址')).toBeHidden()
  await button(app, '确认兑换').click()
  await app.told('未填写收货地址')
  await app.text('无地址').click()
  await expect(app.at($mRoutesConfig.SHOPADDRESS)).toBeVisible()
})

test('the store can be searched, filtered and sorted at the same time', async ({ app }) => {
  // parseInt takes the number at the start and ignores a unit behind it. The order is kept,
  // because the sorting is checked through it.
  const prices = async () =>
    (await app.top.locator('.goods-card .price').allTextContents()).map((price) => parseInt(price, 10))
  await app.startAs('learner')
  await app.open()
  await app.goto('INTEGRALSTORE')
  await button(app, '全部商品').click()
  await button(app, '会员').click()
  // Polls, because the list is still being replaced right after the tap. Before any sorting, the
  // memberships stand in the store's own order.
  await expect.poll(prices).toEqual([180, 1500, 480])
  await app.top.getByRole('button', { name: '学币排序' }).click()
  // The first tap sorts from the highest price down, and the second turns the order round.
  await expect.poll(prices).toEqual([1500, 480, 180])
  await app.top.getByRole('button', { name: '学币排序' }).click()
  await expect.poll(prices).toEqual([180, 480, 1500])
  await app.top.getByRole('searchbox').fill('季')
  await app.top.getByRole('searchbox').press('Enter')
  // Only one of the three memberships matches the word.
  await expect.poll(prices).toEqual([480])
})
