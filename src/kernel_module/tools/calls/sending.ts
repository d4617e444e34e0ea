import { readonly, ref } from 'vue'
import { logFault } from '../failure'

/** For buttons that change something: one thing is sent at a time, whatever is tapped meanwhile. */
export function useSending(failed = (reason: unknown): void => logFault('could not be sent', reason)) {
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
