/*
 * Makes the native projects of two brands once, in a temporary copy of the repository, and then
 * checks the files that came out. Corvin gets a universal link and a google-services.json and
 * tollan has neither, so comparing the two shows that a feature appears just where its condition
 * holds. The tests share this result; the last two also write files of their own into the copy.
 * Some paths are relative to the working directory, so the tests have to run from the repository's
 * root.
 */
import {
  cpSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  readdirSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { environment as corvin } from '../../brands/corvin/environment'
import { buildSettings, type Settings } from '../../brands/settings'
import { environment as tollan } from '../../brands/tollan/environment'
import { makeShells } from './makeShells'
import { missingIn } from './missing'
import { rewrite } from './rewrite'

/** A copy of the repository with a one-line app, and another one in `dist`. */
const root = mkdtempSync(join(tmpdir(), 'shells-'))
const universalLink = 'https://www.corvin.test/app/'
/**
 * The package name has to fit the id `app.school.corvin`, or `missingIn` would report the file as
 * one for another app. A test also expects this exact text in the Android project.
 */
const pushService = '{ "package_name": "app.school.corvin" }'
const read = (file: string) => readFileSync(join(root, 'shells', file), 'utf8')

// The brands are made one after the other. Tests that read the projects depend on both, hence the
// time limit of four minutes for this step.
beforeAll(async () => {
  for (const part of ['brands', 'capacitor.config.ts', 'package.json'])
    cpSync(part, join(root, part), { recursive: true })
  // The target is made absolute because a relative one would be looked up from the folder of the
  // link, which is the temporary copy, and not from the working directory.
  symlinkSync(resolve('node_modules'), join(root, 'node_modules'))
  mkdirSync(join(root, 'dist'))
  // The two pages have different texts, so that the tests can tell which of them ended up in a
  // project, and whether `dist` was overwritten.
  writeFileSync(join(root, 'dist/index.html'), 'the web app')
  writeFileSync(join(root, 'index.html'), 'the app')
  writeFileSync(join(root, 'brands/corvin/google-services.json'), pushService)
  writeFileSync(join(root, 'brands/corvin/settings.local'), `APP_UNIVERSAL_LINK=${universalLink}`)
  // Copying `brands` may have brought along local settings, which could give tollan what it must
  // lack here. `force` accepts that there is no such file.
  rmSync(join(root, 'brands/tollan/settings.local'), { force: true })
  await makeShells('corvin', { wechatAppId: 'wx1', universalLink }, root)
  await makeShells('tollan', { wechatAppId: 'wx2', universalLink: '' }, root)
}, 240_000)
afterAll(() => rmSync(root, { recursive: true, force: true }))

test.each([
  ['corvin', corvin],
  ['tollan', tollan],
])('the projects of %s have its id, name and version', (brand, { displayName, curVersion, versionName }) => {
  const id = `app.school.${brand}`
  // The lookarounds leave just the text between `">` and `<` on a line. The list fixes the order
  // and the number of the values: the name twice, then the id twice.
  expect(read(`${brand}/android/app/src/main/res/values/strings.xml`).match(/(?<=">).*(?=<)/g)).toEqual([
    displayName,
    displayName,
    id,
    id,
  ])
  const gradle = read(`${brand}/android/app/build.gradle`)
  // The line break after the version code rejects longer numbers: without it, `versionCode 12`
  // would also be found in `versionCode 123`.
  for (const line of [`applicationId "${id}"`, `versionCode ${curVersion}\n`, `versionName "${versionName}"`])
    expect(gradle).toContain(line)
  // Google's store refuses apps for older versions.
  expect(read(`${brand}/android/variables.gradle`)).toContain('targetSdkVersion = 36')

  const info = read(`${brand}/ios/App/App/Info.plist`)
  expect(info).toMatch(new RegExp(`<key>CFBundleDisplayName</key>\\s*<string>${displayName}</string>`))
  expect(info).toMatch(new RegExp(`<key>CFBundleURLSchemes</key>\\s*<array>\\s*<string>${id}</string>`))
  const project = read(`${brand}/ios/App/App.xcodeproj/project.pbxproj`)
  // A project file can set the same name several times. The set shrinks to one value if they
  // agree, so a single place with an old value fails the test. If the name is absent, `match`
  // gives null and the set is empty, which fails too.
  const valuesOf = (name: string) => new Set(project.match(new RegExp(`(?<=${name} = ).*(?=;)`, 'g')))
  expect(valuesOf('PRODUCT_BUNDLE_IDENTIFIER')).toEqual(new Set([id]))
  expect(valuesOf('CURRENT_PROJECT_VERSION')).toEqual(new Set([String(curVersion)]))
  expect(valuesOf('MARKETING_VERSION')).toEqual(new Set([versionName]))
})

test("an iPhone's prompts for the album tell saving and choosing pictures apart", () => {
  const info = read('tollan/ios/App/App/Info.plist')
  const reason = (key: string) => new RegExp(`<key>${key}</key>\\s*<string>(.*)</string>`).exec(info)?.[1]
  expect(reason('NSPhotoLibraryAddUsageDescription')).toMatch(/^用于保存/)
  // The first prompt begins with "for saving". This one begins with "for choosing", and also has
  // to say that without permission no pictures can be chosen from the album.
  expect(reason('NSPhotoLibraryUsageDescription')).toMatch(/^用于选择.*不允许时，您无法从相册中选择图片/)
})

test("each brand's projects have its own icon and the built app", () => {
  const icons = ['corvin', 'tollan'].map((brand) =>
    readFileSync(
      join(root, 'shells', brand, 'ios/App/App/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png'),
    ),
  )
  expect(icons[0].equals(icons[1])).toBe(false)
  for (const copy of ['android/app/src/main/assets', 'ios/App/App'])
    expect(read(`tollan/${copy}/public/index.html`)).toBe('the app')
})

test("the phone apps' files are built beside the web app, which stays as it is", () => {
  expect(read('tollan/app/index.html')).toBe('the app')
  expect(readFileSync(join(root, 'dist/index.html'), 'utf8')).toBe('the web app')
})

test('an Android app has push notifications only if the brand has a google-services.json', () => {
  const plugins = (brand: string) => read(`${brand}/android/capacitor.settings.gradle`)
  expect(read('corvin/android/app/google-services.json')).toBe(pushService)
  // `[^]*` also crosses line breaks, so the two plugins may be on different lines, but in this
  // order.
  expect(plugins('corvin')).toMatch(/push-notifications[^]*capacitor-badge/)
  expect(existsSync(join(root, 'shells/tollan/android/app/google-services.json'))).toBe(false)
  expect(plugins('tollan')).not.toMatch(/push-notifications|badge/)
  expect(plugins('tollan')).toContain('capacitor-camera')
})

test('Firebase requests no push token before the Android app registers for push notifications', () => {
  expect(read('corvin/android/app/src/main/AndroidManifest.xml')).toMatch(
    /"firebase_messaging_auto_init_enabled"\s+android:value="false"/,
  )
})

test("only the iPhone app has the browser plugin, which would start Android's browser with the app", () => {
  expect(read('tollan/android/capacitor.settings.gradle')).not.toContain('capacitor-browser')
  expect(read('tollan/ios/App/CapApp-SPM/Package.swift')).toContain('capacitor/browser"')
})

test('each system has the version of the geolocation plugin that works there', () => {
  // Takes the plugin's folder from the paths in a generated file and reads the version in its
  // package.json. That is the version which is really installed, whatever range the repository's
  // own package.json allows.
  const versionsIn = (file: string) =>
    [...read(file).matchAll(/node_modules\/([\w@/-]*geolocation[\w-]*)/g)].map(([, plugin]) => {
      const about = readFileSync(join('node_modules', plugin, 'package.json'), 'utf8')
      return (JSON.parse(about) as { version: string }).version
    })
  // Comparing whole lists also proves that each system has exactly one geolocation plugin. Android
  // needs 8.1.x, while the iPhone may have neither 8.0.x nor 8.1.x: 8.2.0 would pass there and
  // fail on Android.
  expect(versionsIn('tollan/android/capacitor.settings.gradle')).toEqual([expect.stringMatching(/^8\.1\./)])
  expect(versionsIn('tollan/ios/App/CapApp-SPM/Package.swift')).toEqual([
    expect.not.stringMatching(/^8\.[01]\./),
  ])
})

test("in the Android app, only the web view reports the height of the phone's bars, and they stay light in dark mode", () => {
  const main = 'tollan/android/app/src/main'
  const { plugins } = JSON.parse(read(`${main}/assets/capacitor.config.json`))
  expect(plugins.SystemBars).toMatchObject({ style: 'LIGHT', insetsHandling: 'native' })
  expect(read(`${main}/res/values/styles.xml`)).toContain(
    '"AppTheme.NoActionBar" parent="Theme.AppCompat.Light.NoActionBar"',
  )
})

test("no plugin of the iPhone app has addresses of the phone's settings that Apple refuses", () => {
  // The lookbehind drops whatever stands between the quote and `node_modules`, so that the paths
  // can be read from the working directory.
  const used = read('tollan/ios/App/CapApp-SPM/Package.swift').match(/(?<=path: ".*)node_modules[^"]*/g) ?? []
  // Without this line, a changed format of Package.swift could leave the list empty, and the
  // search below would pass without having read a file.
  expect(used).toContain('node_modules/@capacitor/push-notifications')
  const sources = used.flatMap((plugin) =>
    readdirSync(plugin, { recursive: true, encoding: 'utf8' })
      .filter((file) => file.endsWith('.swift'))
      .map((file) => join(plugin, file)),
  )
  // Filtering the file names, instead of testing each text, makes a failure show which files are
  // concerned.
  expect(sources.filter((file) => /app-prefs:|prefs:root/i.test(readFileSync(file, 'utf8')))).toEqual([])
})

test('the iPhone app listens for taps on notifications before it has started', () => {
  const delegate = read('tollan/ios/App/App/AppDelegate.swift')
  // `[^}]*` can't pass a closing brace, so the delegate has to be set before the first block ends
  // and before the method returns.
  expect(delegate).toMatch(/didFinishLaunchingWithOptions[^}]*\.delegate = self[^}]*return true/)
})

test("the Android app says what a permission is for when it's told that Android asks", () => {
  const activity = read('tollan/android/app/src/main/java/app/school/tollan/MainActivity.java')
  // The event's name is taken from the Java code with its quotes. They are turned into single ones
  // because the listener's source is searched for the same name as TypeScript writes it.
  const event = /triggerWindowJSEvent\((".*?"), "{ asked: /.exec(activity)?.[1].replaceAll('"', "'")
  const listener = readFileSync('src/phone/permissionReason.ts', 'utf8')
  expect(listener).toContain(`addEventListener(${event}, `)
})

test('WeChat can open the Android app with its answers', () => {
  const manifest = read('tollan/android/app/src/main/AndroidManifest.xml')
  expect(manifest).toMatch(/<queries>\s*<package android:name="com.tencent.mm" \/>/)
  // Splitting leaves what precedes the first alias in `before`, and one piece for each alias. The
  // check of the target's position below relies on this.
  const [before, ...aliases] = manifest.split('<activity-alias')
  const valuesOf = (name: string) =>
    aliases.map((alias) => alias.match(new RegExp(`(?<=android:${name}=").*(?=")`))?.[0])
  // The backslash keeps `${applicationId}` as literal text, because the manifest still has the
  // placeholder that the Android build fills in.
  const names = ['WXEntryActivity', 'WXPayEntryActivity'].map((name) => `\${applicationId}.wxapi.${name}`)
  expect(valuesOf('name')).toEqual(names)
  expect(valuesOf('exported')).toEqual(['true', 'true'])
  // A set of one value means that both aliases lead to the same activity; a second target would
  // land in `others`.
  const [target = '', ...others] = new Set(valuesOf('targetActivity'))
  expect(others).toEqual([])
  // Android refuses to install an app with an alias before its target.
  expect(before).toContain(`android:name="${target}"`)
  const sources = 'node_modules/@capgo/capacitor-wechat/android/src/main/java'
  // A class such as `a.b.C` is expected at `a/b/C.java`, so the test fails if the plugin moves or
  // renames the activity that the aliases name.
  expect(existsSync(`${sources}/${target.replaceAll('.', '/')}.java`)).toBe(true)
})

test.each([
  ['App/CapApp-SPM/Package.swift', /capgo\/capacitor-wechat"/],
  ['App/App/Info.plist', /<string>wx1<[^]*<string>weixinURLParamsAPI</],
  ['App/App/App.entitlements', /<string>applinks:www\.corvin\.test</],
  ['App/App/SceneDelegate.swift', /, continue: userActivity\)\s.*\s.*"capacitorContinueUserActivity"/],
  ['App/App.xcodeproj/project.pbxproj', /-ObjC"[^]*-ObjC"/],
])('%s has what WeChat needs only if the brand has a universal link', (file, needed) => {
  expect(read(`corvin/ios/${file}`)).toMatch(needed)
  // One broad pattern serves for the five files: a trace of any of these features in tollan's
  // projects fails, including its own AppID `wx2`, although the setup passes that in.
  expect(read(`tollan/ios/${file}`)).not.toMatch(/wechat|weixin|wx2|applinks|capacitorContinue|-ObjC/i)
})

test('in the iPhone app, only the app itself can call plugins, not a web page in a frame', () => {
  const start = read('tollan/ios/App/App/SceneDelegate.swift')
  expect(start).toContain('window?.rootViewController = MainFrameViewController()')
  expect(start).toContain('guard message.frameInfo.isMainFrame else { return }')
  // The handler that ours replaces.
  const capacitor = 'node_modules/@capacitor/ios/Capacitor/Capacitor/WebViewDelegationHandler.swift'
  // The name is read from the installed Capacitor, with its quotes, so a renamed handler fails the
  // test instead of leaving Capacitor's own in place.
  const name = /handlerName = (".*")/.exec(readFileSync(capacitor, 'utf8'))?.[1]
  expect(start).toContain(`removeScriptMessageHandler(forName: ${name})`)
  expect(start).toContain(`add(handler, name: ${name})`)
})

test('says what the phone apps cannot do, and why', () => {
  const demonstration = Object.entries(buildSettings('demonstration'))
  const complete = {
    ...Object.fromEntries(
      demonstration.map(([key, value]) => [key, value.replace(/^\//, 'https://corvin.test/')]),
    ),
    universalLink,
  } as Settings
  // The default version is 8.0.39 because 8.0.38 is itself a reason, which would turn up in the
  // other cases.
  const missing = (change: Partial<Settings>, brand = 'corvin', wechatVersion = '8.0.39') =>
    missingIn(join(root, 'brands', brand), { ...complete, ...change }, wechatVersion)

  expect(missing({})).toEqual([])
  // The copy still names corvin's package, so lumet has a file, but one for another app.
  cpSync(join(root, 'brands/corvin/google-services.json'), join(root, 'brands/lumet/google-services.json'))
  // Each case must yield exactly one reason. `chatSalt` begins with "/" too, but the `$` after
  // APP_GATEWAY shows that it doesn't count as an address. Without a universal link, version
  // 8.0.38 adds no second reason.
  const cases: [lines: string[], reason: RegExp][] = [
    [missing({ gateway: '/', chatSalt: '/salt' }), /begin with "\/": APP_GATEWAY$/],
    [missing({}, 'tollan'), /no push notifications.*tollan\/google-services.json is missing/],
    [missing({}, 'lumet'), /lumet\/google-services.json isn't for the package app.school.lumet/],
    [missing({ wechatAppId: 'corvin' }), /pay or sign in with WeChat, because APP_WECHAT_APP_ID/],
    [missing({ universalLink: '' }, 'corvin', '8.0.38'), /APP_UNIVERSAL_LINK is missing/],
    [missing({}, 'corvin', '8.0.38'), /npm install @capgo\/capacitor-wechat@latest/],
    [missing({ miniProgramAppId: 'wx2' }), /mini program, because APP_MINI_PROGRAM_APP_ID/],
    [missing({ webApp: '' }), /share pages, because APP_WEB_APP is missing/],
  ]
  for (const [lines, reason] of cases) expect(lines).toEqual([expect.stringMatching(reason)])
})

test('stops and names the file if Capacitor has changed a text that we replace', () => {
  const file = join(root, 'project.pbxproj')
  writeFileSync(file, 'TARGET = 15.0;')
  expect(() => rewrite(file, [['TARGET = 14.0;', 'TARGET = 16.4;']])).toThrow(file)
  writeFileSync(file, 'twice twice')
  expect(() => rewrite(file, [['twice', 'once']])).toThrow(file)
  // The error comes before the file is written, so a failed replacement leaves it untouched.
  expect(readFileSync(file, 'utf8')).toBe('twice twice')
})
