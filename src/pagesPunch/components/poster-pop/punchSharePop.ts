import { posterPop } from '@/components/share-pop/posterPop'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { cdnUrl } from '@/kernel_module/tools/page'
import { currentUser } from '@/kernel_module/tools/session'
import type { PunchPoster } from '../poster/drawPunchPosters'
import PunchShorePoster from '../poster/punch-shore-poster.vue'

interface SharedTheme {
  themeId?: string
  [field: string]: unknown
}

/** A theme to punch along with. Its page reads from the record who shared it. */
export default posterPop<{ item?: SharedTheme }, PunchPoster>(PunchShorePoster, ['item'], (props) => ({
  target() {
    const { id: shareStuId, oid, sid } = currentUser()
    const theme = Object.assign(props.item ?? {}, { oid, sid, shareStuId })
    return { route: $mRoutesConfig.PUNCHDETAIL, query: theme, relationId: props.item?.themeId }
  },
  poster: (code) => ({ ...code, coverImgUrl: cdnUrl('/static/imgs/punch/punchShore.png') }),
}))
