import { kept } from '../lib/state'
import { id } from './ids'
import type { Org } from './orgs'
import type { User } from './people'
import { type Product, productsOf } from './products'
import { orgOf } from './school'
import { day, today } from './time'

export interface Coupon {
  id: string
  name: string
  /** "20021": for orders from `limitPrice` on, "20022": for one product. */
  type: '20021' | '20022'
  discountPrice: number
  limitPrice: number
  product?: Product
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
  /** The minimum amount, or the name of the product. */
  on: number | string
  days: [start: number, end: number]
}

/** Coupons that anybody can get. */
const gifts: CouponSeed[] = [
  { name: '新同学见面礼', off: 50, on: 300, days: [-3, 27] },
  { name: '冲刺班专享', off: 100, on: 498, days: [-1, 13] },
]

/** Coupons that regular customers have collected. */
const gathered: CouponSeed[] = [
  { name: '老同学回馈', off: 30, on: 199, days: [-9, 51] },
  { name: '药理学图解课专用券', off: 68, on: '药理学图解课', days: [-6, 24] },
  { name: '小课体验券', off: 99.99, on: '中医护理小课', days: [-5, 30] },
  { name: '全科班大额券', off: 1000, on: 1500, days: [-4, 60] },
  { name: '满减小券', off: 5, on: 20, days: [-2, 12] },
  { name: '易混知识点辨析抵用券', off: 9.9, on: '易混知识点辨析', days: [-12, 9] },
  ...Array.from({ length: 18 }, (_, at): CouponSeed => ({
    name: ['晚自习打卡奖励', '月考进步奖励', '答疑之星奖励'][at % 3],
    off: [10, 20, 15][at % 3],
    on: [100, 199, 158][at % 3],
    days: [-44 - at * 14, -14 - at * 14],
  })),
]

function makeCoupon(org: Org, { name, off, on, days: [start, end] }: CouponSeed, at: number): Coupon {
  const product = productsOf(org).find((one) => one.name === on)
  return {
    id: id(`coupon${org.ocode}`, at + 1),
    name,
    type: product ? '20022' : '20021',
    discountPrice: off,
    limitPrice: Number(on) || 0,
    product,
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
  const isSold = ({ on }: CouponSeed) =>
    typeof on === 'number' || productsOf(org).some(({ name }) => name === on)
  return gathered.filter(isSold).map((seed, at) => ({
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

export const fits = ({ coupon, isUsed }: HeldCoupon, product: Product, price: number) =>
  !isUsed &&
  !isTimeOut(coupon) &&
  (coupon.product ? coupon.product.id === product.id : price >= coupon.limitPrice)
