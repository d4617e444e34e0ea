import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import type { Wish } from './orders/types'
import type { Org } from './orgs'
import type { User } from './people'
import { completeTask } from './pointTasks'
import { type Product, productsOf } from './products'
import type { SoldAs } from './products/seeds'
import { formerLearnersOf, peopleOf, personNamed } from './school'
import { moment, fromNow, now, today } from './time'

/** Money that a user earned because a friend bought something through their link. All amounts here are in cents. */
export interface Earning {
  to: User
  from: User
  product: Product
  cents: number
  createTime: string
}

/** The share of the price that the referrer gets. */
const RATES: Partial<Record<SoldAs, number>> = { distribution: 0.15, group: 0.1, flash: 0.1 }
const LEAST_PRICE = 30

/** In whole yuan. 0 if there is no commission. */
export const commissionOf = ({ price, soldAs }: Product) =>
  price < LEAST_PRICE ? 0 : Math.round(price * (RATES[soldAs] ?? 0))

/** How many buyers these users have referred already. */
const sharers: Record<string, Record<string, number>> = {
  zhixing: { 何青: 46, 沈泽川: 33, 林知夏: 26, 林小满: 21, 唐小棠: 12, 许愿: 8, 顾小北: 3 },
  chenghu: { 罗一凡: 14, 林知夏: 3, 梅若初: 2 },
}

/** All earnings of a school, newest first. Wallets, rankings and figures are calculated from it. */
export const earningsIn = kept((org: Org): Earning[] => {
  const shared = productsOf(org).filter(
    (product) =>
      ['distribution', 'flash'].includes(product.soldAs) &&
      commissionOf(product) &&
      product.period!.startTime < now(),
  )
  const learners = formerLearnersOf(org)
  return Object.entries(sharers[org.ocode] ?? {})
    .flatMap(([name, count]) => {
      const to = personNamed(org, name)
      const friends = learners.filter((learner) => learner !== to)
      return Array.from({ length: count }, (_, at): Earning => {
        const product = shared[at % shared.length]
        return {
          to,
          from: friends[hash(`${name}${at}`, friends.length)],
          product,
          cents: commissionOf(product) * 100,
          createTime: moment(-1 - at * 3, `1${at % 10}:${10 + (at % 50)}`),
        }
      })
    })
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
})

/** Pays the commission to the user whose link led to the purchase. Buying through one's own link earns nothing. */
export function creditSharer({ org, buyer: from, product, sharerId }: Wish) {
  const to = peopleOf(org).find(({ id }) => id === sharerId)
  const cents = commissionOf(product) * 100
  if (!to || to === from || !cents) return
  earningsIn(org).unshift({ to, from, product, cents, createTime: now() })
  completeTask(to, org, 'friend')
}

/** A transfer to the user's WeChat wallet. If it fails, the money comes back. */
interface Payout {
  cents: number
  createTime: string
  /** The transfer is pending until then. */
  settledAt: string
  failure?: { state: -1 | -2; reason?: string }
}

const AMOUNTS = [1200, 850, 1560, 2000, 660]
const FAILURES: Record<number, Payout['failure']> = {
  3: { state: -1 },
  7: { state: -2, reason: '微信账号还没有实名认证，请认证后再提现' },
}
const PAYOUTS = 23

/** Newest first. Users with many referrals have had regular payouts. */
export const payoutsOf = kept((user: User): Payout[] =>
  (sharers[user.ocode]?.[user.stuName] ?? 0) < 20
    ? []
    : Array.from({ length: PAYOUTS }, (_, at) => ({
        cents: AMOUNTS[at % AMOUNTS.length],
        createTime: moment(-1 - at * 4, `2${at % 4}:${10 + at}`),
        settledAt: moment(at ? -at * 4 : 1),
        failure: FAILURES[at],
      })),
)

export const stateOf = ({ settledAt, failure }: Payout) => (now() < settledAt ? 0 : (failure?.state ?? 1))

export const requestPayout = (user: User, cents: number) =>
  payoutsOf(user).unshift({ cents, createTime: now(), settledAt: fromNow(1) })

const sum = (rows: { cents: number }[]) => rows.reduce((total, { cents }) => total + cents, 0)

/** A user's money in cents: available, being transferred, and paid out. */
export function walletOf(user: User, org: Org) {
  const own = earningsIn(org).filter(({ to }) => to === user)
  const payouts = (state: number) => sum(payoutsOf(user).filter((payout) => stateOf(payout) === state))
  const earned = sum(own)
  const onItsWay = payouts(0)
  const paidOut = payouts(1)
  return {
    own,
    earned,
    earnedToday: sum(own.filter(({ createTime }) => createTime.startsWith(today()))),
    onItsWay,
    paidOut,
    balance: earned - onItsWay - paidOut,
  }
}

/** Users by what they have earned, highest first. For one product or for all. */
export function ranking(org: Org, productId?: string) {
  const earned = new Map<User, number>()
  for (const { to, product, cents } of earningsIn(org)) {
    if (!productId || product.id === productId) earned.set(to, (earned.get(to) ?? 0) + cents)
  }
  return Array.from(earned, ([{ stuName, nickName }, cents]) => ({ name: stuName || nickName, cents })).sort(
    (a, b) => b.cents - a.cents,
  )
}

export const yuan = (cents: number) => (cents / 100).toFixed(2)

/** Converts "12", "12.5" or "12.50" to cents. `undefined` for any other text. */
export const centsOf = (text: string) =>
  /^\d+(\.\d{1,2})?$/.test(text) ? Math.round(Number(text) * 100) : undefined
