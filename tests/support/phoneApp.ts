import type { App } from './app'

/** A phone app. Its plugin, if it has one, records every call and succeeds. */
export const inPhoneApp = (app: App, methods: string[] = []) =>
  app.page.addInitScript((methods) => {
    const asked: unknown[] = []
    const header = { name: 'Shell', methods: methods.map((name) => ({ name, rtype: 'promise' })) }
    Object.assign(window, {
      asked,
      Capacitor: {
        isNativePlatform: () => true,
        getPlatform: () => 'ios',
        PluginHeaders: methods.length ? [header] : [],
        nativePromise: async (_plugin: string, method: string, options: object) => {
          asked.push([method, options])
          return { code: 'once' }
        },
      },
      CapacitorCustomPlatform: { name: 'ios', plugins: {} },
    })
  }, methods)
