import { preloadPage } from '@/phone/pages'
import { useLater } from '@/phone/timing'
import { $mRoutesConfig, type RouteKey } from '../../common/routes'

/** in milliseconds; until then, the current page has the network to itself */
const AFTER = 1500

let last: Promise<unknown> = Promise.resolve()

/** One at a time: on a slow connection, the page that the learner opens would wait behind all the others. */
export function prefetch(load: () => Promise<unknown>): void {
  last = last.then(load).catch(() => {})
}

/** Prefetches the code of pages that the learner is likely to open from here. */
export function useNextPages(...keys: RouteKey[]): void {
  useLater(() => keys.forEach((key) => prefetch(() => preloadPage($mRoutesConfig[key]))), AFTER)
}
