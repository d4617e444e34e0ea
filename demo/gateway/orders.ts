import { gateway, raw, stateOf } from '../lib/gateway'
import { id } from '../school/ids'
import { mallOf } from '../school/products'
import { type Order, ordersOf } from '../school/orders'
import type { School } from '../school/school'
import { date, now } from '../school/time'

/** Orders by the number that the payment service is given. */
const awaited = (school: School) => stateOf(school, 'awaitedPayments', () => new Map<string, Order>())

const coupons = [
  {
    id: id('coupon', 1),
    name: '新同学见面礼',
    money: 50,
    limitMoney: 300,
    startTime: date(-3),
    endTime: date(27),
  },
  {
    id: id('coupon', 2),
    name: '冲刺班专享',
    money: 100,
    limitMoney: 498,
    startTime: date(-1),
    endTime: date(13),
  },
]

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

  getStuCouponList: ({ user }) => stateOf(user, 'coupons', () => [coupons[0]]),
  saveStuCoupon: ({ body, user }) => {
    const own = stateOf(user, 'coupons', () => [coupons[0]])
    const coupon = coupons.find((one) => one.id === (body.couponId ?? body.id))
    if (coupon && !own.includes(coupon)) own.push(coupon)
    return null
  },
})
