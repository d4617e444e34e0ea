import type { ExamPoints } from '@/kernel_module/api/paths'
import { usePlanClassesScheduleStore } from '@/kernel_module/store/timModules/planClassesSchedule'

export type Earning = 'testExamPoint' | 'punchCardPoint'

/** Leaves points for the next page, whose `PendingPoints` shows them. */
export function leavePoints(of: Earning, { point = 0, totalPoint = 0 }: ExamPoints): void {
  const notices = usePlanClassesScheduleStore()
  if (notices.showBubble && point > 0) notices[`${of}Event`]({ showBubble: true, point, totalPoint })
}
