import { computed } from 'vue'
import type { PageList } from '@/kernel_module/tools/pages/pageList'

/**
 * Groups the rows of a list. A group appears where its name first occurs, and gets the rows that later pages add to it.
 * `headingAt` returns the name if the row is the first of its group.
 */
export function useGroups<T>(list: PageList<T>, nameOf: (row: T) => string | undefined) {
  const records = computed(() => {
    const rows = list.records.value
    const names = [...new Set(rows.map(nameOf))]
    return names.flatMap((name) => rows.filter((row) => nameOf(row) === name))
  })

  function headingAt(index: number): string | undefined {
    const [before, row] = [records.value[index - 1], records.value[index]]
    return before && nameOf(before) === nameOf(row) ? undefined : nameOf(row)
  }

  return { list: { ...list, records } as PageList<T>, headingAt }
}
