import { kept } from '../lib/state'
import type { User } from './people'
import { day, now } from './time'

export interface PointBill {
  taskName: string
  /** Below 0 for points that were spent. */
  score: number
  createTime: string
}

/** What brought or took points, the newest first. Who looks around without a name has none. */
export const pointBillsOf = kept((user: User): PointBill[] =>
  user.anonymous
    ? []
    : [
        { taskName: '听公开课：实习第一周生存指南', score: 10, createTime: day(-1, '20:46') },
        { taskName: '兑换：护理口袋卡片', score: -60, createTime: day(-4, '12:08') },
        { taskName: '连续听课 7 天', score: 30, createTime: day(-6, '21:02') },
        { taskName: '阶段测验得分超过 90', score: 90, createTime: day(-12, '19:55') },
        { taskName: '邀请好友一起学', score: 50, createTime: day(-20, '08:31') },
        { taskName: '开学礼', score: 200, createTime: day(-42, '09:00') },
      ],
)

export const pointsOf = (user: User) => pointBillsOf(user).reduce((sum, { score }) => sum + score, 0)

/** Every gain and every payment goes through here, so that balance and bills agree. */
export function givePoints(user: User, score: number, taskName: string) {
  pointBillsOf(user).unshift({ taskName, score, createTime: now() })
  return { point: score, totalPoint: pointsOf(user) }
}
