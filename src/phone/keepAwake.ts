import { onScopeDispose } from 'vue'

/** Keeps the screen on between `hold` and `release`; the system itself releases it while the app is hidden. */
export function useKeepAwake() {
  let lock: Promise<WakeLockSentinel | undefined> | undefined

  function hold() {
    // Refused on a low battery: then the phone's own rule counts.
    lock ??= navigator.wakeLock?.request('screen').catch(() => undefined)
  }
  function release() {
    lock?.then((held) => held?.release()).catch(() => {})
    lock = undefined
  }
  onScopeDispose(release)
  return { hold, release }
}
