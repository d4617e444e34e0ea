/**
 * Node has no `localStorage`, and most unit tests need nothing else of a browser. As in a browser, each entry is a
 * property of its own.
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
