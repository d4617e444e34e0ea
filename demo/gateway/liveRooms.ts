/** Live rooms of the careers tab. */
import { type Call, gateway, raw } from '../lib/gateway'
import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import { learners } from '../school/people/learners'
import { roomRecording } from '../static/rooms'
import { commentsIn, linksIn } from './careers/liveRoomContents'
import { like, type LiveRoom, liveRoomsOf, roomFor } from './careers/liveRooms'

/**
 * Looks only among the rooms of the caller's school, so a room of another school fails too.
 */
function roomNamed({ org, fail }: Call, roomId: string): LiveRoom {
  return liveRoomsOf(org).find(({ id }) => id === roomId) ?? fail(0, '直播间不存在')
}

/** How many users are in a room. */
const viewersOf = kept((_room: LiveRoom) => ({ count: 0 }))

const ON_SHOW = 8
const photosOf = ({ title }: LiveRoom) =>
  Array.from({ length: ON_SHOW }, (_, at) => {
    // The title's hash picks a starting learner and the next seven follow, wrapping round at the
    // end. With 20 learners and a start of 17, the indexes are 17, 18, 19, 0 and on to 4.
    const { name, sex } = learners[(hash(title, learners.length) + at) % learners.length]
    return `/img/portrait/${[sex, 'learner', name].map((word) => encodeURIComponent(word)).join('-')}.png`
  })

const addressOf = (videoId: string) => {
  // Without a match the empty array leaves number undefined, which marks an ordinary lesson video.
  const [, number] = /^room(\d+)$/.exec(videoId) ?? []
  // Every third lesson only has a stream, like most recordings of live lessons.
  const isStream = Number(videoId.slice(-3)) % 3 === 0
  // An id ending in 012 gets the stream, one ending in 013 the mp4 file.
  if (!number) return `/cdn/data/video/download/${videoId}${isStream ? '/replay.m3u8' : '.mp4'}`
  const path = `/cdn/data/video/rooms/${number}.mp4`
  // Gives a falsy value when there is no recording, and the handler then sends an empty list.
  return roomRecording(path) && path
}

export default gateway({
  getDirectBroadcastingRoom: (call) => {
    // The invented contact details and counts come from the room's title, so they stay the same
    // between requests. Adding 1000 keeps the phone number's last part at four digits: 42 becomes
    // 1042.
    const room = roomNamed(call, call.query.id)
    return {
      ...roomFor(call.user, room),
      anchorPhone: `1390000${String(1000 + hash(room.title, 9000))}`,
      anchorWxNo: `zhibo-${room.videoId}`,
      virtualWatchNum: 300 + hash(room.title, 2000),
      virtualOnlinePhotos: photosOf(room),
    }
  },
  // Returns the new count, this visitor included.
  inDirectBroadcastingRoom: (call) => (viewersOf(roomNamed(call, call.query.id)).count += 1),
  outDirectBroadcastingRoom: (call) => {
    viewersOf(roomNamed(call, call.query.id)).count -= 1
    return null
  },
  liveLike: (call) => {
    // The room is looked up first, so an unknown id fails before a like is recorded.
    like(call.user, roomNamed(call, call.params.id).id)
    return null
  },
  getLiveChats: (call) => commentsIn(roomNamed(call, call.query.liveId)),
  getRelationList: (call) => linksIn(call.org, roomNamed(call, call.query.liveId)),

  GET_VIDEO_BY_VIDEO_ID: ({ query }) => {
    const url = addressOf(query.vid)
    return raw({ list: url ? [{ url }] : [] })
  },
})
