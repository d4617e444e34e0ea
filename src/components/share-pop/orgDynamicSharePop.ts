import { newsTarget } from '../corpnews/newsTarget'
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
  target: () => newsTarget(props.item),
  poster: (code) => ({
    ...code,
    coverImgUrl: props.item?.cover,
    posterName: props.item?.title,
    posterTitle: '给您分享了这条动态',
  }),
}))
