import { GENERAL, templatePop } from '@/components/share-module/templatePop'
import { linkTo } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'

/** Shares a news post with its cover as the poster. */
export default templatePop<{ id?: string; cover?: string }>({
  tabs: GENERAL,
  page: ({ id }) => linkTo('DYNAMICDETSIL', { shareStuId: currentUser().id, comId: id, id }),
  poster: ({ id, cover }) => ({ type: 'job', jobId: id, posterUrl: cover }),
})
