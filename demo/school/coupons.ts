import { kept } from '../lib/state'
import { id } from './ids'
import type { Org } from './orgs'
import type { User } from './people'
import { orgOf } from './school'
import { day, today } from './time'

/** The type of all coupons here: for any order from an amount on. */
export const FOR_ANY_ORDER = '20021'

export interface Coupon {
  id: string
  name: string
  discountPrice: number
  /** for orders from this amount on */
  limitPrice: number
  startTime: string
  endTime: string
}

/** A user's coupon, which can be used once. */
export interface HeldCoupon {
  id: string
  coupon: Coupon
  isUsed: boolean
}

interface CouponSeed {
  name: string
  off: number
  /** The minimum amount. The dearest order that takes a coupon costs 268. */
  on: number
  days: [start: number, end: number]
}

/** Coupons that anybody can get. */
const gifts: CouponSeed[] = [
  { name: '新同学见面礼', off: 20, on: 88, days: [-3, 27] },
  { name: '冲刺班专享', off: 50, on: 258, days: [-1, 13] },
]

/** Coupons that regular customers have collected. */
const gathered: CouponSeed[] = [
  { name: '老同学回馈', off: 30, on: 199, days: [-9, 51] },
  { name: '周末自习券', off: 8, on: 58, days: [-6, 24] },
  { name: '小课体验券', off: 9.99, on: 39, days: [-5, 30] },
  { name: '真题会员大额券', off: 100, on: 268, days: [-4, 60] },
  { name: '满减小券', off: 5, on: 20, days: [-2, 12] },
  { name: '尝鲜券', off: 2, on: 9, days: [-12, 9] },
  ...Array.from({ length: 18 }, (_, at): CouponSeed => ({
    name: ['晚自习打卡奖励', '月考进步奖励', '答疑之星奖励'][at % 3],
    off: [10, 20, 15][at % 3],
    on: [100, 199, 158][at % 3],
    days: [-44 - at * 14, -14 - at * 14],
  })),
]

function makeCoupon(org: Org, { name, off, on, days: [start, end] }: CouponSeed, at: number): Coupon {
  return {
    id: id(`coupon${org.ocode}`, at + 1),
    name,
    discountPrice: off,
    limitPrice: on,
    startTime: `${day(start)} 00:00:00`,
    endTime: `${day(end)} 23:59:59`,
  }
}

export const couponsIn = kept((org: Org) => gifts.map((seed, at) => makeCoupon(org, seed, at)))

const regulars = ['林知夏', '沈泽川', '许愿']

/** A user's coupons, newest first. */
export const couponsOf = kept((user: User): HeldCoupon[] => {
  if (!regulars.includes(user.stuName)) return []
  const org = orgOf(user)
  return gathered.map((seed, at) => ({
    id: id(`held${user.id}`, at + 1),
    coupon: makeCoupon(org, seed, gifts.length + at),
    // Half of the expired ones were used.
    isUsed: seed.days[1] < 0 && at % 2 === 0,
  }))
})

export const holds = (user: User, coupon: Coupon) => couponsOf(user).some((held) => held.coupon === coupon)

export function giveCoupon(user: User, coupon: Coupon): HeldCoupon {
  const held = { id: id(`held${user.id}`, couponsOf(user).length + 1), coupon, isUsed: false }
  couponsOf(user).unshift(held)
  return held
}

export const isTimeOut = ({ endTime }: Coupon) => endTime.slice(0, 10) < today()

export const fits = ({ coupon, isUsed }: HeldCoupon, price: number) =>
  !isUsed && !isTimeOut(coupon) && price >= coupon.limitPrice
