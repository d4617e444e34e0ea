/** Device information that any page may need. Keep this file small: the first page loads it. */
import { appFrame } from './frame'
import { openSheet } from './sheets/openSheet'

export type Platform = 'android' | 'ios'

export interface SystemInfo {
  /** the app's own size: the whole screen of a phone, a phone-wide column in a desktop browser */
  windowWidth: number
  windowHeight: number
  statusBarHeight: number
  safeAreaInsets: { top: number; right: number; bottom: number; left: number }
  hasNotch: boolean
  pixelRatio: number
  platform: Platform
  /** empty if unknown */
  brand: string
  model: string
}

interface NativeShell {
  isNativePlatform?: () => boolean
  getPlatform?: () => string
  PluginHeaders?: readonly { name: string }[]
}

/** The native app defines this object before the web app starts, so reading it needs no plugin. */
const nativeShell = () => (globalThis as { Capacitor?: NativeShell }).Capacitor

export const isNative = (): boolean => !!nativeShell()?.isNativePlatform?.()

/** Whether the phone app was built with this plugin. */
export const hasPlugin = (plugin: string): boolean =>
  isNative() && !!nativeShell()?.PluginHeaders?.some(({ name }) => name === plugin)

function readPlatform(): Platform {
  const isApple = isNative()
    ? nativeShell()?.getPlatform?.() === 'ios'
    : /iPhone|iPad|iPod/.test(navigator.userAgent)
  return isApple ? 'ios' : 'android'
}

/** "Mozilla/5.0 (Linux; Android 13; SM-S901B Build/…)" names the model. Browsers that hide it say "K". */
function readModel(): string {
  const [, apple] = /\((iPhone|iPad|iPod)/.exec(navigator.userAgent) ?? []
  const [, android = ''] = /Android [^;)]+; ([^;)]+?)(?: Build\/[^)]*)?\)/.exec(navigator.userAgent) ?? []
  return apple ?? (android === 'K' ? '' : android)
}

let insetProbe: HTMLElement | undefined

function readInsets(): SystemInfo['safeAreaInsets'] {
  if (!insetProbe) {
    insetProbe = document.createElement('div')
    insetProbe.style.cssText = 'position:fixed;visibility:hidden;pointer-events:none'
    for (const side of ['top', 'right', 'bottom', 'left']) {
      insetProbe.style.setProperty(`padding-${side}`, `var(--safe-${side})`)
    }
    document.documentElement.append(insetProbe)
  }
  const { paddingTop, paddingRight, paddingBottom, paddingLeft } = getComputedStyle(insetProbe)
  const [top = 0, right = 0, bottom = 0, left = 0] = [
    paddingTop,
    paddingRight,
    paddingBottom,
    paddingLeft,
  ].map((inset) => parseFloat(inset) || 0)
  return { top, right, bottom, left }
}

export function getSystemInfoSync(): SystemInfo {
  const frame = appFrame()
  const safeAreaInsets = readInsets()
  const platform = readPlatform()
  return {
    windowWidth: frame.clientWidth || window.innerWidth,
    windowHeight: frame.clientHeight || window.innerHeight,
    statusBarHeight: safeAreaInsets.top,
    safeAreaInsets,
    hasNotch: safeAreaInsets.bottom > 0 || safeAreaInsets.left > 0,
    pixelRatio: window.devicePixelRatio || 1,
    platform,
    brand: platform === 'ios' ? 'Apple' : '',
    model: readModel(),
  }
}

/** Like `getSystemInfoSync`, but with the brand and model that the phone itself reports. */
export async function getSystemInfo(): Promise<SystemInfo> {
  const known = getSystemInfoSync()
  if (!isNative()) return known
  const { Device } = await import('@capacitor/device')
  const { manufacturer, model } = await Device.getInfo()
  return { ...known, brand: manufacturer, model }
}

/** The build number of the installed app, which grows with each release. Empty in a browser. */
export async function getAppVersionCode(): Promise<string> {
  if (!isNative()) return ''
  const { App } = await import('@capacitor/app')
  return (await App.getInfo()).build
}

/** Whether the app runs in WeChat's browser. */
export const isWechat = (): boolean => /micromessenger/i.test(navigator.userAgent)

export const isIosApp = (): boolean => isNative() && readPlatform() === 'ios'

export const isAndroidApp = (): boolean => isNative() && !isIosApp()

/** Only Android lets an app close itself. */
const canClose = isAndroidApp

/** What "back" does on the first page: nothing where an app can't close itself. */
export async function leaveApp(): Promise<void> {
  if (!canClose()) return
  const { App } = await import('@capacitor/app')
  await App.exitApp()
}

/** Ends the app. Where it can't close itself, a final screen covers everything until the user restarts it. */
export async function quitApp(): Promise<void> {
  if (canClose()) return leaveApp()
  await openSheet(() => import('./sheets/closed-screen.vue'), {}, { isOfApp: true })
}
