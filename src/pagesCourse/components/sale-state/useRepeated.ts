import { onScopeDispose, watch } from 'vue'
import type { PageContent } from '@/kernel_module/tools/pages/pageContent'
import { onHide, onShow } from '@/phone/pages'

/**
 * Keeps what others change up to date as long as it is looked at: asks again so many ms after each answer, and when the
 * page shows again. `waitAfter` says how long; without a number it rests.
 */
export function useRepeated<T>(
  { data, refresh }: PageContent<T>,
  waitAfter: (shown: T) => number | undefined,
) {
  let timer: ReturnType<typeof setTimeout> | undefined
  /** Covered, or left for good: an answer may still be on its way then. */
  let isAtRest = false

  function wait() {
    clearTimeout(timer)
    const time = !isAtRest && data.value !== undefined && waitAfter(data.value)
    // A failed question changes nothing on the screen, and the next one follows all the same.
    if (time) timer = setTimeout(() => void refresh().then(wait), time)
  }
  watch(data, wait)

  function rest() {
    isAtRest = true
    clearTimeout(timer)
  }
  onHide(rest)
  onScopeDispose(rest)
  onShow(() => {
    if (!isAtRest) return
    isAtRest = false
    void refresh().then(wait)
  })
}
