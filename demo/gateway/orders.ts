import { gateway, raw } from '../lib/gateway'
import { kept } from '../lib/state'
import { couponsIn, couponsOf } from '../school/coupons'
import { completeOrder, type Order, placeOrder } from '../school/orders'
import { whyNotTogether } from '../school/groups'
import { productOf } from '../school/products'
import type { School } from '../school/school'

/** Orders by the number that the payment service is given. */
const awaited = kept((_school: School) => new Map<string, Order>())

export default gateway({
  getWeChatPay: ({ body, headers, org, user, school, fail }) => {
    const product = productOf(org, body.productId) ?? fail(0, '商品已下架')
    const links = { sharerId: body.shareStuId, groupId: body.collageId }
    const refusal = whyNotTogether(org, user, product, body.collageId)
    if (refusal) return fail(0, refusal)
    const order = placeOrder(org, user, product, links)
    if (order.amount === 0) {
      completeOrder(order)
      return { orderId: order.id }
    }
    awaited(school).set(order.id, order)
    return {
      orderId: order.id,
      subject: product.name,
      amount: order.amount,
      notifyUrl: `http://${headers.host}/pay/notify/${order.id}`,
    }
  },
  '/pay/notify/:id': ({ params, school, fail }) => {
    completeOrder(awaited(school).get(params.id) ?? fail(0, '订单不存在'))
    return raw('success', 'text/plain')
  },

  getStuCouponList: ({ user }) => couponsOf(user),
  saveStuCoupon: ({ body, org, user, fail }) => {
    const coupon = couponsIn(org).find(({ id }) => id === body.pid) ?? fail(0, '优惠券已失效')
    if (couponsOf(user).includes(coupon)) return fail(0, '您已经领取过了')
    couponsOf(user).unshift(coupon)
    return null
  },
})
