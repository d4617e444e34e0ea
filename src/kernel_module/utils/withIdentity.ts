import type { UserInfo } from '@/kernel_module/store/types'
import { isTrustedSite } from './trustedSites'

/** The address as the school's web pages expect it: they know the learner by these fields. */
export function withIdentity(address: string, user: Partial<UserInfo>): string {
  if (!isTrustedSite(address)) return address
  const { token = '', id = '', isTrial = '', licenseCode = '' } = user
  return `${address}&token=${token}&stuId=${id}&isTrial=${isTrial}&licenseCode=${licenseCode}`
}
