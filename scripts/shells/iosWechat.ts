import { plistEntries, plistValue } from './plist'
import { rewrite } from './rewrite'

const URL_TYPES = '<key>CFBundleURLTypes</key>\n<array>'
const LAST_KEY = '<key>LSRequiresIPhoneOS</key>'
const CONTINUE = 'SceneDelegateProxy.shared.scene(scene, continue: userActivity)'
const PRODUCT_NAME = 'PRODUCT_NAME = "$(TARGET_NAME)";'

/** Lets WeChat return to the iPhone app: through the universal link, or through a URL scheme named after the AppID. */
export function connectWechat(project: string, wechatAppId: string, universalLink: string): void {
  const app = `${project}/App/App`
  const queried = ['weixin', 'weixinULAPI', 'weixinURLParamsAPI']
  rewrite(`${app}/Info.plist`, [
    [URL_TYPES, `${URL_TYPES}\n${plistValue({ CFBundleURLSchemes: [wechatAppId] })}`],
    [LAST_KEY, `${plistEntries({ LSApplicationQueriesSchemes: queried })}\n${LAST_KEY}`],
  ])
  const domains = [`applinks:${new URL(universalLink).hostname}`]
  rewrite(`${app}/App.entitlements`, [
    ['</dict>', `${plistEntries({ 'com.apple.developer.associated-domains': domains })}\n</dict>`],
  ])
  rewrite(`${app}/SceneDelegate.swift`, [
    [
      CONTINUE,
      `${CONTINUE}
        // The WeChat plugin waits for this notification, which Capacitor doesn't post.
        NotificationCenter.default.post(name: Notification.Name("capacitorContinueUserActivity"), object: [
            "userActivity": userActivity
        ])`,
    ],
  ])
  rewrite(`${project}/App/App.xcodeproj/project.pbxproj`, [
    // For debug and release. Otherwise the linker drops parts of WeChat's library.
    [PRODUCT_NAME, `OTHER_LDFLAGS = "$(inherited) -ObjC";\n\t\t\t\t${PRODUCT_NAME}`, 2],
  ])
}
