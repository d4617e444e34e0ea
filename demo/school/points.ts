import { kept } from '../lib/state'
import { hasPast, type User } from './people'
import { moment, now } from './time'

export interface PointBill {
  id: number
  taskName: string
  /** Negative if points were spent. */
  score: number
  createTime: string
}

type PastBill = Omit<PointBill, 'id'>

const highlights: PastBill[] = [
  { taskName: '听公开课：实习第一周生存指南', score: 10, createTime: moment(-1, '20:46') },
  { taskName: '兑换：考前祝福签', score: -60, createTime: moment(-4, '12:08') },
  { taskName: '连续听课 7 天', score: 30, createTime: moment(-6, '21:02') },
  { taskName: '阶段测验得分超过 90', score: 90, createTime: moment(-12, '19:55') },
  { taskName: '邀请好友一起学', score: 50, createTime: moment(-20, '08:31') },
  { taskName: '兑换：一杯自习室咖啡', score: -80, createTime: moment(-33, '15:20') },
]

const DAYS = 58

/** The history of a user who has been here for two months and came almost daily. */
const history = (): PastBill[] => {
  const visits = Array.from({ length: DAYS }, (_, at) => at + 1)
    .filter((at) => at % 6)
    .map((at) => ({
      taskName: '每日学习打卡',
      score: 2,
      createTime: moment(-at, `07:${10 + ((at * 7) % 49)}`),
    }))
  const welcome = { taskName: '开学礼', score: 200, createTime: moment(-DAYS - 1, '09:00') }
  return [...highlights, ...visits, welcome].sort((a, b) => b.createTime.localeCompare(a.createTime))
}

/** Points earned and spent, newest first. Visitors have none. */
export const pointBillsOf = kept((user: User): PointBill[] => {
  if (user.anonymous) return []
  const past = hasPast(user) ? history() : [{ taskName: '开学礼', score: 200, createTime: now() }]
  return past.map((bill, at) => ({ id: past.length - at, ...bill }))
})

const sum = (bills: PointBill[]) => bills.reduce((points, { score }) => points + score, 0)

export const pointsOf = (user: User) => sum(pointBillsOf(user))

/** All points ever earned, including those spent since. */
export const earnedPointsOf = (user: User) => sum(pointBillsOf(user).filter(({ score }) => score > 0))

/** Only change points through `givePoints` and `takePoints`, so that balance and history agree. */
export function givePoints(user: User, score: number, taskName: string) {
  const bills = pointBillsOf(user)
  if (score) bills.unshift({ id: bills.length + 1, taskName, score, createTime: now() })
  return { point: score, totalPoint: pointsOf(user) }
}

/** Returns false if the user doesn't have enough points. */
export function takePoints(user: User, score: number, taskName: string): boolean {
  if (score > pointsOf(user)) return false
  givePoints(user, -score, taskName)
  return true
}
