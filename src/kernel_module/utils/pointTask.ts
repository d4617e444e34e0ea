import type { Task } from '@/kernel_module/api/paths'
import { $mRouter } from '@/kernel_module/common/router'

/** Done by reading one of the careers tab's articles. */
const READING = '1104'

export const canStart = ({ isJump }: Task): boolean => String(isJump) === '1'

/** Opens the page where the task's points are earned. */
export function startTask({ id, title, type, jumpUrl }: Task): void {
  void import('@/kernel_module/lib/track').then(
    ({ saContainBase }) => saContainBase('point_task_do', { pointTaskId: id, pointTaskName: title }),
    // Without a network there is nobody to tell.
    () => {},
  )
  if (!jumpUrl) return
  if (String(type) === READING) $mRouter.reLaunch({ route: jumpUrl, query: { type: 'read' } })
  else $mRouter.push({ route: jumpUrl, query: {} })
}
