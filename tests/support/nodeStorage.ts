/**
 * Node has no `localStorage`, and most tests need nothing else of a browser. As there, what is kept are the record's
 * own properties.
 */
class MemoryStorage {
  [key: string]: unknown

  get length() {
    return Object.keys(this).length
  }
  key(at: number) {
    return Object.keys(this)[at] ?? null
  }
  getItem(key: string) {
    return Object.hasOwn(this, key) ? this[key] : null
  }
  setItem(key: string, text: string) {
    this[key] = String(text)
  }
  removeItem(key: string) {
    delete this[key]
  }
  clear() {
    for (const key of Object.keys(this)) delete this[key]
  }
}

globalThis.localStorage ??= new MemoryStorage() as unknown as Storage
