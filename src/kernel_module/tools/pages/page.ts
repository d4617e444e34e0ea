/** What every page has in common: loading, reloading and visit reports. */
import { computed, onScopeDispose } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { RECORD_PAGES } from '@/kernel_module/common/baseInfo'
import { config } from '@/kernel_module/common/config'
import type { Exact, PagePath, QueryOf } from '@/kernel_module/common/pageQuery'
import { $mRouter, linkTo } from '@/kernel_module/common/router'
import { $mRoutesConfig, type RouteKey } from '@/kernel_module/common/routes'
import { report } from '@/kernel_module/lib/report'
import { $store } from '@/kernel_module/store'
import { loginFor } from '@/kernel_module/utils/links'
import { validatenull, type DateValue } from '@/kernel_module/utils/util'
import { getSystemInfoSync } from '@/phone/device'
import {
  onHide,
  onLoad,
  onPullDownRefresh,
  onReady,
  onReload,
  onShow,
  onUnload,
  topPage,
  usePageRecord,
} from '@/phone/pages'
import { getStored, setStorage } from '@/phone/storage'
import { logFault } from '../failure'
import { atNextInstant, onNewDay } from './newDay'
import type { PageList, RefreshWay } from './pageList'

export { loading as $loading } from '@/kernel_module/utils/util'

const DWELL_REPORT = 180_000

/** True for a visitor, too. `$store.user.hasLogin` requires a phone number. */
export const hasSession = computed(() => !validatenull($store.user.userInfo))
export const oname = computed(() => $store.user.orgInfo?.oname ?? '')
export const logo = computed(() => $store.user.orgInfo?.logo ?? '')

export const cdnUrl = (path: string): string => (config.staticSrc ? config.staticSrc + path : '')

/** The screen has a notch and a home indicator. */
export const isIphoneX = (): boolean => getSystemInfoSync().hasNotch

/** Opens a page. `common/pageOptions.ts` declares its query parameters. */
export function $goto<Key extends RouteKey, Query extends QueryOf<PagePath<Key>>>(
  key: Key,
  query?: Exact<Query, PagePath<Key>>,
): void {
  $mRouter.push(linkTo(key, query))
}

/** Opens the learner's classes: restarts the home page on its learning tab. */
export const goLearn = (): void => $mRouter.reLaunch({ route: $mRoutesConfig.LEARN_INDEX })

/**
 * Returns false if there is no session, not even a visitor's, and opens the login page, which returns here afterwards.
 * For what a visitor must sign in for, use `signedIn`.
 */
export function checkLogin(): boolean {
  const page = topPage.value
  if (!hasSession.value && page) {
    $mRouter.redirectTo(loginFor({ route: `/${page.route}`, query: page.options }))
  }
  return hasSession.value
}

/** The result of `usePageContent` or `usePageList`, or a function. */
export type Load = Pick<PageList<never>, 'refresh'> | (() => unknown)

interface LoadRules {
  /** Never reload: the page keeps its state, like an editor or a book that is playing. */
  once?: boolean
  /** Reload whenever the page shows, because other pages change its data. */
  everyShow?: boolean
  /** Reload at these times, such as the start of a lesson, and whenever the page shows. */
  changesAt?: () => readonly DateValue[]
}

/** Returning to a page can trigger "show" and "reload" in the same tick. Load once. */
function onceATurn(ask: () => unknown): () => unknown {
  let isAsked = false
  return () => {
    if (isAsked) return
    isAsked = true
    setTimeout(() => (isAsked = false))
    return ask()
  }
}

/** Loads the data of a page, or of a part of it: at first, with the header's back button, and on pull-to-refresh. */
export function useLoads(loads: Load | Load[], { once, everyShow, changesAt }: LoadRules = {}): void {
  async function run(load: Load, way?: RefreshWay) {
    try {
      await (typeof load === 'function' ? load() : load.refresh(way))
    } catch (reason) {
      logFault('page could not load', reason)
    }
  }
  const runAll = (way?: RefreshWay) => Promise.all([loads].flat().map((load) => run(load, way)))

  const isShownAnew = everyShow || !!changesAt
  const load = isShownAnew ? onceATurn(() => runAll()) : () => runAll()
  if (isShownAnew) onShow(load)
  else onLoad(() => void load())
  if (changesAt) atNextInstant(changesAt, load)
  if (once) return
  // Yesterday's data may be outdated.
  if (!isShownAnew) onNewDay(load)
  onReload(load)
  onPullDownRefresh(() => runAll({ fromTop: true }))
}

function useVisitReports() {
  const route = `/${usePageRecord().route}`
  /** When the page last became visible; `undefined` while another one covers it. */
  let since: number | undefined
  let timer: ReturnType<typeof setInterval> | undefined

  function reportVisit() {
    if (since === undefined) return
    const duration = String(Math.round((Date.now() - since) / 1000))
    since = Date.now()
    report(({ saContainBase }) => saContainBase('mp_duration', { urlpath: route, duration }))
  }
  function leave() {
    reportVisit()
    since = undefined
    clearInterval(timer)
  }

  onReady(() => {
    timer = setInterval(reportVisit, DWELL_REPORT)
    if (!RECORD_PAGES.includes(route)) return
    const visited = getStored('visitPages', [])
    if (!visited.includes(route)) setStorage('visitPages', [...visited, route])
  })
  onShow(() => {
    since = Date.now()
  })
  onHide(leave)
  onUnload(leave)
  onScopeDispose(() => clearInterval(timer))
}

/** Every page calls this once and names what it loads. */
export function usePage({ loads = [], ...rules }: { loads?: Load | Load[] } & LoadRules = {}): void {
  useVisitReports()
  onLoad(({ messageId, p }) => {
    if (messageId && p) getAction(globel.messageRead, { messageId }, { isSilent: true }).catch(() => {})
  })
  useLoads(loads, rules)
}
