/** What the modules of the start page share: their record, their content, the ways out of them. */
import { ref, shallowRef, type Ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import type { Path } from '@/kernel_module/api/path'
import type { HomeModuleRecord } from '@/kernel_module/api/paths'
import { TABBARKEYS } from '@/kernel_module/common/baseInfo'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { useLatest } from '@/kernel_module/tools/latest'
import { useBus } from '@/phone/bus'
import { getStorage, setStorage } from '@/phone/storage'
import { contentPath } from './moduleContents'

export interface ModuleContent<T> {
  /** undefined until it is there, null where the organisation has put nothing */
  answer: Ref<T | null | undefined>
  failed: Ref<boolean>
  load: () => Promise<void>
}

interface ContentOptions {
  /** asks again when the learner pulls the start page down */
  isRefreshed?: boolean
  /** where the last answer is kept, to be shown until the next one is there */
  storageKey?: string
}

/** Asks for a module's content as soon as the module is there. Without an answer it keeps what it showed. */
export function useModuleContent<T>(
  fetch: () => Promise<T | null>,
  { isRefreshed = false, storageKey }: ContentOptions = {},
): ModuleContent<T> {
  const begin = useLatest()
  const answer = shallowRef<T | null | undefined>((storageKey && getStorage<T>(storageKey)) || undefined)
  const failed = ref(false)

  async function load() {
    const isLatest = begin()
    failed.value = false
    try {
      const content = await fetch()
      if (!isLatest()) return
      answer.value = content
      if (storageKey) setStorage(storageKey, content)
    } catch {
      if (isLatest()) failed.value = true
    }
  }

  // One that failed would otherwise stay empty until the app is started anew.
  useBus('updataIndex', () => {
    if (isRefreshed || failed.value) void load()
  })
  void load()

  return { answer, failed, load }
}

/** What the organisation has put into a module. */
export const getModuleItems = <T>(item: HomeModuleRecord) => getAction((contentPath(item) ?? '') as Path<T>)

/** Starts the home page anew on its careers tab, at the module of this type. */
export const openCareers = (type: string) =>
  $mRouter.reLaunch({
    route: $mRoutesConfig.PAGE_HOME,
    query: { type, index: TABBARKEYS.TABBAR_job },
  })
