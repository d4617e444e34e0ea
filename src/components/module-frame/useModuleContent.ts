import { ref, shallowRef, type Ref } from 'vue'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { validatenull } from '@/kernel_module/utils/util'
import { useBus } from '@/phone/bus'
import { getStored, setStorage, type KeyOf, type Stored } from '@/phone/storage'

export interface ModuleContent<T> {
  /** undefined until it has loaded, null if the organisation has no such content */
  answer: Ref<T | null | undefined>
  failed: Ref<boolean>
  load: () => Promise<void>
}

interface ContentOptions<T> {
  /** loads again when the learner pulls the page down */
  isRefreshed?: boolean
  /** on the organisation's website, which has its own refresh event; otherwise on the start page */
  isOrg?: boolean
  /** storage key of the last response, which shows until the next one arrives, and its empty value */
  kept?: [key: KeyOf<T>, empty: T & object]
  /** runs after each response */
  onAnswer?: (answer: T | null) => void
}

/** Loads a module's content when the module appears. If a reload fails, the old content stays. */
export function useModuleContent<T>(
  fetch: () => Promise<T | null>,
  { isRefreshed = false, isOrg = false, kept, onAnswer }: ContentOptions<T> = {},
): ModuleContent<T> {
  const begin = useLatest()
  // Signing in stores an empty record.
  const last = kept && (getStored(...(kept as [KeyOf<T>, Stored[KeyOf<T>]])) as T)
  const answer = shallowRef<T | null | undefined>(validatenull(last) ? undefined : last)
  const failed = ref(false)

  async function load() {
    const isLatest = begin()
    failed.value = false
    try {
      const content = await fetch()
      if (!isLatest()) return
      answer.value = content
      if (kept) setStorage(kept[0], content as Stored[KeyOf<T>])
      onAnswer?.(content)
    } catch {
      if (isLatest()) failed.value = true
    }
  }

  // Also reload modules that failed, or they would stay empty until the app restarts.
  useBus(isOrg ? 'orgUpdataIndex' : 'updataIndex', () => {
    if (isRefreshed || failed.value) void load()
  })
  void load()

  return { answer, failed, load }
}
