/** Asks in the app itself and remembers the answers, so that a refusal can be tried out and undone as on a phone. */
import { showModal } from '../screen'
import { openSheet } from '../sheets/openSheet'
import { getStored, setStorage } from '../storage'
import type { BrowserPermissions } from './settings-sheet.vue'

type Permission = keyof BrowserPermissions

declare module '../storage' {
  interface Stored {
    browserPermissions: BrowserPermissions
  }
}

const STORAGE_KEY = 'browserPermissions'
const QUESTIONS: Record<Permission, string> = {
  notifications: '允许发送通知？',
  writePhotosAlbum: '允许把图片保存到相册？',
}

/**
 * The fallback answers for notifications only. `writePhotosAlbum` is undefined in it, which `ask`
 * takes as not asked yet.
 */
const answers = () => getStored(STORAGE_KEY, { notifications: true })

export const answerTo = (permission: Permission): boolean | undefined => answers()[permission]

export async function ask(permission: Permission): Promise<boolean> {
  const known = answerTo(permission)
  // A stored `false` is an answer too, so a refusal isn't asked about again until the settings
  // change it.
  if (known !== undefined) return known
  // Without `isOfApp`, opening another page would cancel the dialog, and that would be stored as a
  // refusal.
  const { confirm } = await showModal({
    content: QUESTIONS[permission],
    confirmText: '允许',
    cancelText: '不允许',
    isOfApp: true,
  })
  // Reads the answers again, because another one may have been stored while the dialog was open.
  setStorage(STORAGE_KEY, { ...answers(), [permission]: confirm })
  return confirm
}

export const openSettings = () =>
  openSheet(() => import('./settings-sheet.vue'), {
    allowed: answers(),
    change: (allowed: BrowserPermissions) => setStorage(STORAGE_KEY, allowed),
  })
