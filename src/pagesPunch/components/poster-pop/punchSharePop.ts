/*
 * Builds the pop-up that shares a check-in theme, by giving posterPop the poster component and two
 * functions. One names the page to open, with the sharer's ids in its query, and the other adds a
 * fixed cover to the code's data.
 */
import type { CoverPoster } from '@/components/poster/drawnPoster'
import { posterPop } from '@/components/share-pop/posterPop'
import { cdnUrl } from '@/kernel_module/common/config'
import { linkTo } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'
import type { OptionsByPage } from '@/phone/pages'
import punchShorePoster from '../poster/punchShorePoster'

/** Shares a check-in theme with a poster. The theme's page reads the sharer's id from the record. */
export default posterPop<{ item?: OptionsByPage['PUNCHDETAIL'] }, CoverPoster>(
  punchShorePoster,
  ['item'],
  (props) => ({
    target() {
      const { id: shareStuId, oid, sid } = currentUser()
      // The current user's ids come last, so they replace those of an earlier sharer in the item.
      const theme = Object.assign(props.item ?? {}, { oid, sid, shareStuId })
      return { ...linkTo('PUNCHDETAIL', theme), relationId: theme.themeId }
    },
    poster: (code) => ({ ...code, coverImgUrl: cdnUrl('/static/imgs/punch/punchShore.png') }),
  }),
)
