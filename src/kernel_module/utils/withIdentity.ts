import type { UserInfo } from '@/kernel_module/tools/calls/session'
import { isTrustedSite } from './trustedSites'

/** Adds the learner's identity in the form that the school's web pages expect, if the site is trusted. */
export function withIdentity(address: string, user: Partial<UserInfo>): string {
  if (!isTrustedSite(address)) return address
  const { token = '', id = '', isTrial = '', licenseCode = '' } = user
  return `${address}&token=${token}&stuId=${id}&isTrial=${isTrial}&licenseCode=${licenseCode}`
}
