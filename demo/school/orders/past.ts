/*
 * Builds the order history that ordersOf starts from. The user's name selects a list of seeds, and
 * each seed is joined with the school's product of the same name to form a full order. Nothing
 * sorts the result, so seeds must be listed with the smallest daysAgo first to keep orders newest
 * first. A user without seeds gets an empty list.
 */
import { addressesOf } from '../addresses'
import { hash } from '../../lib/hash'
import { id } from '../ids'
import type { Org } from '../orgs'
import type { User } from '../people'
import { productsOf } from '../products'
import { moment } from '../time'
import { agreementOf } from './agreement'
import type { Order, OrderState } from './types'

interface PastOrder {
  /** The product's name. */
  of: string
  /**
   * Seeded orders have no wish, so stateOf returns this value unchanged. A failed group purchase
   * must therefore be written as '5' here.
   */
  state: OrderState
  daysAgo: number
  isCommented?: boolean
  /**
   * Gives the order the user's first address, without which courierNoOf returns no parcel number.
   */
  isShipped?: boolean
  hasAgreement?: boolean
}

/** These orders must match the classes and tickets that the users really have. */
const past: Record<string, PastOrder[]> = {
  林知夏: [
    { of: '社区义诊志愿日', state: '6', daysAgo: 1 },
    { of: '急救专题密训', state: '5', daysAgo: 3 },
    { of: '护考全程系统班', state: '6', daysAgo: 30, isShipped: true, hasAgreement: true },
    { of: '药店实习开放日', state: '1', daysAgo: 41, isCommented: true, hasAgreement: true },
    { of: '法规口诀限时购', state: '9', daysAgo: 44 },
    { of: '情绪急救工具箱', state: '3', daysAgo: 58 },
    { of: '急救员持证培训', state: '1', daysAgo: 72, isCommented: true },
    { of: '普通话二甲训练营', state: '4', daysAgo: 80 },
    { of: '亲友同学急救课', state: '5', daysAgo: 95 },
    { of: '试讲教室开放日', state: '2', daysAgo: 99 },
    ...[
      '药理学图解课',
      '一周食谱设计课',
      '家庭急救小药箱',
      '粉笔字三十天',
      '硬笔楷书入门',
      '儿歌弹唱二十首',
    ].flatMap((of, at): PastOrder[] => [
      { of, state: '9', daysAgo: 120 + at * 17 },
      { of, state: '3', daysAgo: 126 + at * 17 },
    ]),
  ],
  沈泽川: [
    { of: '夜班饮食小册', state: '6', daysAgo: 2 },
    { of: '急救员持证培训', state: '6', daysAgo: 12, hasAgreement: true },
    { of: '三十种药名拆字记', state: '1', daysAgo: 16, isCommented: true },
    { of: '慢病随访话术课', state: '1', daysAgo: 20, isCommented: true },
    { of: '听诊器的第一周', state: '1', daysAgo: 23, isCommented: true },
    { of: '护理面试互练团', state: '6', daysAgo: 27 },
  ],
}

/** The orders that regular customers start with. */
export function pastOrders(org: Org, user: User): Order[] {
  return (past[user.stuName] ?? []).flatMap((seed, at): Order[] => {
    const product = productsOf(org).find(({ name }) => name === seed.of)
    // A seed without a matching product is dropped, but its position still counts, so the ids and
    // number endings of later orders stay the same.
    if (!product) return []
    const createTime = moment(-seed.daysAgo, `1${at % 10}:${10 + hash(seed.of, 49)}`)
    // Endings start at 9000, while makeOrder counts up from 0001, which keeps the two ranges apart
    // for a school's first 8999 new orders.
    const orderNo = createTime.replace(/\D/g, '') + String(9000 + at)
    return [
      {
        id: id(`pastOrder${user.id}`, at + 1),
        orderNo,
        kind: 'PRODUCT',
        product,
        amount: product.price,
        state: seed.state,
        createTime,
        isCommented: seed.isCommented,
        address: seed.isShipped ? addressesOf(user)[0] : undefined,
        agreement: seed.hasAgreement ? agreementOf(orderNo) : undefined,
      },
    ]
  })
}
