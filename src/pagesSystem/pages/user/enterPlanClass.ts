import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import type { PlanClass } from '@/kernel_module/store/types'
import { reloadAll } from '@/phone/pages'

/**
 * The plan class that a code has opened takes the place of the page that the code was given to. Who has left that page
 * meanwhile (`isAwaited`) stays, and finds the class among their others.
 */
export function enterPlanClass(
  { planclassesId, planclassesName }: PlanClass,
  isAwaited: () => boolean,
): void {
  reloadAll()
  if (isAwaited())
    $mRouter.redirectTo({ route: $mRoutesConfig.PLANCLASSES, query: { planclassesId, planclassesName } })
}
