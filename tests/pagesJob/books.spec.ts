/** Audiobooks: the free part, the membership, resuming, and the learner's shelf and history. */
import { id } from '../../demo/school/ids'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { type App, expect, globel, STATUS_LINE, test } from '../support/app'

/**
 * The exact match keeps 交班先说三件事 apart from 【限免】交班先说三件事, which is the same section with its mark
 * for free listening. It has no effect on a regular expression.
 */
const button = (app: App, name: string | RegExp) => app.top.getByRole('button', { name, exact: true })
/** The page that plays a book, even while another page covers it. */
const listening = (app: App) => app.page.locator(`[data-route="${$mRoutesConfig.BOOKLISTEN.slice(1)}"]`)
/**
 * Looks in the player and not in the top page, so it also works while another page covers the
 * player.
 */
const section = (app: App) => listening(app).locator('h2').first()

/** The position in seconds, as the player shows it. */
async function place(app: App): Promise<number> {
  // The first time element is the current position: 1:30 becomes 1 * 60 + 30 = 90. It is read from
  // the top page, so the player must be uncovered.
  const [minutes, seconds] = (await app.top.locator('time').first().textContent())!.split(':').map(Number)
  return minutes * 60 + seconds
}

/** Moves the playback to a fraction of its length. */
async function seek(app: App, part: number) {
  const bar = app.top.locator('.van-slider')
  // The width is measured on each call, so a part of 0.5 hits the middle whatever the size of the
  // screen.
  const { width } = (await bar.boundingBox())!
  await bar.click({ position: { x: width * part, y: 1 } })
}

/** Presses a control on the phone's lock screen, by the name of the browser's media action. */
const press = (app: App, action: string) =>
  app.page.evaluate(
    (action) => (window as unknown as { media: Record<string, () => void> }).media[action]?.(),
    action,
  )

/** The controls that the lock screen and a headset have. */
const mediaControls = (app: App) =>
  app.page.evaluate(() => {
    const { media } = window as unknown as { media: Record<string, unknown> }
    return Object.keys(media).filter((action) => media[action])
  })

async function openLibrary(app: App) {
  // The script runs before the app's own scripts on each page load, so it must be added before the
  // library is opened. Handlers registered earlier would be missing from the record.
  await app.page.addInitScript(() => {
    const media: Record<string, unknown> = {}
    Object.assign(window, { media })
    // The original method is bound to its media session, because the browser refuses the call
    // without it.
    const offer = navigator.mediaSession.setActionHandler.bind(navigator.mediaSession)
    navigator.mediaSession.setActionHandler = (action, handler) => {
      // Removing a control passes null, which is recorded as well. That is why mediaControls keeps
      // only the actions that still have a handler.
      media[action] = handler
      offer(action, handler)
    }
  })
  await app.open('/pages/pageHome/pageHome', { index: 'job', type: 'eBook' })
}

/**
 * Expects the membership page on top and ends with the tap on the successful payment. It doesn't
 * wait for the membership, because some callers have the school confirm the payment late.
 */
async function buyMembership(app: App) {
  const plan = app.top.getByRole('radio', { name: '季度会员' })
  await plan.click()
  // Reading the agreement first keeps the chosen plan.
  await button(app, '墨岚听书会员服务协议').click()
  await button(app, '返回').click()
  // Whatever the return to this page loads must be finished first, or the check could pass before
  // the plan is reset.
  await app.settled()
  await expect(plan).toBeChecked()
  await button(app, '马上开通').click()
  await button(app, '立即支付').click()
  await app.page.getByRole('button', { name: '支付成功' }).click()
}

test('a book can be started for free, continues with a membership, and keeps its position everywhere', async ({
  app,
}) => {
  await app.startAs('learner2')
  await openLibrary(app)
  await app.top.getByRole('button', { name: '查看更多' }).first().click()
  await app.scrollTo(300)
  await expect(app.text('手术室外的植物')).toBeVisible()
  await app.top.getByRole('button', { name: '带教老师的口袋本' }).click()
  await button(app, '加入书架').click()
  await expect(button(app, '移除书架')).toBeVisible()

  await button(app, '给药之前停一秒').click()
  await app.told('请先加入会员！')
  // The player is opened by its address below, which takes the id of the book that is open now.
  const { id: bookId } = (await app.openOptions())!
  // Asking for another section by its address doesn't get round the membership: the player shows
  // the free section.
  await app.goto('BOOKLISTEN', { id: bookId, sectionId: id(`section${bookId}`, 2), isSection: true })
  await expect(section(app)).toHaveText('交班先说三件事')
  await button(app, '返回').click()
  await button(app, '【限免】交班先说三件事').click()
  await expect(button(app, '暂停')).toBeVisible()
  await seek(app, 0.5)
  const half = await place(app)
  expect(half).toBeGreaterThan(20)
  // Three ways lead to the next section: the button, the lock screen, and playing to the end.
  // Without a membership each of them must be refused.
  for (const ask of [
    () => button(app, '下一节').click(),
    () => press(app, 'nexttrack'),
    () => seek(app, 0.98),
  ]) {
    // The previous message has to be gone. Otherwise the check after the next attempt could pass
    // on the old one.
    await expect(app.toast('请先加入会员！')).toBeHidden()
    await ask()
    await app.told('请先加入会员！')
    await expect(section(app)).toHaveText('交班先说三件事')
  }
  await expect(button(app, '播放')).toBeVisible()
  // The section has just been played to its end. Going back to the middle makes half the place to
  // resume from.
  await seek(app, 0.5)
  expect(await mediaControls(app)).toContain('play')
  await button(app, '返回').click()
  await expect(listening(app)).toHaveCount(0)
  // The list of controls is read once, without retries, so the player has to finish closing before
  // it is checked.
  await app.settled()
  expect(await mediaControls(app)).toEqual([])

  await button(app, '加入会员').click()
  await buyMembership(app)
  await expect(app.text('有效期至:')).toBeVisible()
  // Use the phone's own "back": it doesn't reload the page below.
  await app.back()
  await button(app, '免费听书').click()
  await expect(section(app)).toHaveText('交班先说三件事')
  await expect(button(app, '暂停')).toBeVisible()
  // Allows one second less than the remembered place. More is fine, since the book is already
  // playing.
  expect(await place(app)).toBeGreaterThanOrEqual(half - 1)

  // The book pauses while the learner is on another page.
  await app.goto('HISTORY')
  await expect(app.top.getByRole('heading', { name: '今天' })).toBeVisible()
  // The history page is on top now, so the clock is looked up in the covered player.
  const clock = listening(app).locator('time').first()
  const left = (await clock.textContent())!
  // That something stands still can only be seen after some time. A clock that kept running would
  // have moved on within two seconds.
  await app.page.waitForTimeout(2000)
  await expect(clock).toHaveText(left)
  await app.back()
  await expect(clock).not.toHaveText(left)
  await seek(app, 0.97)
  // The last 3 percent play in real time before the next section starts, hence the longer timeout.
  await expect(section(app)).toHaveText('给药之前停一秒', { timeout: 15_000 })
  await press(app, 'nexttrack')
  await expect(section(app)).toHaveText('先蹲下来')
  await press(app, 'pause')
  await expect(button(app, '播放')).toBeVisible()
  // The book is paused here, so the place can't move on between reading it and leaving the player.
  await seek(app, 0.4)
  const kept = await place(app)
  await button(app, '文稿').click()
  await expect(app.text('先蹲下来。眼睛一样高')).toBeVisible()
  await button(app, '返回').click()

  await button(app, '免费听书').click()
  await expect(section(app)).toHaveText('先蹲下来')
  await expect.poll(() => place(app)).toBeGreaterThanOrEqual(kept)
})

test('the position in a book survives a reload, and a connection that was broken when the book was left', async ({
  app,
}) => {
  app.expectedFaults.push(STATUS_LINE, /matEbookStuHistory → no answer/)
  await app.startAs('learner')
  await app.open()
  await app.goto('MEMBERSERVE')
  // Once the date shows, the app has loaded the membership, so the books opened from the shelf
  // aren't refused.
  await expect(app.text('有效期至:')).toBeVisible()
  await app.replace($mRoutesConfig.BOOKRACK)
  await button(app, '急诊门口的长椅').click()
  await button(app, '一杯热水').click()
  await button(app, '下一节').click()
  await expect(section(app)).toHaveText('下班的人')
  await button(app, '暂停').click()
  await seek(app, 0.4)
  const left = await place(app)
  await app.page.reload()
  await expect(section(app)).toHaveText('下班的人')
  // The player needs a moment after the reload to find its place, so the clock is read repeatedly.
  await expect.poll(() => place(app)).toBeGreaterThanOrEqual(left)

  // From here on, reports of the position get no answer. The place after the next seek can only
  // survive if the phone keeps it.
  await app.answer({ path: globel.matEbookStuHistory, drop: true })
  await button(app, '暂停').click()
  await seek(app, 0.7)
  const further = await place(app)
  await button(app, '返回').click()
  // The connection works again before the book is reopened, but the app must still prefer the
  // later place over the older one that the school knows.
  await app.answerNormally()
  await button(app, '免费听书').click()
  await expect(section(app)).toHaveText('下班的人')
  await expect.poll(() => place(app)).toBeGreaterThanOrEqual(further)
})

test('a section that failed to load while offline starts once online', async ({ app }) => {
  const context = app.page.context()
  app.expectedFaults.push(/ERR_INTERNET_DISCONNECTED/, /→ no answer/)
  await app.startAs('learner')
  await app.open($mRoutesConfig.BOOKLISTEN, { id: id('ebookzhixing', 1) })
  await expect(button(app, '暂停')).toBeVisible()
  await context.setOffline(true)
  await button(app, '下一节').click()
  // The player shows that it has stopped, although nobody paused it.
  await expect(button(app, '播放')).toBeVisible()
  await context.setOffline(false)
  // Nothing is tapped after the connection returns, so the player has to start the section by
  // itself.
  await expect(button(app, '暂停')).toBeVisible()
  await expect(section(app)).toHaveText('三点钟的灯')
})

test('a book resumes where it was last left, on any phone', async ({ app }) => {
  const book = { id: id('ebookzhixing', 1) }
  await app.startAs('learner')
  await app.open($mRoutesConfig.BOOKLISTEN, book)
  await button(app, '下一节').click()
  await expect(section(app)).toHaveText('三点钟的灯')
  await seek(app, 0.4)
  // The phone closes the app, so the page can't report its position.
  await app.page.goto('about:blank')

  const other = await app.friend()
  // The same learner on a second phone, so both phones share one history at the school.
  await other.startAs('learner')
  await other.open($mRoutesConfig.BOOKDETAIL, book)
  await button(other, '写在手套上的数字').click()
  await expect(section(other)).toHaveText('写在手套上的数字')
  await other.back()
  // The second phone's place has to reach the school before the first phone asks for it.
  await other.settled()

  await app.open($mRoutesConfig.BOOKLISTEN, book)
  // The first phone was last in 三点钟的灯. The section from the second phone wins, because it was
  // opened later.
  await expect(section(app)).toHaveText('写在手套上的数字')
})

test("a paused book doesn't overwrite the place from another phone", async ({ app }) => {
  // The clock is replaced before the app starts, so that the app's timers follow it and the
  // waiting below takes no real time.
  await app.page.clock.install()
  await app.startAs('learner')
  await app.open()
  await app.goto('BOOKLISTEN', { id: id('ebookzhixing', 1) })
  await expect(button(app, '暂停')).toBeVisible()
  await button(app, '暂停').click()
  await app.page.clock.runFor(12_000)
  await expect.poll(() => app.requests(globel.matEbookStuHistory)).not.toHaveLength(0)
  await app.settled()
  // The report caused by the pause is over. Any report after this would be a needless repetition.
  await app.forgetRequests()
  await app.page.clock.runFor(30_000)
  await app.back()
  // This request shows that the app has dealt with leaving the book. Without the wait, the empty
  // list below could be read too early.
  await expect.poll(() => app.requests(globel.updateReadNum)).toHaveLength(1)
  expect(await app.requests(globel.matEbookStuHistory)).toEqual([])
})

test('a like for a book shows only once it is given, and is given once although its response gets lost', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open($mRoutesConfig.BOOKDETAIL, { id: id('ebookzhixing', 1) })
  const like = button(app, /喜欢$/)
  await expect(like).toHaveAttribute('aria-pressed', 'false')
  await app.loseAnswer(globel.setEbookLikeOrUnlike)
  await like.click()
  await expect(like).toHaveAttribute('aria-pressed', 'true')
  await app.settled()
  // The app finds out by itself that the like has arrived and doesn't send it a second time.
  expect(await app.requests(globel.setEbookLikeOrUnlike)).toHaveLength(1)
})

test('an expired membership no longer opens books', async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  await app.goto('MEMBERSERVE')
  await expect(app.text('有效期至:')).toBeVisible()
  await app.replace($mRoutesConfig.BOOKRACK)
  // The app has just shown a valid membership. It must ask again when a book is opened and not
  // rely on what it knew.
  await app.answer({ path: globel.getMemberInfo, data: null })
  await button(app, '急诊门口的长椅').click()
  await button(app, '一杯热水').click()
  await app.told('请先加入会员！')
})

test("a hanging membership service doesn't hold up a member's book", async ({ app }) => {
  await app.startAs('learner')
  await app.open()
  await app.goto('MEMBERSERVE')
  await expect(app.text('有效期至:')).toBeVisible()
  // The app asks for both memberships after its first screen.
  await expect.poll(() => app.requests(globel.getMemberInfo)).toHaveLength(2)
  await app.settled()
  await app.answer({ path: globel.getMemberInfo, delay: 60_000 })
  await app.goto('BOOKDETAIL', { id: id('ebookzhixing', 1) })
  // The answer takes 60 seconds but the tap waits 10 at most, so the book can't be waiting for the
  // service.
  await button(app, '免费听书').click({ timeout: 10_000 })
  await expect(button(app, '暂停')).toBeVisible()
})

test("a renewal that the school confirms late isn't sold again meanwhile", async ({ app }) => {
  const renew = button(app, '马上开通·续费')
  await app.startAs('learner2')
  await app.open()
  await app.goto('MEMBERSERVE')
  await buyMembership(app)
  await expect(renew).toBeVisible()

  // Starts after the first purchase, so that one is confirmed as usual and only the renewal is
  // late.
  const confirmPayment = await app.confirmPaymentsLate()
  await renew.click()
  await button(app, '立即支付').click()
  await app.page.getByRole('button', { name: '支付成功' }).click()
  await expect(app.text('已收到付款')).toBeVisible()
  // While the payment is pending there is no button to pay again. It returns with the
  // confirmation.
  await expect(renew).toHaveCount(0)
  await confirmPayment()
  await expect(renew).toBeVisible()
})

test('a book opens by itself when the school confirms the payment for the membership late', async ({
  app,
}) => {
  await app.startAs('learner2')
  const confirmPayment = await app.confirmPaymentsLate()
  await app.open($mRoutesConfig.BOOKDETAIL, { id: id('ebookzhixing', 1) })
  await button(app, '加入会员').click()
  await buyMembership(app)
  await expect(app.text('已收到付款')).toBeVisible()
  await button(app, '返回').click()
  await button(app, '三点钟的灯').click()
  // After paying, the learner is told that the money has arrived and isn't asked to join again.
  await app.told('已收到付款')
  await confirmPayment()
  // Neither a reload nor another visit helps here: the open page has to notice the confirmation,
  // which may take a while.
  await button(app, '免费听书').click({ timeout: 60_000 })
  await expect(button(app, '暂停')).toBeVisible()

  await app.goto('MYORDER')
  // The taps build on each other: the first opens the order, the second leads from its goods to
  // the membership page.
  for (const name of [/听书会员/, /商品信息/]) await app.top.getByRole('button', { name }).click()
  await expect(app.at($mRoutesConfig.MEMBERSERVE).getByText('有效期至')).toBeVisible()
})

const confirm = (app: App) => app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()

test.describe("a learner's lists of books", () => {
  test.beforeEach(async ({ app }) => {
    await app.startAs('learner')
    await app.open()
  })

  test('one book, then all books can be removed from the history', async ({ app }) => {
    await app.goto('HISTORY')
    const marks = app.top.getByRole('checkbox')
    await expect(app.top.getByRole('heading', { level: 2 })).toHaveText(['今天', '更早'])
    await button(app, '编辑').click()
    await marks.first().click()
    await button(app, '移除').click()
    await expect(app.page.getByRole('dialog')).toContainText('确定删除1本书籍吗？')
    await confirm(app)
    await expect(app.text('带教老师的口袋本')).toHaveCount(0)
    // After the reload the list comes from the school again, so the removal was more than a change
    // on the screen.
    await app.page.reload()
    await expect(app.text('急诊门口的长椅')).toBeVisible()
    await expect(app.text('带教老师的口袋本')).toHaveCount(0)

    await button(app, '编辑').click()
    // Repeats until no checkbox is left, so it doesn't matter whether one round marks the whole
    // history. Counting doesn't wait, which is why each round ends only when the dialog is gone
    // and the app has settled.
    while (await marks.count()) {
      await button(app, '全选').click()
      await button(app, '移除').click()
      await confirm(app)
      await expect(app.page.getByRole('dialog')).toHaveCount(0)
      await app.settled()
    }
    await expect(app.text('还没有听过书')).toBeVisible()
    await expect(app.top.locator('footer')).toHaveCount(0)
  })

  test('books can be removed from the shelf, on the shelf itself or on their own pages', async ({ app }) => {
    await app.goto('BOOKRACK')
    await button(app, '编辑').click()
    await app.top.getByRole('checkbox', { name: '选择 急诊门口的长椅' }).click()
    await app.top.getByRole('checkbox', { name: '选择 儿科病房绘本' }).click()
    await button(app, '移除书架').click()
    await expect(app.page.getByRole('dialog')).toContainText('确定删除2本书籍吗？')
    await confirm(app)
    await expect(app.text('急诊门口的长椅')).toHaveCount(0)
    await expect(app.text('儿科病房绘本')).toHaveCount(0)

    await button(app, '带教老师的口袋本').click()
    await expect(button(app, '移除书架')).toBeVisible()
    await button(app, '交班先说三件事').click()
    await expect(section(app)).toHaveText('交班先说三件事')
    // The book is removed in the player, with its own page and the shelf still open below. Both
    // have to show the change when the learner comes back to them.
    await button(app, '移除书架').click()
    await expect(button(app, '加入书架')).toBeVisible()
    await app.back()
    await expect(button(app, '交班先说三件事')).toBeVisible()
    await expect(button(app, '加入书架')).toBeVisible()
    await app.back()
    // A book that stays on the shelf is awaited first. An empty, still loading shelf would pass
    // the next check as well.
    await expect(app.text('老年护理一日')).toBeVisible()
    await expect(app.text('带教老师的口袋本')).toHaveCount(0)
  })
})
