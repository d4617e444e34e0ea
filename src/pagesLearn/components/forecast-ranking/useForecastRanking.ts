import { ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { usePageList } from '@/kernel_module/tools/pages/pageList'

/** Size of the ranking's first page. */
export const FIRST_ROWS = 20

/** A subject's forecast ranking, for the class (1) or the whole country (0). */
export function useForecastRanking(planclassesId?: string, subjectId?: string) {
  const currentTab = ref(1)
  const list = usePageList(
    async ({ current, size }) => {
      const page = await getAction(globel.classesRank, {
        planclassesId,
        rankType: currentTab.value,
        subjectId,
        size,
        current,
        currentPage: current,
      })
      const before = (current - 1) * size
      return { ...page, records: page?.records?.map((row, at) => ({ ...row, place: before + at })) }
    },
    // Learners can share rank and name, so only its place in the list identifies a row.
    { size: FIRST_ROWS, rowKey: ({ place }) => place },
  )

  function changeTab(key: number) {
    currentTab.value = key
    void list.restart()
  }

  return { list, currentTab, changeTab }
}

export type ForecastRanking = ReturnType<typeof useForecastRanking>
