import type { CapacitorConfig } from '@capacitor/cli'
import type { Environment } from './brands/brand'

const brand = process.env.BRAND || 'vardel'
// The command line tool reads this file as CommonJS, so a brand's record can be loaded by name.
const { environment } = require(`./brands/${brand}/environment`) as { environment: Environment }

const config: CapacitorConfig = {
  appId: `app.school.${brand}`,
  appName: environment.displayName,
  webDir: 'dist',
  // Below the status bar and above the navigation bar, also where Android draws apps edge to edge.
  android: { adjustMarginsForEdgeToEdge: 'auto' },
  plugins: {
    // The page ends above the keyboard, also where apps reach from edge to edge.
    Keyboard: { resizeOnFullScreen: true },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
  },
}

export default config
