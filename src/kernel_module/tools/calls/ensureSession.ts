import { kindOf } from '../failure'
import { currentUser, session } from './session'

/** A gateway that refuses visitors would be asked for one by every call. */
const NEXT_VISITOR_AFTER = 5000

let refusedAt = -Infinity

/**
 * Everybody who looks around has a session: the user's own, which was kept, or a visitor's. Where none could begin at
 * start-up, for want of a connection, it begins with the next call. Rejects while there is still no answer: a call
 * that went out all the same would only be told that its login is no longer valid.
 */
export async function ensureSession(): Promise<void> {
  if (currentUser().access_token || Date.now() - refusedAt < NEXT_VISITOR_AFTER) return
  try {
    await session.loginByAnonymous()
  } catch (reason) {
    if (kindOf(reason) === 'unanswered') throw reason
    refusedAt = Date.now()
  }
}
