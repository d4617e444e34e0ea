import { config } from '@/kernel_module/common/config'
import { webAddress } from '@/phone/webAddress'

/** Servers differ in what they make of these, and so in which page they send. */
const SPELT_IN_SEVERAL_WAYS = /\/\/|[;\\]|%(?:2e|2f|3f|23|25|5c)/i

/** Its path in plain letters; none where nobody can tell which page a server sends for it. */
function plainPath(address: string): string | undefined {
  const path = webAddress(address)?.pathname ?? ''
  // What is read of an address lacks some of what was written there.
  const [written] = address.replace('://', ':').split(/[?#]/, 1)
  if ([path, written].some((text) => SPELT_IN_SEVERAL_WAYS.test(text))) return undefined
  try {
    return decodeURIComponent(path).toLowerCase()
  } catch {
    return undefined
  }
}

/** Whether an address belongs to a site: scheme, host, and everything below the site's path. */
export function isBelow(address: string, site: string): boolean {
  const root = `${site}/`
  const [path, top] = [plainPath(address), plainPath(root)]
  return !!path && !!top && path.startsWith(top) && webAddress(address)?.origin === webAddress(root)?.origin
}

/**
 * The platform's own sites and those that the build trusts besides: their pages may know who the learner is, and may ask
 * for microphone and camera. Anybody can upload a page to the static host, which often shares the gateway's origin.
 */
export function isTrustedSite(address: string): boolean {
  const trusted = [config.base_url, config.h5VrdSrc, config.wxUrl, ...config.trustedHosts]
  const uploaded = [config.ossRESSrc, config.obsStaticSrc]
  return trusted.some((site) => isBelow(address, site)) && !uploaded.some((site) => isBelow(address, site))
}
