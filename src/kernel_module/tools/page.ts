/** What every page does: load its data once and again on pull-down, ask for more at its end, report its visits. */
import { computed, onBeforeMount, onScopeDispose, ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { RECORD_PAGES } from '@/kernel_module/common/baseInfo'
import { config } from '@/kernel_module/common/config'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig, type RouteKey } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { loginFor } from '@/kernel_module/utils/links'
import { validatenull } from '@/kernel_module/utils/util'
import { getSystemInfoSync } from '@/phone/device'
import {
  getCurrentPages,
  onHide,
  onLoad,
  onPullDownRefresh,
  onReachBottom,
  onReady,
  onShow,
  onUnload,
  usePageRecord,
  usePullDownStop,
} from '@/phone/pages'
import { getStorage, setStorage } from '@/phone/storage'
import { useLatest } from './latest'
import { log } from './log'
import { isTold } from './session'

export { loading as $loading } from '@/kernel_module/utils/util'

export interface PageLoaders {
  /** the page's data; runs after its load handlers, and again on pull-down */
  initData?: () => unknown
  /** the next part of it, when the learner reaches the end */
  loadMore?: () => unknown
}

const DWELL_REPORT = 180_000

/** Any user record counts, a visitor's too; `$store.user.hasLogin` asks for a phone number. */
export const hasLogin = computed(() => !validatenull($store.user.userInfo))
export const oname = computed(() => $store.user.orgInfo?.oname ?? '')
export const logo = computed(() => $store.user.orgInfo?.logo ?? '')

export const cdnUrl = (path: string): string => (config.staticSrc ? config.staticSrc + path : '')

/** The screen has a notch, and a bar to swipe at its end. */
export const isIphoneX = (): boolean => getSystemInfoSync().hasNotch

export function $goto(key: RouteKey, query?: Record<string, unknown>): void {
  $mRouter.push({ route: $mRoutesConfig[key], query })
}

/** False sends the visitor to the login page, which comes back to this one. */
export function checkLogin(): boolean {
  const page = getCurrentPages().at(-1)
  if (!hasLogin.value && page) {
    $mRouter.redirectTo(loginFor({ route: `/${page.route}`, query: page.options }))
  }
  return hasLogin.value
}

function useLoader(initData?: () => unknown) {
  const hasInited = ref(false)
  const isLoading = ref(false)
  const failed = ref(false)
  const begin = useLatest()

  async function load() {
    if (!initData || isLoading.value || hasInited.value) return
    const isLatest = begin()
    isLoading.value = true
    failed.value = false
    try {
      await initData()
      if (isLatest()) hasInited.value = true
    } catch (reason) {
      if (!isTold(reason)) log.error('page could not load', reason)
      if (isLatest()) failed.value = true
    } finally {
      if (isLatest()) isLoading.value = false
    }
  }

  function reload() {
    isLoading.value = false
    hasInited.value = false
    return load()
  }

  return { hasInited, isLoading, failed, load, reload }
}

function useVisitReports() {
  const route = `/${usePageRecord().route}`
  /** Since when the page has been looked at; nothing while another one covers it. */
  let since: number | undefined
  let timer: ReturnType<typeof setInterval> | undefined

  function report() {
    if (since === undefined) return
    const duration = String(Math.round((Date.now() - since) / 1000))
    since = Date.now()
    void import('@/kernel_module/lib/track').then(
      ({ saContainBase }) => saContainBase('mp_duration', { urlpath: route, duration }),
      // Without a network there is nobody to tell.
      () => {},
    )
  }
  function leave() {
    report()
    since = undefined
    clearInterval(timer)
  }

  onReady(() => {
    timer = setInterval(report, DWELL_REPORT)
    if (!RECORD_PAGES.includes(route)) return
    const visited = getStorage<string[]>('visitPages') || []
    if (!visited.includes(route)) setStorage('visitPages', [...visited, route])
  })
  onShow(() => {
    since = Date.now()
  })
  onHide(leave)
  onUnload(leave)
  onScopeDispose(() => clearInterval(timer))
}

export function usePage({ initData, loadMore }: PageLoaders = {}) {
  const { load, ...loader } = useLoader(initData)
  const stopPullDown = usePullDownStop()

  useVisitReports()
  onLoad(
    ({ messageId, p }) => {
      if (messageId && p) getAction(globel.messageRead, { messageId }, true).catch(() => {})
    },
    { once: true },
  )
  // After the page's own load handlers, which tell the loader what to ask for.
  onBeforeMount(() => queueMicrotask(load))
  onPullDownRefresh(async () => {
    await loader.reload()
    stopPullDown()
  })
  if (loadMore) onReachBottom(loadMore)

  return loader
}
