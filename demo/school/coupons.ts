import { kept } from '../lib/state'
import { id } from './ids'
import type { Org } from './orgs'
import type { User } from './people'
import { date } from './time'

export interface Coupon {
  id: string
  name: string
  /** "20021" from a least amount on, "20022" for one product. */
  type: '20021' | '20022'
  discountPrice: number
  limitPrice: number
  startTime: string
  endTime: string
}

/** What a school gives away. */
export const couponsIn = kept((org: Org): Coupon[] => [
  {
    id: id(`coupon${org.ocode}`, 1),
    name: '新同学见面礼',
    type: '20021',
    discountPrice: 50,
    limitPrice: 300,
    startTime: date(-3),
    endTime: date(27),
  },
  {
    id: id(`coupon${org.ocode}`, 2),
    name: '冲刺班专享',
    type: '20021',
    discountPrice: 100,
    limitPrice: 498,
    startTime: date(-1),
    endTime: date(13),
  },
])

/** What a person has been given, the newest first. */
export const couponsOf = kept((_user: User): Coupon[] => [])
