import { preloadPage } from '@/phone/pages'
import { useLater } from '@/phone/timing'
import { $mRoutesConfig, type RouteKey } from '../../common/routes'

/** By then what is on the screen has had the line to itself (ms). */
const AFTER = 1500

let last: Promise<unknown> = Promise.resolve()

/** One after the other: on a bad line, what the learner opens would wait behind everything that they might open. */
export function fetchAhead(load: () => Promise<unknown>): void {
  last = last.then(load).catch(() => {})
}

/** Names the pages that the learner is likely to open from here: their code is fetched ahead. */
export function useNextPages(...keys: RouteKey[]): void {
  useLater(() => keys.forEach((key) => fetchAhead(() => preloadPage($mRoutesConfig[key]))), AFTER)
}
