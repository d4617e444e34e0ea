import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import type { User } from '../../school/people'
import { day, minutes } from '../../school/time'

export interface LiveRoom {
  id: string
  title: string
  details: string
  cover: string
  /** "0" not started, "1" live, "2" ended. */
  liveState: string
  startTime: string
  likeNum: number
}

const rooms: [title: string, details: string, liveState: string, likeNum: number][] = [
  ['仁安医院 · 护理部', '护士长带你看病房：我们想招什么样的新人', '1', 1286],
  ['简历诊所', '现场改三份护理简历，弹幕报名', '1', 842],
  ['松间照护之家', '走进养老院的一天', '0', 156],
  ['秦望舒老师', '教师编制面试，模拟答题连麦', '0', 320],
  ['月见草母婴', '产后护理师的收入构成', '0', 97],
  ['临溪实验学校', '校招宣讲：从实习到入编', '2', 2210],
  ['青禾里体检', '导检岗位一天要走多少步', '2', 689],
  ['百草亭大药房', '药师的职业地图', '2', 934],
  ['蒲公英森林幼儿园', '带班老师的一日流程', '2', 1502],
  ['苏听澜老师', '转行护理：三位学员的真实选择', '2', 2873],
  ['守望急救培训站', '如何成为一名急救讲师', '2', 411],
  ['小白齿口腔', '四手操作现场演示', '2', 768],
  ['岸边心理服务站', '接线员的情绪保养', '2', 530],
  ['职业规划茶话会', '第一份工作怎么选城市', '2', 1177],
]

export const liveRoomsOf = kept((org: Org): LiveRoom[] =>
  rooms.map(([title, details, liveState, likeNum], at) => ({
    id: id(`liveRoom${org.ocode}`, at + 1),
    title,
    details,
    cover: `/cdn/data/img/live/${encodeURIComponent(title)}.png`,
    liveState,
    startTime: { 0: day(at - 1, '19:30'), 1: minutes(-35) }[liveState] ?? day(5 - at, '19:30'),
    likeNum,
  })),
)

/** Ids of the live rooms a user likes. */
const likedRooms = kept((_user: User) => new Set<string>())

export function roomFor(user: User, room: LiveRoom) {
  const isLike = likedRooms(user).has(room.id)
  return { ...room, isLike, likeNum: room.likeNum + (isLike ? 1 : 0) }
}
