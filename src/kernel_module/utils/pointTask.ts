import type { Task } from '@/kernel_module/api/paths'
import { $mRouter } from '@/kernel_module/common/router'
import { report } from '@/kernel_module/lib/report'
import { isYes } from '@/kernel_module/utils/util'

/** the task of reading an article in the careers tab */
const READING = '1104'

export const canStart = ({ isJump }: Task): boolean => isYes(isJump)

/** Opens the page where the learner earns the task's points. */
export function startTask({ id, title, type, jumpUrl }: Task): void {
  report(({ saContainBase }) => saContainBase('point_task_do', { pointTaskId: id, pointTaskName: title }))
  if (!jumpUrl) return
  if (String(type) === READING) $mRouter.reLaunch({ route: jumpUrl, query: { type: 'read' } })
  else $mRouter.push({ route: jumpUrl, query: {} })
}
