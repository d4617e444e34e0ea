/*
 * Sells products and memberships and lists a user's orders and coupons. getWeChatPay turns a
 * request into a sale, which is an order already placed plus the function that completes it. A
 * free sale is completed at once. Others wait per school under the order's id until the payment
 * notice arrives at /pay/notify and hands that function to confirmPayment.
 */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, type Fields, gateway, paged, raw } from '../lib/gateway'
import { kept } from '../lib/state'
import { addressesOf } from '../school/addresses'
import {
  couponsIn,
  couponsOf,
  fits,
  FOR_ANY_ORDER,
  giveCoupon,
  type HeldCoupon,
  holds,
  isTimeOut,
} from '../school/coupons'
import {
  beginMembership,
  membershipOptionsOf,
  orderMembership,
  readingPlansOf,
  whyNoMembership,
} from '../school/membershipSales'
import { courierNoOf, type Order, ORDER_STATE, ordersOf, stateOf, type Wish } from '../school/orders'
import type { Org } from '../school/orgs'
import { confirmPayment } from '../school/payments'
import type { User } from '../school/people'
import { productOf } from '../school/products'
import { completeOrder, placeOrder, refusalOf } from '../school/purchases'
import type { School } from '../school/school'
import { ticketsOf } from '../school/tickets'
import { shown } from '../school/time'

interface Sale {
  order: Order
  /**
   * Decides whether payment is skipped. Products take it from the amount of the placed order,
   * memberships from the request.
   */
  isFree: boolean
  /** runs after the payment */
  complete: () => void
}

/** Unpaid orders, by the number that the payment service gets. */
const awaited = kept((_school: School) => new Map<string, Sale>())

/**
 * Replaces the ids in a request by records. Coupons and addresses are looked up among the buyer's
 * own, so a foreign or unknown id becomes undefined here, not an error.
 */
function wishOf(org: Org, buyer: User, body: Fields): Wish | undefined {
  const product = productOf(org, body.productId)
  if (!product) return undefined
  // The two flags at the end read opposite ways: isOriginal is on at '1', isFree at '0'.
  return {
    org,
    buyer,
    product,
    ticket: ticketsOf(product).find(({ id }) => id === body.ticketId),
    coupon: couponsOf(buyer).find(({ id }) => id === body.stuCouponId),
    address: addressesOf(buyer).find(({ id }) => id === body.stuAddressId),
    sharerId: body.shareStuId,
    groupId: body.collageId,
    isOriginal: body.isOriginal === '1',
    isFree: body.isFree === '0',
  }
}

function sellProduct({ org, user, body, fail }: Call): Sale {
  const wish = wishOf(org, user, body) ?? fail(0, '商品已下架')
  // The refusal has to be known before placeOrder, or a refused wish would leave an order behind.
  const refusal = refusalOf(wish)
  if (refusal) return fail(0, refusal)
  const order = placeOrder(wish)
  return { order, isFree: order.amount === 0, complete: () => completeOrder(order) }
}

function sellMembership({ org, user, body, fail }: Call): Sale {
  // Learning options and reading plans are searched as one list, so the id alone decides which
  // kind is sold.
  const options = [...membershipOptionsOf(org), ...readingPlansOf(org)]
  const option = options.find(({ id }) => id === body.productId) ?? fail(0, '会员套餐已下架')
  const isFree = body.isFree === '0'
  // The check is told whether the membership is meant to be free. Only after it passes does the
  // price drop to 0: an option at 30 is ordered at 0 with isFree '0', and at 30 otherwise.
  const refusal = whyNoMembership(org, user, option, isFree)
  if (refusal) return fail(0, refusal)
  const order = orderMembership(org, user, option, isFree ? 0 : option.price)
  return { order, isFree, complete: () => beginMembership(user, order, option) }
}

/**
 * The id is that of the user's held copy, the one to send as stuCouponId. saveStuCoupon expects
 * the id of the coupon itself.
 */
const heldRow = ({ id, isUsed, coupon }: HeldCoupon) => ({
  id,
  name: coupon.name,
  type: FOR_ANY_ORDER,
  discountPrice: coupon.discountPrice,
  limitPrice: coupon.limitPrice,
  startTime: coupon.startTime,
  endTime: coupon.endTime,
  isUse: flag(isUsed),
  isTimeOut: flag(isTimeOut(coupon)),
})

const orderRow = (order: Order) => ({
  id: order.id,
  orderNo: order.orderNo,
  state: stateOf(order),
  productId: order.product.id,
  productName: order.product.name,
  productType: order.product.type,
  coverImgUrl: order.product.cover,
  payMoney: order.amount,
  comment: flag(!!order.isCommented),
  isComment: flag(!!order.isCommented),
  electronicAgreementUrl: order.agreement,
})

export default gateway({
  getWeChatPay: (call) => {
    const sale = call.body.orderType === 'VIP' ? sellMembership(call) : sellProduct(call)
    const { order, isFree, complete } = sale
    // There is no payment to wait for, so the order is completed before the answer, which carries
    // only its id.
    if (isFree) {
      complete()
      return { orderId: order.id }
    }
    // Stored under the same id that notifyUrl ends with; without this entry the notice would find
    // no order.
    awaited(call.school).set(order.id, sale)
    return {
      orderId: order.id,
      subject: order.product.name,
      amount: order.amount,
      notifyUrl: `http://${call.headers.host}/pay/notify/${order.id}`,
      // What phone apps pass to WeChat
      partnerid: '1900000109',
      prepayid: `wx${order.id}`,
      noncestr: order.id,
      timestamp: Math.trunc(Date.now() / 1000),
      package: 'Sign=WXPay',
      sign: 'demonstration',
    }
  },
  '/pay/notify/:id': ({ params, school, fail }) => {
    const sale = awaited(school).get(params.id) ?? fail(0, '订单不存在')
    // The function is passed on, not called here, which leaves running it to confirmPayment.
    confirmPayment(school, sale.complete)
    return raw('success', 'text/plain')
  },

  // Without a state in the query all of the user's orders are listed.
  getOrdersByUserId: ({ user, query }) =>
    paged(
      ordersOf(user)
        .filter((order) => !query.state || stateOf(order) === query.state)
        .map(orderRow),
      query,
    ),
  getUncommentOrders: ({ user, query }) =>
    paged(
      ordersOf(user)
        .filter((order) => stateOf(order) === ORDER_STATE.toComment)
        .map(orderRow),
      query,
    ),
  getOrderById: ({ user, query, fail }) => {
    // Only the user's own orders are searched, so another user's order id counts as unknown.
    const order = ordersOf(user).find(({ id }) => id === query.id) ?? fail(0, '订单不存在')
    // An order without an address has delivery off, and its address fields stay undefined.
    const { kind, createTime, score, address } = order
    return {
      ...orderRow(order),
      createTime: shown(createTime),
      orderType: kind,
      score,
      courierNo: courierNoOf(order),
      delivery: flag(!!address),
      addressee: address?.addressee,
      addresseeConcat: address?.concat,
      provinceName: address?.province,
      cityName: address?.city,
      address: address && address.area + address.address,
    }
  },

  'getTickets/:id': ({ org, params, fail }) =>
    ticketsOf(productOf(org, params.id) ?? fail(0, '活动不存在')).map(({ left, ...ticket }) => ({
      ...ticket,
      leftNum: left,
    })),
  // An unknown product answers no instead of failing.
  checkEleFlag: ({ org, query }) => ({
    isEleFlag: flag(!!productOf(org, query.productId)?.needsIdentity),
  }),
  saveStuIdMsg: () => null,

  getProductCoupons: ({ org, user, query }) => {
    const product = productOf(org, query.productId)
    if (!product) return []
    // Used and expired coupons are left out. Those that don't suit the product stay in the list
    // with isFit off, judged by the product's full price.
    return couponsOf(user)
      .filter(({ isUsed, coupon }) => !isUsed && !isTimeOut(coupon))
      .map((held) => ({
        ...heldRow(held),
        stuCouponId: held.id,
        isFit: flag(fits(held, product.price)),
      }))
  },
  getCouponItems: ({ user, query }) => paged(couponsOf(user).map(heldRow), query),
  getStuCouponList: ({ user }) => couponsOf(user).map(heldRow),
  saveStuCoupon: ({ body, org, user, fail }) => {
    const coupon = couponsIn(org).find(({ id }) => id === body.pid) ?? fail(0, '优惠券已失效')
    // A user can take each coupon once. The check has to precede giveCoupon, which would otherwise
    // add a second copy.
    if (holds(user, coupon)) return fail(0, '您已经领取过了')
    giveCoupon(user, coupon)
    return null
  },
})
