import { gateway } from '../lib/gateway'
import { isRunning, membershipsOf } from '../school/memberships'

const READING = '10'

export default gateway({
  getMemberInfo: ({ query, user }) => {
    const isReading = query.type === READING
    const membership = membershipsOf(user)[isReading ? 'reading' : 'learning']
    if (!isRunning(membership)) return { state: '0' }
    return {
      id: membership.id,
      state: '1',
      name: isReading ? '阅读会员' : '学习会员',
      stuName: user.stuName,
      photo: user.photo,
    }
  },
})
