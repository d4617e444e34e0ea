import { reloadAllWhenShown } from '@/phone/pages'
import { setStorage } from '@/phone/storage'
import type { LoginResponse } from '../../api/login'
import { appInfo, setOrgCode } from '../../common/appInfo'
import { STORAGEKEYS } from '../../common/baseInfo'
import { report } from '../../lib/report'
import { schoolOf } from '../../tools/calls/callRules'
import { withKnown, type UserInfo } from '../../tools/calls/session'
import { Failure } from '../../tools/failure'
import { followOtherWindow } from '../otherWindow'
import { endSession } from '../sessionEnd'
import type { LoginType, UserMutations, UserState } from './state'

interface Entry {
  /** data for the next automatic login; default: the user's own record */
  remembered?: UserInfo
  type?: LoginType
}

export const tokensOf = ({ access_token, refresh_token }: LoginResponse) => ({ access_token, refresh_token })

export function userEntry(state: UserState, mutations: UserMutations) {
  function followSchool(): void {
    const ocode = schoolOf(state.userInfo, appInfo.defaultCode)
    if (ocode) setOrgCode(ocode)
  }
  // A stored session continues in its school.
  followSchool()

  function setUser(user: UserInfo): void {
    mutations.SET_USERIFNO(user)
    // A teacher stays one only while the school says so.
    if (!user.teacher && String(state.currentIdentity) === '2') mutations.SET_currentIdentity('0')
    followSchool()
  }

  /**
   * If another user has signed in in another browser window, the stored record is theirs. Writing this window's record
   * would mix up the two accounts.
   */
  function checkOtherWindow(): void {
    if (followOtherWindow(state)) throw new Failure('ended')
  }

  /** Stores changes in the user's own record. */
  function renew(user: UserInfo): void {
    checkOtherWindow()
    setUser(user)
  }

  /** Stores the user's record as the gateway has returned it. */
  function refresh(answer: UserInfo | null): void {
    renew(withKnown(answer, state.userInfo))
    mutations.SET_LOGIN_USERIFNO(state.userInfo)
    mutations.SET_LOGIN_TYPE('weixin')
  }

  /** What is known about a user who signs in: only the number, unless they are signed in already. */
  const knownAs = (telphone?: string): UserInfo =>
    telphone === state.userInfo.telphone ? state.userInfo : { telphone }

  /** The record of a user who has signed in again, for example to another school. */
  const returning = (answer: LoginResponse, telphone?: string): UserInfo =>
    withKnown({ ...tokensOf(answer), ...answer.student }, knownAs(telphone))

  /** The start page loads the teacher. */
  function forgetTeacher(): void {
    mutations.SET_CUR_TEACHERINFO({})
    setStorage(STORAGEKEYS.teachInfo, {})
  }

  /**
   * Removes the previous user's data, or those from another school. Visitors are interchangeable: if the gateway has
   * dropped a visitor's session, the next one continues with the same data.
   */
  function takeOver(user: UserInfo): void {
    const { id, oid, telphone } = state.userInfo
    const isVisitor = !!id && !telphone
    const isSameSchool = oid === user.oid
    const isSamePerson = id === user.id || (isVisitor && !user.telphone)
    if (!isSameSchool || !isSamePerson) {
      endSession(isVisitor ? (isSameSchool ? 'choices' : 'notices') : 'nothing')
      forgetTeacher()
    }
    setUser(user)
  }

  function enter(user: UserInfo, { remembered = user, type = '' }: Entry = {}): void {
    takeOver(user)
    mutations.SET_LOGIN_USERIFNO(remembered)
    mutations.SET_LOGIN_TYPE(type)
    setStorage('dictMap', {})
    setStorage('hasUserInfoPermission', false)
    report(({ saLogin }) => saLogin(user.id))
  }

  /** Switches the same user to another school, unless they have cancelled that meanwhile. */
  function changeSchool(user: UserInfo, isAwaited: () => boolean, how: Entry): void {
    if (!isAwaited()) throw new Failure('ended')
    checkOtherWindow()
    enter(user, how)
    // In the same school, a shared link or a card can lead to another teacher.
    forgetTeacher()
    reloadAllWhenShown()
  }

  return { renew, refresh, knownAs, returning, takeOver, enter, changeSchool }
}

export type UserEntry = ReturnType<typeof userEntry>
