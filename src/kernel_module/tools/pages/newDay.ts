import { ref, watch, type Ref } from 'vue'
import { onShow } from '@/phone/pages'
import { instantOf, today, type DateValue } from '../../utils/util'
import { askSilently } from '../calls/ajax'
import { usePageInSight } from './inSight'

/** The app may stay open overnight: calls `begin` with the previous day when the page shows again on another one. */
export function onNewDay(begin: (before: string) => void): void {
  let day = today()
  onShow(() => {
    const before = day
    day = today()
    if (day !== before) begin(before)
  })
}

/** Today's date, which changes when the page shows again on another day. */
export function useToday(): Readonly<Ref<string>> {
  const day = ref(today())
  onNewDay(() => (day.value = today()))
  return day
}

/** A day that the learner can choose, initially today. If today was chosen, it moves on to the new day overnight. */
export function useChosenDay(): Ref<string> {
  const day = ref(today())
  onNewDay((before) => {
    if (day.value === before) day.value = today()
  })
  return day
}

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE
/** in milliseconds; the backend's clock may be behind the phone's */
const GRACE = 2000
/** After this time (ms), a change isn't awaited any more: perhaps the lesson never took place. */
const OVERDUE = 15 * MINUTE

/** How long to wait (ms) before reloading to see a change. The longer it is overdue, the less often. */
function timeToReload(due: DateValue): number {
  const late = Date.now() - instantOf(due)
  if (late < 0) return GRACE - late
  return late < OVERDUE ? Math.min(Math.max(late / 2, GRACE), MINUTE) : Infinity
}

/**
 * Reloads when a change is due, such as the start of a lesson. `changes` returns the times of those that the loaded data
 * doesn't show yet. If one is still missing afterwards, because the phone's clock is ahead or the backend late, it
 * reloads again. All this only while the page is in sight: reload in `onShow`, too.
 */
export function reloadWhenDue(changes: () => readonly DateValue[], reload: () => unknown): void {
  const isInSight = usePageInSight()
  const reloads = ref(0)

  watch(
    [changes, isInSight, reloads],
    ([times, isShown], _, onCleanup) => {
      const wait = isShown ? Math.min(...times.map(timeToReload)) : Infinity
      if (wait > DAY) return
      const timer = setTimeout(async () => {
        await askSilently(async () => reload())
        reloads.value += 1
      }, wait)
      onCleanup(() => clearTimeout(timer))
    },
    { immediate: true },
  )
}
