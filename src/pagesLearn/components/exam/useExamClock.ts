import { useIntervalFn } from '@vueuse/core'
import { getCurrentScope, ref } from 'vue'

const SECOND = 1000
export const MINUTE = 60
const WARNING = 10

interface ClockRules {
  /** minutes; 0: no limit */
  limit: () => number
  onTick?: () => void
  /** ten seconds are left */
  onWarning?: () => void
  /** The time is up. Called every second until the clock is stopped. */
  onOver: () => void
}

/** Counts the seconds that an exam takes. It stops when the page closes. */
export function useExamClock({ limit, onTick, onWarning, onOver }: ClockRules) {
  const userTime = ref(0)
  const scope = getCurrentScope()
  const { pause, resume } = useIntervalFn(tick, SECOND, { immediate: false })

  function tick() {
    userTime.value += 1
    onTick?.()
    const left = limit() * MINUTE - userTime.value
    if (!limit()) return
    if (left === WARNING) onWarning?.()
    if (left < 0) onOver()
  }

  /** Does nothing if the learner left while the exam was loading. */
  const startClock = () => scope?.active && resume()

  return { userTime, startClock, stopClock: pause }
}
