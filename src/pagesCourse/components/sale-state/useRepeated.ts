import { onScopeDispose, watch } from 'vue'
import type { PageContent } from '@/kernel_module/tools/pages/pageContent'
import { onHide, onShow } from '@/phone/pages'

/**
 * Polls data that other users change: again `waitAfter(data)` ms after each response, and when the page shows again.
 * Polling pauses while `waitAfter` returns undefined, and while the page is hidden.
 */
export function useRepeated<T>(
  { data, refresh }: PageContent<T>,
  waitAfter: (shown: T) => number | undefined,
) {
  let timer: ReturnType<typeof setTimeout> | undefined
  /** The page is covered or closed; a response may still arrive. */
  let isAtRest = false

  function wait() {
    clearTimeout(timer)
    const time = !isAtRest && data.value !== undefined && waitAfter(data.value)
    // A failed request changes nothing on the screen, so polling just continues.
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
