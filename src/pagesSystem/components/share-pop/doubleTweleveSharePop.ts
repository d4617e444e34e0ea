import { GENERAL, templatePop, type SharedRecord } from '@/components/share-module/templatePop'
import { AS_LINK, TO_MOMENTS } from '@/components/share-pop/ways'
import { cdnUrl } from '@/kernel_module/common/config'
import { linkTo } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'

/** Shares the campaign's page, as a link to a chat or as a poster to Moments. */
export default templatePop<SharedRecord>({
  tabs: GENERAL,
  ways: [AS_LINK, TO_MOMENTS],
  page: ({ id }) => linkTo('DOUBLETWELEVE', { shareStuId: currentUser().id, id }),
  relationId: () => undefined,
  poster: () => ({ posterUrl: cdnUrl('/static/imgs/user/dobuleTweleve/sharePop.png'), size: 1 }),
})
