/** What could not be loaded is asked for again together: somebody who taps for one part wants the others, too. */
import { createEventHook, useEventListener } from '@vueuse/core'
import { getCurrentScope, type ShallowRef } from 'vue'
import type { Problem } from '../calls/answers'

const askedAgain = createEventHook()

/** Whichever has a notice of its own that asks has done so by then. */
const afterNotices = (ask: () => unknown) => setTimeout(ask)

export const loadAllFailed = () => afterNotices(askedAgain.trigger)

/** Has it asked for again with the others, and once there is a network. */
export function useLoadAgain(
  failed: Readonly<ShallowRef<Problem | undefined>>,
  refresh: () => unknown,
): void {
  if (!getCurrentScope()) return
  const ask = () => failed.value && !failed.value.isFinal && refresh()
  askedAgain.on(ask)
  useEventListener('online', () => afterNotices(ask))
}
