import { computed, ref } from 'vue'
import { $mRouter, type RouteDescriptor } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { getCurrentPages, reloadPage, topPage, usePageRecord } from '@/phone/pages'

/** Leads "back" along a road of its own; a `redirectTo` ends at that page where it is open below. */
export interface BackRoute {
  routerType: 'push' | 'redirectTo' | 'reLaunch' | 'switchTab'
  routerTo: RouteDescriptor
}

interface BackRules {
  /** the page below is shown as it was */
  isRefresh: boolean
  /** the page below loads again, so that it shows what was changed here */
  isNeedOnload: boolean
  redefineRouter?: Partial<BackRoute>
}

/** How many pages back the one of this route lies; 0: none is open. */
const stepsTo = (route: string) =>
  Math.max(
    getCurrentPages()
      .toReversed()
      .findIndex((page) => `/${page.route}` === route),
    0,
  )

/** What a page header's left button does. `beforeBack` may answer true to keep the page open. */
export function useHeaderBack(rules: BackRules, beforeBack: () => boolean = () => false) {
  const page = usePageRecord()
  const { isShare: isByLink, shareRoute } = $store.share
  /**
   * Opened from a shared link: there is nothing to go back to, the organisation's home is offered instead. The next page
   * of the same kind, which is opened from another one, leads back there.
   */
  const isShare = ref(isByLink && shareRoute === `/${page.route}` && getCurrentPages()[0] === page)
  const shortOrgName = computed(() => $store.user.userInfo.shortOrgName ?? '')

  function homePage(): void {
    $mRouter.reLaunch({ route: $mRoutesConfig.PAGE_HOME })
    void $store.share.clearShareInfo()
  }

  function backPage(): void {
    const { routerType, routerTo } = rules.redefineRouter ?? {}
    const steps = routerType === 'redirectTo' && routerTo ? stepsTo(routerTo.route) : 0
    if (routerType && routerTo && !steps) return $mRouter[routerType](routerTo)
    if (!rules.isRefresh && beforeBack()) return
    $mRouter.back(steps || 1)
    if (!rules.isRefresh && rules.isNeedOnload) reloadPage(topPage.value)
  }

  return { isShare, shortOrgName, homePage, backPage }
}
