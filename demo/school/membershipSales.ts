/*
 * Sells learning and reading memberships, as paid options or as a prize for collecting likes. The
 * offer tables become options per school, whyNoMembership checks whether a user may have one,
 * orderMembership puts an order awaiting payment into the user's list, and beginMembership
 * completes it and adds the months. The order's state links these steps, and a finished order with
 * amount 0 is the record that the prize was used.
 */
import { kept } from '../lib/state'
import { picture } from '../static/pictures'
import { appealsIn, reached } from './appeals'
import { id } from './ids'
import { extendMembership, type MembershipKind } from './memberships'
import { makeOrder, type Order, ORDER_STATE, ordersOf, type Ware } from './orders'
import type { Org } from './orgs'
import type { User } from './people'
import { GOOD_KIND } from './pointGoods'

interface Offer {
  months: number
  price: number
  /** The regular price, and the price per day. */
  listPrice?: number
  dayPrice?: number
}

export interface MembershipOption extends Ware, Offer {
  opens: MembershipKind
}

const offers: Offer[] = [
  { months: 1, price: 38 },
  { months: 3, price: 98 },
  { months: 12, price: 298 },
]

/**
 * The day prices are typed in by hand and must change with the price: 198 / 365 gives 0.54, and 58
 * / 90 gives 0.64.
 */
const readingOffers: Offer[] = [
  { months: 12, price: 198, listPrice: 298, dayPrice: 0.54 },
  { months: 3, price: 58, listPrice: 78, dayPrice: 0.64 },
  { months: 1, price: 25 },
]

/**
 * The id comes from the position in the list, so moving an offer changes the ids by which
 * orderMembership finds waiting orders. The third learning offer gets number 3 and the name "学习会员
 * 12 个月".
 */
const optionsOf = (org: Org, kind: string, opens: MembershipKind, offered: Offer[]): MembershipOption[] =>
  offered.map((offer, at) => {
    const name = `${kind} ${offer.months} 个月`
    const cover = picture('cover', '会员中心', name)
    return {
      ...offer,
      id: id(`${opens === 'learning' ? 'memberOption' : 'readingPlan'}${org.ocode}`, at + 1),
      name,
      cover,
      type: GOOD_KIND.membership,
      opens,
    }
  })

/** Shortest first. Users can win the first one. */
export const membershipOptionsOf = kept((org: Org) => optionsOf(org, '学习会员', 'learning', offers))
export const readingPlansOf = kept((org: Org) => optionsOf(org, '听书会员', 'reading', readingOffers))

/** Whether enough friends have given their likes for a free membership. */
const hasWon = (org: Org, user: User) =>
  appealsIn(org).some(
    (appeal) =>
      appeal.starter === user &&
      appeal.product.rewards?.some(({ coupon, likes }) => !coupon && reached(appeal) >= likes),
  )

const hasStood = ({ kind, state }: Order) => kind === 'VIP' && state === ORDER_STATE.done

/**
 * An unpaid order for 0 yuan doesn't count, so a prize that was ordered but not completed can
 * still be fetched.
 */
export const hasFetchedPrize = (user: User) =>
  ordersOf(user).some((order) => hasStood(order) && order.amount === 0)

/** The reason why the user can't have the membership, if there is one. */
export function whyNoMembership(org: Org, user: User, option: MembershipOption, isPrize: boolean) {
  if (!user.registered) return '请先登录'
  if (!isPrize) return undefined
  if (!hasWon(org, user)) return '集满好友的赞，才能免费开通会员'
  if (hasFetchedPrize(user)) return '您已经领取过了'
  const [prize] = membershipOptionsOf(org)
  // Compares object identity, so callers must pass the option taken from membershipOptionsOf, not
  // a copy.
  return option === prize ? undefined : `免费开通的是 ${prize.months} 个月的会员`
}

export function orderMembership(org: Org, user: User, option: MembershipOption, amount: number): Order {
  const waiting = ordersOf(user).find(
    ({ product, state }) => product.id === option.id && state === ORDER_STATE.paying,
  )
  // Reuses the unpaid order with its number and takes over the new amount, for example 0 instead
  // of 38 when a prize replaces a purchase.
  if (waiting) return Object.assign(waiting, { amount })
  const order = makeOrder(org, { kind: 'VIP', product: option, amount, state: ORDER_STATE.paying })
  ordersOf(user).unshift(order)
  return order
}

/** Starts a paid membership. Does nothing if the payment is reported again. */
export function beginMembership(user: User, order: Order, { months, opens }: MembershipOption): void {
  if (order.state !== ORDER_STATE.paying) return
  // Set before the months are added, so that a second run, which confirmPayment allows, stops at
  // the check above instead of extending the membership twice.
  order.state = ORDER_STATE.done
  extendMembership(user, opens, months)
}
