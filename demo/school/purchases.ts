import { joinPlan, planOfProduct } from './classes'
import { fits } from './coupons'
import { creditSharer } from './earnings'
import { takePlace, whyNotNow } from './flashSales'
import { joinGroup, whyNotTogether } from './groups'
import { isFreeForMembers, isRunning, membershipsOf } from './memberships'
import { isBoughtBy, makeOrder, type Order, ORDER_STATE, ordersOf, type Wish } from './orders'
import { agreementOf } from './orders/agreement'
import { now } from './time'

/** Ways to find the price before any coupon. The first that returns one counts. */
const prices: ((wish: Wish) => number | undefined)[] = [
  ({ ticket }) => ticket?.price,
  ({ isFree }) => (isFree ? 0 : undefined),
  ({ isOriginal, product }) => (isOriginal ? product.originalPrice : undefined),
  ({ product }) => product.price,
]

/** Reasons to refuse an order. The user sees the first one that applies. */
const refusals: ((wish: Wish) => string | false | undefined)[] = [
  ({ buyer }) => buyer.anonymous && '请先登录',
  ({ ticket }) => ticket?.left === 0 && '门票已售完，请选择其他门票',
  ({ product: { soldAs, period } }) =>
    ['offline', 'distribution'].includes(soldAs) && period!.endTime < now() && '活动已结束',
  ({ product: { soldAs } }) => soldAs === 'bargain' && '好友助力成功后免费领取',
  ({ product }) => whyNotNow(product),
  ({ isFree, product }) => isFree && !isFreeForMembers(product) && '这件商品不在会员免费课程里',
  ({ isFree, buyer }) => isFree && !isRunning(membershipsOf(buyer).learning) && '开通会员后可以免费激活',
  ({ org, buyer, product, groupId }) => whyNotTogether(org, buyer, product, groupId),
  ({ buyer, product, ticket }) =>
    !ticket && isBoughtBy(buyer, product.id) && '您已经购买过了，去“学习”里看看吧',
  (wish) => wish.coupon && !fits(wish.coupon, priceOf(wish)) && '优惠券不能用于这件商品',
]

/** Lets the buyer join the class, or all members once a group is complete. */
function openClasses(wish: Wish) {
  const { org, product, buyer } = wish
  const owners = product.soldAs === 'group' ? joinGroup(wish) : [buyer]
  const plan = planOfProduct(org, product)
  if (plan) owners.forEach((owner) => joinPlan(plan, owner))
}

/** What happens after a payment. */
const consequences: ((wish: Wish, order: Order) => unknown)[] = [
  ({ product }) => product.sold++,
  openClasses,
  ({ coupon }) => coupon && (coupon.isUsed = true),
  ({ ticket }) => ticket?.left && ticket.left--,
  ({ product }) => takePlace(product),
  creditSharer,
]

const priceOf = (wish: Wish): number => prices.map((price) => price(wish)).find((one) => one !== undefined)!

export function refusalOf(wish: Wish): string | undefined {
  for (const refuse of refusals) {
    const words = refuse(wish)
    if (words) return words
  }
  return undefined
}

/** Calculates in cents, because 0.1 + 0.2 isn't 0.3. */
const less = (price: number, off = 0) => Math.max(0, Math.round(price * 100) - Math.round(off * 100)) / 100

/** Creates an order, or reuses an unpaid one for the same product and ticket. */
export function placeOrder(wish: Wish): Order {
  const { org, buyer, product, coupon, address } = wish
  const asked = {
    wish,
    address: product.isShipped ? address : undefined,
    amount: less(priceOf(wish), coupon?.coupon.discountPrice),
  }
  const waiting = ordersOf(buyer).find(
    (order) =>
      order.product.id === product.id &&
      order.wish?.ticket === wish.ticket &&
      order.state === ORDER_STATE.paying,
  )
  if (waiting) return Object.assign(waiting, asked)
  const order = makeOrder(org, { kind: 'PRODUCT', product, state: ORDER_STATE.paying, ...asked })
  ordersOf(buyer).unshift(order)
  return order
}

/** Marks the order as paid. Does nothing if the payment is reported again. */
export function completeOrder(order: Order): void {
  if (!order.wish || order.state !== ORDER_STATE.paying) return
  order.state = ORDER_STATE.toComment
  order.agreement = agreementOf(order.orderNo)
  for (const follow of consequences) follow(order.wish, order)
}
