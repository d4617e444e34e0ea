/** The category and subject that filter the lists of questions. Another page sets them. */
import { ref } from 'vue'
import type { StudentQuestion } from '@/kernel_module/api/paths'
import { usePage } from '@/kernel_module/tools/pages/page'
import type { PageListOptions, PageRequest, RefreshWay } from '@/kernel_module/tools/pages/pageList'
import type { Paged } from '@/kernel_module/utils/util'
import { getStored, setStorage, type Stored } from '@/phone/storage'
import { useQuestionList } from './dataJson'

export type Filter = Stored['searchDetail']

const KEY = 'searchDetail'
export const ALL = '全部'
const EVERYTHING: Filter = { sid: '', sname: ALL, subjectId: '', subjectName: ALL }

export const keepFilter = (filter: Filter) => setStorage(KEY, filter)
export const resetFilter = () => keepFilter(EVERYTHING)

type Question = PageRequest & Pick<Filter, 'sid' | 'subjectId'>

/**
 * The questions of a page with filter buttons. They reload when the page shows, so they include changes made on other
 * pages.
 */
export function useFilteredQuestions(
  fetchPage: (at: Question) => Promise<Paged<StudentQuestion> | null>,
  options?: PageListOptions<StudentQuestion>,
) {
  resetFilter()
  const filter = ref(EVERYTHING)
  const list = useQuestionList((at) => {
    const { sid, subjectId } = filter.value
    return fetchPage({ ...at, sid, subjectId })
  }, options)

  function refresh(way?: RefreshWay) {
    const { sid, subjectId } = filter.value
    filter.value = { ...EVERYTHING, ...getStored(KEY, EVERYTHING) }
    const isSame = filter.value.sid === sid && filter.value.subjectId === subjectId
    return isSame ? list.refresh(way) : list.restart()
  }

  usePage({ loads: { refresh }, everyShow: true })
  return { filter, list }
}
