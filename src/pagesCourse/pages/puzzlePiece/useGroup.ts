import { computed, watch } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { usePage } from '@/kernel_module/tools/pages/page'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { usePageList } from '@/kernel_module/tools/pages/pageList'
import { useSaleEnd } from '../../components/sale-state/useSaleEnd'

/** How the gateway says that the learner is in a group. */
export const IS_MEMBER = 20007

/** A group that buys `productId` together. Without an id it is the learner's own, or one that they can open. */
export function useGroup(productId: string, collageId = '') {
  const group = usePageContent(() => getAction(globel.getActivityPuzzle, { productId, collageId }))
  usePage({ loads: group })

  const isComplete = computed(() => Number(group.data.value?.puzzleState) === 1)
  const isMember = computed(() => Number(group.data.value?.joinPuzzleState) === IS_MEMBER)
  /** Whom friends join; a complete group has no place left, and an order opens another one. */
  const groupId = computed(() => {
    const { data } = group
    if (!data.value) return collageId
    return isComplete.value ? '' : (data.value.collageId ?? '')
  })

  const members = usePageList((at) =>
    getAction(globel.getPuzzleMembers, { productId, collageId: groupId.value, ...at }),
  )
  watch(group.data, (answer) => answer && members.refresh({ fromTop: true }))

  return { group, groupId, members, isComplete, isMember, ...useSaleEnd(group) }
}
