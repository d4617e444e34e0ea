import { customRef, ref, type Ref } from 'vue'
import { getStored, setStorage, type Stored, type StoredKey } from '@/phone/storage'

/**
 * A field that survives restarts. Assigning it writes to the phone's storage at once; changing a property inside it
 * doesn't. For long values, `kept` selects the part to store.
 */
export function persistent<Key extends StoredKey>(
  key: Key,
  initial: Stored[Key],
  kept = (value: Stored[Key]) => value,
): Ref<Stored[Key]> {
  const value = ref(getStored(key, initial)) as Ref<Stored[Key]>
  return customRef(() => ({
    get: () => value.value,
    set(next) {
      value.value = next
      setStorage(key, kept(next))
    },
  }))
}
