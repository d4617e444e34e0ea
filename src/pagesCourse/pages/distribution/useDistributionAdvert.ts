import { computed } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { $store } from '@/kernel_module/store'
import { inSession } from '@/kernel_module/tools/calls/session'

/** The advert of the distribution centre: fetched once a run, shown with every visit until it is closed. */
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
