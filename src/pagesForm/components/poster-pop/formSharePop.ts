/*
 * Configures the generic poster popup for a questionnaire: `target` links to its page with the
 * sharer's id, and `poster` adds its cover and title to the code's data.
 */
import friendPoster, { type FriendPoster } from '@/components/poster/friendPoster'
import { posterPop } from '@/components/share-pop/posterPop'
import { linkTo } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'

interface SharedForm {
  id?: string
  title?: string
  cover?: string
}

/** Shares a questionnaire with a poster. */
export default posterPop<{ item?: SharedForm }, FriendPoster>(friendPoster, ['item'], (props) => ({
  // `item` is optional, and is read when the callback runs.
  target: () => ({
    ...linkTo('FORMDETAILS', { shareStuId: currentUser().id, id: props.item?.id }),
    relationId: props.item?.id,
  }),
  poster: (code) => ({
    ...code,
    coverImgUrl: props.item?.cover,
    posterName: props.item?.title,
    posterTitle: '邀您一起',
  }),
}))
