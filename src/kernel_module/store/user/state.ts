import { reactive, type UnwrapNestedRefs } from 'vue'
import { forgetPassword } from '@/phone/secure'
import type { UserInfo } from '../../tools/calls/session'
import { log } from '../../tools/log'
import { validatenull } from '../../utils/util'
import { persistent } from '../persistent'
import type { LastRoute } from '../types'

/** The last login: '' by phone number, or through WeChat. */
export type LoginType = '' | 'weixin'

/** The sharer of a punch theme gets the credit only until the app closes, so don't store them. */
const withoutSharer = ({ shareStuId: _shareStuId, ...user }: UserInfo): UserInfo => user

const fields = () => ({
  /** true for users with a phone number, false for visitors */
  hasLogin: persistent('hasLogin', false),
  userInfo: persistent('userInfo', {}, withoutSharer),
  /** the data of the last login, to repeat it in another organisation */
  loginUserInfo: persistent('loginUserInfo', {}, withoutSharer),
  loginType: persistent('loginType', ''),
  /** "0": learner, "2": teacher, "1" and "3": other staff */
  currentIdentity: persistent('currentIdentity', '0'),
  orgInfo: persistent('orgInfo', {}),
  tabBar: persistent('tabBar', []),
  tabBarConfig: persistent('tabBarConfig', []),
  astrictModuleList: persistent('astrictModuleList', []),
  teacherInfo: persistent('teacherInfo', {}),
  curPlanclasses: persistent('curPlanclasses', {}),
  memberInfo: persistent('memberInfo', {}),
  /** the reading membership */
  studyVip: persistent('studyVip', {}),
  /** the messaging client is signed in and ready */
  imHasLogin: false,
  /** the same user has opened messaging on another phone */
  isImElsewhere: false,
  tabIndex: 0 as number | string,
  isHomeLoaded: false,
  lastRouteInfo: {} as LastRoute,
})

export type UserState = UnwrapNestedRefs<ReturnType<typeof fields>>

export function createUserState() {
  const state: UserState = reactive(fields())
  /** Resets everything to the values in the phone's storage. */
  const $reset = () => void Object.assign(state, fields())
  return { state, $reset }
}

/** Fields that a login form adds to the user's record. They must never be stored. */
interface Secrets {
  pass?: string
  smsCode?: string
}

/** The gateway's endpoints use different names for the same fields. */
function normalised(record: (UserInfo & Secrets) | null | undefined): UserInfo {
  if (validatenull(record)) return {}
  const { pass: _pass, smsCode: _smsCode, mobile, ...user } = record
  return {
    ...user,
    photo: user.photo ?? '',
    nickName: user.nickName ?? '',
    sid: user.sid ?? '',
    telphone: mobile || user.telphone || '',
    ocode: user.ocode || user.licenseCode,
    token: user.access_token,
  }
}

export function userMutations(state: UserState) {
  const set =
    <Key extends keyof UserState>(key: Key) =>
    (value: UserState[Key]): void => {
      state[key] = value
    }

  function SET_USERIFNO(record?: UserInfo & Secrets): void {
    const user = normalised(record)
    state.hasLogin = !!user.telphone
    state.userInfo = user
  }

  /** The stored password belongs to the last login: delete it when that changes to another user or to none. */
  function SET_LOGIN_USERIFNO(record?: UserInfo & Secrets): void {
    const { telphone } = state.loginUserInfo
    state.loginUserInfo = normalised(record)
    if (!telphone || telphone === state.loginUserInfo.telphone) return
    forgetPassword(telphone).catch((error) => log.warn('password not removed', error))
  }

  const SET_IM_LOGIN = (imHasLogin: boolean, isImElsewhere = false) =>
    void Object.assign(state, { imHasLogin, isImElsewhere })

  return {
    SET_USERIFNO,
    SET_IM_LOGIN,
    SET_LOGIN_USERIFNO,
    SET_HAS_LOGIN: set('hasLogin'),
    SET_LOGIN_TYPE: set('loginType'),
    SET_currentIdentity: set('currentIdentity'),
    SET_ORGINFO: set('orgInfo'),
    SET_TAB_BAR: set('tabBar'),
    SET_TABBAR_CONFIG: set('tabBarConfig'),
    SET_TABBAR_INDEX: set('tabIndex'),
    SET_ASTRICT_MODULE_LIST: set('astrictModuleList'),
    SET_CUR_TEACHERINFO: set('teacherInfo'),
    SET_CUR_PLANCLASS: set('curPlanclasses'),
    SET_MEMBERINFO_TYPE: set('memberInfo'),
    SET_STUDYVIP_TYPE: set('studyVip'),
    SET_isHomeLoaded: set('isHomeLoaded'),
    SET_LAST_ROUTE: set('lastRouteInfo'),
  }
}

export type UserMutations = ReturnType<typeof userMutations>
