import { onScopeDispose } from 'vue'

/** Keeps the screen on between `hold` and `release`. The system releases it while the app is hidden. */
export function useKeepAwake() {
  let lock: Promise<WakeLockSentinel | undefined> | undefined

  function hold() {
    // Refused when the battery is low. The screen then turns off as usual.
    lock ??= navigator.wakeLock?.request('screen').catch(() => undefined)
  }
  function release() {
    lock?.then((held) => held?.release()).catch(() => {})
    lock = undefined
  }
  onScopeDispose(release)
  return { hold, release }
}
