import { existsSync, readFileSync } from 'node:fs'
import { parseEnv } from 'node:util'
import type { Environment } from './brands/brand'
import { dependencies } from './package.json'

const brand = process.env.BRAND
if (!brand) throw new Error('Set the brand, as in BRAND=tollan npx cap sync')
// Capacitor compiles this file to CommonJS, so `require` works here.
const { environment } = require(`./brands/${brand}/environment`) as { environment: Environment }

/** Without this file, the Android app would crash when it registers for push notifications. */
const hasPush = existsSync(`brands/${brand}/google-services.json`)
/**
 * Without notifications, the badge has nothing to count. On Android, its plugin also looks for other apps at each start, which
 * some stores refuse.
 */
const PUSH = ['@capacitor/push-notifications', '@capawesome/capacitor-badge']

const WECHAT = '@capgo/capacitor-wechat'
const ownSettings = `brands/${brand}/settings.local`
/** WeChat returns to the iPhone app through this link. Without the plugin, the app says that it can't pay. */
const { APP_UNIVERSAL_LINK } = {
  ...(existsSync(ownSettings) ? parseEnv(readFileSync(ownSettings, 'utf8')) : {}),
  ...process.env,
}

/** On Android, this plugin starts the phone's browser whenever the app opens. Stores refuse that. */
const BROWSER = '@capacitor/browser'

/** Contains addresses of iPhone settings that Apple keeps to itself. Apple refuses apps for them. */
const SETTINGS = 'capacitor-native-settings'

/**
 * Since version 8.2, this plugin reads all sensors when the Android app opens. That closes the app on some phones, and some
 * stores refuse it. Version 8.1 doesn't, but on iPhones it never finds a place again after one failure.
 */
const GEOLOCATION = { android: 'geolocation-android', ios: '@capacitor/geolocation' }

const pluginsWithout = (...leftOut: string[]) =>
  Object.keys(dependencies).filter((name) => !leftOut.includes(name))

const config = {
  appId: `app.school.${brand}`,
  appName: environment.displayName,
  webDir: `shells/${brand}/app`,
  android: {
    path: `shells/${brand}/android`,
    includePlugins: pluginsWithout(BROWSER, GEOLOCATION.ios, ...(hasPush ? [] : PUSH)),
  },
  ios: {
    path: `shells/${brand}/ios`,
    includePlugins: pluginsWithout(SETTINGS, GEOLOCATION.android, ...(APP_UNIVERSAL_LINK ? [] : [WECHAT])),
  },
  plugins: {
    // Dark symbols, also on phones in dark mode: the app's headers are always white. Android needs to know in advance that
    // the page extends behind the bars, or it jumps after the start. With "native", only the web view tells the page how high
    // the bars are. By default, Capacitor does so, too, and up to Android 14 even if the page doesn't extend behind them.
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover', insetsHandling: 'native' },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
  },
}

export default config
