import { onScopeDispose } from 'vue'

export const pause = (ms: number) => new Promise<undefined>((resolve) => setTimeout(resolve, ms))

/** Runs the action once, so many ms from now, unless the component has gone by then. */
export function useLater(action: () => unknown, ms: number): void {
  const timer = setTimeout(action, ms)
  onScopeDispose(() => clearTimeout(timer))
}

/** Runs the action whenever the network is back, for as long as the component lives. */
export function onOnline(action: () => unknown): void {
  const run = () => void action()
  globalThis.addEventListener?.('online', run)
  onScopeDispose(() => globalThis.removeEventListener?.('online', run), true)
}
