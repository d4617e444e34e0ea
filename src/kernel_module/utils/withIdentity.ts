import type { UserInfo } from '@/kernel_module/tools/calls/session'
import { webAddress } from '@/phone/webAddress'
import { isTrustedSite } from './trustedSites'

/** "#/notice" or "#notice?id=1": a page of the site, with a query of its own. "#dates" is only a place on the page. */
const ROUTE = /^#\/|\?/

const withQuery = (part: string, fields: string) => `${part}${part.includes('?') ? '&' : '?'}${fields}`

/** Adds the learner's identity in the form that the school's web pages expect, if the site is trusted. */
export function withIdentity(address: string, user: Partial<UserInfo>): string {
  const url = webAddress(address)
  if (!url || !isTrustedSite(address)) return address
  const { token = '', id = '', isTrial = '', licenseCode = '' } = user
  const fields = `token=${token}&stuId=${id}&isTrial=${isTrial}&licenseCode=${licenseCode}`
  if (ROUTE.test(url.hash)) url.hash = withQuery(url.hash, fields)
  else url.search = withQuery(url.search, fields)
  return url.href
}

/**
 * Whether the URL contains the learner's token, also as `access_token` or in an encoded URL. Anybody who gets such a URL can
 * use their account.
 */
export const hasIdentity = (address: string): boolean =>
  isTrustedSite(address) && /token(?:=|%3D)[^&]/i.test(address)
