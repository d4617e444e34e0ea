import { gateway, paged } from '../lib/gateway'
import { earnedPointsOf, pointBillsOf, pointsOf } from '../school/points'
import { pointTasksFor } from '../school/pointTasks'

type Task = ReturnType<typeof pointTasksFor>[number]

const taskRecord = ({ id, title, how, points, type, route = '', isDone }: Task) => ({
  id,
  title,
  brief: isDone ? '已完成' : how,
  point: points,
  type,
  jumpUrl: route,
  isJump: route && !isDone ? '1' : '0',
})

export default gateway({
  getStuCurrentIntegral: ({ user }) => pointsOf(user),
  getStuAllIntegral: ({ user }) => earnedPointsOf(user),
  getStuIntegralBillPage: ({ user, query }) =>
    paged(
      pointBillsOf(user).map(({ id, taskName, score, createTime }) => ({
        id,
        taskName,
        createTime,
        isBooked: score > 0 ? 1 : 0,
        score: Math.abs(score),
      })),
      query,
    ),
  getMissionCenter: ({ org, user, query }) =>
    paged(pointTasksFor(user, org, 'recommend').map(taskRecord), query),
  getMissionCenterPageByKind: ({ org, user, query }) =>
    paged(pointTasksFor(user, org, query.kind).map(taskRecord), query),
})
