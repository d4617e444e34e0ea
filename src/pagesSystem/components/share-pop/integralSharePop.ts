import { GENERAL, groundOf, templatePop, type SharedRecord } from '@/components/share-module/templatePop'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { currentUser } from '@/kernel_module/tools/calls/session'

/** Goods that are had for points. */
export default templatePop<SharedRecord>({
  tabs: GENERAL,
  page: ({ id, name }) => ({
    route: $mRoutesConfig.COMMODITYDETAILS,
    query: { shareStuId: currentUser().id, id },
    more: { storeid: id, storename: name },
  }),
  poster: ({ id }) => groundOf('7000', id),
})
