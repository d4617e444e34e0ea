/**
 * Key-value storage that answers at once. Records come back as records, an absent key reads as the empty text.
 * When the device refuses to write (full, private mode) the value still holds until the app closes.
 */

/** The keys there are, each with what is kept there. Who keeps something adds it here by declaration merging. */
export interface Stored {}
export type StoredKey = keyof Stored
/** The keys under which such a value is kept. */
export type KeyOf<Value> = { [Key in StoredKey]: Value extends Stored[Key] ? Key : never }[StoredKey]

const unwritten = new Map<string, string>()

function readText(key: string): string | null {
  return unwritten.get(key) ?? localStorage.getItem(key)
}

export function hasStorage(key: StoredKey): boolean {
  return readText(key) !== null
}

/** The keys of texts, numbers and truth values. A list or a record may be half of one: `getStored` looks at that. */
type PlainKey = {
  [Key in StoredKey]: Extract<Stored[Key], object> extends never ? Key : never
}[StoredKey]

export const getStorage = <Key extends PlainKey>(key: Key): Stored[Key] | '' => read(key)

function read<Key extends StoredKey>(key: Key): Stored[Key] | '' {
  const text = readText(key)
  if (text === null) return ''
  try {
    return JSON.parse(text)
  } catch {
    return text as Stored[Key]
  }
}

const kindOf = (value: unknown) =>
  Array.isArray(value) ? 'list' : typeof value === 'object' ? 'record' : 'value'

/** An earlier version may have left something else under the key, or the phone half of it: then it is `initial`. */
export function getStored<Key extends StoredKey>(key: Key, initial: Stored[Key]): Stored[Key] {
  const kept = read(key)
  if (!kept || kindOf(kept) !== kindOf(initial)) return structuredClone(initial)
  const list: unknown = kept
  return Array.isArray(list) ? (list.filter((row) => row !== null) as Stored[Key]) : kept
}

/** Whether the device has written it, so that it is there after the app closes. */
export function setStorage<Key extends StoredKey>(key: Key, value: Stored[Key]): boolean {
  const text = JSON.stringify(value ?? '')
  try {
    localStorage.setItem(key, text)
    unwritten.delete(key)
    return true
  } catch (error) {
    unwritten.set(key, text)
    console.warn('storage refused', key, error)
    return false
  }
}

function remove(key: string): void {
  unwritten.delete(key)
  localStorage.removeItem(key)
}

export const removeStorage = (key: StoredKey): void => remove(key)

/** Removes everything but the keys named, also what an earlier version has left. */
export function clearStorage(kept: readonly StoredKey[]): void {
  const isKept = new Set<string>(kept)
  const keys = [...unwritten.keys(), ...Object.keys(localStorage)]
  for (const key of keys) if (!isKept.has(key)) remove(key)
}

const RUN = 'appRun'

/** Tells one run of the app from the next. A reload goes on with the same run, closing the app ends it. */
export function appRun(): string {
  const known = sessionStorage.getItem(RUN)
  if (known) return known
  const run = String(Date.now())
  try {
    sessionStorage.setItem(RUN, run)
  } catch (error) {
    console.warn('storage refused', RUN, error)
  }
  return run
}
