import { config } from '@/kernel_module/common/config'
import { toSize } from '@/kernel_module/tools/filters'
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
/** Files on this phone, and the app's own pictures. */
const LOCAL = /^(?:(?:blob|file|capacitor):|\/?static\/[\w/-]+\.\w+$)/

/**
 * Returns the address of a picture or voice message that a user has chosen, if it may load: from the school's hosts,
 * WeChat's or this phone. Anybody can set any address. A `data:` address can hold a drawing that freezes the app of all
 * who see it, and a foreign host would learn who they are.
 */
export function userFile(address?: string | null): string | undefined {
  if (!address || LOCAL.test(address)) return address || undefined
  const url = webAddress(address, config.ossRESSrc)
  if (!url) return undefined
  const known = [...sites(), ...uploads(), location.href].map((site) => webAddress(site)?.host)
  // Return what was checked. An iPhone would load the original "https:host/a.png" from that host.
  return known.includes(url.host) || WECHAT_PHOTOS.test(url.host) ? url.href : undefined
}

/** Sharp enough to read handwriting in full screen. */
const FULL_SCREEN = 1920
/** The storage service refuses to make larger copies. */
const HIGHEST = 5000

/**
 * The same for a picture. It loads at most `width` dots wide, because a small file can hold one so large that it freezes
 * the app, and up to four times as high, for long screenshots.
 */
export function userPicture(address?: string | null, width = FULL_SCREEN): string | undefined {
  const file = userFile(address)
  const url = file && webAddress(file)
  const site = url && uploads().find((one) => webAddress(one)?.host === url.host)
  if (!site) return file
  // Remove what would keep the size from being read: a size of the sender's own, or a fragment.
  url.searchParams.delete('x-image-process')
  return toSize(new URL(site).origin + url.pathname + url.search, width, Math.min(4 * width, HIGHEST))
}
