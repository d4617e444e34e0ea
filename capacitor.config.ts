import { existsSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'
import type { Environment } from './brands/brand'
import { dependencies } from './package.json'

const brand = process.env.BRAND
if (!brand) throw new Error('Set the brand, as in BRAND=tollan npx cap sync')
// Capacitor compiles this file to CommonJS, so `require` works here.
const { environment } = require(`./brands/${brand}/environment`) as { environment: Environment }

const PUSH = '@capacitor/push-notifications'
/** Without this file, the Android app would crash when it registers for push notifications. */
const hasPush = existsSync(`brands/${brand}/google-services.json`)

const config: CapacitorConfig = {
  appId: `app.school.${brand}`,
  appName: environment.displayName,
  webDir: 'dist',
  android: {
    path: `shells/${brand}/android`,
    // Keeps the page between the status bar and the navigation bar where Android draws apps edge to edge.
    adjustMarginsForEdgeToEdge: 'auto',
    minWebViewVersion: 111,
    includePlugins: Object.keys(dependencies).filter((name) => hasPush || name !== PUSH),
  },
  ios: { path: `shells/${brand}/ios` },
  // Shown by web views older than `minWebViewVersion`.
  server: { errorPath: 'outdated.html' },
  plugins: {
    // Lets the page end above the keyboard in an edge-to-edge app, too.
    Keyboard: { resizeOnFullScreen: true },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
  },
}

export default config
