/** Pages with more of a block's content. */
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import type { MoreRoute } from './header-title.vue'

export const catalogue: MoreRoute = { path: $mRoutesConfig.COURSE_INDEX }

/**
 * One page serves all three kinds, told apart by the query: `careers('live')` gives `{ type:
 * 'live' }`.
 */
export const careers = (type: 'job' | 'live' | 'eBook'): MoreRoute => ({
  path: $mRoutesConfig.JOB_INDEX,
  query: { type },
})

export const pointsCentre: MoreRoute = { path: $mRoutesConfig.INTEGRALCENTER, isPush: true }
