/*
 * Feeds `compare` with payments and a list of orders, both in a short notation, and checks the
 * state and the order ids that each payment ends up with. A payment without `orders` gets the
 * product's unpaid ones from the list, while one that has them keeps them, except those that
 * proved another ticket's payment. The results come in the order of the payments, so a row's
 * expectations are matched by position.
 */
import { expect, test } from 'vitest'
import type { OrderRecord } from '../api/paths'
import { compare, type Payment } from './proof'

/** An activity with tickets for adults and children. `orders` as in "2 3"; undefined: the app hasn't read them yet. */
const payment = (ticketId: string, state: Payment['state'], orders?: string): Payment => ({
  owner: '',
  page: '',
  at: 0,
  productId: '7',
  orderedId: '7',
  ticketId,
  state,
  orders: orders?.split(' ').filter(Boolean),
})
/** Newest first, as in "3 unpaid, 2 paid". */
const listOf = (text: string) =>
  text.split(', ').map((row) => {
    const [id, state] = row.split(' ')
    return { id, productId: '7', state: { unpaid: '0', paid: '6', closed: '9' }[state] } as OrderRecord
  })

// Where tickets share orders, the counts decide. With "3 unpaid, 2 paid" and "3 2" for both, there
// is one proof and one rival, so neither arrives. If both orders are paid, two proofs exceed one
// rival: the adult takes 3, and the child, now without a rival, takes 2. If the child has only 3,
// it must go first: otherwise the adult would take 3 and leave the child without proof.
test.each<[string, Payment[], string, (readonly [Payment['state'], string])[]]>([
  ['an order that was paid before', [payment('adult', 'made')], '2 unpaid, 1 paid', [['made', '2']]],
  ['its own order', [payment('adult', 'open', '2')], '2 paid, 1 paid', [['arrived', '2']]],
  ['a school faster than the list', [payment('adult', 'made')], '2 paid, 1 paid', [['arrived', '']]],
  ['an old order, without a result', [payment('adult', 'open')], '1 paid', [['open', '']]],
  ['a closed order', [payment('adult', 'made')], '2 closed, 1 paid', [['made', '']]],
  ["another ticket's order", [payment('adult', 'made', '2')], '3 paid, 2 unpaid', [['made', '2']]],
  ["another ticket's later order", [payment('adult', 'made', '2')], '3 unpaid, 2 unpaid', [['made', '2']]],
  [
    "the child's order, which was cancelled once",
    [payment('adult', 'made', '3 2'), payment('child', 'made', '2')],
    '3 unpaid, 2 paid',
    [
      ['made', '3'],
      ['arrived', '2'],
    ],
  ],
  [
    "an order, if the other one is a cancelled ticket's",
    [payment('adult', 'made'), payment('child', 'cancelled', '2')],
    '3 unpaid, 2 unpaid',
    [
      ['made', '3'],
      ['cancelled', '2'],
    ],
  ],
  [
    'one of two orders that may belong to either',
    [payment('adult', 'made', '3 2'), payment('child', 'open', '3 2')],
    '3 unpaid, 2 paid',
    [
      ['made', '3 2'],
      ['open', '3 2'],
    ],
  ],
  [
    'both of them',
    [payment('adult', 'made', '3 2'), payment('child', 'open', '3 2')],
    '3 paid, 2 paid',
    [
      ['arrived', '3 2'],
      ['arrived', '3 2'],
    ],
  ],
  [
    "both, if one can only be the child's",
    [payment('adult', 'open', '3 2'), payment('child', 'open', '3')],
    '3 paid, 2 paid',
    [
      ['arrived', '3 2'],
      ['arrived', '3'],
    ],
  ],
  [
    'an order that the learner tried to pay twice',
    [payment('adult', 'open', '2'), payment('adult', 'made', '2')],
    '2 paid',
    [
      ['arrived', '2'],
      ['arrived', '2'],
    ],
  ],
])('what %s proves', (_, payments, list, expected) => {
  const found = compare(payments, listOf(list))
  // An empty string means that no order is left for the payment, as when the school had it before
  // the list was read.
  expect(found.map(({ state, orders }) => [state, orders?.join(' ')])).toEqual(expected)
})
