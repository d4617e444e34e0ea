import { computed, ref } from 'vue'
import type { RegionSelection } from '@/components/area-picker/region-picker.vue'
import type { JobEntry } from '@/components/job-list/job-item.vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { log } from '@/kernel_module/tools/log'
import { usePageList } from '@/kernel_module/tools/pageList'
import { showToast } from '@/phone/screen'

/** What the school has subscribed to, and the region that its jobs are from. */
interface Subscription {
  isSubscribe?: unknown
  /** "2": the region is not the learner's to choose */
  level?: string | number
  province?: string
  provinceId?: string
  city?: string
  cityId?: string
}

interface JobPage {
  records: JobEntry[] | null
  total: number
}

/** The jobs that the school passes on to its learners: those of now, and those of the past. */
export function useJobLists() {
  const subscription = ref<Subscription>()
  const hasRegions = computed(
    () => !!subscription.value?.isSubscribe && String(subscription.value.level) !== '2',
  )
  let salaries: Record<string, string> | undefined
  let prepared: Promise<void> | undefined

  /** Where the jobs are from, and how their salaries read. Without it they are still worth a look. */
  async function prepare() {
    try {
      subscription.value ??= (await getAction<Subscription | null>(globel.orgSubscribe, {}, true)) ?? {}
      salaries ??=
        (await getAction<Record<string, string> | null>('/b/base/dict/parent/salary', {}, true)) ?? {}
    } catch (error) {
      log.warn('jobs without region or salaries', error)
    }
  }

  const listOf = (path: string, region: () => Pick<Subscription, 'province' | 'city'> = () => ({})) =>
    usePageList<JobEntry>(
      async (at) => {
        if (at.current === 1) prepared = prepare()
        await prepared
        const { province = '', city = '' } = region()
        const { records, total } = await getAction<JobPage>(path, { ...at, province, city }, true)
        if (!records?.length) showToast({ title: '没有更多数据了', duration: 1000, mask: true })
        const withSalary = (job: JobEntry) => ({ ...job, salary: salaries?.[job.salary ?? ''] ?? '' })
        return { records: records?.map(withSalary), total }
      },
      { rowKey: ({ stationId }) => stationId },
    )

  const pushed = listOf(globel.getInnerPushList, () => subscription.value ?? {})
  const past = listOf(globel.getPastJobList)

  function chooseRegion({ province, city }: RegionSelection) {
    subscription.value = { ...subscription.value, province: province.areaName, city: city?.areaName }
    return pushed.restart()
  }

  return { lists: [pushed, past] as const, subscription, hasRegions, chooseRegion }
}
