/**
 * What the user allows the app. A browser asks the same questions in the app itself and remembers the answers,
 * so that a refusal can be seen and taken back in the settings as on a phone.
 */
import { isNative } from './device'
import { showModal } from './screen'
import { openSheet } from './sheets/openSheet'
import { getStored, setStorage } from './storage'

export type Permission = 'notifications' | 'writePhotosAlbum'

export type BrowserPermissions = Partial<Record<Permission, boolean>>

declare module './storage' {
  interface Stored {
    browserPermissions: BrowserPermissions
  }
}

const STORAGE_KEY = 'browserPermissions'
const QUESTIONS: Record<Permission, string> = {
  notifications: '允许发送通知？',
  writePhotosAlbum: '允许把图片保存到相册？',
}

const answers = () => getStored(STORAGE_KEY, { notifications: true })

/**
 * "prompt" as long as the user has never been asked. The album asks by itself as soon as something is saved, and an app
 * without a push service has no notices to ask for.
 */
async function stateOnPhone(permission: Permission, mayAsk = false): Promise<string> {
  const { Capacitor } = await import('@capacitor/core')
  if (permission !== 'notifications' || !Capacitor.isPluginAvailable('PushNotifications')) return 'granted'
  const { PushNotifications } = await import('@capacitor/push-notifications')
  const answer = mayAsk ? PushNotifications.requestPermissions() : PushNotifications.checkPermissions()
  return (await answer).receive
}

export async function isAllowed(permission: Permission): Promise<boolean> {
  if (isNative()) return (await stateOnPhone(permission)) === 'granted'
  return answers()[permission] === true
}

/** The user has not been asked yet. */
export async function isUndecided(permission: Permission): Promise<boolean> {
  if (isNative()) return (await stateOnPhone(permission)) === 'prompt'
  return answers()[permission] === undefined
}

/** Asks the user where the question is still open. Once refused, only the settings can allow it. */
export async function askPermission(permission: Permission): Promise<boolean> {
  if (isNative()) return (await stateOnPhone(permission, true)) === 'granted'
  const known = answers()[permission]
  if (known !== undefined) return known
  const { confirm } = await showModal({
    content: QUESTIONS[permission],
    confirmText: '允许',
    cancelText: '不允许',
  })
  setStorage(STORAGE_KEY, { ...answers(), [permission]: confirm })
  return confirm
}

/** The app's page in the system settings. */
export async function openSettings(permission: Permission | 'location'): Promise<void> {
  if (isNative()) {
    const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
    await NativeSettings.open(
      permission === 'notifications'
        ? { optionAndroid: AndroidSettings.AppNotification, optionIOS: IOSSettings.AppNotification }
        : { optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App },
    )
    return
  }
  if (permission === 'location') {
    const content = '请在浏览器中允许本站获取位置'
    await showModal({ title: '位置权限', content, showCancel: false })
    return
  }
  await openSheet(() => import('./sheets/settings-sheet.vue'), {
    allowed: answers(),
    change: (allowed: BrowserPermissions) => setStorage(STORAGE_KEY, allowed),
  })
}
