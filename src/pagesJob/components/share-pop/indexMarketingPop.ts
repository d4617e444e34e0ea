/*
 * Configures the common template popup: the link carries the current user's id next to the
 * article's.
 */
import { GENERAL, groundOf, templatePop } from '@/components/share-module/templatePop'
import { linkTo } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'

/** Shares a business article with its own poster. */
export default templatePop<{ id?: string; poster?: string }>({
  tabs: GENERAL,
  page: ({ id }) => linkTo('BUSINESSSERVICESDETAILS', { shareStuId: currentUser().id, id }),
  // `type` and `posterUrl` come last, so they win over fields of `groundOf`.
  poster: ({ id, poster = '' }) => ({ ...groundOf('1001', id), type: 'job', posterUrl: poster }),
})
