/** True for what counts as "nothing there": absent, the empty text, an empty list, a record without fields. */
export function validatenull(value: unknown): value is null | undefined | '' {
  if (value === null || value === undefined || value === '') return true
  if (Array.isArray(value)) return value.length === 0
  const isRecord = Object.prototype.toString.call(value) === '[object Object]'
  return isRecord && Object.keys(value).length === 0
}

/** True when the text is a JSON record or list. A bare number, text or null is valid JSON too, but has no fields. */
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

/** One page of a list, as the gateway answers it. */
export interface Paged<T = unknown> {
  records?: T[]
  total?: number | string
}

export function buildPageParam<T = unknown>() {
  return { current: 1, size: 10, total: 0, records: [] as T[] }
}

/** A random identifier in the form of a version-4 UUID. It identifies, it does not protect: it can be guessed. */
export function wxuuid(): string {
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (place) => {
    const digit = Math.floor(Math.random() * 16)
    return (place === 'x' ? digit : (digit & 3) | 8).toString(16)
  })
}
