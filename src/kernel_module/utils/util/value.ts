/** True for undefined, null, '', an empty list and an object without fields. */
export function validatenull(value: unknown): value is null | undefined | '' {
  if (value === null || value === undefined || value === '') return true
  if (Array.isArray(value)) return value.length === 0
  const isRecord = Object.prototype.toString.call(value) === '[object Object]'
  return isRecord && Object.keys(value).length === 0
}

/** True if the text is a JSON object or list. Numbers, texts and `null` are valid JSON, too, but have no fields. */
export function isJson(text: unknown): text is string {
  if (typeof text !== 'string') return false
  try {
    const value: unknown = JSON.parse(text)
    return typeof value === 'object' && value !== null
  } catch {
    console.debug('isJson: not a JSON text')
    return false
  }
}

/** Splits a list into parts of `size` items. The last one may be shorter. */
export const inParts = <T>(list: readonly T[], size: number): T[][] =>
  Array.from({ length: Math.ceil(list.length / size) }, (_, at) => list.slice(at * size, (at + 1) * size))

/** One page of a list, as the gateway returns it. */
export interface Paged<T = unknown> {
  records?: T[]
  total?: number | string
}

export function buildPageParam<T = unknown>() {
  return { current: 1, size: 10, total: 0, records: [] as T[] }
}

/** A random identifier in the form of a version-4 UUID. It can be guessed, so never use it as a secret. */
export function wxuuid(): string {
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (place) => {
    const digit = Math.floor(Math.random() * 16)
    return (place === 'x' ? digit : (digit & 3) | 8).toString(16)
  })
}
