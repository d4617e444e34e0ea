/**
 * Makes an accessor for data that belongs to a person, an organisation, the school or one of their records. The data is
 * created on first access. A reset creates new owners, so it's gone then.
 *
 *   export const ordersOf = kept((user: User): Order[] => [])
 */
export function kept<Owner extends object, State>(make: (owner: Owner) => State): (owner: Owner) => State {
  const states = new WeakMap<Owner, State>()
  return (owner) => {
    if (!states.has(owner)) states.set(owner, make(owner))
    return states.get(owner)!
  }
}
