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
    ({ current, size }) =>
      getAction(globel.classesRank, {
        planclassesId,
        rankType: currentTab.value,
        subjectId,
        size,
        current,
        currentPage: current,
      }),
    // Nothing identifies a row: learners can share rank and name.
    { size: FIRST_ROWS },
  )

  function changeTab(key: number) {
    currentTab.value = key
    void list.restart()
  }

  return { list, currentTab, changeTab }
}

export type ForecastRanking = ReturnType<typeof useForecastRanking>
