import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'

/** Whether a sign-in to a lesson has arrived: its record says so. */
export const signInTo = (scheduleId = '') => ({
  hasArrived: async () => !!(await getAction(withId(globel.getSchedule, scheduleId)))?.sign,
})
