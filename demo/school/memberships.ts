import dayjs from 'dayjs'
import { kept } from '../lib/state'
import { id } from './ids'
import type { Org } from './orgs'
import type { User } from './people'
import { type Product, productsOf } from './products'
import { day, now } from './time'

export interface Membership {
  id: string
  expireTime: string
}

/** Free classes and reading are sold apart. */
export type MembershipKind = 'learning' | 'reading'

const members = ['林知夏', '许愿', '温酒']

/** What someone has paid for, whether or not it has run out. */
export const membershipsOf = kept((user: User): Partial<Record<MembershipKind, Membership>> => {
  if (!members.includes(user.stuName)) return {}
  return {
    learning: { id: id(`member${user.id}`, 1), expireTime: day(143) },
    reading: { id: id(`member${user.id}`, 2), expireTime: day(23) },
  }
})

export const isRunning = (membership?: Membership): membership is Membership =>
  !!membership && membership.expireTime > now()

/** Begins today, or goes on from where it ends. */
export function extendMembership(user: User, kind: MembershipKind, months: number): void {
  const own = membershipsOf(user)
  const from = isRunning(own[kind]) ? own[kind].expireTime : now()
  const expireTime = dayjs(from).add(months, 'month').format('YYYY-MM-DD HH:mm:ss')
  own[kind] = { id: own[kind]?.id ?? id(`member${user.id}${kind}`, 1), expireTime }
}

const SMALL_PRICE = 100

/** Members have every small course for nothing. */
export const isFreeForMembers = ({ soldAs, price }: Product) =>
  soldAs === 'single' && price > 0 && price < SMALL_PRICE

export const memberCoursesOf = (org: Org) => productsOf(org).filter(isFreeForMembers)
