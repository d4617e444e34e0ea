import type { PageOptions } from './types'

/** Marks an address whose values the page stack has encoded, so that they are decoded exactly once. */
const ENCODED = '~'

const PLAIN = /^[\w.!*'()/:,-]*$/

/** An address as links and share codes contain it. Values are not encoded. */
export function addressText(route: string, options: PageOptions): string {
  const fields = Object.entries(options).map(([key, value]) => `${key}=${value}`)
  return fields.length ? `${route}?${fields.join('&')}` : route
}

function decode(value: string): string {
  try {
    return decodeURIComponent(value)
  } catch {
    return value
  }
}

/** Parses an address. Values are not decoded: a page that expects an encoded value decodes it itself. */
export function parseAddress(address: string): { route: string; options: PageOptions } {
  const at = address.indexOf('?')
  const route = at < 0 ? address : address.slice(0, at)
  const options: PageOptions = {}
  for (const field of at < 0 ? [] : address.slice(at + 1).split('&')) {
    if (!field) continue
    const equals = field.indexOf('=')
    options[equals < 0 ? field : field.slice(0, equals)] = equals < 0 ? '' : field.slice(equals + 1)
  }
  if (!(ENCODED in options)) return { route, options }
  delete options[ENCODED]
  return {
    route,
    options: Object.fromEntries(Object.entries(options).map(([k, v]) => [decode(k), decode(v)])),
  }
}

/**
 * The page's address for the browser's address bar. Browsers rewrite some characters, so values that contain any are
 * encoded, and `ENCODED` is added.
 */
export function browserAddress(route: string, options: PageOptions): string {
  const path = route.startsWith('/') ? route : `/${route}`
  const isPlain = Object.entries(options).every(([key, value]) => PLAIN.test(key) && PLAIN.test(value))
  if (isPlain) return `#${addressText(path, options)}`
  const fields = Object.entries(options).map(([k, v]) => `${encodeURIComponent(k)}=${encodeURIComponent(v)}`)
  return `#${path}?${fields.join('&')}&${ENCODED}=1`
}
