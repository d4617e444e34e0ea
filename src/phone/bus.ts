import { onScopeDispose } from 'vue'

type Listener = (...args: never[]) => void

const listeners = new Map<string, Set<Listener>>()

/** Global events by name. `off` without a listener is not offered: nobody may silence another page. */
export const bus = {
  on(name: string, listener: Listener): void {
    const known = listeners.get(name)
    if (known) known.add(listener)
    else listeners.set(name, new Set([listener]))
  },
  off(name: string, listener: Listener): void {
    listeners.get(name)?.delete(listener)
  },
  emit(name: string, ...args: unknown[]): void {
    for (const listener of Array.from(listeners.get(name) ?? [])) {
      ;(listener as (...args: unknown[]) => void)(...args)
    }
  },
}

/** Listens for as long as the component lives. */
export function useBus(name: string, listener: Listener): void {
  bus.on(name, listener)
  onScopeDispose(() => bus.off(name, listener))
}
