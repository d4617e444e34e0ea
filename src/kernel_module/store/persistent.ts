import { customRef, ref, type Ref } from 'vue'
import { getStorage, setStorage } from '@/phone/storage'

const kindOf = (value: unknown) =>
  Array.isArray(value) ? 'list' : typeof value === 'object' ? 'record' : 'value'

/** An earlier version may have left something else under the key, or the phone half of it. */
function read<T>(key: string, initial: T): T {
  const kept = getStorage<T>(key)
  if (!kept || kindOf(kept) !== kindOf(initial)) return structuredClone(initial)
  return Array.isArray(kept) ? (kept.filter((row) => row !== null) as T) : kept
}

/**
 * A field that survives restarts. Setting it writes the phone's storage at once, for the pages that read the key
 * there; a change inside its record does not.
 */
export function persistent<T>(key: string, initial: T): Ref<T> {
  const value = ref(read(key, initial)) as Ref<T>
  return customRef(() => ({
    get: () => value.value,
    set(next) {
      value.value = next
      setStorage(key, next)
    },
  }))
}
