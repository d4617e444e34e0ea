import type { CoverPoster } from '@/components/poster/drawnPoster'
import { posterPop } from '@/components/share-pop/posterPop'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { cdnUrl } from '@/kernel_module/tools/pages/page'
import { currentUser } from '@/kernel_module/tools/calls/session'
import punchShorePoster from '../poster/punchShorePoster'

interface SharedTheme {
  themeId?: string
  [field: string]: unknown
}

/** A theme to punch along with. Its page reads from the record who shared it. */
export default posterPop<{ item?: SharedTheme }, CoverPoster>(punchShorePoster, ['item'], (props) => ({
  target() {
    const { id: shareStuId, oid, sid } = currentUser()
    const theme = Object.assign(props.item ?? {}, { oid, sid, shareStuId })
    return { route: $mRoutesConfig.PUNCHDETAIL, query: theme, relationId: props.item?.themeId }
  },
  poster: (code) => ({ ...code, coverImgUrl: cdnUrl('/static/imgs/punch/punchShore.png') }),
}))
