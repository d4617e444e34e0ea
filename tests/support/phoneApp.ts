import type { App } from './app'

/** The plugins that a phone app can have, with the methods that the tests simulate. */
const plugins = {
  App: ['addListener', 'getInfo', 'removeListener'],
  Badge: ['checkPermissions', 'set'],
  Camera: ['getPhoto', 'pickImages'],
  CapacitorWechat: ['initialize', 'isInstalled', 'auth', 'sendPaymentRequest', 'openMiniProgram'],
  Device: ['getInfo'],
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
  /** Tells the app's listeners of an event. */
  notify: (event: string, data?: object) => void
  /** Android asks the user for permissions. The app stays visible behind the prompt, until its event "resume". */
  prompt: (...permissions: string[]) => void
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
  /** events, by their names, that the plugins keep until the app listens */
  kept?: Record<string, object>
}

/** Runs in the page, before the app. */
function simulate({ platform, headers, hasWechat, kept }: ReturnType<typeof optionsFor>) {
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
      // Android needs no permission for the number on the icon.
      return { receive: state, display: platform === 'android' ? 'granted' : state }
    },
    // of the app and of the device
    getInfo: () => ({
      name: '学校',
      build: '1',
      manufacturer: 'HUAWEI',
      model: 'NOP',
      androidSDKVersion: 30,
    }),
    internalGetItem: () => ({ data: null }),
    internalRemoveItem: () => ({ success: false }),
    requestPermissions: () => ({ receive: 'granted' }),
  }
  const listeners: [event: string, tell: (data?: object) => void][] = []
  const phone: SimulatedPhone = {
    asked,
    cover(isCovered) {
      Object.defineProperty(document, 'hidden', { configurable: true, value: isCovered })
      const visibilityState = isCovered ? 'hidden' : 'visible'
      Object.defineProperty(document, 'visibilityState', { configurable: true, value: visibilityState })
      document.dispatchEvent(new Event('visibilitychange'))
      phone.notify('appStateChange', { isActive: !isCovered })
    },
    notify: (event, data) => listeners.forEach(([name, tell]) => name === event && tell(data)),
    prompt(...permissions) {
      const asked = permissions.map((name) => `android.permission.${name}`).join(' ')
      window.dispatchEvent(Object.assign(new Event('permissionRequest'), { asked }))
      phone.notify('pause')
    },
    settle(method, { value, error }) {
      const { resolve, reject } = waiting[method]
      if (error) reject(Object.assign(new Error(error.message), error))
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
        method: string,
        { eventName }: { eventName: string },
        tell: (data?: object) => void,
      ) {
        if (method !== 'addListener') return
        listeners.push([eventName, tell])
        if (kept[eventName]) tell(kept[eventName])
      },
      nativePromise: async (_plugin: string, method: string, options: object) => {
        asked.push([method, options])
        if (withoutResult.includes(method)) return {}
        if (method in answers) return answers[method]()
        waiting[method]?.reject({ message: replaced[platform] })
        if (method === 'getPhoto' && platform === 'android') phone.prompt('CAMERA')
        else phone.cover(true)
        return new Promise((resolve, reject) => (waiting[method] = { resolve, reject }))
      },
    },
    CapacitorCustomPlatform: { name: platform, plugins: {} },
    ...(platform === 'android' && { androidBridge: {} }),
  })
}

const optionsFor = ({ platform = 'ios', has = [], hasWechat = true, kept = {} }: PhoneOptions) => ({
  platform,
  hasWechat,
  kept,
  headers: has.map((name) => ({
    name,
    methods: plugins[name].map((method) => ({
      name: method,
      rtype: method.endsWith('Listener') ? 'callback' : 'promise',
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

  const notify = (event: string, data?: object) =>
    app.page.evaluate(([event, data]) => window.phone.notify(event, data), [event, data] as const)

  const prompt = (...permissions: string[]) =>
    app.page.evaluate((permissions) => window.phone.prompt(...permissions), permissions)

  /** Returns to the app from the one that this method has opened. Without an answer, by the app switcher. */
  async function comeBack(method: string, answer?: Answer) {
    await cover(false)
    if (answer)
      await app.page.evaluate(([m, answer]) => window.phone.settle(m, answer), [method, answer] as const)
  }
  return { askedFor, untilAsked, cover, notify, prompt, comeBack }
}
