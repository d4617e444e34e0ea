import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { inSession } from '../tools/calls/session'
import { isYes } from '../utils/util'
import { $store } from './index'
import type { Membership } from './types'

/** Membership for reading, at the same address as the other one. */
const READING = { type: 10 }
const SILENT = { isSilent: true }

/** The record of a member; nothing of anybody else. */
async function load(query = {}, options?: { isSilent: boolean }): Promise<Membership | undefined> {
  const record = await inSession(getAction(globel.getMemberInfo, query, options))
  return isYes(record?.state) && record ? record : undefined
}

/** Keeps what the answer says, and tells whether the user is a member. */
function keepIn(keep: (membership: Membership) => void) {
  return (membership?: Membership): boolean => {
    keep(membership ?? {})
    return !!membership
  }
}

/** For who must know: rejects when there is no answer. */
export const askMembership = () => load().then(keepIn($store.user.SET_MEMBERINFO_TYPE))

/**
 * Both ask again after the membership has been paid for, and the one for reading as a book opens: it may have run out. The
 * last answer stands until there is a new one.
 */
export const refreshMembership = () =>
  load({}, SILENT)
    .then(keepIn($store.user.SET_MEMBERINFO_TYPE))
    .catch(() => false)
export const refreshReadingMembership = () =>
  load(READING, SILENT)
    .then(keepIn($store.user.SET_STUDYVIP_TYPE))
    .catch(() => false)

/** After one has been exchanged for points: the platform may know of it a little later, and the old one lasts until then. */
export async function takeNewMembership(): Promise<void> {
  const membership = await load()
  if (membership) $store.user.SET_MEMBERINFO_TYPE(membership)
}

/** Asks whether the user who has just signed in is a member. Nobody waits for it. */
export function loadMemberships(): void {
  void refreshMembership()
  void refreshReadingMembership()
}
