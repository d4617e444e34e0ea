import { computed, onScopeDispose, watch } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import type { Path } from '@/kernel_module/api/path'
import type { FormComponentRecord } from '@/kernel_module/api/paths'
import { useFormStore } from '@/kernel_module/store/modules/form'
import { useLoads } from '@/kernel_module/tools/pages/page'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { topPage, usePageRecord } from '@/phone/pages'

/** Loads what a part of the questionnaire shows. */
export function useFormComponent<T>(item: FormComponentRecord, path: Path<T>) {
  const content = usePageContent(() => getAction(path, { fromComponentId: item.id }))
  useLoads(content)
  return content
}

/**
 * A part that the user answers: its question, and the answer, which the questionnaire's button sends. `offered` returns
 * what is still valid of a kept answer, because the school may have changed the options since.
 */
export function useFormAnswer<T extends { id: string; title: string }>(
  item: FormComponentRecord,
  path: Path<T>,
  offered = (answer: string, _asked: T) => answer,
) {
  const store = useFormStore()
  const content = useFormComponent(item, path)
  const { data, failed } = content

  const answer = computed({
    get: () => (data.value && store.submitData[data.value.id]?.componentsAnswer) ?? '',
    set(componentsAnswer: string) {
      if (!data.value) return
      const { id: key, title: componentsTitle } = data.value
      const { formId, id: componentsId } = item
      store.SET_SUBMITDATA({ key, data: { formId, componentsId, componentsTitle, componentsAnswer } })
    },
  })

  const page = usePageRecord()
  watch(
    [data, failed, topPage],
    () => {
      // This page is below another one, and the store may have the answers of a questionnaire there.
      if (topPage.value !== page) return
      if (data.value) {
        store.register(data.value.id)
        const left = offered(answer.value, data.value)
        // The same options in another order are no edit: the answer may have been sent.
        if (left.length < answer.value.length) answer.value = left
      }
      // A part that failed to load must not block the others.
      if (data.value !== undefined || failed.value) store.settle(item.id)
      else store.await(item.id)
    },
    { immediate: true },
  )
  onScopeDispose(() => store.settle(item.id))

  const isMissing = computed(() => store.isChecked && !!data.value && !answer.value)
  return { content, answer, isMissing }
}
