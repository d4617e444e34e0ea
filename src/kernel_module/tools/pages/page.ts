/** What every page does: it loads its data, at first and again, and reports its visits. */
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

/** Any user record counts, a visitor's too; `$store.user.hasLogin` asks for a phone number. */
export const hasSession = computed(() => !validatenull($store.user.userInfo))
export const oname = computed(() => $store.user.orgInfo?.oname ?? '')
export const logo = computed(() => $store.user.orgInfo?.logo ?? '')

export const cdnUrl = (path: string): string => (config.staticSrc ? config.staticSrc + path : '')

/** The screen has a notch, and a bar to swipe at its end. */
export const isIphoneX = (): boolean => getSystemInfoSync().hasNotch

/** Opens a page with options of its own: `common/pageOptions.ts` names them. */
export function $goto<Key extends RouteKey, Query extends QueryOf<PagePath<Key>>>(
  key: Key,
  query?: Exact<Query, PagePath<Key>>,
): void {
  $mRouter.push(linkTo(key, query))
}

/** To where the learner's classes are: the home page begins anew on its learning tab. */
export const goLearn = (): void => $mRouter.reLaunch({ route: $mRoutesConfig.LEARN_INDEX })

/**
 * False where nobody has a session, not even a visitor's: then the login page opens, which comes back to this one. What a
 * visitor has to sign in for asks `signedIn`.
 */
export function checkLogin(): boolean {
  const page = topPage.value
  if (!hasSession.value && page) {
    $mRouter.redirectTo(loginFor({ route: `/${page.route}`, query: page.options }))
  }
  return hasSession.value
}

/** An answer (`usePageContent`, `usePageList`), or a step of the page's own. */
export type Load = Pick<PageList<never>, 'refresh'> | (() => unknown)

interface LoadRules {
  /** The page goes on from where it is when somebody comes back to it: an editor, a book that plays. */
  once?: boolean
  /** Other pages change what this one shows: it asks again whenever it shows. */
  everyShow?: boolean
  /** When time changes what it shows: it asks again then, and whenever it shows. */
  changesAt?: () => readonly DateValue[]
}

/** Whoever comes back to a page shows it and loads it anew in one go: that is one question. */
function onceATurn(ask: () => unknown): () => unknown {
  let isAsked = false
  return () => {
    if (isAsked) return
    isAsked = true
    setTimeout(() => (isAsked = false))
    return ask()
  }
}

/** What the page, or a part of it, shows: loaded at once, with the header's back, and when it is pulled down. */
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
  // What was true yesterday is not today.
  if (!isShownAnew) onNewDay(load)
  onReload(load)
  onPullDownRefresh(() => runAll({ fromTop: true }))
}

function useVisitReports() {
  const route = `/${usePageRecord().route}`
  /** Since when the page has been looked at; nothing while another one covers it. */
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

/** Every page calls it once, and says what it loads. */
export function usePage({ loads = [], ...rules }: { loads?: Load | Load[] } & LoadRules = {}): void {
  useVisitReports()
  onLoad(({ messageId, p }) => {
    if (messageId && p) getAction(globel.messageRead, { messageId }, { isSilent: true }).catch(() => {})
  })
  useLoads(loads, rules)
}
