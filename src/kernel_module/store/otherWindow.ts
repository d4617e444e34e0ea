import { isOutdated } from '@/phone/appFiles'
import { getStored } from '@/phone/storage'
import type { UserState } from './user/state'

/**
 * Browser windows share the stored session. If the user has signed in or out in another window, this one reloads to
 * match, and the function returns true.
 */
export function followOtherWindow({ hasLogin, userInfo }: Pick<UserState, 'hasLogin' | 'userInfo'>): boolean {
  const { id, oid } = getStored('userInfo', {})
  const isSignedIn = getStored('hasLogin', false)
  const isSame = isSignedIn === hasLogin && (!isSignedIn || (id === userInfo.id && oid === userInfo.oid))
  if (!isSame) {
    // Check that the server responds first: otherwise, the browser would replace the app with its error page.
    const reload = () => location.reload()
    isOutdated().then(reload, () => {})
  }
  return !isSame
}
