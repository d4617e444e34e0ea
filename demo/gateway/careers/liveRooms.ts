/*
 * Holds a fixed list of live rooms, turns it into records for an org, and adds what one user did
 * to them. A seed's place in the list decides the room's id and video and, unless it is live, its
 * start time. Likes are counted in a map per user, apart from the rooms, and roomFor merges the
 * two when a room is shown, so a user's likes don't change the shared records.
 */
import { flag } from '../../../src/kernel_module/utils/util/flag'
import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { portrait, type Sex, type User } from '../../school/people'
import { moment, minutes } from '../../school/time'
import { picture } from '../../static/pictures'

export interface LiveRoom {
  id: string
  videoId: string
  host: Host
  /**
   * Also the key under which liveRoomContents.ts finds the room's comments and links.
   */
  title: string
  details: string
  cover: string
  /** "0": planned, "1": live, "2": over. */
  liveState: string
  startTime: string
  likeNum: number
}

interface Host {
  name: string
  sex: Sex
}

interface RoomSeed {
  title: string
  details: string
  host: Host
  state: 'planned' | 'live' | 'over'
  likes: number
}

/**
 * Order matters. Planned rooms sit at indexes 2 to 4 and get moment(1) to moment(3); past ones sit
 * at 5 to 13 and get moment(-1) to moment(-9). Inserting a room shifts the ids, videos and dates
 * of those after it.
 */
const rooms: RoomSeed[] = [
  {
    title: '仁安医院 · 护理部',
    details: '护士长带你看病房：我们想招什么样的新人',
    host: { name: '贺敏', sex: 'woman' },
    state: 'live',
    likes: 1286,
  },
  {
    title: '简历诊所',
    details: '现场改三份护理简历，加微信报名',
    host: { name: '苏听澜', sex: 'woman' },
    state: 'live',
    likes: 842,
  },
  {
    title: '松间照护之家',
    details: '走进养老院的一天',
    host: { name: '程松年', sex: 'man' },
    state: 'planned',
    likes: 156,
  },
  {
    title: '秦望舒老师',
    details: '教师编制面试，模拟答题连麦',
    host: { name: '秦望舒', sex: 'woman' },
    state: 'planned',
    likes: 320,
  },
  {
    title: '月见草母婴',
    details: '产后护理师的收入构成',
    host: { name: '叶疏桐', sex: 'woman' },
    state: 'planned',
    likes: 97,
  },
  {
    title: '临溪实验学校',
    details: '校招宣讲：从实习到入编',
    host: { name: '梁知非', sex: 'man' },
    state: 'over',
    likes: 2210,
  },
  {
    title: '青禾里体检',
    details: '导检岗位一天要走多少步',
    host: { name: '许念安', sex: 'woman' },
    state: 'over',
    likes: 689,
  },
  {
    title: '百草亭大药房',
    details: '药师的职业地图',
    host: { name: '温如初', sex: 'man' },
    state: 'over',
    likes: 934,
  },
  {
    title: '蒲公英森林幼儿园',
    details: '带班老师的一日流程',
    host: { name: '唐果', sex: 'woman' },
    state: 'over',
    likes: 1502,
  },
  {
    title: '苏听澜老师',
    details: '转行护理：三位学员的真实选择',
    host: { name: '苏听澜', sex: 'woman' },
    state: 'over',
    likes: 2873,
  },
  {
    title: '守望急救培训站',
    details: '如何成为一名急救讲师',
    host: { name: '周以宁', sex: 'man' },
    state: 'over',
    likes: 411,
  },
  {
    title: '小白齿口腔',
    details: '四手操作现场演示',
    host: { name: '白露', sex: 'woman' },
    state: 'over',
    likes: 768,
  },
  {
    title: '岸边心理服务站',
    details: '接线员的情绪保养',
    host: { name: '岑安', sex: 'woman' },
    state: 'over',
    likes: 530,
  },
  {
    title: '职业规划茶话会',
    details: '第一份工作怎么选城市',
    host: { name: '江晚照', sex: 'woman' },
    state: 'over',
    likes: 1177,
  },
]

/** `at` is the position in the list: planned rooms are on the next evenings, past ones further and further back. */
const STATES = {
  planned: { code: '0', startTime: (at: number) => moment(at - 1, '19:30') },
  live: { code: '1', startTime: () => minutes(-35) },
  over: { code: '2', startTime: (at: number) => moment(4 - at, '19:30') },
}

/**
 * The org's code is part of what each id is made from, while videoId depends on the position alone
 * and is the same for all orgs.
 */
export const liveRoomsOf = kept((org: Org): LiveRoom[] =>
  rooms.map(({ title, details, host, state, likes }, at) => ({
    id: id(`liveRoom${org.ocode}`, at + 1),
    videoId: `room${at + 1}`,
    host,
    title,
    details,
    cover: picture('live', host.sex, 'teacher', host.name),
    liveState: STATES[state].code,
    startTime: STATES[state].startTime(at),
    likeNum: likes,
  })),
)

/** How often the user has liked each room, by room id. */
const likesOf = kept((_user: User) => new Map<string, number>())

/**
 * Each call adds one, starting from zero for a room not liked before. The map is changed in place,
 * so this relies on kept returning the same one for the same user.
 */
export function like(user: User, roomId: string) {
  const likes = likesOf(user)
  likes.set(roomId, (likes.get(roomId) ?? 0) + 1)
}

/**
 * Leaves host out of the result and gives the host's name and portrait instead. After two calls of
 * like, a room with 1286 likes shows 1288 to this user, and isLike is set.
 */
export function roomFor(user: User, { host, ...room }: LiveRoom) {
  const likes = likesOf(user).get(room.id) ?? 0
  return {
    ...room,
    isLike: flag(likes > 0),
    likeNum: room.likeNum + likes,
    anchorName: host.name,
    anchorPhoto: portrait(host, 'teacher'),
  }
}
