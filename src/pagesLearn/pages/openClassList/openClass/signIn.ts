import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import { isYes } from '@/kernel_module/utils/util'

/** Whether the learner has signed in to the lesson. */
export const isSignedIn = async (scheduleId = '') =>
  isYes((await getAction(withId(globel.getSchedule, scheduleId)))?.sign)
