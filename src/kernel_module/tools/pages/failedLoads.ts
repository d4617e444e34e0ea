/** A tap on "retry" reloads every part of the page that failed, not only the one that was tapped. */
import { getCurrentScope, type ShallowRef } from 'vue'
import { bus, useBus } from '@/phone/bus'
import { onOnline } from '@/phone/timing'
import type { Problem } from '../calls/answers'

/** Wait a tick: parts with an error notice of their own have started their retry by then and must not load twice. */
const afterNotices = (ask: () => unknown) => setTimeout(ask)

export const retryFailedLoads = () => afterNotices(() => bus.emit('retryFailedLoads'))

/** Reloads a failed part together with the others, and as soon as the phone is online again. */
export function useRetry(failed: Readonly<ShallowRef<Problem | undefined>>, refresh: () => unknown): void {
  if (!getCurrentScope()) return
  const ask = () => failed.value && !failed.value.isFinal && refresh()
  useBus('retryFailedLoads', ask)
  onOnline(() => afterNotices(ask))
}
