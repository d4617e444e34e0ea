/** What the user allows the app to do. A real browser has no push notifications, and saves pictures without asking. */
import { isIosApp, isNative } from './device'
import { showModal } from './screen'
import { standIns } from './standIns'

export type Permission = 'notifications' | 'writePhotosAlbum'

/**
 * "prompt" if the user has never been asked. The album counts as granted, because saving asks by itself; so do
 * notifications in an app without a push service.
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
  const asked = await standIns()?.permissions()
  return !asked || asked.answerTo(permission) === true
}

/** Whether the user has not been asked yet. */
export async function isUndecided(permission: Permission): Promise<boolean> {
  if (isNative()) return (await stateOnPhone(permission)) === 'prompt'
  const asked = await standIns()?.permissions()
  return !!asked && asked.answerTo(permission) === undefined
}

/** Asks the user unless they have answered before. After a refusal, only the settings can allow it. */
export async function askPermission(permission: Permission): Promise<boolean> {
  if (isNative()) return (await stateOnPhone(permission, true)) === 'granted'
  const asked = await standIns()?.permissions()
  return !asked || asked.ask(permission)
}

/** Opens the app's page in the system settings. */
export async function openSettings(permission: Permission | 'location'): Promise<void> {
  if (isIosApp()) {
    location.href = 'app-settings:'
    return
  }
  if (isNative()) {
    const { AndroidSettings, NativeSettings } = await import('capacitor-native-settings')
    const { AppNotification, ApplicationDetails } = AndroidSettings
    await NativeSettings.openAndroid({
      option: permission === 'notifications' ? AppNotification : ApplicationDetails,
    })
    return
  }
  if (permission === 'location') {
    const content = '请在浏览器中允许本站获取位置'
    await showModal({ title: '位置权限', content, showCancel: false })
    return
  }
  await (await standIns()?.permissions())?.openSettings()
}
