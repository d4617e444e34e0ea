import type { ScheduleRecord } from '@/kernel_module/api/paths'
import { isYes } from '@/kernel_module/utils/util'
import { showToast } from '@/phone/screen'

/** How the class came to the learner, and how often they may try it. */
export interface Terms {
  isOwned: boolean
  trialCount: number
  stuTrialCount: number
}

const isFree = ({ isTrial }: ScheduleRecord) => isYes(isTrial)

/** Whether the learner may open the lesson; if not, says why. The gateway keeps the count. */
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
