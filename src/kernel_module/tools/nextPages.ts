import { useTimeoutFn } from '@vueuse/core'
import { preloadPage } from '@/phone/pages'
import { $mRoutesConfig, type RouteKey } from '../common/routes'

/** By then what is on the screen has had the line to itself (ms). */
const AFTER = 1500

/** Names the pages that the learner is likely to open from here: their code is fetched ahead. */
export function useNextPages(...keys: RouteKey[]): void {
  useTimeoutFn(() => keys.forEach((key) => preloadPage($mRoutesConfig[key])), AFTER)
}
