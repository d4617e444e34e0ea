// @vitest-environment node
import { afterEach, expect, test } from 'vitest'
import { groupsIn } from './groups'
import { ORDER_STATE, stateOf } from './orders'
import { productsOf } from './products'
import { completeOrder, placeOrder, refusalOf } from './purchases'
import { personNamed, School } from './school'
import { moment, setClock } from './time'

// The test moves the clock ahead, which would otherwise carry over into later tests.
afterEach(() => setClock())

const [org] = new School().orgs
const product = productsOf(org).find(({ name }) => name === '静脉输液两人同行')!
const wishOf = (name: string, groupId?: string) => ({ org, buyer: personNamed(org, name), product, groupId })

function buy(name: string, groupId?: string) {
  const order = placeOrder(wishOf(name, groupId))
  completeOrder(order)
  return order
}

test('nobody can join a full group, and members of an expired one get a refund and can start again', () => {
  // This group has one member and one free place.
  const waiting = groupsIn(org).find((group) => group.product === product)!
  // Placed while the group still has room but completed only after 白术 has taken the last place.
  // This order of calls is what makes the buyer come too late.
  const late = placeOrder(wishOf('夏至', waiting.id))
  expect(stateOf(buy('白术', waiting.id))).toBe(ORDER_STATE.toComment)
  expect(refusalOf(wishOf('安禾', waiting.id))).toContain('已满员')

  // The last place is gone, so this buyer leads a new group.
  completeOrder(late)
  expect([waiting.members.length, stateOf(late)]).toEqual([2, ORDER_STATE.underWay])
  expect(refusalOf(wishOf('夏至'))).toContain('已经在拼团中')
  // A new group gets at most 24 hours to fill, and noon in two days is at least 36 hours away.
  setClock(moment(2, '12:00'))
  expect([stateOf(late), refusalOf(wishOf('夏至'))]).toEqual([ORDER_STATE.groupFailed, undefined])
})
