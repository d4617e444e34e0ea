import { existsSync, readFileSync } from 'node:fs'
import { parseEnv } from 'node:util'
import type { Environment } from './brands/brand'
import { dependencies } from './package.json'

const brand = process.env.BRAND
if (!brand) throw new Error('Set the brand, as in BRAND=tollan npx cap sync')
// Capacitor compiles this file to CommonJS, so `require` works here.
const { environment } = require(`./brands/${brand}/environment`) as { environment: Environment }

const PUSH = '@capacitor/push-notifications'
/** Without this file, the Android app would crash when it registers for push notifications. */
const hasPush = existsSync(`brands/${brand}/google-services.json`)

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

const plugins = Object.keys(dependencies)

const config = {
  appId: `app.school.${brand}`,
  appName: environment.displayName,
  webDir: `shells/${brand}/app`,
  android: {
    path: `shells/${brand}/android`,
    includePlugins: plugins.filter((name) => name !== BROWSER && (hasPush || name !== PUSH)),
  },
  ios: {
    path: `shells/${brand}/ios`,
    includePlugins: plugins.filter((name) => name !== SETTINGS && (APP_UNIVERSAL_LINK || name !== WECHAT)),
  },
  plugins: {
    // Dark symbols, also on phones in dark mode: the app's headers are always white. Android needs to know in advance that
    // the page reaches below the bars, or it jumps after the start.
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover' },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
  },
}

export default config
