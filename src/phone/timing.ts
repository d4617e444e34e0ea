import { onScopeDispose } from 'vue'

export const pause = (ms: number) => new Promise<undefined>((resolve) => setTimeout(resolve, ms))

/** Resolves with `undefined` if the promise takes longer than `ms`. */
export const within = <T>(ms: number, promise: T | Promise<T>) => Promise.race([promise, pause(ms)])

/** Runs the action once after `ms`, unless the component has unmounted by then. */
export function useLater(action: () => unknown, ms: number): void {
  const timer = setTimeout(action, ms)
  onScopeDispose(() => clearTimeout(timer))
}

/** Runs the action whenever the device comes back online, until the component unmounts. */
export function onOnline(action: () => unknown): void {
  const run = () => void action()
  globalThis.addEventListener?.('online', run)
  onScopeDispose(() => globalThis.removeEventListener?.('online', run), true)
}
