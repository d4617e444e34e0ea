import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'

/** After the login, the home page restarts on the tab that asked for it. */
export function logInFor(tab: 'LEARN_INDEX' | 'PERSON'): void {
  $mRouter.push({
    route: $mRoutesConfig.LOGIN,
    query: { route: $mRoutesConfig[tab], navType: 'reLaunch' },
    animationType: 'slide-in-bottom',
  })
}
