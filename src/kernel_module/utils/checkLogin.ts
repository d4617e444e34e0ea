import { topPage } from '@/phone/pages'
import { $mRouter } from '../common/router'
import { $store } from '../store'
import { loginFor } from './links'
import { validatenull } from './util'

/** True for a visitor, too. `$store.user.hasLogin` requires a phone number. */
export const hasSession = (): boolean => !validatenull($store.user.userInfo)

/**
 * Returns false if there is no session, not even a visitor's, and opens the login page, which returns here afterwards.
 * For what a visitor must sign in for, use `signedIn`.
 */
export function checkLogin(): boolean {
  const page = topPage.value
  if (!hasSession() && page) {
    $mRouter.redirectTo(loginFor({ route: `/${page.route}`, query: page.options }))
  }
  return hasSession()
}
