import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import type { Order } from './orders'
import type { Org } from './orgs'
import type { User } from './people'
import { type Product, productsOf } from './products'
import { peopleOf, personNamed } from './school'
import { day, now } from './time'

/** What somebody earned because a friend bought what they had shared. */
export interface Earning {
  to: User
  from: User
  product: Product
  money: number
  createTime: string
}

export const commissionOf = ({ price }: Product) => Math.round(price * 0.15)

/** Who has brought the school friends already, and how many. */
const sharers: Record<string, Record<string, number>> = {
  zhixing: { 何青: 46, 沈泽川: 33, 林小满: 21, 唐小棠: 12, 许愿: 8, 林知夏: 6, 顾小北: 3 },
  chenghu: { 罗一凡: 14, 林知夏: 3, 梅若初: 2 },
}

/** The one ledger of a school, the newest first: wallets, rankings and figures are all read from it. */
export const earningsIn = kept((org: Org): Earning[] => {
  const shared = productsOf(org).filter(({ soldAs }) => soldAs === 'distribution')
  const people = peopleOf(org)
  return Object.entries(sharers[org.ocode] ?? {})
    .flatMap(([name, friends]) =>
      Array.from({ length: friends }, (_, at): Earning => {
        const product = shared[at % shared.length]
        const from = people[hash(`${name}${at}`, people.length)]
        return {
          to: personNamed(org, name),
          from,
          product,
          money: commissionOf(product),
          createTime: day(-1 - at * 3, `1${at % 10}:${10 + (at % 50)}`),
        }
      }),
    )
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
})

export const earnedBy = (user: User, org: Org) =>
  earningsIn(org)
    .filter(({ to }) => to === user)
    .reduce((sum, { money }) => sum + money, 0)

/** Whoever shared what somebody has now paid for earns by it; buying through one's own link brings nothing. */
export function creditSharer({ org, buyer: from, product, sharerId }: Order) {
  const to = peopleOf(org).find(({ id }) => id === sharerId)
  if (!to || to === from || product.soldAs !== 'distribution') return
  earningsIn(org).unshift({ to, from, product, money: commissionOf(product), createTime: now() })
}
