import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { appInfo } from '@/kernel_module/common/appInfo'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import type { PlanClass } from '@/kernel_module/store/types'
import type { Snapshot } from '@/kernel_module/tools/calls/sendOnce'
import { unsentAt } from '@/kernel_module/tools/unsent'
import { leadOnFrom, reloadAllWhenShown, usePageRecord } from '@/phone/pages'
import { showToast } from '@/phone/screen'

const myClasses = async () => (await getAction(globel.getStuPlanClasses)) ?? []

/**
 * Joins the plan class that a course code opens. This uses up the code, so after a lost response, the app looks for the
 * class.
 */
export function useJoining() {
  const page = usePageRecord()
  const joining = unsentAt<string>(`course code ${appInfo.orgCode}`)
  let joined: PlanClass | undefined

  const proof = {
    takeSnapshot: async () => (await myClasses()).map(({ planclassesId = '' }) => planclassesId),
    async isProcessed(before: Snapshot) {
      const wanted = joining.content()
      if (wanted && !before.includes(wanted))
        joined = (await myClasses()).find(({ planclassesId }) => planclassesId === wanted)
      return !!joined
    },
  }

  /** Opens the class in place of the page with the code, unless the learner has left that page. */
  function enter(planClass: PlanClass | null | undefined = joined): void {
    if (!planClass) return
    const { planclassesId, planclassesName } = planClass
    const query = { planclassesId, planclassesName }
    showToast({ title: '课程码激活成功' })
    reloadAllWhenShown()
    leadOnFrom(page, () => $mRouter.redirectTo({ route: $mRoutesConfig.PLANCLASSES, query }))
  }

  return {
    proof,
    enter,
    mark: joining.mark,
    /** Call this before each request, with the class that the code opens, or nothing if that isn't known. */
    expectClass: (planclassesId = '') => joining.keep(planclassesId),
  }
}
