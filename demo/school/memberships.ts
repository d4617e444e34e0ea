import dayjs from 'dayjs'
import { kept } from '../lib/state'
import { id } from './ids'
import type { Org } from './orgs'
import type { User } from './people'
import { type Product, productsOf } from './products'
import { moment, now } from './time'

export interface Membership {
  id: string
  expireTime: string
}

/** "learning" for free classes, "reading" for audiobooks. They are sold separately. */
export type MembershipKind = 'learning' | 'reading'

const members = ['林知夏', '许愿', '温酒']

/** A user's memberships, also expired ones. */
export const membershipsOf = kept((user: User): Partial<Record<MembershipKind, Membership>> => {
  if (!members.includes(user.stuName)) return {}
  return {
    learning: { id: id(`member${user.id}`, 1), expireTime: moment(143) },
    reading: { id: id(`member${user.id}`, 2), expireTime: moment(23) },
  }
})

export const isRunning = (membership?: Membership): membership is Membership =>
  !!membership && membership.expireTime > now()

/** Extends a running membership, or starts a new one today. */
export function extendMembership(user: User, kind: MembershipKind, months: number): void {
  const own = membershipsOf(user)
  const from = isRunning(own[kind]) ? own[kind].expireTime : now()
  const expireTime = dayjs(from).add(months, 'month').format('YYYY-MM-DD HH:mm:ss')
  own[kind] = { id: own[kind]?.id ?? id(`member${user.id}${kind}`, 1), expireTime }
}

const SMALL_PRICE = 100

/** Members get all cheap single courses for free. */
export const isFreeForMembers = ({ soldAs, price }: Product) =>
  soldAs === 'single' && price > 0 && price < SMALL_PRICE

export const memberCoursesOf = (org: Org) => productsOf(org).filter(isFreeForMembers)
