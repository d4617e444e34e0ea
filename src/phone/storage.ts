/**
 * Key-value storage that answers at once. Records come back as records, an absent key reads as the empty text.
 * When the device refuses to write (full, private mode) the value still holds until the app closes.
 */
const unwritten = new Map<string, string>()

function readText(key: string): string | null {
  return unwritten.get(key) ?? localStorage.getItem(key)
}

export function hasStorage(key: string): boolean {
  return readText(key) !== null
}

export function getStorage<T = unknown>(key: string): T | '' {
  const text = readText(key)
  if (text === null) return ''
  try {
    return JSON.parse(text) as T
  } catch {
    return text as T
  }
}

const kindOf = (value: unknown) =>
  Array.isArray(value) ? 'list' : typeof value === 'object' ? 'record' : 'value'

/** An earlier version may have left something else under the key, or the phone half of it: then it is `initial`. */
export function getStored<T>(key: string, initial: T): T {
  const kept = getStorage<T>(key)
  if (!kept || kindOf(kept) !== kindOf(initial)) return structuredClone(initial)
  return Array.isArray(kept) ? (kept.filter((row) => row !== null) as T) : kept
}

export function setStorage(key: string, value: unknown): void {
  const text = JSON.stringify(value ?? '')
  try {
    localStorage.setItem(key, text)
    unwritten.delete(key)
  } catch (error) {
    unwritten.set(key, text)
    console.warn('storage refused', key, error)
  }
}

export function removeStorage(key: string): void {
  unwritten.delete(key)
  localStorage.removeItem(key)
}

/** Removes everything but the keys named. */
export function clearStorage(kept: readonly string[]): void {
  const keys = [...unwritten.keys(), ...Object.keys(localStorage)]
  for (const key of keys) if (!kept.includes(key)) removeStorage(key)
}
