import { gateway, raw } from '../lib/gateway'
import { studyOf } from '../school/classes'
import { id } from '../school/ids'

/** Sets of classes that a printed course code lets its owner choose from. */
const suits = [
  { type: '1', typeName: '护理方向', names: ['全程系统套餐', '考前冲刺套餐', '真题精练套餐'] },
  { type: '2', typeName: '急救方向', names: ['急救员持证套餐', '家庭急救套餐'] },
]

export default gateway({
  BINDSUITGROUP: ({ org, user, fail }) => {
    const [plan = fail(0, '课程码无效')] = studyOf(org).plans
    plan.members.add(user)
    return { planclassesId: plan.id, planclassesName: plan.name }
  },
  '/cdn/data/suit/:code': () =>
    raw({
      data: suits.map(({ type, typeName, names }) => ({
        type,
        typeName,
        list: names.map((name, at) => ({ suitId: id(`suit${type}`, at + 1), name })),
      })),
    }),
})
