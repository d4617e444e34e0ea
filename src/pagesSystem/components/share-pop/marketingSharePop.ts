import { estimatePop } from '@/components/share-module/estimatePop'
import type { SharedRecord } from '@/components/share-module/templatePop'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { currentUser } from '@/kernel_module/tools/calls/session'

/** An exam whose score can be estimated. */
export default estimatePop<SharedRecord & { shareImgUrl?: string }>({
  ground: ({ shareImgUrl }) => shareImgUrl,
  page: ({ id, name }) => ({
    route: $mRoutesConfig.ANSWERINDEX,
    query: { shareStuId: currentUser().id, id, estimateId: id, name },
  }),
})
