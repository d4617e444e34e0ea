import type { ScheduleRecord } from '@/kernel_module/api/paths'
import { isYes } from '@/kernel_module/utils/util'
import { showToast } from '@/phone/screen'

/** Whether the learner owns the class, and how many trial lessons they have and have used. */
export interface Terms {
  isOwned: boolean
  trialCount: number
  stuTrialCount: number
}

const isFree = ({ isTrial }: ScheduleRecord) => isYes(isTrial)

/** Whether the learner may open the lesson. If not, a toast says why. The gateway counts the trials. */
export function mayWatch(lesson: ScheduleRecord, { isOwned, trialCount, stuTrialCount }: Terms): boolean {
  if (isOwned || isFree(lesson) || trialCount > stuTrialCount) return true
  showToast({ title: trialCount === 0 ? '该课程不支持体验' : '剩余课程体验次数为0' })
  return false
}

export function trialTag(lesson: ScheduleRecord, { isOwned, trialCount }: Terms): '' | '免费' | '体验' {
  if (isOwned) return ''
  if (isFree(lesson)) return '免费'
  return trialCount > 0 ? '体验' : ''
}
