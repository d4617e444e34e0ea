import { config } from '@/kernel_module/common/config'
import { webAddress } from '@/phone/webAddress'

/** A path has several spellings, and the host that is asked may read them alike. */
function plainPath({ pathname }: URL): string | undefined {
  try {
    const path = decodeURIComponent(pathname).replace(/[\\/]+/g, '/')
    return new URL(path, 'http://any').pathname.toLowerCase()
  } catch {
    return undefined
  }
}

/** Whether an address belongs to a site: scheme, host, and everything below the site's path. */
export function isBelow(address: string, site: string): boolean {
  const [url, root] = [webAddress(address), webAddress(`${site}/`)]
  return (
    !!url && !!root && url.origin === root.origin && !!plainPath(url)?.startsWith(plainPath(root) ?? '//')
  )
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
