/*
 * Loads the categories first and then the banners and books of the chosen one. Refreshes and
 * category loads are counted separately, and a response that a newer call has overtaken is
 * dropped. Undefined columns mean that nothing has loaded yet, an empty array that there are no
 * books.
 */
import { computed, ref, shallowRef } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { EbookBanner, EbookCategory, EbookColumn } from '@/kernel_module/api/paths'
import { problemOf, type Problem } from '@/kernel_module/tools/calls/answers'
import { useLatest } from '@/kernel_module/tools/pages/latest'

/** The reading library: its categories, and the banners and columns of books of the chosen one. */
export function useEbooks() {
  const beginRefresh = useLatest()
  const beginCategory = useLatest()
  const categories = ref<EbookCategory[]>()
  const chosenId = ref('')
  const columns = ref<EbookColumn[]>()
  const banners = ref<EbookBanner[]>([])
  const failed = shallowRef<Problem>()

  // An id that isn't in the list gives -1, which becomes 0, the first category.
  const index = computed(() =>
    Math.max(0, categories.value?.findIndex(({ id }) => id === chosenId.value) ?? 0),
  )

  async function loadCategory() {
    const isLatest = beginCategory()
    const moduleId = chosenId.value
    failed.value = undefined
    const pictures = getAction(globel.getEbookBanner, { moduleId })
    const books = getAction(globel.getComCardItemGroup, {
      moduleId,
      current: 1,
      size: 100,
    })
    // Show both together: banners that arrive later would push the books down.
    const [shownAbove, page] = await Promise.allSettled([pictures, books])
    // If the learner taps A and then B, a late response for A must not replace the books of B.
    if (!isLatest()) return
    banners.value = (shownAbove.status === 'fulfilled' && shownAbove.value) || []
    // Failed banners are just left out. Failed books are reported only if no older ones are on
    // show.
    if (page.status === 'fulfilled') columns.value = page.value?.records ?? []
    else if (!columns.value) failed.value = problemOf(page.reason)
  }

  function choose(at: number) {
    chosenId.value = categories.value![at].id
    // Books of the former category must not stay under the new name, and a failure can now show.
    columns.value = undefined
    return loadCategory()
  }

  /** The old content stays until the responses arrive. */
  async function refresh() {
    const isLatest = beginRefresh()
    failed.value = undefined
    try {
      const list = await getAction(globel.getCardModuleClassificationListVo)
      if (!isLatest()) return
      categories.value = list ?? []
    } catch (reason) {
      if (isLatest() && !columns.value) failed.value = problemOf(reason)
      return
    }
    // A refresh keeps the learner's choice; the first category is taken only if there is none.
    chosenId.value ||= categories.value[0]?.id ?? ''
    if (chosenId.value) await loadCategory()
    else columns.value = []
  }

  return { categories, index, columns, banners, failed, choose, refresh }
}
