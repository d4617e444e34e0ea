import { readonly, ref } from 'vue'
import { log } from './log'
import { isTold } from './session'

function report(reason: unknown): void {
  if (!isTold(reason)) log.error('could not be sent', reason)
}

/** For buttons that change something: one thing is sent at a time, whatever is tapped meanwhile. */
export function useSending(failed: (reason: unknown) => void = report) {
  const isSending = ref(false)

  async function run(action: () => unknown): Promise<void> {
    if (isSending.value) return
    isSending.value = true
    try {
      await action()
    } catch (reason) {
      failed(reason)
    } finally {
      isSending.value = false
    }
  }

  return { isSending: readonly(isSending), run }
}
