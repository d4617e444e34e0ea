import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { inSession } from '../tools/calls/session'
import { isYes } from '../utils/util'
import { $store } from './index'
import type { Membership } from './types'

/** Membership for reading, at the same address as the other one. */
const READING = 10

/** True when the answer says that the user is a member. */
async function load(
  query: { type?: number },
  keep: (membership: Membership) => void,
  options?: { isSilent: boolean },
): Promise<boolean> {
  const record = await inSession(getAction(globel.getMemberInfo, query, options))
  const isMember = isYes(record?.state)
  keep(isMember && record ? record : {})
  return isMember
}

/** For who must know: rejects when there is no answer. */
export const askMembership = () => load({}, $store.user.SET_MEMBERINFO_TYPE)

/**
 * Both ask again after the membership has been paid for, and the one for reading as a book opens: it may have run out. The
 * last answer stands until there is a new one.
 */
export const refreshMembership = () => askMembership().catch(() => false)
export const refreshReadingMembership = () =>
  load({ type: READING }, $store.user.SET_STUDYVIP_TYPE, { isSilent: true }).catch(() => false)

/** Asks whether the user who has just signed in is a member. Nobody waits for it. */
export function loadMemberships(): void {
  void refreshMembership()
  void refreshReadingMembership()
}
