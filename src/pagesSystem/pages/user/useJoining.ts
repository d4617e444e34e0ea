import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { appInfo } from '@/kernel_module/common/appInfo'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import type { PlanClass } from '@/kernel_module/store/types'
import type { Known } from '@/kernel_module/tools/calls/arrival'
import { unsentAt } from '@/kernel_module/tools/unsent'
import { leadOnFrom, reloadAllWhenShown, usePageRecord } from '@/phone/pages'
import { showToast } from '@/phone/screen'

const myClasses = async () => (await getAction(globel.getStuPlanClasses)) ?? []

/**
 * A course code opens one plan class, once: to everybody who asks again it is used up. So whoever gives one comes to
 * their class, also where the answer was lost, or the app closed before there was one.
 */
export function useJoining(code?: string) {
  const page = usePageRecord()
  let found: PlanClass | undefined

  const arrival = {
    what: code ? () => code : undefined,
    before: async () => (await myClasses()).map(({ planclassesId = '' }) => planclassesId),
    async hasArrived(before: Known) {
      found = (await myClasses()).find(({ planclassesId = '' }) => !before.includes(planclassesId))
      return !!found
    },
  }

  /**
   * The class takes the place of the page that the code was given to. Who has left that page meanwhile stays, and finds
   * the class among their others.
   */
  function enter(joined: PlanClass | null | undefined = found): void {
    if (!joined) return
    const { planclassesId, planclassesName } = joined
    const query = { planclassesId, planclassesName }
    showToast({ title: '课程码激活成功' })
    reloadAllWhenShown()
    leadOnFrom(page, () => $mRouter.redirectTo({ route: $mRoutesConfig.PLANCLASSES, query }))
  }

  // The classes of another school say nothing of this one's code.
  return { arrival, enter, mark: unsentAt(`course code ${appInfo.orgCode}`).mark }
}
