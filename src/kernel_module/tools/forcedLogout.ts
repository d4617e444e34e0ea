import { getCurrentPages, type PageTarget } from '@/phone/pages'
import { showModal } from '@/phone/screen'
import { $mRoutesConfig } from '../common/routes'
import { log } from './log'
import { currentUser, session } from './session'

export const loginPage: PageTarget = { route: $mRoutesConfig.LOGIN, query: { logout: '1' } }

/** A gateway that refuses even new visitors would be asked for another one without end. */
const NEXT_VISITOR_AFTER = 60_000

let logout: Promise<boolean> | undefined
let endedSessions = 0
let lastEnd = -Infinity

/** The session that a call was sent in. */
export interface SentIn {
  token?: string
  endedSessions: number
}

export const sentWith = (token?: string): SentIn => ({ token, endedSessions })

/** One logout at a time, however many calls ask for it. Tells whether a visitor's session has begun. */
export function forceLogout(): Promise<boolean> {
  logout ??= session
    .FedLogOut()
    .then(
      () => true,
      (reason: unknown) => {
        log.warn('no session after the logout', reason)
        return false
      },
    )
    .finally(() => {
      logout = undefined
      endedSessions++
      lastEnd = Date.now()
    })
  return logout
}

/**
 * Whether the gateway refused the call because its session is over. `endSession` runs only while that session is
 * still the present one: a late answer must not end the next.
 */
export function isSessionRefused(
  { token, endedSessions: before }: SentIn,
  endSession: () => unknown,
): boolean {
  if (!token) return false
  if (logout || before !== endedSessions) return true
  const { access_token, telphone } = currentUser()
  const isNewVisitor = !telphone && Date.now() - lastEnd < NEXT_VISITOR_AFTER
  if (token !== access_token || isNewVisitor) return false
  endSession()
  return true
}

/** Tells why the session is over, ends it and opens the login page. */
export async function askForLogin(
  content: string,
  open: (page: PageTarget) => void,
  { token }: SentIn,
): Promise<void> {
  await showModal({ title: '提醒', content, showCancel: false })
  // A call beside this one may have ended the session while the question stood.
  const isOver = !logout && token !== currentUser().access_token
  if (!isOver && !(await forceLogout())) return
  if (`/${getCurrentPages().at(-1)?.route}` !== loginPage.route) open(loginPage)
}
