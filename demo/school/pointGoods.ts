/*
 * Lists the rewards that a school offers for points and carries out an exchange. Each good is a
 * copy of a seed with an id, a cover and a code added. An exchange first looks for a reason to
 * refuse, then takes the points, and after that lowers the stock, extends a membership if there is
 * one and records the order.
 */
import { kept } from '../lib/state'
import { picture } from '../static/pictures'
import type { Address } from './addresses'
import { id } from './ids'
import { extendMembership } from './memberships'
import { isBoughtBy, makeOrder, ORDER_STATE, ordersOf } from './orders'
import type { Org } from './orgs'
import type { User } from './people'
import { type GoodSeed, goodSeeds } from './pointGoods/seeds'
import { takePoints } from './points'
import { stateOfSlot } from './time'

/** Codes for what happens after a reward has been exchanged. */
export const GOOD_KIND = { activated: '7001', shipped: '7002', membership: '7003' } as const

export interface PointGood extends GoodSeed {
  id: string
  cover: string
  /** A code of `GOOD_KIND`. */
  type: string
}

/**
 * A seed without a school takes the asking school's code and so passes the filter. Ids count after
 * filtering: the monthly card is number 2 for zhixing, but 1 for chenghu.
 */
export const pointGoodsOf = kept((org: Org): PointGood[] =>
  goodSeeds
    .filter(({ school = org.ocode }) => school === org.ocode)
    .map((seed, at) => ({
      ...seed,
      id: id(`good${org.ocode}`, at + 1),
      cover: picture('cover', '学币商城', seed.name),
      type: GOOD_KIND[seed.kind],
    })),
)

export const pointGoodOf = (org: Org, goodId: string) => pointGoodsOf(org).find(({ id }) => id === goodId)

/** The reason why the user can't exchange this, if there is one. */
function refusalOf(user: User, good: PointGood, address?: Address): string | undefined {
  if (isBoughtBy(user, good.id)) return '您已经兑换过了'
  // 1 means running, 0 not begun yet, and anything else counts as expired.
  const period = stateOfSlot(good.period)
  if (period !== 1) return period ? '商品已过期' : '活动未开始'
  if (good.left < 1) return '商品已兑完，下次早点来'
  if (good.kind === 'shipped' && !address) return '请选择收货地址'
  return undefined
}

/** Pays with points and delivers the reward. Returns the reason if it isn't possible. */
export function exchange(org: Org, user: User, good: PointGood, address?: Address): string | undefined {
  const refusal = refusalOf(user, good, address)
  if (refusal) return refusal
  // This both checks and pays, so it comes before the delivery: with 50 points and a price of 60
  // it returns false, and stock and orders stay as they were.
  if (!takePoints(user, good.price, `兑换：${good.name}`)) return '学币不足，做任务可以赚取学币'
  good.left--
  if (good.months) extendMembership(user, 'learning', good.months)
  ordersOf(user).unshift(
    makeOrder(org, {
      kind: 'integral',
      product: good,
      amount: 0,
      score: good.price,
      state: ORDER_STATE.done,
      address: good.kind === 'shipped' ? address : undefined,
    }),
  )
  return undefined
}
