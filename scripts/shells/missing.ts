/*
 * Collects the sentences that explain what a brand's phone apps lack. The settings, the brand
 * folder's google-services.json and the given plugin version decide the conditions in a table that
 * pairs a sentence with whether it applies. The sentences whose condition holds are returned in
 * the table's order, so an empty list means that none of the conditions holds.
 */
import { existsSync, readFileSync } from 'node:fs'
import { basename } from 'node:path'
import { addressesWithoutHost, type Settings } from '../../brands/settings'

/** Says what a brand's phone apps can't do, and why. */
export function missingIn(brandFolder: string, settings: Settings, wechatPluginVersion: string): string[] {
  const { universalLink, webApp, wechatAppId, miniProgramAppId } = settings
  const withoutHost = addressesWithoutHost(settings)
  const pushService = `${brandFolder}/google-services.json`
  // Two reasons depend on this and exclude each other: the file is missing, or it's for another
  // package. The `&&` below also keeps `readFileSync` from being called, and from throwing, when
  // there is no file.
  const hasPushService = existsSync(pushService)
  const appId = `app.school.${basename(brandFolder)}`
  const isOfThisApp = new RegExp(`"package_name":\\s*"${appId}"`)
  const reasons: [text: string, applies: boolean][] = [
    [
      `The phone apps can't reach these addresses, because they begin with "/": ${withoutHost.join(', ')}`,
      withoutHost.length > 0,
    ],
    [`The Android app has no push notifications, because ${pushService} is missing`, !hasPushService],
    [
      `Android Studio can't build the app, because ${pushService} isn't for the package ${appId}`,
      hasPushService && !isOfThisApp.test(readFileSync(pushService, 'utf8')),
    ],
    [
      'Nobody can pay or sign in with WeChat, because APP_WECHAT_APP_ID isn\'t an AppID from WeChat ("wx…")',
      !wechatAppId.startsWith('wx'),
    ],
    [
      'Nobody can pay or sign in with WeChat in the iPhone app, because APP_UNIVERSAL_LINK is missing',
      !universalLink,
    ],
    [
      "Nobody can sign in with WeChat in the iPhone app, and new customers can't order: @capgo/capacitor-wechat 8.0.38 " +
        'reports "cancelled" at once. Update it with "npm install @capgo/capacitor-wechat@latest"',
      !!universalLink && wechatPluginVersion === '8.0.38',
    ],
    [
      'The phone apps can\'t open the mini program, because APP_MINI_PROGRAM_APP_ID isn\'t its original id ("gh_…")',
      !!miniProgramAppId && !miniProgramAppId.startsWith('gh_'),
    ],
    ["The phone apps can't share pages, because APP_WEB_APP is missing", !webApp],
  ]
  return reasons.filter(([, applies]) => applies).map(([text]) => text)
}
