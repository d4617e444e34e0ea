import { GENERAL, templatePop, type SharedRecord } from '@/components/share-module/templatePop'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { cdnUrl } from '@/kernel_module/tools/pages/page'
import { currentUser } from '@/kernel_module/tools/calls/session'

/** A question of the help centre. */
export default templatePop<SharedRecord>({
  tabs: GENERAL,
  page: ({ id }) => ({
    route: $mRoutesConfig.HELPCENTREDETAILS,
    query: { shareStuId: currentUser().id, id },
  }),
  poster: () => ({ posterUrl: cdnUrl('/static/imgs/user/helpCentre-share.png'), size: 1 }),
})
