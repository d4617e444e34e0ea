import { kept } from '../../lib/state'
import type { User } from '../../school/people'

/** Ids of the jobs that someone has applied for. */
export const applicationsOf = kept((_user: User): string[] => [])

/** What work someone is looking for. */
export const expectationOf = kept((_user: User) => ({ isSet: false }))
