import { kindOf } from '../failure'
import { currentUser, session } from './session'

/** in milliseconds; without it, every request would ask again for a visitor's session that the gateway refuses */
const NEXT_VISITOR_AFTER = 5000

let refusedAt = -Infinity

/**
 * Makes sure that there is a session before a request: the user's stored one, or a visitor's. If none could start with
 * the app because it was offline, the next request starts it. Rejects while the gateway doesn't respond: without a
 * session, the request would only be refused as "login expired".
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
