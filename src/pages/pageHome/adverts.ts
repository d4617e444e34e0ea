import { computed, ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { config } from '@/kernel_module/common/config'
import { $store } from '@/kernel_module/store'
import type { Advert } from '@/kernel_module/store/types'
import { inSession } from '@/kernel_module/tools/calls/session'

/** The school's adverts, for learners only. Each pops up once per app start, when the learner first opens its tab. */
export function useAdverts() {
  const isWanted = computed(() => String($store.user.currentIdentity || '0') === '0' && !config.checkStatus)
  const chosen = ref<Advert>()
  const popup = computed(() => (isWanted.value ? chosen.value : undefined))
  const icon = computed(() =>
    isWanted.value && $store.course.currentAdd.iconUrl ? $store.course.currentAdd : undefined,
  )

  /** Loads the adverts once per user, and sets the floating icon again, because other pages change it. */
  async function refresh() {
    if (isWanted.value && !$store.course.adList.length) {
      const answer = inSession(getAction(globel.getAdvertisement, {}, { isSilent: true }))
      const list = await answer.catch(() => null)
      if (list) $store.course.updateList(list.map((advert) => ({ ...advert, showState: '0' })))
    }
    $store.course.updateCurrentAdd()
  }

  function offerFor(tab: string) {
    chosen.value = $store.course.adList.findLast(({ frontType }) => frontType === tab)
  }

  function dismiss() {
    const { adList } = $store.course
    $store.course.updateList(adList.map((ad) => (ad === chosen.value ? { ...ad, showState: '1' } : ad)))
    chosen.value = undefined
  }

  return { popup, icon, refresh, offerFor, dismiss }
}
