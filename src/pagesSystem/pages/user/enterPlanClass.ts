import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import type { PlanClass } from '@/kernel_module/store/types'
import { reloadAllWhenShown } from '@/phone/pages'

/** The plan class that a code has opened takes the place of the page that the code was given to. */
export function enterPlanClass({ planclassesId, planclassesName }: PlanClass): void {
  // It stands among the learner's classes now.
  reloadAllWhenShown()
  $mRouter.redirectTo({ route: $mRoutesConfig.PLANCLASSES, query: { planclassesId, planclassesName } })
}
