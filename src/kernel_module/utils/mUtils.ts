import { addressText } from '@/phone/pages'
import { debounce as pause, throttle as pace } from './util/timing'
import { clockText } from './util/text'

/** in milliseconds; a longer delay while scrolling would be noticeable */
const SCROLL_WAIT = 100

type ListHandler<Args extends unknown[]> = (args: Args) => unknown

/**
 * Builds the URL of a page, without empty fields. It doesn't encode: callers `pack` values that may contain "?", "&",
 * "=" or "%", and the opened page decodes them.
 */
export function objParseUrlAndParam(route: string, query: Record<string, unknown> = {}): string {
  const given = Object.entries(query).filter(([, value]) => value !== undefined && value !== null)
  return addressText(route, Object.fromEntries(given.map(([key, value]) => [key, String(value)])))
}

/** 75 → 01:15, 3675 → 1:01:15 */
export function secondFormact(value: number): string {
  return value >= 3600 ? clockText(value).replace(/^0/, '') : clockText(value, 2)
}

/** For scroll handlers. Unlike the general `debounce`, it passes all arguments as one list. */
export function debounce<Args extends unknown[]>(handler: ListHandler<Args>) {
  return pause((...args: Args) => handler(args), SCROLL_WAIT)
}

/** For scroll handlers. It passes all arguments as one list. */
export function throttle<Args extends unknown[]>(handler: ListHandler<Args>) {
  return pace((...args: Args) => handler(args), SCROLL_WAIT)
}

export const $mUtils = { objParseUrlAndParam, secondFormact, debounce, throttle }
