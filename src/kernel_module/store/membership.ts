import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { inSession } from '../tools/calls/session'
import { isYes } from '../utils/util'
import { $store } from './index'
import type { Membership } from './types'

/** The reading membership, from the same endpoint. */
const READING = { type: 10 }
const SILENT = { isSilent: true }

/** Resolves with the membership, or `undefined` if the user has none. */
async function load(query = {}, options?: { isSilent: boolean }): Promise<Membership | undefined> {
  const record = await inSession(getAction(globel.getMemberInfo, query, options))
  return isYes(record?.state) && record ? record : undefined
}

/** Stores the membership and returns whether there is one. */
function keepIn(keep: (membership: Membership) => void) {
  return (membership?: Membership): boolean => {
    keep(membership ?? {})
    return !!membership
  }
}

/** Rejects if there is no response, for callers that need to be sure. */
export const askMembership = () => load().then(keepIn($store.user.SET_MEMBERINFO_TYPE))

/**
 * These two keep the last known membership and resolve with `undefined` if the request fails. Reload after a payment, and
 * before opening a book, because memberships expire.
 */
export const refreshMembership = () =>
  load({}, SILENT)
    .then(keepIn($store.user.SET_MEMBERINFO_TYPE))
    .catch(() => undefined)
export const refreshReadingMembership = () =>
  load(READING, SILENT)
    .then(keepIn($store.user.SET_STUDYVIP_TYPE))
    .catch(() => undefined)

/** Loads both memberships after a login, in the background. */
export function loadMemberships(): void {
  void refreshMembership()
  void refreshReadingMembership()
}
