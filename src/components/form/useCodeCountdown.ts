import { useIntervalFn } from '@vueuse/core'
import { computed, ref } from 'vue'

/**
 * Counts the seconds until the next code, down to 0. It follows the clock: phones stop an app's timers while the
 * learner reads the message.
 */
export function useCodeCountdown() {
  const left = ref(-1)
  const isRunning = computed(() => left.value >= 0)
  let end = 0

  const ticks = useIntervalFn(
    () => {
      left.value = Math.max(-1, Math.round((end - Date.now()) / 1000))
      if (!isRunning.value) ticks.pause()
    },
    1000,
    { immediate: false },
  )

  function start(seconds: number): void {
    end = Date.now() + seconds * 1000
    left.value = seconds
    ticks.resume()
  }

  function stop(): void {
    left.value = -1
    ticks.pause()
  }

  return { left, isRunning, start, stop }
}
