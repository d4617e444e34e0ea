const states = new WeakMap<object, Map<string, unknown>>()

/** What `owner` (a user, an organisation, the school, a record of theirs) keeps under `name`; made when first asked for. */
export function stateOf<T>(owner: object, name: string, make: () => T): T {
  const own = states.get(owner) ?? new Map<string, unknown>()
  states.set(owner, own)
  if (!own.has(name)) own.set(name, make())
  return own.get(name) as T
}
