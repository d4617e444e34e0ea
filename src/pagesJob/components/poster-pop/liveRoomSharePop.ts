/*
 * Configures the generic poster popup for a live room, limited to two ways of sharing. `target`
 * puts the room's id and title into the link, and `poster` builds the picture's data from the same
 * item.
 */
import { posterPop } from '@/components/share-pop/posterPop'
import { AS_LINK, TO_MOMENTS } from '@/components/share-pop/ways'
import { linkTo } from '@/kernel_module/common/router'
import LiveRoomPoster from '../poster/live-room-poster.vue'

interface SharedRoom {
  id?: string
  title?: string
  cover?: string
  type?: number | string
}

/** Shares a live room, as a link or as a poster. */
export default posterPop<{ item?: SharedRoom }, InstanceType<typeof LiveRoomPoster>['$props']['posterData']>(
  LiveRoomPoster,
  ['item'],
  (props) => ({
    ways: [AS_LINK, TO_MOMENTS],
    target() {
      const { id, title: livename, type: regType } = props.item ?? {}
      return { ...linkTo('LIVEROOMDETAIL', { id, livename }), regType, relationId: id }
    },
    // Takes `scene` out, so that the rest can be spread into the poster's data without it.
    poster({ scene: _scene, ...code }) {
      const { id, title, cover: coverImgUrl } = props.item ?? {}
      return { ...code, id, livename: title, posterName: title, coverImgUrl, posterTitle: '推荐您看' }
    },
  }),
)
