import type { Org } from '../school/orgs'
import type { User } from '../school/people'
import type { School } from '../school/school'
import type { Fields } from './gateway'

/**
 * The token contains user and organisation, so sessions survive a restart of the demo backend.
 * `name` is the phone number, or a visitor's generated name.
 */
export const tokenFor = (name: string, org: Org) =>
  Buffer.from(`demo:${name}:${org.ocode}`).toString('base64url')

export interface Session {
  name: string
  org: Org
  user: User
}

/** The user who sent these headers. `undefined` for a token that isn't ours. */
export function sessionOf(headers: Fields, school: School): Session | undefined {
  const token = headers.authorization?.startsWith('Bearer ') ? headers.authorization.slice(7) : headers.token
  if (!token) {
    const org = school.org(headers.ocode || headers.oid)
    return { name: 'guest', org, user: school.user('guest', org) }
  }
  const [mark, name, ocode] = Buffer.from(token, 'base64url').toString().split(':')
  if (mark !== 'demo' || !name) return undefined
  const org = school.org(ocode)
  return { name, org, user: school.user(name, org) }
}
