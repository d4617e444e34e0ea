import { computed } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { useLoads } from '@/kernel_module/tools/pages/page'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { formatBy } from '@/kernel_module/utils/util'
import { isAmong } from '../../../puzzlePiece/useGroup'

/** The learner's place in a group purchase. The course starts only when the group is full. */
export function useGroupPlace(productId: string, collageId = '') {
  const place = usePageContent(async () => {
    const group = await getAction(globel.getActivityPuzzle, { productId, collageId })
    const { puzzleState, needNum, leftTime, collageId: own = collageId } = group ?? {}
    const end = Number(leftTime)
    // The school may not know about the payment yet.
    if (!isAmong(group)) return { end }
    if (Number(puzzleState) === 1) return { isFull: true }
    const all = { current: 1, size: Number(needNum) || 10 }
    const members = await getAction(globel.getPuzzleMembers, { productId, collageId: own, ...all })
    return { missing: Number(needNum) - (members?.records?.length ?? 0), end }
  })
  useLoads(place, { everyShow: true })

  /** What happens next, and the deadline. */
  const texts = computed(() => {
    const { isFull, missing, end = 0 } = place.data.value ?? {}
    if (isFull) return ['您已成功购买']
    if (end && end <= Date.now()) return ['未成团，已支付的款项将原路退回']
    if (!end || !missing) return ['成团后即可开始学习']
    return [`还差${missing}人，成团后即可开始学习`, `${formatBy(end, 'M月D日 HH:mm')}截止`]
  })
  const isFull = computed(() => !!place.data.value?.isFull)

  return { texts, isFull }
}
