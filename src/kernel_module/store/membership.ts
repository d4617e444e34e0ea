import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { inSession } from '../tools/session'
import { $store } from './index'
import type { Membership } from './types'

/** Membership for reading, at the same address as the other one. */
const READING = 10

async function load(query: { type?: number }, keep: (membership: Membership) => void) {
  try {
    const record = await inSession(getAction(globel.getMemberInfo, query))
    keep(record && String(record.state) === '1' ? record : {})
  } catch {
    // The last answer stands until there is a new one.
  }
}

/** Asks whether the user who has just signed in is a member. Nobody waits for it. */
export function loadMemberships(): void {
  void load({}, $store.user.SET_MEMBERINFO_TYPE)
  void load({ type: READING }, $store.user.SET_STUDYVIP_TYPE)
}
