import { addressText } from '@/phone/pages'
import { debounce as pause, throttle as pace } from './util/timing'
import { clockText } from './util/text'

/** Scroll handlers feel direct up to about this many ms. */
const SCROLL_WAIT = 100

type ListHandler<Args extends unknown[]> = (args: Args) => unknown

/**
 * The address text of a page. Values stand as they are: a caller encodes what may hold "?", "&", "=" or "%",
 * and the page that is opened decodes it. Fields without a value are left out, as the page stack does.
 */
export function objParseUrlAndParam(route: string, query: Record<string, unknown> = {}): string {
  const given = Object.entries(query).filter(([, value]) => value !== undefined && value !== null)
  return addressText(route, Object.fromEntries(given.map(([key, value]) => [key, String(value)])))
}

/** A playback time: 75 → 01:15, 3675 → 1:01:15 */
export function secondFormact(value: number): string {
  return value >= 3600 ? clockText(value).replace(/^0/, '') : clockText(value, 2)
}

/** For scroll handlers. Unlike the general `debounce`, the handler gets its arguments as one list. */
export function debounce<Args extends unknown[]>(handler: ListHandler<Args>) {
  return pause((...args: Args) => handler(args), SCROLL_WAIT)
}

/** For scroll handlers. The handler gets its arguments as one list. */
export function throttle<Args extends unknown[]>(handler: ListHandler<Args>) {
  return pace((...args: Args) => handler(args), SCROLL_WAIT)
}

export const $mUtils = { objParseUrlAndParam, secondFormact, debounce, throttle }
