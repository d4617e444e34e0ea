/**
 * What becomes of a call that the gateway refused because its session is over. A visitor gets another session without
 * a word; a learner is asked to sign in again, and whatever was refused meanwhile waits for it.
 */
import { ref, watch } from 'vue'
import { navigateTo, openPages, reLaunch, topPage } from '@/phone/pages'
import { showModal } from '@/phone/screen'
import { getStored } from '@/phone/storage'
import { $mRoutesConfig } from '../../common/routes'
import { type Failure, SessionOver } from '../failure'
import { log } from '../log'
import { currentUser, session, sessionNumber, type UserInfo } from './session'
import { together } from '../together'

const EXPIRED = '登录已失效，请重新登录'

/** The session that a call was sent in. */
export interface SentIn {
  token?: string
  /** A login replaces the record, even where the gateway gives the same token again. */
  user: UserInfo
  sessionNumber: number
}

export const sentWith = (token?: string): SentIn => ({ token, user: currentUser(), sessionNumber })

/** `fail` tells the user of it as of any other refusal. */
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

/** The login page that asks for the same person again. */
export const loginPage = { route: LOGIN, query: { logout: '1' } }

/** A login page further down waits for nobody any more: a link has been opened above it, and asked for a login there. */
const isSigningIn = () =>
  [LOGIN, REGISTE, RESETPW, RESETPWCOMFIRM].some((route) => route === `/${topPage.value?.route}`)

/** The learner is signing in again: what waits for it shows no overlay, which would lie over the form. */
export const isAwaitingLogin = ref(false)

/** Asks once, however many calls find out. Whoever leaves the login page instead looks around as a visitor. */
const askForLogin = together(async (text: string): Promise<void> => {
  const refused = currentUser()
  const isOver = () => currentUser() !== refused
  await showModal({ title: '提醒', content: text, showCancel: false })
  if (isOver()) return
  navigateTo(loginPage)
  const page = topPage.value
  const isLeft = () => !openPages.some((one) => one === page)
  await new Promise((resolve) => watch(() => isOver() || isLeft(), resolve, { once: true, flush: 'sync' }))
  if (isOver()) return
  reLaunch({ route: $mRoutesConfig.PAGE_HOME })
  await session.FedLogOut().catch((reason) => log.warn('no visitor session after the logout', reason))
})

/** A gateway that refuses even new visitors would be asked for another one without end. */
const NEXT_VISITOR_AFTER = 60_000

let visitorRefusedAt = -Infinity

async function renewSession({ sentIn, fail, text }: SessionRefused): Promise<void> {
  const user = currentUser()
  if (sentIn.sessionNumber !== sessionNumber) throw new SessionOver()
  // Another call has seen to it.
  if (sentIn.user !== user) return
  if (!user.telphone) {
    if (Date.now() - visitorRefusedAt < NEXT_VISITOR_AFTER) throw fail()
    visitorRefusedAt = Date.now()
    // The next call finds no session, and begins one.
    session.SET_USERIFNO({ ...user, access_token: undefined })
    return
  }
  // So has another window of the browser, where the same person has signed in again.
  const kept = getStored('userInfo', {})
  if (kept.access_token !== user.access_token && kept.id === user.id && kept.oid === user.oid)
    return session.SET_USERIFNO(kept)
  // Somebody who is about to sign in anyway: the page that waits for this answer would never show its form.
  if (isSigningIn() && !isAwaitingLogin.value) throw new SessionOver()
  isAwaitingLogin.value = true
  await askForLogin(text || EXPIRED).finally(() => (isAwaitingLogin.value = false))
  if (sentIn.sessionNumber !== sessionNumber) throw new SessionOver()
}

/** Makes the call, and makes it again once its refused session goes on. */
export async function inLastingSession<T>(call: () => Promise<T>): Promise<T> {
  try {
    return await call()
  } catch (reason) {
    if (!(reason instanceof SessionRefused)) throw reason
    await renewSession(reason)
    return inLastingSession(call)
  }
}
