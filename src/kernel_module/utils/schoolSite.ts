import { config } from '@/kernel_module/common/config'
import { $goto } from '@/kernel_module/tools/pages/page'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { pack } from '@/kernel_module/utils/util'
import { isBelow, isTrustedSite } from './trustedSites'

/**
 * Stands in an address where the learner's token belongs. The page that shows the address fills it in: its query can
 * be read in the browser's bar and history, and whoever passes that on must not give the login away.
 */
const TOKEN_MARK = '__TOKEN__'

type Fields = Record<string, string | number | undefined>

/** A page of the school's own web site for this learner. The site reads the fields by name, some of them in order. */
export function schoolPage(route: string, fields: Fields): string {
  const { ocode, id } = currentUser()
  const query = Object.entries({ stuId: id, ...fields }).map(
    ([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`,
  )
  return `${config.h5VrdSrc}/${ocode}#/${route}?token=${TOKEN_MARK}&${query.join('&')}`
}

/** The address with the learner's token. Only the school's own site gets it: any link can carry the mark. */
export function withToken(address: string): string {
  return isTrustedSite(address) && isBelow(address, config.h5VrdSrc)
    ? address.replace(TOKEN_MARK, () => currentUser().access_token ?? '')
    : address
}

/** The site's pages for questions and interviews know the learner by what stands in the address already. */
export function openSchoolPage(title: string, route: string, fields: Fields): void {
  $goto('WEB_VIEW', { title, isNoLogin: true, url: pack(schoolPage(route, fields)) })
}
