import { config } from '@/kernel_module/common/config'
import { $goto } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { pack } from '@/kernel_module/utils/util'
import { isBelow, isTrustedSite } from './trustedSites'

/**
 * Placeholder for the learner's token. The page that shows the URL fills it in. The page's own query is visible in the
 * browser's address bar and history, and the login would leak with a shared link.
 */
const TOKEN_MARK = 'token=__TOKEN__'

type Fields = Record<string, string | number | undefined>

/** The URL of a page on the school's website for this learner. Some of its fields must be in this order. */
export function schoolPage(route: string, fields: Fields): string {
  const { ocode, id } = currentUser()
  const query = Object.entries({ stuId: id, ...fields }).map(
    ([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`,
  )
  return `${config.h5VrdSrc}/${ocode}#/${route}?${TOKEN_MARK}&${query.join('&')}`
}

/** Replaces the placeholder with the learner's token, but only for the school's own site: any link can contain it. */
export function withToken(address: string): string {
  return isTrustedSite(address) && isBelow(address, config.h5VrdSrc)
    ? address.replace(TOKEN_MARK, () => `token=${currentUser().access_token ?? ''}`)
    : address
}

/** `isNoLogin`: the URL already identifies the learner to the site's pages. */
export function openSchoolPage(title: string, route: string, fields: Fields): void {
  $goto('WEB_VIEW', { title, isNoLogin: true, url: pack(schoolPage(route, fields)) })
}
