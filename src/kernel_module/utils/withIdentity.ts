import { config } from '@/kernel_module/common/config'
import type { UserInfo } from '@/kernel_module/store/types'
import { webAddress } from '@/phone/webAddress'

const ownHosts = () =>
  [config.base_url, config.ossRESSrc, config.wxUrl, config.h5VrdSrc].map(
    (address) => webAddress(address)?.host,
  )

/** The platform's own sites and those that the build trusts besides. */
function isTrustedHost(address: string): boolean {
  const host = webAddress(address)?.host
  return !!host && (ownHosts().includes(host) || config.trustedHosts.includes(host))
}

/** The address as the school's web pages expect it: they know the learner by these fields. */
export function withIdentity(address: string, user: Partial<UserInfo>): string {
  if (!isTrustedHost(address)) return address
  const { token = '', id = '', isTrial = '', licenseCode = '' } = user
  return `${address}&token=${token}&stuId=${id}&isTrial=${isTrial}&licenseCode=${licenseCode}`
}
