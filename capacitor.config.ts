import { existsSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'
import type { Environment } from './brands/brand'
import { dependencies } from './package.json'

const brand = process.env.BRAND
if (!brand) throw new Error('Say whose app it is, as in BRAND=tollan npx cap sync')
// The command line tool reads this file as CommonJS, so a brand's record can be loaded by name.
const { environment } = require(`./brands/${brand}/environment`) as { environment: Environment }

const PUSH = '@capacitor/push-notifications'
/** Android ends an app that asks for notices without this file. */
const hasPush = existsSync(`brands/${brand}/google-services.json`)

const config: CapacitorConfig = {
  appId: `app.school.${brand}`,
  appName: environment.displayName,
  webDir: 'dist',
  android: {
    path: `shells/${brand}/android`,
    // Below the status bar and above the navigation bar, also where Android draws apps edge to edge.
    adjustMarginsForEdgeToEdge: 'auto',
    minWebViewVersion: 111,
    includePlugins: Object.keys(dependencies).filter((name) => hasPush || name !== PUSH),
  },
  ios: { path: `shells/${brand}/ios` },
  // What a web view shows that is older than that.
  server: { errorPath: 'outdated.html' },
  plugins: {
    // The page ends above the keyboard, also where apps reach from edge to edge.
    Keyboard: { resizeOnFullScreen: true },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
  },
}

export default config
