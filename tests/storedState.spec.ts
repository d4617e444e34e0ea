/*
 * Checks that damaged data in `localStorage` can't stop the app from starting. The first group of
 * tests spoils everything in `KEYS` but keeps a valid session, and then opens each tab. The last
 * test damages the session itself and expects the app to offer the login.
 */
import { expect, test } from './support/app'

/** Everything that the app reads at its start and on its tabs, except the session. */
const KEYS =
  `loginUserInfo teacherInfo tabBar tabBarConfig orgInfo curPlanclasses studyVip memberInfo loginType
  astrictModuleList unReadNoticeList classVideoMapAllUser progressVid allConversation currentMemberList searchId
  currentConversation currentMessageList currentIdentity presentModelIndex currentTime templateId tagIndex nextIndex
  browserPermissions activityStatus visitPages isLikeLive groupList dict dictMap teachInfo ebookList integralCenter
  orgNameAndLabel bannerShape storage_city storage_experYear storage_education`.split(/\s+/)

/** What an earlier version may have stored, or a phone that died while writing. */
const spoilt = {
  'is cut off in the middle': '{"id":"12',
  'is a list with an empty entry': '[null]',
  'is an object instead of a list': '{"length":3,"id":null}',
  'is an object with empty entries': '{"a":null,"b":{}}',
  'is a number': '7',
}

for (const [what, left] of Object.entries(spoilt)) {
  test(`the app starts and its tabs open when all stored data ${what}`, async ({ app }) => {
    await app.startAs('learner')
    // `KEYS` has none of the entries that `startAs` writes, so the session survives whichever of
    // the two scripts runs first.
    await app.page.addInitScript(
      ([keys, left]) => {
        // The script runs in frames too, and those of other sites have no storage to fill.
        if (window !== top || !location.host) return
        for (const key of keys) localStorage.setItem(key, left)
      },
      [KEYS, left] as const,
    )
    await app.open()
    const tabs = app.tabs
    await expect(tabs).toHaveCount(5)
    for (const tab of await tabs.all()) {
      // Dispatched directly, the click reaches the tab even if something covers it.
      await tab.dispatchEvent('click')
      await app.settled()
      await expect(app.top.locator('.page-failed, .load-again')).toHaveCount(0)
    }
    await expect(app.text('晚风有信')).toBeVisible()
  })
}

test('the app starts signed out when its stored session is damaged', async ({ app }) => {
  await app.page.addInitScript(() => {
    // Damages the session only once: after a reload, whatever the app has stored since then stays.
    if (window !== top || !location.host || localStorage.getItem('hasLogin')) return
    localStorage.setItem('userInfo', '{"access_token":"demo')
    localStorage.setItem('hasLogin', 'true')
    localStorage.setItem('agreement', '"1"')
  })
  await app.open('/pages/pageHome/pageHome', { index: 'user' })
  await expect(app.text('立即登录')).toBeVisible()
})
