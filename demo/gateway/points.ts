/*
 * Serves the points shop: balances, the bill, goods to exchange and the tasks that earn points.
 * Goods and tasks are each converted by one record function, so a list and a single item look the
 * same. An exchange is left to the school's code, which answers with a reason if it refuses.
 */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { gateway, paged } from '../lib/gateway'
import { addressesOf } from '../school/addresses'
import { isBoughtBy } from '../school/orders'
import type { User } from '../school/people'
import { exchange, type PointGood, pointGoodOf, pointGoodsOf } from '../school/pointGoods'
import { earnedPointsOf, pointBillsOf, pointsOf } from '../school/points'
import { pointTasksFor } from '../school/pointTasks'
import { shown, stateOfSlot } from '../school/time'
import { picture } from '../static/pictures'

type Task = ReturnType<typeof pointTasksFor>[number]

/**
 * A finished task shows 已完成 in place of its instructions and can't be opened, even if it has a
 * route.
 */
const taskRecord = ({ id, title, how, points, type, route = '', isDone }: Task) => ({
  id,
  title,
  brief: isDone ? '已完成' : how,
  point: points,
  type,
  jumpUrl: route,
  isJump: flag(!!route && !isDone),
})

/**
 * Translates stateOfSlot into the app's codes, which lie one lower: 0 becomes '-1', 1 becomes '0'
 * and 2 becomes '1'.
 */
const periodCode = { 0: '-1', 1: '0', 2: '1' }

export const goodRecord = (user: User, good: PointGood) => ({
  id: good.id,
  name: good.name,
  scorePrice: good.price,
  surplusNum: good.left,
  banners: [good.cover, picture('cover', '学币商城', `${good.name}·细节`)],
  posters: [good.cover],
  content: good.content,
  coverImgUrl: good.cover,
  relationType: good.type,
  isPurchase: flag(isBoughtBy(user, good.id)),
  isOverdue: periodCode[stateOfSlot(good.period)],
})

const orders: Record<string, (a: PointGood, b: PointGood) => number> = {
  scoreAsc: (a, b) => a.price - b.price,
  scoreDesc: (a, b) => b.price - a.price,
}

export default gateway({
  getStuCurrentIntegral: ({ user }) => pointsOf(user),
  getStuAllIntegral: ({ user }) => earnedPointsOf(user),
  // The sign moves into isBooked and the score is sent without it: -20 becomes 20 with isBooked
  // off.
  getStuIntegralBillPage: ({ user, query }) =>
    paged(
      pointBillsOf(user).map(({ id, taskName, score, createTime }) => ({
        id,
        taskName,
        createTime: shown(createTime),
        isBooked: flag(score > 0),
        score: Math.abs(score),
      })),
      query,
    ),
  getIntegralGoodPage: ({ org, user, query: { name = '', relationType, seqType, ...at } }) => {
    // An empty name matches every good. The filter also makes a new array, so sorting below leaves
    // the school's own list in its order.
    const found = pointGoodsOf(org).filter(
      (good) => good.name.includes(name.trim()) && (!relationType || good.type === relationType),
    )
    // A missing or unknown seqType keeps the school's order.
    if (seqType in orders) found.sort(orders[seqType])
    return paged(
      found.map((good) => goodRecord(user, good)),
      at,
    )
  },
  'getIntegralGood/:id': ({ org, user, params, fail }) =>
    goodRecord(user, pointGoodOf(org, params.id) ?? fail(0, '商品已下架')),
  getIntegralGoodCoin: ({ org, user, body, fail }) => {
    const good = pointGoodOf(org, body.id) ?? fail(0, '商品已下架')
    // An unknown address is passed on as undefined, which leaves the decision to exchange.
    const address = addressesOf(user).find(({ id }) => id === body.stuAddressId)
    const refusal = exchange(org, user, good, address)
    return refusal ? fail(0, refusal) : null
  },
  getMissionCenter: ({ org, user, query }) =>
    paged(pointTasksFor(user, org, 'recommend').map(taskRecord), query),
  getMissionCenterPageByKind: ({ org, user, query }) =>
    paged(pointTasksFor(user, org, query.kind).map(taskRecord), query),
})
