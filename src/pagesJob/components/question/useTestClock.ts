import { useEventListener } from '@vueuse/core'
import { computed, onScopeDispose, ref } from 'vue'
import { clockText } from '@/kernel_module/utils/util'

/** Seconds for a whole test. */
export const LIMIT = 900

/** Runs down from a quarter of an hour, also while the phone sleeps; `ended` comes once, as soon as the app is back. */
export function useTestClock(ended: () => void) {
  const left = ref(LIMIT)
  let startedAt = 0
  let timer: ReturnType<typeof setInterval> | undefined

  function stop() {
    clearInterval(timer)
    timer = undefined
  }

  function look() {
    if (timer === undefined) return
    const passed = Math.floor((Date.now() - startedAt) / 1000)
    // What runs out of time is handed in with its last second.
    left.value = Math.max(LIMIT - passed, 1)
    if (passed < LIMIT) return
    stop()
    ended()
  }

  function start(since = Date.now()) {
    stop()
    startedAt = since
    timer = setInterval(look, 1000)
    look()
  }

  useEventListener(document, 'visibilitychange', look)
  onScopeDispose(stop)

  return {
    start,
    stop,
    /** as hh:mm:ss */
    shown: computed(() => clockText(left.value)),
  }
}
