import { hash } from '../../lib/hash'
import { isBoughtBy } from '../../school/orders'
import type { Org } from '../../school/orgs'
import type { User } from '../../school/people'
import type { Product } from '../../school/products'
import { formerLearnersOf, peopleOf } from '../../school/school'

const MOST = 12

/** The buyers of a product: those with an order in the demo, then others from the past. */
export function buyersOf(org: Org, product: Product): User[] {
  const today = peopleOf(org).filter((user) => !user.isTeacher && isBoughtBy(user, product.id))
  const earlier = formerLearnersOf(org).filter(({ id }) => hash(id + product.id, 10) < 4)
  return [...new Set([...today, ...earlier])].slice(0, MOST)
}
