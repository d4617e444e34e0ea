/*
 * Lets the user mark rows of a paged list and removes them after a confirmation. Marks are kept as
 * ids, apart from the records, so they outlast a reload of the list. Removing clears the marks
 * only on success, then reloads the list from the top.
 */
import { ref } from 'vue'
import { refreshOrThrow, type PageList } from '@/kernel_module/tools/pages/pageList'
import { useBusy, useSending } from '@/kernel_module/tools/calls/sending'
import { showModal } from '@/phone/screen'

/** Marks and removes the books of a list. */
export function useRemoval<T extends { id: string }>(
  list: PageList<T>,
  remove: (marked: T[]) => Promise<unknown>,
) {
  const isEditing = ref(false)
  const marked = ref(new Set<string>())
  /** All rows were marked at once. The user may have unmarked some since. */
  const isAll = ref(false)
  const { isSending, run } = useSending({
    // Judges by the reloaded list: a marked row that is still there means that the removal hasn't
    // happened. This needs the marks, so they mustn't be cleared before.
    async isProcessed() {
      await refreshOrThrow(list, { fromTop: true })
      return !list.records.value.some(isMarked)
    },
  })

  const { run: ask } = useBusy()
  const removeMarked = () => ask(askToRemove)

  const isMarked = ({ id }: { id: string }) => marked.value.has(id)

  function toggle({ id }: { id: string }) {
    if (!marked.value.delete(id)) marked.value.add(id)
  }

  function markAll(isMarked: boolean) {
    isAll.value = isMarked
    // Covers the rows loaded so far. Rows that load later are unmarked, even while `isAll` is
    // true.
    marked.value = new Set(isMarked ? list.records.value.map(({ id }) => id) : [])
  }

  function begin() {
    isEditing.value = true
  }

  function end() {
    isEditing.value = false
    markAll(false)
  }

  async function askToRemove() {
    const rows = list.records.value.filter(isMarked)
    if (!rows.length) return
    const { confirm } = await showModal({ title: '删除书籍', content: `确定删除${rows.length}本书籍吗？` })
    if (!confirm) return
    await run(
      () => remove(rows),
      () => {
        markAll(false)
        return list.refresh({ fromTop: true })
      },
    )
  }

  return { isEditing, isAll, isSending, isMarked, toggle, markAll, begin, end, removeMarked }
}
