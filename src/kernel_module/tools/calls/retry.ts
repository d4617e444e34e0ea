/** When to try again after a request got no response. */

const FIRST_DELAY = 5000
const LONGEST_DELAY = 60_000

/** The next delay in ms: twice the last one, up to a minute. */
export const longerDelay = (last = FIRST_DELAY / 2) => Math.min(2 * last, LONGEST_DELAY)

/** Resolves after `delay` ms; earlier when the connection is back, the user returns to the app, or `control` aborts. */
export function nextChance(delay: number, control = new AbortController()): Promise<void> {
  return new Promise((resolve) => {
    const timer = setTimeout(() => control.abort(), delay)
    const listening = { signal: control.signal }
    control.signal.addEventListener('abort', () => {
      clearTimeout(timer)
      resolve()
    })
    globalThis.addEventListener?.('online', () => control.abort(), listening)
    globalThis.document?.addEventListener(
      'visibilitychange',
      () => document.visibilityState === 'visible' && control.abort(),
      listening,
    )
  })
}
