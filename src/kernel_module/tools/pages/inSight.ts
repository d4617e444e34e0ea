import { readonly, ref, type Ref } from 'vue'
import { onHide, onShow, topPage, usePageRecord } from '@/phone/pages'

/** Whether the learner has the page before them: no other page lies above it, and the app is in front. */
export function usePageInSight(): Readonly<Ref<boolean>> {
  const isInSight = ref(topPage.value === usePageRecord() && !document.hidden)
  onShow(() => (isInSight.value = true))
  onHide(() => (isInSight.value = false))
  return readonly(isInSight)
}
