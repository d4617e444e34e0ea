const isRecord = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * The gateway sends `null` for whatever it has nothing for. Here such a field is simply absent, as its type says, and a
 * list of records has no gaps. A list of plain values keeps its gaps: places in it can mean something.
 */
export function withoutNulls<T>(answer: T): T
export function withoutNulls(answer: unknown): unknown {
  if (Array.isArray(answer)) {
    const isPlain = answer.some((element) => element !== null && !isRecord(element))
    return (isPlain ? answer : answer.filter(isRecord)).map((element) => withoutNulls(element))
  }
  if (!isRecord(answer)) return answer
  const given = Object.entries(answer).filter(([, value]) => value !== null)
  return Object.fromEntries(given.map(([name, value]) => [name, withoutNulls(value)]))
}
