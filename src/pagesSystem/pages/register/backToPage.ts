import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig, type RouteKey } from '@/kernel_module/common/routes'
import { openPages } from '@/phone/pages'

/** Goes back to the page if it is open, because it still has its options. Otherwise opens a new one. */
export function backToPage(key: RouteKey): void {
  const route = $mRoutesConfig[key]
  const routes = openPages.map((page) => `/${page.route}`)
  const at = routes.lastIndexOf(route)
  if (at >= 0) $mRouter.back(routes.length - 1 - at)
  else $mRouter.redirectTo({ route })
}

/** The login page below still knows which page the learner wanted. */
export const backToLogin = () => backToPage('LOGIN')
