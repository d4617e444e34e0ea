/** What every page has in common: loading, reloading and visit reports. */
import { onScopeDispose } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { RECORD_PAGES } from '@/kernel_module/common/baseInfo'
import { report } from '@/kernel_module/lib/report'
import type { DateValue } from '@/kernel_module/utils/util'
import {
  onHide,
  onLoad,
  onPullDownRefresh,
  onReady,
  onReload,
  onShow,
  onUnload,
  usePageRecord,
} from '@/phone/pages'
import { getStored, setStorage } from '@/phone/storage'
import { logFault } from '../failure'
import { onNewDay, reloadWhenDue } from './newDay'
import type { PageList, RefreshWay } from './pageList'

const DWELL_REPORT = 180_000

/** The result of `usePageContent` or `usePageList`, or a function. */
export type Load = Pick<PageList<never>, 'refresh'> | (() => unknown)

interface LoadRules {
  /** Never reload: the page keeps its state, like an editor or a book that is playing. */
  once?: boolean
  /** Reload whenever the page shows, because other pages change its data. */
  everyShow?: boolean
  /**
   * Reload whenever the page shows, and at these times, such as the start of a lesson. Return only the times of changes
   * that the data doesn't show yet: the page reloads until it does.
   */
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
  if (changesAt) reloadWhenDue(changesAt, load)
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
