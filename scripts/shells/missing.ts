import { existsSync } from 'node:fs'
import type { Settings } from '../../brands/settings'

/** Says what a brand's phone apps can't do, and why. */
export function missingIn(
  brandFolder: string,
  { universalLink, webApp }: Pick<Settings, 'universalLink' | 'webApp'>,
  wechatPluginVersion: string,
): string[] {
  const pushService = `${brandFolder}/google-services.json`
  const reasons: [text: string, applies: boolean][] = [
    [
      `The Android app has no push notifications, because ${pushService} is missing`,
      !existsSync(pushService),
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
    ["The phone apps can't share pages, because APP_WEB_APP is missing", !webApp],
  ]
  return reasons.filter(([, applies]) => applies).map(([text]) => text)
}
