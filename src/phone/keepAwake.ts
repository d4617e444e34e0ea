import { onScopeDispose } from 'vue'

/** Keeps the screen on until the returned function is called. */
export function keepAwake(): () => void {
  let lock: Promise<WakeLockSentinel | undefined> | undefined
  const control = new AbortController()

  function hold() {
    // Refused when the battery is low. The screen then turns off as usual.
    if (!document.hidden) lock = navigator.wakeLock?.request('screen').catch(() => undefined)
  }
  hold()
  // The system releases it while the app is hidden.
  document.addEventListener('visibilitychange', hold, control)
  return () => {
    control.abort()
    lock?.then((held) => held?.release()).catch(() => {})
  }
}

/** Keeps the screen on between `hold` and `release`. */
export function useKeepAwake() {
  let end: (() => void) | undefined

  function release() {
    end?.()
    end = undefined
  }
  onScopeDispose(release)
  return { hold: () => void (end ??= keepAwake()), release }
}
