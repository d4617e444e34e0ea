import { getCurrentPages, type PageTarget } from '@/phone/pages'
import { showModal } from '@/phone/screen'
import { $mRoutesConfig } from '../common/routes'
import { log } from './log'
import { currentUser, session, sessionNumber } from './session'
import { together } from './together'

export const loginPage: PageTarget = { route: $mRoutesConfig.LOGIN, query: { logout: '1' } }

/** A gateway that refuses even new visitors would be asked for another one without end. */
const NEXT_VISITOR_AFTER = 60_000

let lastLogout = -Infinity

/** The session that a call was sent in. */
export interface SentIn {
  token?: string
  sessionNumber: number
}

export const sentWith = (token?: string): SentIn => ({ token, sessionNumber })

export async function forceLogout(): Promise<void> {
  lastLogout = Date.now()
  await session.FedLogOut().catch((reason) => log.warn('no visitor session after the logout', reason))
}

/**
 * Whether the gateway refused the call because its session is over. `endSession` runs only while that session is
 * still the present one: a late answer must not end the next.
 */
export function isSessionRefused({ token, sessionNumber: own }: SentIn, endSession: () => unknown): boolean {
  if (!token) return false
  if (own !== sessionNumber) return true
  const { access_token, telphone } = currentUser()
  const isNewVisitor = !telphone && Date.now() - lastLogout < NEXT_VISITOR_AFTER
  if (token !== access_token || isNewVisitor) return false
  endSession()
  return true
}

/** Tells why the session is over, ends it and opens the login page: once, however many calls find out together. */
export const askForLogin = together(
  async (content: string, open: (page: PageTarget) => void, sentIn: SentIn): Promise<void> => {
    await showModal({ title: '提醒', content, showCancel: false })
    // Meanwhile another call may have ended it, and somebody may even have signed in.
    if (sentIn.sessionNumber === sessionNumber) await forceLogout()
    const isAtLogin = `/${getCurrentPages().at(-1)?.route}` === loginPage.route
    if (!currentUser().telphone && !isAtLogin) open(loginPage)
  },
)
