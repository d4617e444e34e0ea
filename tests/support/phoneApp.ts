import type { App } from './app'

/** The plugins that a phone app can have, with the methods that the tests simulate. */
const plugins = {
  Badge: ['checkPermissions', 'set'],
  CapacitorWechat: ['initialize', 'isInstalled', 'auth', 'sendPaymentRequest', 'openMiniProgram'],
  FileViewer: ['openDocumentFromLocalPath'],
  PushNotifications: ['addListener', 'checkPermissions', 'register', 'requestPermissions'],
  ScreenOrientation: ['lock', 'unlock'],
  SecureStorage: ['internalGetItem', 'internalRemoveItem', 'internalSetItem'],
  Share: ['share'],
  Shell: ['openCustomerService'],
  SystemBars: ['hide', 'show'],
}

interface Answer {
  value?: object
  error?: { code?: string; message: string }
}

interface SimulatedPhone {
  /** all calls of plugins, as pairs of method and options */
  asked: [method: string, options: object][]
  /** Another app covers this one, or no longer does. */
  cover: (isCovered: boolean) => void
  /** Ends a call that has opened another app. */
  settle: (method: string, answer: Answer) => void
}

declare global {
  interface Window {
    phone: SimulatedPhone
  }
}

interface PhoneOptions {
  platform?: 'android' | 'ios'
  has?: (keyof typeof plugins)[]
  hasWechat?: boolean
  /** the data of a notification whose tap starts the app */
  tapped?: Record<string, string>
}

/** Runs in the page, before the app. */
function simulate({ platform, headers, hasWechat, tapped }: ReturnType<typeof optionsFor>) {
  const waiting: Record<string, { resolve: (value: object) => void; reject: (error: unknown) => void }> = {}
  const asked: SimulatedPhone['asked'] = []
  // What the WeChat plugin says of a call that a newer one replaces.
  const replaced = {
    ios: 'User cancelled the WeChat operation.',
    android: 'Request superseded by new request',
  }
  /** An iPhone asks once about notifications: the first of these calls decides which kinds the user is asked to allow. */
  const isDecided = () => asked.some(([method]) => ['requestPermissions', 'set'].includes(method))
  const withoutResult = ['hide', 'initialize', 'internalSetItem', 'lock', 'register', 'set', 'show', 'unlock']
  const answers: Record<string, () => object> = {
    isInstalled: () => ({ installed: hasWechat }),
    checkPermissions() {
      const state = isDecided() ? 'granted' : 'prompt'
      return { receive: state, display: state }
    },
    internalGetItem: () => ({ data: null }),
    internalRemoveItem: () => ({ success: false }),
    requestPermissions: () => ({ receive: 'granted' }),
  }
  const phone: SimulatedPhone = {
    asked,
    cover(isCovered) {
      Object.defineProperty(document, 'hidden', { configurable: true, value: isCovered })
      const visibilityState = isCovered ? 'hidden' : 'visible'
      Object.defineProperty(document, 'visibilityState', { configurable: true, value: visibilityState })
      document.dispatchEvent(new Event('visibilitychange'))
    },
    settle(method, { value, error }) {
      const { resolve, reject } = waiting[method]
      if (error) reject(error)
      else resolve(value ?? {})
    },
  }
  Object.assign(window, {
    phone,
    Capacitor: {
      isNativePlatform: () => true,
      getPlatform: () => platform,
      PluginHeaders: headers,
      async nativeCallback(
        _plugin: string,
        _method: string,
        { eventName }: { eventName: string },
        tell: (event: object) => void,
      ) {
        // The plugin keeps the tap until the app listens.
        if (eventName === 'pushNotificationActionPerformed' && tapped)
          tell({ notification: { data: tapped } })
        return 'listener'
      },
      nativePromise: async (_plugin: string, method: string, options: object) => {
        asked.push([method, options])
        if (withoutResult.includes(method)) return {}
        if (method in answers) return answers[method]()
        waiting[method]?.reject({ message: replaced[platform] })
        phone.cover(true)
        return new Promise((resolve, reject) => (waiting[method] = { resolve, reject }))
      },
    },
    CapacitorCustomPlatform: { name: platform, plugins: {} },
    ...(platform === 'android' && { androidBridge: {} }),
  })
}

const optionsFor = ({ platform = 'ios', has = [], hasWechat = true, tapped }: PhoneOptions) => ({
  platform,
  hasWechat,
  tapped,
  headers: has.map((name) => ({
    name,
    methods: plugins[name].map((method) => ({
      name: method,
      rtype: method === 'addListener' ? 'callback' : 'promise',
    })),
  })),
})

/**
 * Lets the app run as a phone app with these plugins. Their calls that open another app end with `comeBack`. Plugins without
 * a simulation do what they do in a browser.
 */
export async function inPhoneApp(app: App, options: PhoneOptions = {}) {
  await app.page.addInitScript(simulate, optionsFor(options))

  /** What the app has asked this method for. */
  const askedFor = (method: string) =>
    app.page.evaluate(
      (method) => window.phone.asked.flatMap(([name, given]) => (name === method ? [given] : [])),
      method,
    )
  const untilAsked = async (method: string, times = 1) => {
    await app.page.waitForFunction(
      ([method, times]) => window.phone.asked.filter(([name]) => name === method).length === times,
      [method, times] as const,
    )
    return (await askedFor(method)).at(-1)!
  }
  const cover = (isCovered: boolean) =>
    app.page.evaluate((isCovered) => window.phone.cover(isCovered), isCovered)

  /** Returns to the app from the one that this method has opened. Without an answer, by the app switcher. */
  async function comeBack(method: string, answer?: Answer) {
    await cover(false)
    if (answer)
      await app.page.evaluate(([m, answer]) => window.phone.settle(m, answer), [method, answer] as const)
  }
  return { askedFor, untilAsked, cover, comeBack }
}
