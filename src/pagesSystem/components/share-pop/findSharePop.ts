import { estimatePop } from '@/components/share-module/estimatePop'
import type { SharedRecord } from '@/components/share-module/templatePop'
import { linkTo } from '@/kernel_module/common/router'

/** Shares a score lookup, with a poster on the lookup's own picture. */
export default estimatePop<SharedRecord & { poster?: string }>({
  ground: ({ poster }) => poster,
  page: ({ id, name }) => linkTo('FINDINDEX', { id, name }),
})
