import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { currentUser } from '@/kernel_module/tools/session'
import type { FriendPoster } from '../poster/drawFriendPoster'
import OrgDynamicPoster from '../poster/org-dynamic-poster.vue'
import { posterPop } from './posterPop'

export interface SharedNews {
  id?: string
  title?: string
  cover?: string
}

/** News of the school. */
export default posterPop<{ item?: SharedNews }, FriendPoster>(OrgDynamicPoster, ['item'], (props) => ({
  target: () => ({
    route: $mRoutesConfig.DYNAMICDETSIL,
    query: { shareStuId: currentUser().id, comId: props.item?.id },
    regType: REG_TYPE.officialWebsite,
    relationId: props.item?.id,
    more: { licenseCode: undefined },
  }),
  poster: (code) => ({
    ...code,
    coverImgUrl: props.item?.cover,
    posterName: props.item?.title,
    posterTitle: '给您分享了这条动态',
  }),
}))
