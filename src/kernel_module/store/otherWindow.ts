import { isOutdated } from '@/phone/appFiles'
import { getStored } from '@/phone/storage'
import type { UserState } from './user/state'

/**
 * Two windows of a browser share the stored session. Returns true if somebody has signed in or out in the other one, and
 * reloads this one, which then shows the same.
 */
export function followOtherWindow({ hasLogin, userInfo }: Pick<UserState, 'hasLogin' | 'userInfo'>): boolean {
  const { id, oid } = getStored('userInfo', {})
  const isSignedIn = getStored('hasLogin', false)
  const isSame = isSignedIn === hasLogin && (!isSignedIn || (id === userInfo.id && oid === userInfo.oid))
  if (!isSame) {
    // Where the server does not answer, the browser would put a page of its own in the app's place.
    const reload = () => location.reload()
    isOutdated().then(reload, () => {})
  }
  return !isSame
}
