import { GENERAL, templatePop } from '@/components/share-module/templatePop'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { currentUser } from '@/kernel_module/tools/calls/session'

/** News with an offer, on its own cover. */
export default templatePop<{ id?: string; cover?: string }>({
  tabs: GENERAL,
  page: ({ id }) => ({
    route: $mRoutesConfig.DYNAMICDETSIL,
    query: { shareStuId: currentUser().id, comId: id, id },
  }),
  poster: ({ id, cover }) => ({ type: 'job', jobId: id, posterUrl: cover }),
})
