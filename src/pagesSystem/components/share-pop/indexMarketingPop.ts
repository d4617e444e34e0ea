/*
 * Combines the general tabs with a link to the question, which carries the sharer's id, and a
 * poster whose picture is the same for every question.
 */
import { GENERAL, templatePop, type SharedRecord } from '@/components/share-module/templatePop'
import { cdnUrl } from '@/kernel_module/common/config'
import { linkTo } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'

/** Shares a question of the help centre. */
export default templatePop<SharedRecord>({
  tabs: GENERAL,
  page: ({ id }) => linkTo('HELPCENTREDETAILS', { shareStuId: currentUser().id, id }),
  poster: () => ({ posterUrl: cdnUrl('/static/imgs/user/helpCentre-share.png'), size: 1 }),
})
