/**
 * Callers share a running request instead of starting another. With `keyOf`, only those with the same key do.
 *
 *   const FedLogOut = dedupe(logout)
 */
export function dedupe<Args extends unknown[], Answer>(
  ask: (...args: Args) => Promise<Answer>,
  keyOf: (...args: Args) => unknown = () => '',
): (...args: Args) => Promise<Answer> {
  const underWay = new Map<unknown, Promise<Answer>>()
  return (...args) => {
    const key = keyOf(...args)
    const answer = underWay.get(key) ?? ask(...args).finally(() => underWay.delete(key))
    underWay.set(key, answer)
    return answer
  }
}
