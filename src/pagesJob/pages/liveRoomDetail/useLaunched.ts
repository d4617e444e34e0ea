import { onScopeDispose, shallowRef, watch } from 'vue'
import type { PageContent } from '@/kernel_module/tools/pages/pageContent'

interface Launched {
  launchTime?: number | string
}

/**
 * The links or comments that have appeared in a live room so far. If the recording continues at `startAt`, all earlier
 * ones show at once. The others follow by a timer, even if the video pauses.
 */
export function useLaunched<T extends Launched>(
  content: PageContent<T[]>,
  startAt: number,
  whenNew: (item: T) => void = () => {},
) {
  const launched = shallowRef<T[]>([])
  const timers: ReturnType<typeof setTimeout>[] = []
  const add = (item: T) => (launched.value = [...launched.value, item])

  function schedule(items: T[] = []) {
    for (const item of items) {
      const wait = Number(item.launchTime ?? 0) - startAt
      if (!(wait > 0)) add(item)
      else timers.push(setTimeout(() => (add(item), whenNew(item)), wait * 1000))
    }
  }
  watch(content.data, schedule, { once: true })
  onScopeDispose(() => timers.forEach(clearTimeout))

  return { launched, add }
}
