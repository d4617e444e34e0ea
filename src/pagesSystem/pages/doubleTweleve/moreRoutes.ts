/** Where there is more of what a block shows. */
import { TABBARKEYS } from '@/kernel_module/common/baseInfo'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import type { MoreRoute } from './header-title.vue'

export const catalogue: MoreRoute = {
  path: $mRoutesConfig.PAGE_HOME,
  query: { index: TABBARKEYS.TABBAR_course },
}

/** A module of the careers tab. */
export const careers = (type: 'job' | 'live' | 'eBook'): MoreRoute => ({
  path: $mRoutesConfig.PAGE_HOME,
  query: { index: TABBARKEYS.TABBAR_job, type },
})

export const pointsCentre: MoreRoute = { path: $mRoutesConfig.INTEGRALCENTER, isPush: true }
