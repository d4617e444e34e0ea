import { computed, watch } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { Code } from '@/kernel_module/api/paths'
import { isBeingConfirmed } from '@/kernel_module/pay/latePayments'
import { usePage } from '@/kernel_module/tools/pages/page'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { usePageList } from '@/kernel_module/tools/pages/pageList'
import { isYes } from '@/kernel_module/utils/util'
import { isWaiting } from '../../components/sale-state/isWaiting'
import { useSaleEnd } from '../../components/sale-state/useSaleEnd'

/** The gateway's code for "the learner is in a group". */
export const IS_MEMBER = 20007
export const isAmong = (record?: { joinPuzzleState?: Code } | null) =>
  Number(record?.joinPuzzleState) === IS_MEMBER

/** A group that buys `productId` together. Without an id, it is the learner's own group or a new one. */
export function useGroup(productId: string, collageId = '') {
  const group = usePageContent(() =>
    getAction(globel.getActivityPuzzle, { productId, collageId: collageId || ownId() }),
  )
  const sale = usePageContent(() => getAction(withId(globel.getGroupSale, productId), {}, { isSilent: true }))
  // Friends may join while the learner is on another page.
  usePage({ loads: [group, sale], everyShow: true })

  const isComplete = computed(() => Number(group.data.value?.puzzleState) === 1)
  const isMember = computed(() => isAmong(group.data.value))
  /** A learner can't join a second group while their first one is filling. */
  const isElsewhere = computed(() => !isMember.value && isAmong(sale.data.value))
  /** Prevents paying twice for the same course. */
  const hasCourse = computed(() => !isMember.value && isYes(sale.data.value?.isBought))
  const isPending = computed(() => !isMember.value && !hasCourse.value && isBeingConfirmed({ productId }))
  const isEarly = computed(() => !!sale.data.value && isWaiting(sale.data.value))
  /** The group that an order joins. Empty if this one is full: the order then opens a new group. */
  const groupId = computed(() => {
    const { data } = group
    if (!data.value) return collageId
    return isComplete.value ? '' : (data.value.collageId ?? '')
  })

  /**
   * The gateway returns a group that didn't fill only by its id. Pass it, so that its members can read what happened.
   */
  const ownId = (): string => (isMember.value ? groupId.value : '')

  const members = usePageList((at) =>
    getAction(globel.getPuzzleMembers, { productId, collageId: groupId.value, ...at }),
  )
  watch(group.data, (answer) => answer && members.refresh({ fromTop: true }))

  const standing = { isComplete, isMember, isElsewhere, hasCourse, isPending, isEarly, ...useSaleEnd(group) }
  return { group, groupId, members, ...standing }
}
