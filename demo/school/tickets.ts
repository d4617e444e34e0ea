/*
 * Gives each activity product its tickets, either the ones it defines or four usual ones with
 * prices derived from its own.
 */
import { kept } from '../lib/state'
import { id } from './ids'
import type { Product } from './products'
import type { TicketSeed } from './products/seeds'

/** A kind of ticket for an activity. */
export interface Ticket extends TicketSeed {
  id: string
}

/** The tickets of activities that define none. */
const usual = (price: number): TicketSeed[] => [
  { name: '单人票', price, left: 36, remark: '含当天讲义与午餐，凭手机号签到入场' },
  { name: '双人同行票', price: Math.round(price * 1.7), left: 8, remark: '两人同时到场，座位相邻' },
  { name: '早鸟票', price: Math.round(price * 0.6), left: 0, remark: '已提前售完' },
  { name: '线上旁听', price: 0, left: 200, remark: '直播地址开场前一小时发到手机' },
]

/**
 * An empty `tickets` list counts as defined and stays empty. For a price of 199, the usual pair
 * ticket costs 338 and the early one 119.
 */
export const ticketsOf = kept((product: Product): Ticket[] =>
  (product.tickets ?? usual(product.price)).map((ticket, at) => ({
    ...ticket,
    id: id(`ticket${product.id}`, at + 1),
  })),
)
