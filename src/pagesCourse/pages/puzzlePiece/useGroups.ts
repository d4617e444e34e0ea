/*
 * Loads three lists for one sale: its running groups, and a short and a long list of joinable
 * ones. The watcher refreshes the first two at once and on each change of the sale, but leaves
 * `many` out.
 */
import { watch } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { GroupSale } from '@/kernel_module/api/paths'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'

const FEW = 2
const MANY = 10

/** A sale's running groups, and those that the learner can join. They reload with the sale's record. */
export function useGroups(sale: () => GroupSale) {
  // Reads `sale()` inside the request, so a refresh uses the current id.
  const joinable = (size: number) =>
    usePageContent(
      async () =>
        (await getAction(globel.getHeadCollagePage, { productId: sale().id, current: 1, size }))?.records,
      { empty: [] },
    )
  const running = usePageContent(() => getAction(globel.getPuzzleList, { productId: sale().id }), {
    empty: [],
  })
  const few = joinable(FEW)
  const many = joinable(MANY)

  watch(sale, () => [running, few].forEach(({ refresh }) => void refresh()), { immediate: true })

  return { running, few, many }
}
