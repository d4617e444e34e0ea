import { GENERAL, groundOf, templatePop } from '@/components/share-module/templatePop'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { currentUser } from '@/kernel_module/tools/calls/session'

/** A business article, on its own poster. */
export default templatePop<{ id?: string; poster?: string }>({
  tabs: GENERAL,
  page: ({ id }) => ({
    route: $mRoutesConfig.BUSINESSSERVICESDETAILS,
    query: { shareStuId: currentUser().id, id },
  }),
  poster: ({ id, poster = '' }) => ({ ...groundOf('1001', id), type: 'job', posterUrl: poster }),
})
