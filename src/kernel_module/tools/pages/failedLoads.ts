/** What could not be loaded is asked for again together: somebody who taps for one part wants the others, too. */
import { getCurrentScope, type ShallowRef } from 'vue'
import { bus, useBus } from '@/phone/bus'
import { onOnline } from '@/phone/timing'
import type { Problem } from '../calls/answers'

/** Whichever has a notice of its own that asks has done so by then. */
const afterNotices = (ask: () => unknown) => setTimeout(ask)

export const loadAllFailed = () => afterNotices(() => bus.emit('loadAllFailed'))

/** Has it asked for again with the others, and once there is a network. */
export function useLoadAgain(
  failed: Readonly<ShallowRef<Problem | undefined>>,
  refresh: () => unknown,
): void {
  if (!getCurrentScope()) return
  const ask = () => failed.value && !failed.value.isFinal && refresh()
  useBus('loadAllFailed', ask)
  onOnline(() => afterNotices(ask))
}
