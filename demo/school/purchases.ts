import { joinPlan, planOfProduct } from './classes'
import { fits } from './coupons'
import { creditSharer } from './earnings'
import { takePlace, whyNotNow } from './flashSales'
import { joinGroup, whyNotTogether } from './groups'
import { isFreeForMembers, isRunning, membershipsOf } from './memberships'
import { isBoughtBy, makeOrder, type Order, ORDER_STATE, ordersOf, type Wish } from './orders'
import { agreementOf } from './orders/agreement'
import { now } from './time'

/** What it costs before any coupon: the first that knows. */
const prices: ((wish: Wish) => number | undefined)[] = [
  ({ price }) => price,
  ({ ticket }) => ticket?.price,
  ({ isFree }) => (isFree ? 0 : undefined),
  ({ isOriginal, product }) => (isOriginal ? product.originalPrice : undefined),
  ({ product }) => product.price,
]

/** What may refuse an order: the first that says something is what the learner reads. */
const refusals: ((wish: Wish) => string | false | undefined)[] = [
  ({ buyer }) => buyer.anonymous && '请先登录',
  ({ ticket }) => ticket?.left === 0 && '门票已售完，请选择其他门票',
  ({ product: { soldAs, period } }) =>
    soldAs === 'offline' && !!period && period.endTime < now() && '活动已结束',
  ({ product }) => whyNotNow(product),
  ({ isFree, product }) => isFree && !isFreeForMembers(product) && '这件商品不在会员免费课程里',
  ({ isFree, buyer }) => isFree && !isRunning(membershipsOf(buyer).learning) && '开通会员后可以免费激活',
  ({ org, buyer, product, groupId }) => whyNotTogether(org, buyer, product, groupId),
  ({ buyer, product, ticket }) =>
    !ticket && isBoughtBy(buyer, product.id) && '您已经购买过了，去“学习”里看看吧',
  (wish) => wish.coupon && !fits(wish.coupon, wish.product, priceOf(wish)) && '优惠券不能用于这件商品',
]

/** A group has the course all at once. */
function openClasses(wish: Wish) {
  const { org, product, buyer } = wish
  const owners = product.soldAs === 'group' ? joinGroup(wish) : [buyer]
  const plan = planOfProduct(org, product)
  if (plan) owners.forEach((owner) => joinPlan(plan, owner))
}

/** What follows from a payment: whatever was sold, its buyer has it from now on. */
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

/** In whole cents, so that 0.1 and 0.2 are 0.3. */
const less = (price: number, off = 0) => Math.max(0, Math.round(price * 100) - Math.round(off * 100)) / 100

/** An order that was never paid is taken up again by the next try for the same product. */
export function placeOrder(wish: Wish): Order {
  const { org, buyer, product, coupon, address } = wish
  const asked = {
    wish,
    address: product.isShipped ? address : undefined,
    amount: less(priceOf(wish), coupon?.coupon.discountPrice),
  }
  const waiting = ordersOf(buyer).find(
    (order) => order.product.id === product.id && order.state === ORDER_STATE.paying,
  )
  if (waiting) return Object.assign(waiting, asked)
  const order = makeOrder(org, { kind: 'PRODUCT', product, state: ORDER_STATE.paying, ...asked })
  ordersOf(buyer).unshift(order)
  return order
}

/** Once, however often the payment service tells of it. */
export function completeOrder(order: Order): void {
  if (!order.wish || order.state !== ORDER_STATE.paying) return
  order.state = ORDER_STATE.toComment
  order.agreement = agreementOf(order.orderNo)
  for (const follow of consequences) follow(order.wish, order)
}
