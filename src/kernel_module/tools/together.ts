/**
 * Whoever asks while the answer is on its way shares it. With `keyOf`, only questions of the same key are the same.
 *
 *   const FedLogOut = together(logout)
 */
export function together<Args extends unknown[], Answer>(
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
