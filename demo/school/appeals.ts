import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import { groupsIn, isFilling } from './groups'
import { id } from './ids'
import type { Org } from './orgs'
import type { User } from './people'
import { endWithin, type Product, productsOf } from './products'
import type { HelpTarget } from './products/seeds'
import { completeOrder, placeOrder } from './purchases'
import { formerLearnersOf, personNamed } from './school'
import { minutes, now } from './time'

/** Somebody asks their friends for help: to have a course free, or a group's leader the money back. */
export interface Appeal {
  id: string
  org: Org
  starter: User
  product: Product
  helps: Help[]
  endTime: string
  isPaidBack?: boolean
}

export interface Help {
  by: User
  /** In the unit of the target; money in cents. */
  worth: number
}

const DAY = 24 * 60
const TIME_TO_HELP = 2 * DAY

/** Appeals that are under way, or failed, when one comes: how many friends have helped, and how many days are left. */
const begun: Record<string, { starter: string; friends: number; days: number }[]> = {
  好友助力学儿科: [
    { starter: '沈泽川', friends: 4, days: 1 },
    { starter: '祝余', friends: 2, days: -1 },
  ],
  护理英语晨读营: [{ starter: '林知夏', friends: 24, days: 2 }],
  心电图两人助力课: [{ starter: '林小满', friends: 1, days: 1 }],
  '内科&外科双科拼团': [
    { starter: '林知夏', friends: 1, days: 0.4 },
    { starter: '沈泽川', friends: 3, days: 0.9 },
  ],
  新年第一赞: [
    { starter: '林知夏', friends: 12, days: 2 },
    { starter: '沈泽川', friends: 7, days: 1 },
  ],
  秋季养生小课: [{ starter: '林知夏', friends: 1, days: -3 }],
}

const targetOf = ({ help }: Product): HelpTarget => help ?? { target: 3 }
export const countsMoney = ({ product }: Appeal) => targetOf(product).unit === 'yuan'

/** In the unit of the helps. */
export const targetOfAppeal = (appeal: Appeal) =>
  countsMoney(appeal) ? Math.round(targetOf(appeal.product).target * 100) : targetOf(appeal.product).target

export const reached = ({ helps }: Appeal) => helps.reduce((sum, { worth }) => sum + worth, 0)
export const isReached = (appeal: Appeal) => reached(appeal) >= targetOfAppeal(appeal)
export const isOpen = (appeal: Appeal) => !isReached(appeal) && now() < appeal.endTime
export const hasHelped = ({ helps }: Appeal, user: User) => helps.some(({ by }) => by === user)

const FRIENDS_FOR_MONEY = 9

/** One friend counts as one; of money, everybody takes off another sum, and nobody more than is left. */
function worthOf(appeal: Appeal, { id: friend }: User): number {
  if (!countsMoney(appeal)) return 1
  const target = targetOfAppeal(appeal)
  const share = Math.round((target / FRIENDS_FOR_MONEY) * (0.7 + hash(friend + appeal.id, 70) / 100))
  return Math.min(share, target - reached(appeal))
}

const addFriend = (appeal: Appeal, by: User) => appeal.helps.unshift({ by, worth: worthOf(appeal, by) })

/** Whoever tries the app signs in as one of them, and may want to help. */
const TOLD = ['林知夏', '沈泽川']

export const appealsIn = kept((org: Org): Appeal[] => {
  const rows = productsOf(org).flatMap((product) =>
    (begun[product.name] ?? []).map((seed) => ({ ...seed, product })),
  )
  return rows.map(({ product, starter: name, friends, days }, at) => {
    const starter = personNamed(org, name)
    const appeal: Appeal = {
      id: id(`appeal${org.ocode}`, at + 1),
      org,
      starter,
      product,
      helps: [],
      endTime: minutes(days * DAY),
    }
    const others = formerLearnersOf(org).filter(
      (person) => person !== starter && !TOLD.includes(person.stuName),
    )
    const first = hash(product.name, others.length)
    for (let count = 0; count < friends; count++) addFriend(appeal, others[(first + count) % others.length])
    return appeal
  })
})

export const appealNamed = (org: Org, appealId: string) => appealsIn(org).find(({ id }) => id === appealId)

/** The one that somebody has made for a product. */
export const appealFor = (org: Org, product: Product, starter: User) =>
  appealsIn(org).find((appeal) => appeal.product === product && appeal.starter === starter)

export function startAppeal(org: Org, product: Product, starter: User): Appeal {
  const appeals = appealsIn(org)
  const appeal: Appeal = {
    id: id(`appeal${org.ocode}`, appeals.length + 1),
    org,
    starter,
    product,
    helps: [],
    endTime: endWithin(product, TIME_TO_HELP),
  }
  appeals.unshift(appeal)
  return appeal
}

/** At the target a bargain's course is free. A group's leader has paid for it, and asks for the money. */
export function help(appeal: Appeal, friend: User): void {
  addFriend(appeal, friend)
  const { org, starter, product } = appeal
  if (isReached(appeal) && product.soldAs === 'bargain' && !product.rewards)
    completeOrder(placeOrder({ org, buyer: starter, product, price: 0 }))
}

/** The group that somebody leads and that is still looking for members. */
export const ledGroup = (org: Org, product: Product, leader: User) =>
  groupsIn(org).find((group) => group.product === product && group.members[0] === leader && isFilling(group))
