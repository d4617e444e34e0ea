/*
 * Sets up the share pop of an exam, using the exam's own share picture as the ground.
 */
import { estimatePop } from '@/components/share-module/estimatePop'
import type { SharedRecord } from '@/components/share-module/templatePop'
import { linkTo } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'

/** Shares an exam for score estimation. */
export default estimatePop<SharedRecord & { shareImgUrl?: string }>({
  ground: ({ shareImgUrl }) => shareImgUrl,
  // The id is passed as `estimateId` too, because `useCampaign` reads that option.
  page: ({ id, name }) => linkTo('ANSWERINDEX', { shareStuId: currentUser().id, id, estimateId: id, name }),
})
