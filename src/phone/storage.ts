/**
 * Synchronous key-value storage. Records are stored as JSON, and an absent key reads as an empty string. If the device
 * refuses to write (storage full, private mode), the value is kept in memory until the app closes.
 */

/** All keys with the types of their values. Modules add theirs by declaration merging. */
export interface Stored {}
export type StoredKey = keyof Stored
/** A key, or the name that several keys begin with: see `keysOf`. */
export type StoredName<Key = StoredKey> = Key extends `${infer Name} ${string}` ? Name : Key
/** The keys whose values have the type `Value`. */
export type KeyOf<Value> = { [Key in StoredKey]: Value extends Stored[Key] ? Key : never }[StoredKey]

const unwritten = new Map<string, string>()

function readText(key: string): string | null {
  return unwritten.get(key) ?? localStorage.getItem(key)
}

export function hasStorage(key: StoredKey): boolean {
  return readText(key) !== null
}

/** The keys of strings, numbers and booleans. Lists and records may be damaged, so `getStored` checks those. */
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

/** Returns `initial` if the stored value has another type, because an earlier version wrote it or it is damaged. */
export function getStored<Key extends StoredKey>(key: Key, initial: Stored[Key]): Stored[Key] {
  const kept = read(key)
  if (!kept || kindOf(kept) !== kindOf(initial)) return structuredClone(initial)
  const list: unknown = kept
  return Array.isArray(list) ? (list.filter((row) => row !== null) as Stored[Key]) : kept
}

/** Returns whether the value was written to the device. If not, it is lost when the app closes. */
export function setStorage<Key extends StoredKey>(key: Key, value: Stored[Key]): boolean {
  const text = JSON.stringify(value ?? '')
  try {
    localStorage.setItem(key, text)
    unwritten.delete(key)
    return true
  } catch (error) {
    unwritten.set(key, text)
    console.warn('could not be stored', key, error)
    return false
  }
}

function remove(key: string): void {
  unwritten.delete(key)
  localStorage.removeItem(key)
}

export const removeStorage = (key: StoredKey): void => remove(key)

const allKeys = () => [...new Set([...unwritten.keys(), ...Object.keys(localStorage)])]

/** The keys `<name> …`, for things that have a key each. */
export const keysOf = <Name extends string>(name: Name) =>
  allKeys().filter((key): key is StoredKey & `${Name} ${string}` => key.startsWith(`${name} `))

/** Removes everything except the given keys and their `keysOf`. */
export function clearStorage(kept: readonly StoredName[]): void {
  const isKept = new Set<string>(kept)
  for (const key of allKeys()) if (!isKept.has(key.split(' ')[0])) remove(key)
}

const RUN = 'appRun'

/** An id for this run of the app. It survives a reload, but not closing the app. */
export function appRun(): string {
  const known = sessionStorage.getItem(RUN)
  if (known) return known
  const run = Math.random().toString(36)
  try {
    sessionStorage.setItem(RUN, run)
  } catch (error) {
    console.warn('could not be stored', RUN, error)
  }
  return run
}
