import { setStorage } from '@/phone/storage'
import { appInfo, setOrgCode } from '../../common/appInfo'
import { STORAGEKEYS } from '../../common/baseInfo'
import { endSession } from '../sessionEnd'
import type { UserInfo } from '../types'
import type { LoginType, UserMutations, UserState } from './state'

interface Entry {
  /** What the next login is repeated with; the user's own record if nothing else. */
  remembered?: UserInfo
  type?: LoginType
  /** The user picked this organisation: only then does a build leave the one it belongs to. */
  isChosen?: boolean
}

/** The first of the sources that has tokens gives them to the user. */
export function withTokens(user: UserInfo, ...sources: UserInfo[]): UserInfo {
  const { access_token, refresh_token } = sources.find((source) => source.access_token) ?? {}
  return { ...user, access_token, refresh_token, sid: user.sid ?? '' }
}

export function userEntry(state: UserState, mutations: UserMutations) {
  /** The user's record as it is now. The next calls are made for the organisation that it names. */
  function renew(user: UserInfo, isChosen = false): void {
    mutations.SET_USERIFNO(user)
    const { ocode } = state.userInfo
    if (ocode && (isChosen || !appInfo.isCustomize)) setOrgCode(ocode)
  }

  /** What was stored for another user, or for the same one in another school, ends here. */
  function takeOver(user: UserInfo, isChosen?: boolean): void {
    const { id, oid } = state.userInfo
    if (id !== user.id || oid !== user.oid) endSession()
    renew(user, isChosen)
  }

  function enter(user: UserInfo, { remembered = user, type = '', isChosen }: Entry = {}): void {
    takeOver(user, isChosen)
    mutations.SET_LOGIN_USERIFNO(remembered)
    mutations.SET_LOGIN_TYPE(type)
    mutations.SET_CUR_TEACHERINFO({})
    setStorage(STORAGEKEYS.teachInfo, {})
    setStorage('dictMap', {})
    setStorage('hasUserInfoPermission', false)
    void import('../../lib/track').then(({ saLogin }) => saLogin(user.id))
  }

  return { renew, takeOver, enter }
}

export type UserEntry = ReturnType<typeof userEntry>
