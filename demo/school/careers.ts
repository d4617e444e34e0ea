/*
 * Supplies a school's job offers, past jobs and live rooms from fixed seed rows. Each list is
 * created through `stateOf` under its own key for the school, and its ids are numbered by the
 * row's position. Likes are held per user instead, and `roomFor` joins them with a room when it is
 * shown.
 */
import { stateOf } from '../lib/state'
import { id } from './ids'
import type { Org } from './orgs'
import type { User } from './people'
import { day, minutes } from './time'

export interface Job {
  stationId: string
  jobName: string
  /** A code of the dictionary "salary". */
  salary: string
  companyName: string
  /** "b" marks one that the school recommends. */
  originType: string
  province: string
  city: string
}

/**
 * The trailing 1 is optional, and leaving it out makes `originType` "a".
 */
type JobSeed = [jobName: string, salary: string, companyName: string, city: string, isRecommended?: 1]

/**
 * Every city used in the job rows needs an entry here, or the job's `province` would be undefined
 * despite its type.
 */
const PROVINCES: Record<string, string> = {
  杭州市: '浙江省',
  宁波市: '浙江省',
  苏州市: '江苏省',
  成都市: '四川省',
  广州市: '广东省',
}

const openJobs: JobSeed[] = [
  ['病房护士（可应届）', '3', '云桐仁安综合医院', '杭州市', 1],
  ['手术室护士', '4', '云桐仁安综合医院', '杭州市'],
  ['社区护理专员', '3', '晴川社区卫生服务中心', '杭州市', 1],
  ['产后康复护理师', '4', '月见草母婴护理中心', '杭州市'],
  ['新生儿护理师', '4', '月见草母婴护理中心', '宁波市'],
  ['体检中心导检护士', '2', '青禾里健康体检', '杭州市'],
  ['血液透析护士', '4', '临溪肾病专科门诊', '杭州市'],
  ['口腔护士', '3', '小白齿口腔诊所', '杭州市', 1],
  ['养老院护士长', '5', '松间长者照护之家', '宁波市'],
  ['校医', '3', '临溪实验学校', '杭州市'],
  ['执业药师（门店）', '4', '百草亭大药房', '杭州市'],
  ['审方药师', '4', '百草亭大药房', '宁波市'],
  ['健康管理顾问', '3', '青禾里健康体检', '杭州市'],
  ['营养配餐师', '3', '一饭一蔬学生餐厅', '杭州市'],
  ['小学语文教师', '4', '临溪实验学校', '杭州市', 1],
  ['初中数学教师', '4', '云桐第七中学', '杭州市'],
  ['幼儿园带班老师', '3', '蒲公英森林幼儿园', '杭州市'],
  ['幼儿园保育员', '2', '蒲公英森林幼儿园', '杭州市'],
  ['托育机构主班教师', '3', '小树芽托育园', '宁波市'],
  ['课后托管老师', '2', '四点半课堂', '杭州市'],
  ['急救培训讲师', '4', '守望急救培训站', '杭州市'],
  ['心理热线接线员', '3', '岸边心理服务站', '杭州市'],
  ['康复治疗助理', '3', '松间长者照护之家', '杭州市'],
]

/**
 * Kept apart from the open jobs, with ids of their own through another `kind`.
 */
const pastJobs: JobSeed[] = [
  ['急诊科护士', '4', '云桐仁安综合医院', '杭州市'],
  ['疫苗接种护士', '3', '晴川社区卫生服务中心', '杭州市'],
  ['幼儿园园长助理', '4', '蒲公英森林幼儿园', '杭州市'],
  ['特殊教育助教', '3', '星星点灯融合教育中心', '苏州市'],
  ['药品质量专员', '4', '百草亭大药房', '广州市'],
  ['母婴护理店长', '5', '月见草母婴护理中心', '成都市'],
]

/**
 * Takes the school and `kind` first, so that the returned function fits `map`, which passes the
 * row and its index. `kind` goes into the id's seed, which separates the first open job from the
 * first past one.
 */
const makeJob =
  (org: Org, kind: string) =>
  ([jobName, salary, companyName, city, isRecommended]: JobSeed, at: number): Job => ({
    stationId: id(`${kind}${org.ocode}`, at + 1),
    jobName,
    salary,
    companyName,
    originType: isRecommended ? 'b' : 'a',
    province: PROVINCES[city],
    city,
  })

export const jobsOf = (org: Org) => stateOf(org, 'jobs', () => openJobs.map(makeJob(org, 'job')))
export const pastJobsOf = (org: Org) => stateOf(org, 'pastJobs', () => pastJobs.map(makeJob(org, 'pastJob')))

export interface LiveRoom {
  id: string
  title: string
  details: string
  cover: string
  /** "0" not started, "1" live, "2" ended. */
  liveState: string
  startTime: string
  /**
   * Without the like of the user who is looking, which `roomFor` adds.
   */
  likeNum: number
}

/**
 * The order matters: `liveRoomsOf` derives ids and start times from a row's index. The rows with
 * "0" at index 2 to 4 get day offsets 1 to 3, and the ended ones from index 5 on get 0, -1 and so
 * on. Moving a row changes both.
 */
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

export const liveRoomsOf = (org: Org): LiveRoom[] =>
  stateOf(org, 'liveRooms', () =>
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
const likedRooms = (user: User) => stateOf(user, 'likedRooms', () => new Set<string>())

/**
 * Returns a copy, because the room is shared by all users of the school. With 1286 likes, a user
 * who likes it sees 1287 and the others still see 1286.
 */
export function roomFor(user: User, room: LiveRoom) {
  const isLike = likedRooms(user).has(room.id)
  return { ...room, isLike, likeNum: room.likeNum + (isLike ? 1 : 0) }
}
