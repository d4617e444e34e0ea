import { estimatePop } from '@/components/share-module/estimatePop'
import type { SharedRecord } from '@/components/share-module/templatePop'
import { $mRoutesConfig } from '@/kernel_module/common/routes'

/** A look-up of scores, on the picture that it has for this. */
export default estimatePop<SharedRecord & { poster?: string }>({
  ground: ({ poster }) => poster,
  page: ({ id, name }) => ({ route: $mRoutesConfig.FINDINDEX, query: { id, name } }),
})
