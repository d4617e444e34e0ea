import { computed, ref } from 'vue'
import { $mRouter, type RouteDescriptor } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { openPages, reloadPage, topPage, usePageRecord } from '@/phone/pages'

/** Changes where "back" leads. `redirectTo` goes back to that page if it is open below. */
export interface BackRoute {
  routerType: 'push' | 'redirectTo' | 'reLaunch' | 'switchTab'
  routerTo: RouteDescriptor
}

interface BackRules {
  /** "back" doesn't reload the page below */
  isRefresh: boolean
  /** reloads the page below, so that it shows what was changed here */
  isNeedOnload: boolean
  redefineRouter?: Partial<BackRoute>
}

/** How many steps back the page with this route is; 0: it isn't open. */
const stepsTo = (route: string) =>
  Math.max(
    openPages.toReversed().findIndex((page) => `/${page.route}` === route),
    0,
  )

/** What the left button of a page header does. If `beforeBack` returns true, the page stays open. */
export function useHeaderBack(rules: BackRules, beforeBack: () => boolean = () => false) {
  const page = usePageRecord()
  const { isShare: isByLink, shareRoute } = $store.share
  /**
   * A page opened from a shared link has nothing to go back to, so the button leads to the organisation's home page. If
   * that page opens another of its kind, "back" works as usual there.
   */
  const isShare = ref(isByLink && shareRoute === `/${page.route}` && openPages[0] === page)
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
