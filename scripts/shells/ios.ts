import { writeFileSync } from 'node:fs'
import { reasonFor, type PermissionKey } from '../../brands/agreements/personalData'
import type { Environment } from '../../brands/brand'
import { plistEntries, plistFile } from './plist'
import { rewrite } from './rewrite'

const LOWEST = '16.4'

/** The keys in Info.plist for the reason that iOS shows when it asks for a permission. */
const reasonKeys: Record<PermissionKey, string[]> = {
  microphone: ['NSMicrophoneUsageDescription'],
  camera: ['NSCameraUsageDescription'],
  writePhotosAlbum: ['NSPhotoLibraryAddUsageDescription'],
  // The app never asks for "Always". The store requires the text because the plugin could.
  location: ['NSLocationWhenInUseUsageDescription', 'NSLocationAlwaysAndWhenInUseUsageDescription'],
  notifications: [],
}

const reasons = {
  ...Object.fromEntries(
    Object.entries(reasonKeys).flatMap(([asked, keys]) =>
      keys.map((key) => [key, reasonFor(asked as PermissionKey)]),
    ),
  ),
  // Only iPhones ask before the user chooses a picture.
  NSPhotoLibraryUsageDescription:
    '用于选择您要发送或者上传的图片，例如头像和聊天中的图片。不允许时，您无法从相册中选择图片，其他功能不受影响。',
}

const PUSH_ANSWERS = `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
`

/**
 * iOS reports a tap on a notification that starts the app before Capacitor listens for it. So the app's own delegate keeps
 * the tap until Capacitor has taken its place.
 */
const FIRST_TAP = `
    private var firstTap: UNNotificationResponse?

    func userNotificationCenter(_ center: UNUserNotificationCenter,
                                didReceive response: UNNotificationResponse,
                                withCompletionHandler completionHandler: @escaping () -> Void) {
        firstTap = response
        completionHandler()
    }

    @objc private func passOnFirstTap() {
        guard let response = firstTap else { return }
        firstTap = nil
        let center = UNUserNotificationCenter.current()
        center.delegate?.userNotificationCenter?(center, didReceive: response, withCompletionHandler: {})
    }
`
const LISTEN_FOR_FIRST_TAP = `
        UNUserNotificationCenter.current().delegate = self
        NotificationCenter.default.addObserver(self, selector: #selector(passOnFirstTap), name: .capacitorViewDidAppear, object: nil)
`

/**
 * Pages of the school's website open in a frame, and Capacitor lets every page in a frame call all plugins. So this takes the
 * place of its message handler "bridge", and passes on only what the app itself sends.
 */
const MAIN_FRAME_ONLY = `import UIKit
import WebKit
import Capacitor

class MainFrameHandler: NSObject, WKScriptMessageHandler {
    var capacitor: WebViewDelegationHandler?

    func userContentController(_ controller: WKUserContentController, didReceive message: WKScriptMessage) {
        guard message.frameInfo.isMainFrame else { return }
        capacitor?.userContentController(controller, didReceive: message)
    }
}

class MainFrameViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        let handler = MainFrameHandler()
        handler.capacitor = webView?.navigationDelegate as? WebViewDelegationHandler
        let controller = webView?.configuration.userContentController
        controller?.removeScriptMessageHandler(forName: "bridge")
        controller?.add(handler, name: "bridge")
    }
}
`

/** Apple wants a reason for each use of these APIs, as a code from its list. The plugins use them. */
const privacy = {
  NSPrivacyAccessedAPITypes: [
    ['FileTimestamp', 'C617.1'],
    ['UserDefaults', 'CA92.1'],
  ].map(([kind, reason]) => ({
    NSPrivacyAccessedAPIType: `NSPrivacyAccessedAPICategory${kind}`,
    NSPrivacyAccessedAPITypeReasons: [reason],
  })),
}
/** Xcode projects identify files by such ids. These two are unused. */
const PRIVACY_FILE = '5C4001000000000000000001 /* PrivacyInfo.xcprivacy */'
const PRIVACY_COPY = '5C4001000000000000000002 /* PrivacyInfo.xcprivacy in Resources */'

export function finishIos(project: string, environment: Environment, scheme: string): void {
  const app = `${project}/App/App`
  rewrite(`${app}/Info.plist`, [
    // Otherwise the system's own menus are in English.
    ['<string>en</string>', '<string>zh_CN</string>'],
    [
      '<key>LSRequiresIPhoneOS</key>',
      `${plistEntries({
        ...reasons,
        CFBundleURLTypes: [{ CFBundleURLSchemes: [scheme] }],
        // Lessons keep playing while the screen is off.
        UIBackgroundModes: ['audio'],
        // An iPad ignores the page's orientation unless the app refuses split view.
        UIRequiresFullScreen: true,
      })}\n<key>LSRequiresIPhoneOS</key>`,
    ],
  ])
  rewrite(`${app}/AppDelegate.swift`, [
    ['import UIKit\n', 'import UIKit\nimport UserNotifications\n'],
    ['UIApplicationDelegate {', 'UIApplicationDelegate, UNUserNotificationCenterDelegate {'],
    ['\n        return true\n', `${LISTEN_FOR_FIRST_TAP}        return true\n`],
    [
      '\n    func applicationWillResignActive',
      `${FIRST_TAP}${PUSH_ANSWERS}\n    func applicationWillResignActive`,
    ],
  ])
  rewrite(`${app}/SceneDelegate.swift`, [
    ['import UIKit\nimport Capacitor\n', MAIN_FRAME_ONLY],
    ['= CAPBridgeViewController()', '= MainFrameViewController()'],
  ])

  writeFileSync(`${app}/App.entitlements`, plistFile({ 'aps-environment': 'development' }))
  writeFileSync(`${app}/PrivacyInfo.xcprivacy`, plistFile(privacy))
  rewrite(`${project}/App/App.xcodeproj/project.pbxproj`, [
    // Once for the project and once for its target, each for debug and release.
    ['IPHONEOS_DEPLOYMENT_TARGET = 15.0;', `IPHONEOS_DEPLOYMENT_TARGET = ${LOWEST};`, 4],
    ['CURRENT_PROJECT_VERSION = 1;', `CURRENT_PROJECT_VERSION = ${environment.curVersion};`, 2],
    ['MARKETING_VERSION = 1.0;', `MARKETING_VERSION = ${environment.versionName};`, 2],
    [
      'CODE_SIGN_STYLE = Automatic;',
      `CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n\t\t\t\tCODE_SIGN_STYLE = Automatic;\n\t\t\t\tDEVELOPMENT_TEAM = "${environment.appleTeam ?? ''}";`,
      2,
    ],
    [
      '/* End PBXBuildFile section */',
      `\t\t${PRIVACY_COPY} = {isa = PBXBuildFile; fileRef = ${PRIVACY_FILE}; };\n/* End PBXBuildFile section */`,
    ],
    [
      '/* End PBXFileReference section */',
      `\t\t${PRIVACY_FILE} = {isa = PBXFileReference; lastKnownFileType = text.xml; path = PrivacyInfo.xcprivacy; sourceTree = "<group>"; };\n/* End PBXFileReference section */`,
    ],
    ['/* Info.plist */,\n', `/* Info.plist */,\n\t\t\t\t${PRIVACY_FILE},\n`],
    ['/* public in Resources */,\n', `/* public in Resources */,\n\t\t\t\t${PRIVACY_COPY},\n`],
  ])
}
