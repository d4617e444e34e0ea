/**
 * An accessor for one kind of state: what its owner (a person, an organisation, the school, a record of theirs) keeps
 * while the platform runs. It is made when it is first asked for; a reset makes new owners, and so forgets it.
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
