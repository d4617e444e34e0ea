/** The days with open tasks, a few at a time. */
import type { OpenTask } from '@/kernel_module/api/paths'
import type { RefreshWay } from '@/kernel_module/tools/pages/pageList'
import { computed, ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { saContainBase } from '@/kernel_module/lib/track'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { instantOf } from '@/kernel_module/utils/util'

/**
 * The list starts with 9 days and grows to 19, 29 and so on.
 */
const FIRST_DAYS = 9
const MORE_DAYS = 10

export interface TaskDay {
  /** in the gateway's format */
  time: string
  list: OpenTask[]
}

/**
 * Sorts by the instant and not by the order of the keys, which the response doesn't promise.
 */
const latestFirst = (tasks: Record<string, OpenTask[]>): TaskDay[] =>
  Object.entries(tasks)
    .map(([time, list]) => ({ time, list }))
    .sort((a, b) => instantOf(b.time) - instantOf(a.time))

/**
 * The content holds all days. Cutting them to the count is left to the caller.
 */
export function useTaskDays(planclassesId?: string) {
  const count = ref(FIRST_DAYS)
  const content = usePageContent(async () => {
    const tasks = await getAction(globel.unfinishedTaskList, { planclassesId })
    // Comes after the request, so a load that throws isn't tracked, while each successful refresh
    // is.
    saContainBase('dly_unfinished_task_watch')
    return latestFirst(tasks ?? {})
  })
  // Also true before anything has loaded. With 10 days it is false at first, and true once
  // showMore has raised the count to 19.
  const isWhole = computed(() => (content.data.value?.length ?? 0) <= count.value)

  /** The response contains all days, so this makes no request. */
  const showMore = () => (count.value += MORE_DAYS)

  function refresh({ fromTop }: RefreshWay = {}) {
    // Any other refresh keeps the count, so days that the learner has unfolded stay visible.
    if (fromTop) count.value = FIRST_DAYS
    return content.refresh()
  }

  return { content, count, isWhole, showMore, refresh }
}
