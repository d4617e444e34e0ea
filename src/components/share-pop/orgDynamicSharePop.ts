/*
 * Joins a news item to the poster pop-up: the item determines the code's target as well as the
 * poster's cover and title. Without an item, both stay undefined.
 */
import { newsTarget } from '../corpnews/newsTarget'
import type { FriendPoster } from '../poster/friendPoster'
import orgDynamicPoster from '../poster/orgDynamicPoster'
import { posterPop } from './posterPop'

export interface SharedNews {
  id?: string
  title?: string
  cover?: string
}

/** Shares a post of the school. */
export default posterPop<{ item?: SharedNews }, FriendPoster>(orgDynamicPoster, ['item'], (props) => ({
  target: () => newsTarget(props.item),
  poster: (code) => ({
    ...code,
    coverImgUrl: props.item?.cover,
    posterName: props.item?.title,
    posterTitle: '给您分享了这条动态',
  }),
}))
