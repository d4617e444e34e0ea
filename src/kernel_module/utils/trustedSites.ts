import { config } from '@/kernel_module/common/config'
import { webAddress } from '@/phone/webAddress'

/** Servers interpret these differently, so the path alone doesn't tell which page they send. */
const SPELT_IN_SEVERAL_WAYS = /\/\/|[;\\]|%(?:2e|2f|3f|23|25|5c)/i

/** The decoded path, or `undefined` if it is ambiguous. */
function plainPath(address: string): string | undefined {
  const path = webAddress(address)?.pathname ?? ''
  // Parsing normalises the URL, so check the original text as well.
  const [written] = address.replace('://', ':').split(/[?#]/, 1)
  if ([path, written].some((text) => SPELT_IN_SEVERAL_WAYS.test(text))) return undefined
  try {
    return decodeURIComponent(path).toLowerCase()
  } catch {
    return undefined
  }
}

/** Whether the URL has the site's scheme and host, and a path below the site's. */
export function isBelow(address: string, site: string): boolean {
  const root = `${site}/`
  const [path, top] = [plainPath(address), plainPath(root)]
  return !!path && !!top && path.startsWith(top) && webAddress(address)?.origin === webAddress(root)?.origin
}

const sites = () => [config.base_url, config.h5VrdSrc, config.wxUrl, ...config.trustedHosts]
const uploads = () => [config.ossRESSrc, config.obsStaticSrc]

/**
 * The school's own sites and those that the build lists as trusted. Their pages may know who the learner is, and may
 * ask for microphone and camera. Uploads are excluded: anybody can upload a page, and the static host often shares the
 * gateway's origin.
 */
export function isTrustedSite(address: string): boolean {
  return sites().some((site) => isBelow(address, site)) && !uploads().some((site) => isBelow(address, site))
}

const WECHAT_PHOTOS = /\.qlogo\.cn$/
const ON_THIS_PHONE = /^(?:blob|file|capacitor):/

/**
 * Returns the address of a picture that a user has chosen, such as their photo, if it may load: from the school's hosts,
 * WeChat's or this phone. Anybody can set any address. A `data:` address can hold a drawing that freezes the app of all
 * who see it, and a foreign host would learn who they are.
 */
export function userPicture(address?: string | null): string | undefined {
  if (!address) return undefined
  if (ON_THIS_PHONE.test(address)) return address
  // Without a host, it's one of the app's own pictures.
  const host = webAddress(address, config.ossRESSrc)?.host ?? ''
  const known = [...sites(), ...uploads(), location.href].map((site) => webAddress(site)?.host)
  return known.includes(host) || WECHAT_PHOTOS.test(host) ? address : undefined
}
