const isRecord = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * The gateway sends `null` for missing values. Drop these fields, so that their types only need `?`, and drop empty
 * records from lists. Lists of plain values keep their nulls: a position can have a meaning.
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
