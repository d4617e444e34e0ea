import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { getCurrentPages } from '@/phone/pages'

/** The login page that led here still knows where the learner wanted to go. Without one, a new one opens. */
export function backToLogin(): void {
  const routes = getCurrentPages().map(({ route }) => `/${route}`)
  const at = routes.lastIndexOf($mRoutesConfig.LOGIN)
  if (at >= 0) $mRouter.back(routes.length - 1 - at)
  else $mRouter.redirectTo({ route: $mRoutesConfig.LOGIN })
}
