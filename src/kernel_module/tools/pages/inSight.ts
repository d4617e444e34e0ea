import { readonly, ref, type Ref } from 'vue'
import { onHide, onShow, onUnload, topPage, usePageRecord } from '@/phone/pages'

/** True while the learner can see the page: no other page covers it, and the app is in the foreground. */
export function usePageInSight(): Readonly<Ref<boolean>> {
  const isInSight = ref(topPage.value === usePageRecord() && !document.hidden)
  onShow(() => (isInSight.value = true))
  onHide(() => (isInSight.value = false))
  onUnload(() => (isInSight.value = false))
  return readonly(isInSight)
}
