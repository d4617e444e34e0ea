import { customRef, ref, type Ref } from 'vue'
import { getStored, setStorage } from '@/phone/storage'

/**
 * A field that survives restarts. Setting it writes the phone's storage at once, for the pages that read the key
 * there; a change inside its record does not.
 */
export function persistent<T>(key: string, initial: T): Ref<T> {
  const value = ref(getStored(key, initial)) as Ref<T>
  return customRef(() => ({
    get: () => value.value,
    set(next) {
      value.value = next
      setStorage(key, next)
    },
  }))
}
