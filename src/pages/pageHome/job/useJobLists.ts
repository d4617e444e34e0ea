import type { JobEntry, JobSubscription } from '@/kernel_module/api/paths'
import { computed, ref } from 'vue'
import type { RegionSelection } from '@/components/area-picker/region-picker.vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { Path } from '@/kernel_module/api/path'
import { log } from '@/kernel_module/tools/log'
import { usePageList } from '@/kernel_module/tools/pageList'
import type { Paged } from '@/kernel_module/utils/util'
import { showToast } from '@/phone/screen'

/** The jobs that the school passes on to its learners: those of now, and those of the past. */
export function useJobLists() {
  const subscription = ref<JobSubscription>()
  const hasRegions = computed(
    () => !!subscription.value?.isSubscribe && String(subscription.value.level) !== '2',
  )
  let salaries: Record<string, string> | undefined
  let prepared: Promise<void> | undefined

  /** Where the jobs are from, and how their salaries read. Without it they are still worth a look. */
  async function prepare() {
    try {
      subscription.value ??= (await getAction(globel.orgSubscribe)) ?? {}
      salaries ??= (await getAction(globel.getSalaryDict)) ?? {}
    } catch (error) {
      log.warn('jobs without region or salaries', error)
    }
  }

  const listOf = (
    path: Path<Paged<JobEntry>>,
    region: () => Pick<JobSubscription, 'province' | 'city'> = () => ({}),
  ) =>
    usePageList<JobEntry>(
      async (at) => {
        if (at.current === 1) prepared = prepare()
        await prepared
        const { province = '', city = '' } = region()
        const { records, total } = (await getAction(path, { ...at, province, city })) ?? {}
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
