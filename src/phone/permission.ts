/**
 * What the user allows the app. A browser asks the same questions in the app itself and remembers the answers,
 * so that a refusal can be seen and taken back in the settings as on a phone.
 */
import { isNative } from './device'
import type { Permission } from './native'
import { showModal } from './screen'
import { openSheet } from './sheets/openSheet'
import { getStored, setStorage } from './storage'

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

export async function isAllowed(permission: Permission): Promise<boolean> {
  if (!isNative()) return answers()[permission] === true
  const { shell } = await import('./native')
  return (await shell.permission({ permission })).isAllowed
}

/** The user has not been asked yet. */
export async function isUndecided(permission: Permission): Promise<boolean> {
  if (!isNative()) return answers()[permission] === undefined
  const { shell } = await import('./native')
  return !!(await shell.permission({ permission })).isUndecided
}

/** Asks the user where the question is still open. Once refused, only the settings can allow it. */
export async function askPermission(permission: Permission): Promise<boolean> {
  if (isNative()) {
    const { shell } = await import('./native')
    return (await shell.askPermission({ permission })).isAllowed
  }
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
    const { shell } = await import('./native')
    return shell.openSettings({ permission })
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
