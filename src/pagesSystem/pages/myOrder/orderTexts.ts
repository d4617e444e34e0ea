/** The gateway's codes for an order's state. */
const STATES: Record<string, string | undefined> = {
  0: '付款中',
  1: '已完成',
  2: '进行中',
  3: '退款成功',
  4: '退款失败',
  5: '拼团失败',
  6: '待评论',
  9: '关闭订单',
}

type OrderState = number | string | undefined

export const stateText = (state: OrderState) => STATES[Number(state)]

/** Whether the order is paid, and neither refunded nor closed. */
export const isValid = (state: OrderState) => !['0', '3', '5', '9'].includes(String(state))

/** How the product was sold, or what was bought with points. */
export const KINDS: Record<string, string | undefined> = {
  2001: '商品',
  2003: '拼团',
  2004: '秒杀',
  2005: '线下',
  7001: '商品',
  7002: '实物',
  7003: 'VIP',
}
