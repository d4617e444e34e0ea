import { kept } from '../lib/state'
import { id } from './ids'
import type { Wish } from './orders/types'
import type { Org } from './orgs'
import type { User } from './people'
import { endWithin, type Product, productsOf } from './products'
import { personNamed } from './school'
import { minutes, now, stateOfSlot } from './time'

/** A group purchase. Everybody pays first, and all get the course once the group is complete. */
export interface Group {
  id: string
  product: Product
  /** The leader comes first. */
  members: User[]
  endTime: string
}

const HOUR = 60
const TIME_TO_FILL = 24 * HOUR

/** Groups that are waiting for members, or expired (negative hours). */
const waiting: Record<string, { members: string[]; hours: number }[]> = {
  静脉输液两人同行: [{ members: ['林小满'], hours: 20 }],
  基础护理三人同行: [
    { members: ['林知夏', '方知有'], hours: 17 },
    { members: ['白术'], hours: 9 },
    { members: ['陆迟', '温酒'], hours: -6 },
  ],
  急救专题密训: ['苏木', '江篱', '许愿', '宁晚', '木棉'].map((leader, at) => ({
    members: [leader],
    hours: 3 + at * 4,
  })),
  '内科&外科双科拼团': [
    { members: ['林知夏', '夏小凉', '南星'], hours: 11 },
    { members: ['沈泽川', '半夏', '青黛', '霍连翘'], hours: 22 },
  ],
}

/** How many people a group needs, including the leader. */
export const sizeOf = ({ groupSize = 3 }: Product) => groupSize

/** Splits the product's buyers into complete groups. */
function* complete(product: Product): Generator<string[]> {
  const { boughtBy = [] } = product
  for (let at = 0; at < boughtBy.length; at += sizeOf(product)) yield boughtBy.slice(at, at + sizeOf(product))
}

/** A school's groups, newest first. */
export const groupsIn = kept((org: Org): Group[] => {
  let count = 0
  const group = (product: Product, members: string[], hours: number): Group => ({
    id: id(`group${org.ocode}`, ++count),
    product,
    members: members.map((name) => personNamed(org, name)),
    endTime: minutes(hours * HOUR),
  })
  return productsOf(org)
    .filter(({ soldAs }) => soldAs === 'group')
    .flatMap((product) => [
      ...(waiting[product.name] ?? []).map(({ members, hours }) => group(product, members, hours)),
      ...Array.from(complete(product), (members) => group(product, members, 1)),
    ])
})

export const missing = ({ product, members }: Group) => sizeOf(product) - members.length
export const isComplete = (group: Group) => missing(group) <= 0
export const isFilling = (group: Group) => !isComplete(group) && now() < group.endTime

export const groupOf = (org: Org, groupId: string | undefined) =>
  groupsIn(org).find((group) => group.id === groupId)

/** The user's latest group for the product that is complete or waiting. Expired groups have been refunded. */
export const ownGroup = (org: Org, product: Product, user: User) =>
  groupsIn(org).find(
    (group) =>
      group.product === product && group.members.includes(user) && (isComplete(group) || isFilling(group)),
  )

/** Why the user can't join or start a group. `undefined` if they can. */
export function whyNotTogether(
  org: Org,
  buyer: User,
  product: Product,
  groupId?: string,
): string | undefined {
  if (product.soldAs !== 'group') return undefined
  if (product.period && stateOfSlot(product.period) !== 1) return '不在活动时间内'
  const own = ownGroup(org, product, buyer)
  if (own && isFilling(own)) return '您已经在拼团中，邀请好友来参团吧'
  if (!groupId) return undefined
  const group = groupOf(org, groupId)
  if (group && isComplete(group)) return '该团已满员，换一个团或自己开团吧'
  return group && isFilling(group) ? undefined : '该团已结束，换一个团或自己开团吧'
}

/**
 * Adds a buyer who has paid to their group. Returns the members who get the course now: none until the group is
 * complete.
 * If somebody else has taken the last place, the buyer leads a new group.
 */
export function joinGroup(wish: Wish): User[] {
  const { org, product, buyer } = wish
  let group = groupOf(org, wish.groupId)
  if (!group || !isFilling(group)) {
    const groups = groupsIn(org)
    group = {
      id: id(`group${org.ocode}`, groups.length + 1),
      product,
      members: [],
      endTime: endWithin(product, TIME_TO_FILL),
    }
    groups.unshift(group)
  }
  group.members.push(buyer)
  wish.groupId = group.id
  return isComplete(group) ? group.members : []
}
