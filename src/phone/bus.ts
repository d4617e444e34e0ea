import { onScopeDispose } from 'vue'

/** All events, with their arguments. Modules add theirs by declaration merging. */
export interface Events {}
export type EventName = keyof Events

type Listener<Name extends EventName> = (...carried: Events[Name]) => void

const listeners = new Map<EventName, Set<(...carried: never) => void>>()

/** Global events by name. `off` requires a listener, so that no page can remove another's. */
export const bus = {
  on<Name extends EventName>(name: Name, listener: Listener<Name>): void {
    const known = listeners.get(name)
    if (known) known.add(listener)
    else listeners.set(name, new Set([listener]))
  },
  off<Name extends EventName>(name: Name, listener: Listener<Name>): void {
    listeners.get(name)?.delete(listener)
  },
  emit<Name extends EventName>(name: Name, ...carried: Events[Name]): void {
    for (const listener of Array.from(listeners.get(name) ?? [])) {
      ;(listener as Listener<Name>)(...carried)
    }
  },
}

/** Listens until the component unmounts. */
export function useBus<Name extends EventName>(name: Name, listener: Listener<Name>): void {
  bus.on(name, listener)
  onScopeDispose(() => bus.off(name, listener))
}
