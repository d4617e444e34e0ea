/**
 * Handles requests that the gateway refused because the session is over. A visitor silently gets a new session. A
 * learner is asked to sign in again, and the refused requests wait for that.
 */
import { ref, watch } from 'vue'
import { navigateTo, openPages, reLaunch, topPage } from '@/phone/pages'
import { showModal } from '@/phone/screen'
import { getStored } from '@/phone/storage'
import { $mRoutesConfig } from '../../common/routes'
import { type Failure, SessionOver } from '../failure'
import { log } from '../log'
import { currentUser, session, sessionNumber, type UserInfo } from './session'
import { dedupe } from '../dedupe'

const EXPIRED = '登录已失效，请重新登录'

/** The session in which a request was sent. */
export interface SentIn {
  token?: string
  /** Compared by identity: a login replaces the record, even if the gateway returns the same token. */
  user: UserInfo
  sessionNumber: number
}

export const sentWith = (token?: string): SentIn => ({ token, user: currentUser(), sessionNumber })

/** `fail` shows the toast for a normal refusal and returns the failure. */
export class SessionRefused extends Error {
  constructor(
    readonly sentIn: SentIn,
    readonly fail: () => Failure,
    readonly text = '',
  ) {
    super()
  }
}

const { LOGIN, REGISTE, RESETPW, RESETPWCOMFIRM } = $mRoutesConfig

/** With `logout`, the login page lets the same person sign in again. */
export const loginPage = { route: LOGIN, query: { logout: '1' } }

/** Only the top page counts: a link may have opened above an older login page. */
const isSigningIn = () =>
  [LOGIN, REGISTE, RESETPW, RESETPWCOMFIRM].some((route) => route === `/${topPage.value?.route}`)

/** While the learner signs in again, the waiting requests show no overlay: it would cover the form. */
export const isAwaitingLogin = ref(false)

/** Asks once, however many requests were refused. If the learner leaves the login page, they go on as a visitor. */
const askForLogin = dedupe(async (text: string): Promise<void> => {
  const refused = currentUser()
  const isOver = () => currentUser() !== refused
  await showModal({ title: '提醒', content: text, showCancel: false })
  if (isOver()) return
  navigateTo(loginPage)
  const page = topPage.value
  const isLeft = () => !openPages.some((one) => one === page)
  // After the login, its page stays for a moment. What follows a repeated request needs its own page on top.
  const isClosed = () => (isOver() ? topPage.value !== page : isLeft())
  await new Promise((resolve) => watch(isClosed, resolve, { once: true, flush: 'sync' }))
  if (isOver()) return
  reLaunch({ route: $mRoutesConfig.PAGE_HOME })
  await session.FedLogOut().catch((reason) => log.warn('no visitor session after the logout', reason))
})

/** in milliseconds; so soon after a new login, a refusal has another reason, and asking again would never end */
const NEXT_LOGIN_AFTER = 60_000

let renewed = { sessionNumber: -1, at: 0 }

async function renewSession({ sentIn, fail, text }: SessionRefused): Promise<void> {
  const user = currentUser()
  if (sentIn.sessionNumber !== sessionNumber) throw new SessionOver()
  // Another request has renewed the session already.
  if (sentIn.user !== user) return
  // The same person may have signed in again in another browser window. Use that session.
  const kept = getStored('userInfo', {})
  if (kept.access_token !== user.access_token && kept.id === user.id && kept.oid === user.oid)
    return session.SET_USERIFNO(kept)
  if (renewed.sessionNumber === sessionNumber && Date.now() - renewed.at < NEXT_LOGIN_AFTER) throw fail()
  if (!user.telphone) {
    renewed = { sessionNumber, at: Date.now() }
    // Without a token, the next request starts a new session.
    session.SET_USERIFNO({ ...user, access_token: undefined })
    return
  }
  // The user is signing in anyway. Waiting here would block the login page, which needs this response to show its form.
  if (isSigningIn() && !isAwaitingLogin.value) throw new SessionOver()
  isAwaitingLogin.value = true
  await askForLogin(text || EXPIRED).finally(() => (isAwaitingLogin.value = false))
  renewed = { sessionNumber, at: Date.now() }
  if (sentIn.sessionNumber !== sessionNumber) throw new SessionOver()
}

/** Sends the request, and repeats it after a refused session was renewed. */
export async function retryAfterLogin<T>(call: () => Promise<T>): Promise<T> {
  try {
    return await call()
  } catch (reason) {
    if (!(reason instanceof SessionRefused)) throw reason
    await renewSession(reason)
    return retryAfterLogin(call)
  }
}
