import { computed } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { $store } from '@/kernel_module/store'
import { inSession } from '@/kernel_module/tools/calls/session'

/**
 * The distribution centre's advert. It loads once per app start, and shows on each visit until the learner closes it.
 */
export function useDistributionAdvert() {
  const { course } = $store

  return {
    advert: computed(() => course.distributionList),
    async fetchAdvert() {
      if (course.distributionList.posterUrl) return
      const [first] = (await inSession(getAction(globel.getDistributionAdverts))) ?? []
      if (first) course.updateDistributionList({ ...first, showState: '0' })
    },
    dismissAdvert: () => course.updateDistributionList({ ...course.distributionList, showState: '1' }),
  }
}
