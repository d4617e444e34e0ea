import { useEventListener } from '@vueuse/core'
import { computed, onScopeDispose, ref } from 'vue'
import { clockText } from '@/kernel_module/utils/util'

/** Time limit of a test, in seconds. */
export const LIMIT = 900

/** Counts down from the limit, also while the phone sleeps. Calls `ended` once, at the latest when the app is back. */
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
    // Stop at 1: a test that runs out of time is handed in with its last second left.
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
    /** hh:mm:ss */
    shown: computed(() => clockText(left.value)),
  }
}
