import { gateway, paged } from '../lib/gateway'
import { pointsOf } from '../school/points'
import { tasks } from './points/tasks'

export default gateway({
  getStuCurrentIntegral: ({ user }) => pointsOf(user),
  getMissionCenter: ({ query }) =>
    paged(
      tasks.map(({ id, title, how, points, type, route }) => ({
        id,
        title,
        brief: `${how}，得 ${points} 学币`,
        type,
        jumpUrl: route,
        isJump: route ? '1' : '0',
      })),
      query,
    ),
})
