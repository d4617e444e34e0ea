import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'

/** The login leads on to the tab that asked for it, in a home page of its own. */
export function logInFor(tab: 'LEARN_INDEX' | 'PERSON'): void {
  $mRouter.push({
    route: $mRoutesConfig.LOGIN,
    query: { route: $mRoutesConfig[tab], navType: 'reLaunch' },
    animationType: 'slide-in-bottom',
  })
}
