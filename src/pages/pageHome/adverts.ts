import { computed, ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { $store } from '@/kernel_module/store'
import type { Advert } from '@/kernel_module/store/types'
import { inSession } from '@/kernel_module/tools/session'

/** The organisation's advertisements: each pops up once a run, at the first switch to its tab. */
export function useAdverts() {
  const popup = ref<Advert>()
  const current = computed(() => $store.course.currentAdd)

  async function fetchAdverts() {
    if (!$store.course.adList.length) {
      const answer = inSession(getAction<Advert[]>('/b/marketing/wxapp/advertisement', {}, true))
      const list = await answer.catch(() => undefined)
      if (!list) return
      $store.course.updateList(list.map((advert) => ({ ...advert, showState: '0' })))
    }
    $store.course.updateCurrentAdd()
  }

  function offerFor(tab: string) {
    popup.value = $store.course.adList.findLast(({ frontType }) => frontType === tab)
  }

  function dismiss() {
    const { adList } = $store.course
    $store.course.updateList(adList.map((ad) => (ad === popup.value ? { ...ad, showState: '1' } : ad)))
    popup.value = undefined
  }

  return { popup, current, fetchAdverts, offerFor, dismiss }
}
