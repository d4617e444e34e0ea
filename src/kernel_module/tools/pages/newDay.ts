import { onScopeDispose, ref, watch, type Ref } from 'vue'
import { onHide, onShow } from '@/phone/pages'
import { instantOf, today, type DateValue } from '../../utils/util'

/** The app stays open overnight: calls when a page shows again on another day, with the one it showed on before. */
export function onNewDay(begin: (before: string) => void): void {
  let day = today()
  onShow(() => {
    const before = day
    day = today()
    if (day !== before) begin(before)
  })
}

/** Today, also in the morning of a page that was left open. */
export function useToday(): Readonly<Ref<string>> {
  const day = ref(today())
  onNewDay(() => (day.value = today()))
  return day
}

/** A day that can be chosen, at first today. Whoever was at today's finds the new day's in the morning. */
export function useChosenDay(): Ref<string> {
  const day = ref(today())
  onNewDay((before) => {
    if (day.value === before) day.value = today()
  })
  return day
}

/** The platform's clock may be a moment behind the phone's. */
const GRACE = 2000
const LONGEST = 24 * 60 * 60 * 1000

/**
 * A lesson begins, a sale ends: calls at the next of these instants, as long as the page is in sight. Whoever shows
 * them asks again when the page comes back, too; the platform says what has become of them.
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
    if (left < LONGEST) timer = setTimeout(reach, left + GRACE)
  }

  watch(instants, wait)
  onShow(wait)
  onHide(stop)
  onScopeDispose(stop)
}
