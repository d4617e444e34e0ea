import type { OrgInfo } from '../../common/appInfo'
import { Failure, SessionOver } from '../failure'
import type { Flag } from '../../utils/util'

/** The user's record as the gateway returns it. A visitor has one, too, with tokens but without a phone number. */
export interface UserInfo {
  id?: string
  access_token?: string
  refresh_token?: string
  /** the access token again, for uploads and web pages */
  token?: string
  telphone?: string
  mobile?: string
  nickName?: string
  stuName?: string
  userName?: string
  photo?: string
  email?: string
  /** the organisation's code and id, and the school's id within it */
  ocode?: string
  licenseCode?: string
  oid?: string
  sid?: string
  oname?: string
  shortOrgName?: string
  orgShortName?: string
  orgLogo?: string
  /** the learner's consultants */
  handleUserId?: string
  studentHandleUserId?: string
  virtualHandleUserId?: string
  recommendId?: string
  /** who shared a punch theme with the learner; not stored */
  shareStuId?: string
  /** the organisations that the account belongs to */
  busOptions?: { oid: string; ocode: string; shortOrgName?: string }[]
  /** set for staff */
  teacher?: unknown
  isTeacher?: unknown
  studentInfoId?: string
  /** the learner's id in the class and exam services */
  stuId?: string
  onlyId?: string
  openId?: string
  unionId?: string
  anonymous?: Flag
  province?: string
  /** yes for users with an account, no for visitors */
  registered?: Flag
  isTrial?: Flag
}

/**
 * The gateway may leave out fields of the user's record. They keep their `known` value; in another school, only those of
 * the account do.
 */
export function withKnown(answer: UserInfo | null, known: UserInfo): UserInfo {
  const { mobile, ...record } = answer ?? {}
  const ocode = record.ocode || record.licenseCode
  const isElsewhere = (ocode && ocode !== known.ocode) || (record.oid && record.oid !== known.oid)
  const { id, nickName, photo, busOptions, openId, unionId, access_token, refresh_token } = known
  const account = { id, nickName, photo, busOptions, openId, unionId, access_token, refresh_token }
  const kept: UserInfo = isElsewhere ? account : known
  // A user always has a phone number, so an empty one is missing, too.
  const telphone = mobile || record.telphone || known.telphone
  return { ...kept, ...record, telphone, ocode: ocode || kept.ocode }
}

/**
 * What the request core and the services need of the session, under the `user` store's names. The store imports them,
 * so they can't import it: start-up passes it in with `provideSession`.
 */
export interface Session {
  /** empty while there is neither a user nor a visitor */
  readonly userInfo: UserInfo
  /** the user works as staff, not as a learner */
  readonly isTeacher: boolean
  /** Counts running requests up ("1") or down ("0"). "加载中" shows while there are any. */
  switch_loading(move: '1' | '0'): void
  /** Shows ("1") or hides ("0") "下载中". */
  switch_down_loading(move: '1' | '0'): void
  SET_ORGINFO(org: OrgInfo): void
  SET_USERIFNO(user: UserInfo): void
  SET_LOGIN_USERIFNO(user: UserInfo): void
  SET_LOGIN_TYPE(type: string): void
  /** Starts a visitor's session. */
  loginByAnonymous(): Promise<unknown>
  /** Ends the session and starts a visitor's. Rejects if that fails. */
  FedLogOut(): Promise<unknown>
}

export let session: Session

export function provideSession(given: Session): void {
  session = given
}

export const currentUser = (): UserInfo => session.userInfo

/** The number of sessions since the app started. Responses to requests of an earlier session are dropped. */
export let sessionNumber = 0

export function countSession(): void {
  sessionNumber += 1
}

/** Resolves with the response. Rejects as `ended` if another session has started meanwhile, even if the request has failed. */
export async function inSession<T>(answer: Promise<T>): Promise<T> {
  const asked = sessionNumber
  const isOver = () => asked !== sessionNumber
  try {
    const value = await answer
    if (!isOver()) return value
  } catch (reason) {
    if (!isOver() || reason instanceof SessionOver) throw reason
  }
  throw new Failure('ended')
}
