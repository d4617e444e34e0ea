/*
 * Builds two paged lists of jobs, current and past, on the same loader. The first page of either
 * list makes sure that the subscription is asked for, and the region in it narrows the current
 * jobs. Salary codes are turned into text when the records are read, so the jobs needn't wait for
 * them.
 */
import { computed, ref } from 'vue'
import type { RegionSelection } from '@/components/area-picker/region-picker.vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { Path } from '@/kernel_module/api/path'
import type { JobEntry, JobSubscription } from '@/kernel_module/api/paths'
import { log } from '@/kernel_module/tools/log'
import { usePageList, type PageList } from '@/kernel_module/tools/pages/pageList'
import { isYes, type Paged } from '@/kernel_module/utils/util'
import { useSalaries } from '@/kernel_module/utils/salaries'
import { showToast } from '@/phone/screen'

/** The jobs that the school recommends to its learners: current and past ones. */
export function useJobLists() {
  const subscription = ref<JobSubscription>()
  // The level may come as a number or as a string, hence the conversion.
  const hasRegions = computed(
    () => isYes(subscription.value?.isSubscribe) && String(subscription.value?.level) !== '2',
  )
  // Shared by both lists. Later pages wait for the same promise instead of asking again.
  let prepared: Promise<void> | undefined

  /** Loads the region of the jobs. If this fails, the jobs show without it. */
  async function prepare() {
    try {
      // Asks only while there is no subscription. An empty response becomes {} and counts as
      // known, while a failure leaves it undefined, so that the next first page tries again.
      subscription.value ??= (await getAction(globel.orgSubscribe)) ?? {}
    } catch (error) {
      log.warn('jobs without region', error)
    }
  }

  const { load: loadSalaries, salaryOf } = useSalaries()

  /** Jobs have a salary code. Its text may load after the jobs. */
  function withSalaries(list: PageList<JobEntry>): PageList<JobEntry> {
    const records = computed(() =>
      list.records.value.map((job) => ({ ...job, salary: salaryOf(job.salary) })),
    )
    return { ...list, records } as PageList<JobEntry>
  }

  function listOf(
    path: Path<Paged<JobEntry>>,
    region: () => Pick<JobSubscription, 'province' | 'city'> = () => ({}),
  ) {
    const list = usePageList<JobEntry>(
      async (at) => {
        if (at.current === 1) prepared = prepare()
        await prepared
        void loadSalaries()
        // Read after the wait, because the region may have arrived only then. The past jobs have
        // no region and send empty texts.
        const { province = '', city = '' } = region()
        const page = await getAction(path, { ...at, province, city })
        if (!page?.records?.length) showToast({ title: '没有更多数据了', duration: 1000, mask: true })
        return page
      },
      { rowKey: ({ stationId }) => stationId },
    )
    return withSalaries(list)
  }

  const pushed = listOf(globel.getInnerPushList, () => subscription.value ?? {})
  const past = listOf(globel.getPastJobList)

  function chooseRegion({ province, city }: RegionSelection) {
    // Set before the restart: the first page finds a subscription, doesn't load it again, and so
    // uses the chosen region.
    subscription.value = { ...subscription.value, province: province.areaName, city: city?.areaName }
    return pushed.restart()
  }

  return { lists: [pushed, past] as const, subscription, hasRegions, chooseRegion }
}
