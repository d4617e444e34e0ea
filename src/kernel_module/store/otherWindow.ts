import { isOutdated } from '@/phone/appFiles'
import { getStored } from '@/phone/storage'
import { $store } from './index'

/**
 * Two windows of a browser share what is kept of the session: who has signed in or out in the other one has done so in
 * this one. It begins anew then, and the answer is true.
 */
export function followOtherWindow(): boolean {
  const { hasLogin, userInfo } = $store.user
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
