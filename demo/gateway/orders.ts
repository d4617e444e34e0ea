import { gateway, raw } from '../lib/gateway'
import { kept } from '../lib/state'
import { couponsIn, couponsOf } from '../school/coupons'
import { id } from '../school/ids'
import { mallOf } from '../school/products'
import { type Order, ordersOf } from '../school/orders'
import type { School } from '../school/school'
import { now } from '../school/time'

/** Orders by the number that the payment service is given. */
const awaited = kept((_school: School) => new Map<string, Order>())

export default gateway({
  getWeChatPay: ({ body, headers, org, user, school, fail }) => {
    const product = mallOf(org).products.find((one) => one.id === body.productId) ?? fail(0, '商品已下架')
    const isFree = body.isFree === '0' || product.price === 0
    const payments = awaited(school)
    const order: Order = {
      id: id('order', payments.size + 1),
      productId: product.id,
      productName: product.name,
      productType: product.type,
      cover: product.cover,
      amount: isFree ? 0 : product.price,
      isPaid: isFree,
      createTime: now(),
    }
    ordersOf(user).unshift(order)
    payments.set(order.id, order)
    if (isFree) return { orderId: order.id }
    return {
      orderId: order.id,
      subject: order.productName,
      amount: order.amount,
      notifyUrl: `http://${headers.host}/pay/notify/${order.id}`,
    }
  },
  '/pay/notify/:id': ({ params, school, fail }) => {
    const order = awaited(school).get(params.id) ?? fail(0, '订单不存在')
    order.isPaid = true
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
