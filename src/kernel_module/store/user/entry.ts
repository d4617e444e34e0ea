import { setStorage } from '@/phone/storage'
import { appInfo, setOrgCode } from '../../common/appInfo'
import { STORAGEKEYS } from '../../common/baseInfo'
import { report } from '../../lib/report'
import { schoolOf } from '../../tools/calls/callRules'
import { Failure } from '../../tools/failure'
import { followOtherWindow } from '../otherWindow'
import { endSession } from '../sessionEnd'
import type { UserInfo } from '../types'
import type { LoginType, UserMutations, UserState } from './state'

interface Entry {
  /** What the next login is repeated with; the user's own record if nothing else. */
  remembered?: UserInfo
  type?: LoginType
}

/** The first of the sources that has tokens gives them to the user. */
export function withTokens(user: UserInfo, ...sources: UserInfo[]): UserInfo {
  const { access_token, refresh_token } = sources.find((source) => source.access_token) ?? {}
  return { ...user, access_token, refresh_token, sid: user.sid ?? '' }
}

export function userEntry(state: UserState, mutations: UserMutations) {
  function followSchool(): void {
    const ocode = schoolOf(state.userInfo, appInfo.defaultCode)
    if (ocode) setOrgCode(ocode)
  }
  // A session that was kept goes on in its school.
  followSchool()

  function setUser(user: UserInfo): void {
    mutations.SET_USERIFNO(user)
    followSchool()
  }

  /**
   * If another window of the browser has signed somebody else in, the stored record is theirs. Writing this window's
   * record would put them into this user's account.
   */
  function checkOtherWindow(): void {
    if (followOtherWindow(state)) throw new Failure('ended')
  }

  /** Stores what has changed in the user's own record. */
  function renew(user: UserInfo): void {
    checkOtherWindow()
    setUser(user)
  }

  /**
   * What was stored for another user, or for the same one in another school, ends here. One visitor is like another:
   * whose session the gateway has forgotten goes on with the next.
   */
  function takeOver(user: UserInfo): void {
    const { id, oid, telphone } = state.userInfo
    const isVisitor = !!id && !telphone
    const isSameSchool = oid === user.oid
    const isSamePerson = id === user.id || (isVisitor && !user.telphone && !user.mobile)
    if (!isSameSchool || !isSamePerson) {
      endSession(isVisitor ? (isSameSchool ? 'choices' : 'notices') : 'nothing')
    }
    setUser(user)
  }

  function enter(user: UserInfo, { remembered = user, type = '' }: Entry = {}): void {
    takeOver(user)
    mutations.SET_LOGIN_USERIFNO(remembered)
    mutations.SET_LOGIN_TYPE(type)
    mutations.SET_CUR_TEACHERINFO({})
    setStorage(STORAGEKEYS.teachInfo, {})
    setStorage('dictMap', {})
    setStorage('hasUserInfoPermission', false)
    report(({ saLogin }) => saLogin(user.id))
  }

  /** Takes the same person into another school, unless they have given that up while it was asked for. */
  function changeSchool(user: UserInfo, isAwaited: () => boolean, how: Entry): void {
    if (!isAwaited()) throw new Failure('ended')
    checkOtherWindow()
    enter(user, how)
  }

  return { renew, takeOver, enter, changeSchool }
}

export type UserEntry = ReturnType<typeof userEntry>
