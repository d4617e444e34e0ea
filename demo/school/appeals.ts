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

/** A user asks friends for help, to get a course for free, or the money back as a group's leader. */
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
  /** 1, or an amount in cents if the target is money. */
  worth: number
}

const DAY = 24 * 60
const TIME_TO_HELP = 2 * DAY

/** Existing appeals: how many friends have helped, and how many days are left (negative if it has failed). */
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
  备考第一赞: [
    { starter: '林知夏', friends: 12, days: 2 },
    { starter: '沈泽川', friends: 7, days: 1 },
  ],
  换季养生小课: [{ starter: '林知夏', friends: 1, days: -3 }],
}

const targetOf = ({ help }: Product): HelpTarget => help ?? { target: 3 }
export const countsMoney = ({ product }: Appeal) => targetOf(product).unit === 'yuan'

/** In the same unit as `Help.worth`. */
export const targetOfAppeal = (appeal: Appeal) =>
  countsMoney(appeal) ? Math.round(targetOf(appeal.product).target * 100) : targetOf(appeal.product).target

export const reached = ({ helps }: Appeal) => helps.reduce((sum, { worth }) => sum + worth, 0)
export const isReached = (appeal: Appeal) => reached(appeal) >= targetOfAppeal(appeal)
export const isOpen = (appeal: Appeal) => !isReached(appeal) && now() < appeal.endTime
export const hasHelped = ({ helps }: Appeal, user: User) => helps.some(({ by }) => by === user)

const FRIENDS_FOR_MONEY = 9

/** What a friend's help counts: 1, or a varying amount of money, but never more than is missing. */
function worthOf(appeal: Appeal, { id: friend }: User): number {
  if (!countsMoney(appeal)) return 1
  const target = targetOfAppeal(appeal)
  const share = Math.round((target / FRIENDS_FOR_MONEY) * (0.7 + hash(friend + appeal.id, 70) / 100))
  return Math.min(share, target - reached(appeal))
}

const addFriend = (appeal: Appeal, by: User) => appeal.helps.unshift({ by, worth: worthOf(appeal, by) })

/** Accounts for trying out the app. They haven't helped yet, so that they can. */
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

/** A user's appeal for a product. */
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

/**
 * A bargain's course is handed over once its target is reached. A group's leader has already paid, and gets the money
 * back on request.
 */
export function help(appeal: Appeal, friend: User): void {
  addFriend(appeal, friend)
  const { org, starter, product } = appeal
  if (isReached(appeal) && product.soldAs === 'bargain' && !product.rewards)
    completeOrder(placeOrder({ org, buyer: starter, product }))
}

/** The unfinished group that the user leads. */
export const ledGroup = (org: Org, product: Product, leader: User) =>
  groupsIn(org).find((group) => group.product === product && group.members[0] === leader && isFilling(group))
