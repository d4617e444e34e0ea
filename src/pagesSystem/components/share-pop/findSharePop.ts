import { estimatePop } from '@/components/share-module/estimatePop'
import type { SharedRecord } from '@/components/share-module/templatePop'
import { linkTo } from '@/kernel_module/common/router'

/** A look-up of scores, on the picture that it has for this. */
export default estimatePop<SharedRecord & { poster?: string }>({
  ground: ({ poster }) => poster,
  page: ({ id, name }) => linkTo('FINDINDEX', { id, name }),
})
