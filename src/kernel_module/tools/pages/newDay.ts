import { onScopeDispose, ref, watch, type Ref } from 'vue'
import { onShow } from '@/phone/pages'
import { instantOf, today, type DateValue } from '../../utils/util'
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

/** in milliseconds; the backend's clock may be behind the phone's */
const GRACE = 2000
const LONGEST = 24 * 60 * 60 * 1000

/**
 * Calls `reach` at each of these instants, such as the start of a lesson or the end of a sale, while the page is in
 * sight. Instants that pass while it isn't are skipped: reload in `onShow`, too.
 */
export function atNextInstant(instants: () => readonly DateValue[], reach: () => unknown): void {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)

  function wait() {
    stop()
    const left = Math.min(
      ...instants()
        .map((at) => instantOf(at) - Date.now())
        .filter((ms) => ms > 0),
    )
    if (left < LONGEST) timer = setTimeout(pass, left + GRACE)
  }

  function pass() {
    void reach()
    wait()
  }

  const isInSight = usePageInSight()
  watch([instants, isInSight], () => (isInSight.value ? wait() : stop()), { immediate: true })
  onScopeDispose(stop)
}
