import { GENERAL, templatePop } from '@/components/share-module/templatePop'
import { linkTo } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'

/** News with an offer, on its own cover. */
export default templatePop<{ id?: string; cover?: string }>({
  tabs: GENERAL,
  page: ({ id }) => linkTo('DYNAMICDETSIL', { shareStuId: currentUser().id, comId: id, id }),
  poster: ({ id, cover }) => ({ type: 'job', jobId: id, posterUrl: cover }),
})
