import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig, type RouteKey } from '@/kernel_module/common/routes'
import { getCurrentPages } from '@/phone/pages'

/** The page that led here still has what it was told. Without one, a new one opens. */
export function backToPage(key: RouteKey): void {
  const route = $mRoutesConfig[key]
  const routes = getCurrentPages().map((page) => `/${page.route}`)
  const at = routes.lastIndexOf(route)
  if (at >= 0) $mRouter.back(routes.length - 1 - at)
  else $mRouter.redirectTo({ route })
}

/** The login page below still knows where the learner wanted to go. */
export const backToLogin = () => backToPage('LOGIN')
