/** Printed course codes. They open a class, offer a choice of packages, or extend an expired class. */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { expect, globel, test, type App } from '../support/app'

/**
 * Two different parts of the app meet in these tests: most start on a tab of this page, the others
 * open the page for codes directly.
 */
const TAB = '/pages/pageHome/pageHome'
const { PLANCLASSES, COURSECODE, SELECTSUIT, OPENCLASS, STU_REPORT, UNFINISH } = $mRoutesConfig

/**
 * The name has to match in full. By default Playwright accepts a part of it, so 激活 would also find
 * 立即激活.
 */
const button = (app: App, name: string) => app.top.getByRole('button', { name, exact: true })

/**
 * Fills in a code and submits it. Filling replaces what the field held, so a test can enter one
 * code after another on the same page. It returns right after the tap, so callers wait for the
 * outcome themselves. The action is 延期 when the page was reached from an expired class.
 */
async function enter(app: App, code: string, action = '激活') {
  await app.top.getByLabel('课程码：').fill(code)
  await button(app, action).click()
}

test('a code opens its class, and a used code or one without a class says so', async ({ app }) => {
  // Declared up front, because refused codes are a part of this test and not a failure of it.
  app.expectedFaults.push(/code 0/)
  await app.startAs('learner')
  await app.open(TAB, { index: 'learn' })
  await expect(app.text('护士资格全程班')).toBeVisible()
  await app.top.getByRole('button', { name: '我的', exact: true }).click()
  await app.top.getByRole('button', { name: /课程码/ }).click()
  // Only the last of the three codes leads to a class. The first two have to leave a field on
  // screen in which the next code can be entered.
  await enter(app, 'XINBAN2026')
  await app.told('该课程码暂无可加入的班级')
  await enter(app, 'JIUMA2025')
  await expect(app.text('该课程码已被使用')).toBeVisible()
  // The input includes the printed label before the code and a space behind it, as when the whole
  // line is pasted. It still has to be understood as MUYING2026.
  await enter(app, '课程码：MUYING2026 ')
  await expect(app.at(PLANCLASSES).getByText('母婴护理师全程班').first()).toBeVisible()
  // Going back skips the page with the used code, and the class is listed among the others.
  await app.back()
  await app.at(TAB).waitFor()
  await app.top.getByRole('button', { name: '学习', exact: true }).click()
  await expect(app.text('母婴护理师全程班')).toBeVisible()
})

test('a code that the same learner has used on another phone leads to its class here, too', async ({
  app,
}) => {
  app.expectedFaults.push(/code 0/)
  await app.startAs('learner')
  await app.open(TAB, { index: 'learn' })
  // The list of classes is on screen before the code is used. If the new class shows up in it
  // later, the list was loaded again.
  await expect(app.text('护士资格全程班')).toBeVisible()
  const other = await app.friend()
  // The second phone signs in with the same account, so the code is used up by this very learner
  // and not by somebody else.
  await other.startAs('learner')
  await other.open(COURSECODE)
  await enter(other, 'MUYING2026')
  // The other phone has to reach the class before the code is entered here. Otherwise this phone
  // might be the first to use it.
  await other.at(PLANCLASSES).waitFor()

  await app.tab('我的').click()
  await app.text('课程码激活').click()
  await enter(app, 'MUYING2026')
  // The learner gets the same message as for any used code, but the list under 学习 has the class.
  await expect(app.text('该课程码已被使用')).toBeVisible()
  await app.back()
  await app.tab('学习').click()
  await expect(app.text('母婴护理师全程班')).toBeVisible()
})

test('a new class has no progress yet, and its report leads to its tasks', async ({ app }) => {
  await app.startAs('learner')
  await app.open(COURSECODE)
  await enter(app, 'MUYING2026')
  await app.at(PLANCLASSES).getByRole('button', { name: '母婴护理师全程班' }).click()
  await expect(app.at(OPENCLASS).getByText('总课次：6节')).toBeVisible()
  // A count of zero is also true of a page that is still loading, so the check waits until
  // everything has arrived.
  await app.settled()
  await expect(app.text(/^上次看到/)).toHaveCount(0)
  await app.top.getByRole('button', { name: '学习报告', exact: true }).click()
  await app.at(STU_REPORT).getByRole('button', { name: '去完成' }).click()
  await expect(app.at(UNFINISH).getByText('第一次抱起来')).toBeVisible()
})

test('a code with packages lets the learner choose one, which stays chosen while others are looked at', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open(COURSECODE)
  await enter(app, 'TAOCAN2026')
  await app.at(SELECTSUIT).waitFor()
  // Confirming without a choice shows a message and keeps the page open, as the next taps need it.
  await button(app, '确定').click()
  await app.told('请选择一项')
  // Chooses one package, then another in a different category. The second replaces the first, and
  // opening 健康管理 afterwards must not clear it.
  await button(app, '考前冲刺套餐').click()
  await button(app, '教师资格').click()
  await button(app, '笔试全科套餐').click()
  await button(app, '健康管理').click()
  // Set up before the tap, so that the request stays unanswered until release() is called and
  // there is time to try another choice.
  const release = await app.hold(globel.BINDSUITGROUP)
  await button(app, '确定').click()
  // The choice is fixed while the request is under way.
  await app.top.locator('.suits button').first().click({ force: true })
  // Given a list of one text, toHaveText demands exactly one match, so both a lost choice and a
  // second one would fail.
  await expect(app.text(/^已选/)).toHaveText(['已选：笔试全科套餐'])
  release()
  await expect(app.at(PLANCLASSES).getByText('教资笔试全科班').first()).toBeVisible()
  // A single step back leads to the code's page, so the page with the packages is no longer in
  // between.
  await app.back()
  await expect(app.at(COURSECODE).getByLabel('课程码：')).toHaveValue('TAOCAN2026')
})

test('after a lost response, the learner finds the new class where the app tells them to look', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open(TAB, { index: 'learn' })
  await expect(app.text('护士资格全程班')).toBeVisible()
  await app.tab('我的').click()
  await app.text('课程码激活').click()
  await enter(app, 'TAOCAN2026')
  await button(app, '教师资格').click()
  await button(app, '笔试全科套餐').click()
  // The class is added, but the phone doesn't learn of it. The app can't claim success or failure,
  // so it sends the learner to the list of classes.
  await app.loseAnswer(globel.BINDSUITGROUP)
  await button(app, '确定').click()
  await expect(app.page.getByText('请先到“学习”里查看班级')).toBeVisible()
  await app.page.getByRole('button', { name: '知道了' }).click()
  // Without a confirmed success, the page with the packages stays open, so it takes two steps to
  // get back to the tab.
  await app.back()
  await app.at(COURSECODE).waitFor()
  await app.back()
  await app.tab('学习').click()
  await expect(app.text('教资笔试全科班')).toBeVisible()
})

test('an expired class can be extended with a new code', async ({ app }) => {
  await app.startAs('learner')
  await app.open(TAB, { index: 'learn' })
  await app.top.getByRole('button', { name: '护士资格全程班' }).first().click()
  await app.top.getByRole('tab', { name: '内科护理学' }).click()
  // The same tap is needed twice. On the expired class it brings up a dialog that leads to the
  // code's page, and after the extension it opens the course.
  const course = () => app.top.getByRole('button', { name: /中医护理/ }).click()
  await course()
  await app.page.getByRole('button', { name: '确定', exact: true }).click()
  await app.at(COURSECODE).waitFor()
  await enter(app, 'YANQI2026', '延期')
  await app.told('延期成功')
  await app.at(PLANCLASSES).waitFor()
  // The second tap should meet the extended class, so it waits until the page has loaded it.
  await app.settled()
  await course()
  await app.at($mRoutesConfig.OPENCLASS).waitFor()
  // Extending must not send the request that checks a code for a new class.
  expect(await app.requests(globel.CHECKPLANCLASSESCODE)).toEqual([])
})

test('a code is redeemed in three steps, starting with the packages that the phone has stored', async ({
  app,
}) => {
  await app.startAs('learner')
  await app.open(TAB, { index: 'user' })
  // Runs inside the page, so that the relative address and localStorage both belong to the app.
  // The entry has to exist before SELECTCLASSIFICATION opens, which shows the packages from it.
  await app.page.evaluate(async () => {
    // The & is part of the value of printing. Unless it is encoded, the value would end at 2026春.
    const packages = await (
      await fetch(`/cdn/data/suit/TAOCAN2026?printing=${encodeURIComponent('2026春&秋')}`)
    ).json()
    localStorage.setItem('classCurriculum', JSON.stringify({ ...packages, planclassesCode: 'TAOCAN2026' }))
  })
  await app.goto('SELECTCLASSIFICATION')
  await app.top.getByRole('radio', { name: '考前冲刺套餐' }).click()
  // The package is sent with its own category, whichever tab is open.
  await app.top.getByRole('tab', { name: '教师资格' }).click()
  // The mark stays with the category of the chosen package, although 教师资格 is the open tab.
  await expect(app.top.getByRole('tab', { name: '护理 已选' })).toBeVisible()
  await button(app, '下一步').click()
  await app.at($mRoutesConfig.SELECTCLASS).waitFor()
  // Without a choice, this tap doesn't lead on.
  await button(app, '下一步').click()
  await app.top.getByRole('radio', { name: '错题重练计划' }).click()
  await button(app, '下一步').click()
  await expect(app.at($mRoutesConfig.COURSECODECONFIRM).getByText('错题重练计划')).toBeVisible()
  await expect(app.text('护理')).toBeVisible()
  await button(app, '立即激活').click()
  await expect(app.at(TAB).getByText('错题重练计划')).toBeVisible()
  // The pages of the three steps are closed, so going back can't lead to a code that is already
  // redeemed.
  expect(await app.openPages()).toHaveLength(1)
})
