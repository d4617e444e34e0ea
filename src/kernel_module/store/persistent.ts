import { customRef, ref, type Ref } from 'vue'
import { getStored, setStorage, type Stored, type StoredKey } from '@/phone/storage'

/**
 * A field that survives restarts. Setting it writes the phone's storage at once, for the pages that read the key
 * there; a change inside its record does not. Of what grows long, `kept` is the part worth writing each time.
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
