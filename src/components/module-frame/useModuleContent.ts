import { ref, shallowRef, type Ref } from 'vue'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { validatenull } from '@/kernel_module/utils/util'
import { useBus } from '@/phone/bus'
import { getStored, setStorage, type KeyOf, type Stored } from '@/phone/storage'

export interface ModuleContent<T> {
  /** undefined until it is there, null where the organisation has put nothing */
  answer: Ref<T | null | undefined>
  failed: Ref<boolean>
  load: () => Promise<void>
}

interface ContentOptions<T> {
  /** asks again when the learner pulls the page down */
  isRefreshed?: boolean
  /** stands on the organisation's website, which has a refresh of its own; else on the start page */
  isOrg?: boolean
  /** where the last answer is kept, to be shown until the next one is there, and what an empty one is */
  kept?: [key: KeyOf<T>, empty: T & object]
  /** what else follows from an answer */
  onAnswer?: (answer: T | null) => void
}

/** Asks for a module's content as soon as the module is there. Without an answer it keeps what it showed. */
export function useModuleContent<T>(
  fetch: () => Promise<T | null>,
  { isRefreshed = false, isOrg = false, kept, onAnswer }: ContentOptions<T> = {},
): ModuleContent<T> {
  const begin = useLatest()
  // A login leaves an empty record.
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

  // One that failed would otherwise stay empty until the app is started anew.
  useBus(isOrg ? 'orgUpdataIndex' : 'updataIndex', () => {
    if (isRefreshed || failed.value) void load()
  })
  void load()

  return { answer, failed, load }
}
