import type { OrgInfo } from '../../common/appInfo'
import { Failure } from '../failure'
import type { Flag } from '../../utils/util'

/** The user's record as the gateway answers it. A visitor has one too, with tokens but without a phone number. */
export interface UserInfo {
  id?: string
  access_token?: string
  refresh_token?: string
  /** The access token again, for uploads and web pages. */
  token?: string
  telphone?: string
  mobile?: string
  nickName?: string
  stuName?: string
  userName?: string
  photo?: string
  email?: string
  /** The organisation's code and id, and the school's id within it. */
  ocode?: string
  licenseCode?: string
  oid?: string
  sid?: string
  oname?: string
  shortOrgName?: string
  orgShortName?: string
  orgLogo?: string
  /** Consultants that the learner is attached to. */
  handleUserId?: string
  studentHandleUserId?: string
  virtualHandleUserId?: string
  recommendId?: string
  /** Who shared a punch theme with them; in memory only. */
  shareStuId?: string
  /** The organisations that the account belongs to. */
  busOptions?: { oid: string; ocode: string; shortOrgName?: string }[]
  /** Set for staff. */
  teacher?: unknown
  isTeacher?: unknown
  studentInfoId?: string
  /** The learner as the class and exam services know them. */
  stuId?: string
  onlyId?: string
  openId?: string
  unionId?: string
  anonymous?: Flag
  province?: string
  /** The account has been registered, for whatever brought the user. */
  registered?: Flag
  isTrial?: Flag
}

/**
 * What the request core and the services need of the session. The `user` store has all of it under these names.
 * It calls the services itself, so they can't import it: start-up hands it over with `provideSession`.
 */
export interface Session {
  /** An empty record while there is neither user nor visitor. */
  readonly userInfo: UserInfo
  /** Counts a running call up ("1") or down ("0"); "加载中" shows while any runs. */
  switch_loading(move: '1' | '0'): void
  /** Shows ("1") or hides ("0") "下载中". */
  switch_down_loading(move: '1' | '0'): void
  SET_ORGINFO(org: OrgInfo): void
  SET_USERIFNO(user: UserInfo): void
  SET_LOGIN_USERIFNO(user: UserInfo): void
  SET_LOGIN_TYPE(type: string): void
  /** Begins a visitor's session. */
  loginByAnonymous(): Promise<unknown>
  /** Ends the session and begins a visitor's. Rejects when there is none to be had. */
  FedLogOut(): Promise<unknown>
}

export let session: Session

export function provideSession(given: Session): void {
  session = given
}

export const currentUser = (): UserInfo => session.userInfo

/** Counts the sessions of this run of the app. What was asked in an earlier one is of no use to anybody. */
export let sessionNumber = 0

export function countSession(): void {
  sessionNumber += 1
}

/** The answer, unless another session has begun while it was on its way. */
export async function inSession<T>(answer: Promise<T>): Promise<T> {
  const asked = sessionNumber
  const value = await answer
  if (asked !== sessionNumber) throw new Failure('ended')
  return value
}
