import { globel } from '@/kernel_module/api/globel'
import { cdnUrl } from '@/kernel_module/common/config'
import { linkTo } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { TO_MOMENTS } from '../share-pop/ways'
import { templatePop, threeTabs, type PopRow, type SharedRecord } from './templatePop'

/** For sharing to Moments, with a background that the pop-up provides. The gateway counts these posters. */
export const estimatePop = <Item extends SharedRecord>({
  ground,
  ...row
}: Pick<PopRow<Item>, 'page' | 'startsAtOnce'> & { ground: (item: Partial<Item>) => string | undefined }) =>
  templatePop<Item>({
    tabs: threeTabs('estimateOne', 'estimateTwo', 'estimateThree'),
    ways: [TO_MOMENTS],
    poster: (item) => ({
      url: globel.getRanPoster,
      data: { productId: item.id },
      type: 'job',
      jobId: item.id,
      posterUrl: ground(item),
    }),
    ...row,
  })

/** Invites friends to the school's courses, with one of the app's own pictures. */
export const invitation = (picture: string, more?: { startsAtOnce: true }) =>
  estimatePop<SharedRecord>({
    ground: () => cdnUrl(`/static/imgs/market/${picture}.jpg`),
    page: ({ name }) => linkTo('COURSE_INDEX', { shareStuId: currentUser().id, name }),
    ...more,
  })
